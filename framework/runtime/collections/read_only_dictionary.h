// A live, read-only view of a map owned by other code.
#pragma once

#include <map>
#include <stdexcept>

namespace hadrix {

// The map must outlive the view. The mutating functions throw std::logic_error.
template<class TKey, class TValue, class Dictionary = std::map<TKey, TValue>> class ReadOnlyDictionary {
public:
	static constexpr bool IsReadOnly = true;

	explicit ReadOnlyDictionary(const Dictionary& dictionary_to_wrap) : m_source(&dictionary_to_wrap) {}

	int32_t Count() const { return int32_t(m_source->size()); }
	bool ContainsKey(const TKey& key) const { return m_source->find(key) != none(); }
	bool TryGetValue(const TKey& key, TValue& value) const
	{
		const auto found = m_source->find(key);
		value = found != none() ? value_of(found) : TValue{};
		return found != none();
	}
	const TValue& operator[](const TKey& key) const
	{
		const auto found = m_source->find(key);
		if (found == none()) throw std::out_of_range("The given key was not present in the dictionary.");
		return value_of(found);
	}
	auto begin() const { return m_source->begin(); }
	auto end() const { return m_source->end(); }

	[[noreturn]] void Add(const TKey&, const TValue&) { ThrowNotSupportedException(); }
	[[noreturn]] void Set(const TKey&, const TValue&) { ThrowNotSupportedException(); }
	[[noreturn]] void Remove(const TKey&) { ThrowNotSupportedException(); }
	[[noreturn]] void Clear() { ThrowNotSupportedException(); }

private:
	// The result of Dictionary::find(): an iterator or a pointer to the value, depending on the map type.
	using Found = decltype(std::declval<const Dictionary&>().find(std::declval<const TKey&>()));
	Found none() const
	{
		if constexpr (std::is_pointer_v<Found>)
			return nullptr;
		else
			return m_source->end();
	}
	static const TValue& value_of(const Found& found)
	{
		if constexpr (std::is_pointer_v<Found>)
			return *found;
		else
			return found->second;
	}
	[[noreturn]] static void ThrowNotSupportedException()
	{
		throw std::logic_error("This Dictionary is read-only");
	}

	const Dictionary* m_source;
};

} // namespace hadrix
