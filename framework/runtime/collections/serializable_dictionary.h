// A hash map whose internal arrays are serialized and copied with the record that contains it.
#pragma once

#include "engine/core/function.h"
#include "engine/objects/field.h"
#include "framework/runtime/collections/prime_helper.h"

#include <algorithm>
#include <map>
#include <sstream>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

namespace hadrix {

// Hash and equality functions for keys; std::hash and operator== by default.
template<class K> struct EqualityComparer {
	std::function<int32_t(const K&)> GetHashCode = [](const K& key) { return int32_t(std::hash<K>()(key)); };
	std::function<bool(const K&, const K&)> Equals = std::equal_to<K>();
};

// Entries are stored in slots; freed slots are reused first. The comparer is not serialized.
template<class K, class V> class SerializableDictionary : public engine::Record {
	using Base = engine::Record;

public:
	using Pair = std::pair<K, V>;

	// Current() is an empty pair before the first entry and after the last. Once the map is modified,
	// MoveNext() and Reset() throw.
	class Enumerator {
	public:
		explicit Enumerator(const SerializableDictionary& dictionary)
		    : m_dictionary(&dictionary), m_version(dictionary.m_version)
		{}
		const Pair& Current() const { return m_current; }
		bool MoveNext()
		{
			check_version();
			m_current = {};
			while (m_index < m_dictionary->m_count) {
				const size_t slot = size_t(m_index++);
				if (m_dictionary->m_hash_codes[slot] < 0) continue;
				m_current = {m_dictionary->m_keys[slot], m_dictionary->m_values[slot]};
				return true;
			}
			return false;
		}
		void Reset()
		{
			check_version();
			m_index = 0;
			m_current = {};
		}

	private:
		void check_version() const
		{
			if (m_version != m_dictionary->m_version)
				throw std::logic_error("Enumerator version " + std::to_string(m_version) +
				                       " != Dictionary version " + std::to_string(m_dictionary->m_version));
		}
		const SerializableDictionary* m_dictionary;
		int32_t m_version;
		int32_t m_index = 0;
		Pair m_current;
	};

	explicit SerializableDictionary(int32_t capacity = 0, EqualityComparer<K> comparer = {})
	    : m_comparer(std::move(comparer))
	{
		if (capacity < 0) throw std::out_of_range("capacity");
		Initialize(capacity);
	}
	explicit SerializableDictionary(const std::map<K, V>& dictionary, EqualityComparer<K> comparer = {})
	    : SerializableDictionary(int32_t(dictionary.size()), std::move(comparer))
	{
		for (const auto& [key, value] : dictionary) Add(key, value);
	}

	static constexpr bool IsReadOnly = false;
	int32_t Count() const { return m_count - m_free_count; }
	int32_t Capacity() const { return int32_t(m_keys.size()); }
	const EqualityComparer<K>& Comparer() const { return m_comparer; }
	Enumerator GetEnumerator() const { return Enumerator(*this); }

	const V& Item(const K& key) const
	{
		const int32_t slot = FindIndex(key);
		if (slot < 0) throw std::out_of_range(text_of(key));
		return m_values[size_t(slot)];
	}
	V Item(const K& key, V defaultValue) const
	{
		TryGetValue(key, defaultValue, defaultValue);
		return defaultValue;
	}
	void set_Item(const K& key, V value) { Insert(key, std::move(value), /*add=*/false); }
	void Add(const K& key, V value) { Insert(key, std::move(value), /*add=*/true); }
	void Add(const Pair& pair) { Add(pair.first, pair.second); }

	bool ContainsKey(const K& key) const { return FindIndex(key) >= 0; }
	bool Contains(const Pair& pair) const
	{
		const int32_t slot = FindIndex(pair.first);
		return slot >= 0 && m_values[size_t(slot)] == pair.second;
	}
	bool ContainsValue(const V& value) const { return std::ranges::count(Values(), value) > 0; }
	bool TryGetValue(const K& key, V& value) const { return TryGetValue(key, value, V{}); }

	std::vector<K> Keys() const { return in_use(m_keys); }
	std::vector<V> Values() const { return in_use(m_values); }
	std::map<K, V> AsDictionary() const
	{
		std::map<K, V> dictionary;
		for (Enumerator entries(*this); entries.MoveNext();) dictionary.insert(entries.Current());
		return dictionary;
	}
	void CopyTo(std::vector<Pair>& array, int32_t index) const
	{
		const auto size = int32_t(array.size());
		if (index < 0 || index > size)
			throw std::out_of_range("index = " + std::to_string(index) +
			                        " array.Length = " + std::to_string(size));
		if (size - index < Count())
			throw std::invalid_argument("The number of elements in the dictionary (" +
			                            std::to_string(Count()) +
			                            ") is greater than the available space from index to the end of the "
			                            "destination array " +
			                            std::to_string(size) + ".");
		for (Enumerator entries(*this); entries.MoveNext();) array[size_t(index++)] = entries.Current();
	}

	bool Remove(const Pair& pair) { return Remove(pair.first); } // matches on the key only
	bool Remove(const K& key)
	{
		const int32_t slot = FindIndex(key);
		if (slot < 0) return false;
		int32_t* link = &bucket_of(m_hash_codes[size_t(slot)]);
		while (*link != slot) link = &m_next[size_t(*link)];
		*link = m_next[size_t(slot)];
		set_slot(slot, -1, m_free_list, {}, {});
		m_free_list = slot;
		++m_free_count;
		++m_version;
		return true;
	}
	void Clear()
	{
		if (m_count <= 0) return;
		Initialize(Capacity());
		m_count = m_free_count = 0;
		++m_version;
	}

	FIELDS(m_buckets, m_hash_codes, m_next, m_count, m_version, m_free_list, m_free_count, m_keys, m_values)

private:
	static std::string text_of(const K& key)
	{
		std::ostringstream text;
		text << key;
		return text.str();
	}
	int32_t hash_of(const K& key) const { return m_comparer.GetHashCode(key) & 0x7FFFFFFF; }
	int32_t& bucket_of(int32_t hash_code) { return m_buckets[size_t(hash_code) % m_buckets.size()]; }

	void Initialize(int32_t capacity)
	{
		const auto size = size_t(PrimeHelper::GetPrime(capacity));
		m_buckets.assign(size, -1);
		m_hash_codes.assign(size, 0);
		m_next.assign(size, 0);
		m_keys.assign(size, {});
		m_values.assign(size, {});
		m_free_list = -1;
	}

	int32_t FindIndex(const K& key) const
	{
		if (m_buckets.empty()) return -1;
		const int32_t hash_code = hash_of(key);
		int32_t slot = m_buckets[size_t(hash_code) % m_buckets.size()];
		while (slot >= 0 && !(m_hash_codes.at(size_t(slot)) == hash_code &&
		                      m_comparer.Equals(m_keys.at(size_t(slot)), key)))
			slot = m_next.at(size_t(slot));
		return slot;
	}
	bool TryGetValue(const K& key, V& value, const V& otherwise) const
	{
		const int32_t slot = FindIndex(key);
		value = slot >= 0 ? m_values[size_t(slot)] : otherwise;
		return slot >= 0;
	}

	void Insert(const K& key, V value, bool add)
	{
		repair();
		if (const int32_t slot = FindIndex(key); slot >= 0) {
			if (add) throw std::invalid_argument("Key already exists: " + text_of(key));
			m_values[size_t(slot)] = std::move(value);
			++m_version;
			return;
		}
		const int32_t slot = take_slot(), hash_code = hash_of(key);
		int32_t& bucket = bucket_of(hash_code);
		set_slot(slot, hash_code, bucket, key, std::move(value));
		bucket = slot;
		++m_version;
	}
	int32_t take_slot()
	{
		if (m_free_count > 0) {
			--m_free_count;
			return std::exchange(m_free_list, m_next[size_t(m_free_list)]);
		}
		if (m_count == Capacity()) Resize(PrimeHelper::ExpandPrime(m_count));
		return m_count++;
	}
	void set_slot(int32_t slot, int32_t hash_code, int32_t next, K key, V value)
	{
		m_hash_codes[size_t(slot)] = hash_code;
		m_next[size_t(slot)] = next;
		m_keys[size_t(slot)] = std::move(key);
		m_values[size_t(slot)] = std::move(value);
	}

	// Makes the arrays the same length after deserialization. If any is too short for m_count entries, the
	// map is emptied.
	void repair()
	{
		const auto [least, most] = std::minmax(
		    {m_keys.size(), m_buckets.size(), m_values.size(), m_hash_codes.size(), m_next.size()});
		if (least > 0 && least == most) return;
		if (least < size_t(std::max(m_count, 1))) {
			m_count = m_free_count = 0;
			return Initialize(0);
		}
		Resize(m_count > 0 ? m_count : PrimeHelper::ExpandPrime(m_count));
	}
	void Resize(int32_t newSize)
	{
		const auto size = size_t(newSize);
		m_buckets.assign(size, -1);
		m_hash_codes.resize(size);
		m_next.resize(size);
		m_keys.resize(size);
		m_values.resize(size);
		for (int32_t slot = 0; slot < m_count; ++slot)
			if (const int32_t hash_code = m_hash_codes[size_t(slot)]; hash_code >= 0)
				m_next[size_t(slot)] = std::exchange(bucket_of(hash_code), slot);
	}

	template<class T> std::vector<T> in_use(const std::vector<T>& all) const
	{
		std::vector<T> used;
		for (size_t slot = 0; slot < size_t(m_count); ++slot)
			if (m_hash_codes[slot] >= 0) used.push_back(all[slot]);
		return used;
	}

	std::vector<int32_t> m_buckets;    // first slot of each chain; -1 if empty
	std::vector<int32_t> m_hash_codes; // -1 marks a free slot
	std::vector<int32_t> m_next;       // next slot in the chain; -1 at the end
	int32_t m_count = 0;
	int32_t m_version = 0;
	int32_t m_free_list = -1;
	int32_t m_free_count = 0;
	std::vector<K> m_keys;
	std::vector<V> m_values;
	EqualityComparer<K> m_comparer;
};

} // namespace hadrix
