// Adapts a three-way comparison function (negative, 0 or positive) to a comparer.
#pragma once

#include "engine/core/function.h"

#include <cstdint>
#include <stdexcept>

namespace hadrix {

template<class T> class FunctionalComparer {
public:
	using Comparison = std::function<int32_t(const T&, const T&)>;

	explicit FunctionalComparer(Comparison comparer) : m_comparer(std::move(comparer))
	{
		if (!m_comparer) throw std::invalid_argument("FunctionalComparer: no function");
	}
	static FunctionalComparer Create(Comparison comparer) { return FunctionalComparer(std::move(comparer)); }

	int32_t Compare(const T& x, const T& y) const { return m_comparer(x, y); }
	bool operator()(const T& x, const T& y) const { return Compare(x, y) < 0; } // for sorting

private:
	Comparison m_comparer;
};

} // namespace hadrix
