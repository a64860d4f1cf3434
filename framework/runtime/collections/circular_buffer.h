// Keeps the most recent items, up to a capacity.
#pragma once

#include <cstdint>
#include <iterator>
#include <stdexcept>
#include <string>
#include <vector>

namespace hadrix {

// Index 0 is the oldest item. Adding to a full buffer drops the oldest item. Adding during iteration is
// allowed: the iterator sees the buffer's current contents at each step.
template<class T> class CircularBuffer {
public:
	class Iterator {
	public:
		Iterator(const CircularBuffer& buffer) : m_buffer(&buffer) {}
		const T& operator*() const { return (*m_buffer)[m_index]; }
		Iterator& operator++()
		{
			++m_index;
			return *this;
		}
		bool operator==(std::default_sentinel_t) const { return m_index >= m_buffer->Count(); }

	private:
		const CircularBuffer* m_buffer;
		int32_t m_index = 0;
	};

	explicit CircularBuffer(int32_t capacity, const std::vector<T>& source = {})
	{
		if (capacity < 1) throw std::invalid_argument("Capacity must be greater than zero.");
		if (source.size() > size_t(capacity))
			throw std::invalid_argument("Source has too many items for the specified capacity.");
		m_buffer = source;
		m_buffer.resize(size_t(capacity));
		m_count = int32_t(source.size());
	}

	int32_t Count() const { return m_count; }
	int32_t Capacity() const { return int32_t(m_buffer.size()); }
	const T& operator[](int32_t index) const { return m_buffer[get_actual_index(index)]; }
	T& operator[](int32_t index) { return m_buffer[get_actual_index(index)]; }
	Iterator begin() const { return *this; }
	std::default_sentinel_t end() const { return {}; }

	void Add(T item)
	{
		m_buffer[slot(m_count)] = std::move(item);
		if (m_count < Capacity())
			++m_count;
		else
			m_start_index = slot(1);
	}

	std::vector<T> ToArray() const
	{
		std::vector<T> array;
		array.reserve(size_t(m_count));
		for (const T& item : *this) array.push_back(item);
		return array;
	}

private:
	size_t slot(int32_t index) const { return (m_start_index + size_t(index)) % m_buffer.size(); }
	size_t get_actual_index(int32_t index) const
	{
		if (index < 0 || index >= m_count)
			throw std::out_of_range("Index " + std::to_string(index) +
			                        " is out of range. The number of elements is " + std::to_string(m_count) +
			                        ".");
		return slot(index);
	}

	std::vector<T> m_buffer;
	size_t m_start_index = 0; // position of the oldest item in m_buffer
	int32_t m_count = 0;
};

} // namespace hadrix
