// Read-only views of a collection. A view does not copy: it reads the collection when iterated.
#pragma once

#include <iterator>

namespace hadrix {

template<class C> class PureEnumerable {
public:
	PureEnumerable(const C& source, bool leaves_out_last)
	    : m_source(source), m_leaves_out_last(leaves_out_last)
	{}
	auto begin() const { return std::begin(m_source); }
	auto end() const
	{
		const auto end = std::end(m_source);
		return m_leaves_out_last && end != begin() ? std::prev(end) : end;
	}

private:
	const C& m_source;
	const bool m_leaves_out_last;
};

class EnumerableExtensions {
public:
	template<class C> static PureEnumerable<C> create_pure_enumerable(const C& source)
	{
		return {source, false};
	}
	template<class C> static PureEnumerable<C> without_last(const C& source) { return {source, true}; }
};

} // namespace hadrix
