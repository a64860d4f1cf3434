// A dynamically typed value, for decoded JSON, plugin messages, metric data and screen arguments.
#pragma once

#include "engine/core/function.h"
#include "engine/objects/living.h"
#include "engine/objects/record.h"
#include "engine/values/date.h"
#include "engine/values/enum.h"
#include "engine/values/math.h"

#include <initializer_list>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

class Value;
class ValueMap;
using ValueList = std::vector<Value>;
using Callback = std::function<void()>;

// An enum value together with the table of its enum type.
struct EnumValue {
	int32_t value = 0;
	const EnumTable* table = nullptr;
	bool operator==(const EnumValue&) const = default;
};

// Kinds never convert implicitly: a float is not a double and an enum is not an integer. Copies are deep,
// except that records are shared.
class Value {
public:
	enum Kind : uint8_t {
		Nothing,
		Bool,
		Int8,
		UInt8,
		Int16,
		UInt16,
		Int32,
		UInt32,
		Int64,
		UInt64,
		Float,
		Double,
		Character,
		Text,
		DateTime,
		Vector,
		Enum,
		Object,    // a record
		Reference, // a scene object or component
		Call,
		List,
		Map
	};

	Value() noexcept {}
	Value(std::nullptr_t) noexcept {}
	template<class T> requires(std::is_arithmetic_v<T> && sizeof(T) <= 8)
	Value(T value) : m_kind(kind_of<T>())
	{
		__builtin_memcpy(m_held, &value, sizeof value);
	}
	Value(char character) : Value(char32_t(character)) {}
	Value(const char* text);
	Value(std::string text);
	Value(std::string_view text);
	Value(Date date);
	Value(Vec3 vector);
	Value(EnumValue member);
	template<NamedEnum E> Value(E member) : Value(EnumValue{int32_t(member), &enum_table(member)}) {}
	Value(std::shared_ptr<Record> record); // null becomes Nothing
	template<class T> requires std::is_base_of_v<Record, T>
	Value(std::shared_ptr<T> record) : Value(std::shared_ptr<Record>(std::move(record)))
	{}
	Value(AnyRef reference);
	template<class T> Value(Ref<T> reference) : Value(AnyRef(reference)) {}
	Value(Callback callback); // an empty one is Nothing
	Value(ValueList list);
	Value(ValueMap map);
	Value(const Value& other);
	Value(Value&& other) noexcept { take(other); }
	Value& operator=(const Value& other) { return *this = Value(other); }
	Value& operator=(Value&& other) noexcept;
	~Value() { release(); }

	Kind kind() const { return m_kind; }
	bool is_nothing() const { return m_kind == Nothing; }
	bool is_integer() const { return m_kind >= Int8 && m_kind <= UInt64; }
	bool is_number() const { return m_kind >= Int8 && m_kind <= Double; }

	// Returns a pointer to the value if it has exactly type T, else null. T is bool, a number type, char32_t,
	// std::string, Date, Vec3, EnumValue, Callback, ValueList or ValueMap.
	template<class T> const T* get_if() const { return m_kind == kind_of<T>() ? &as<T>() : nullptr; }
	template<class T> T* get_if() { return m_kind == kind_of<T>() ? &as<T>() : nullptr; }
	template<class T> T get_or(T otherwise) const
	{
		const T* held = get_if<T>();
		return held ? *held : otherwise;
	}
	// Returns the value if it is an enum of type E, else nullopt.
	template<NamedEnum E> std::optional<E> get_if_enum() const
	{
		const EnumValue* member = get_if<EnumValue>();
		return member && member->table == &enum_table(E{}) ? std::optional(E(member->value)) : std::nullopt;
	}
	// Return the held record, scene object or component if it is a T, else null.
	template<class T> std::shared_ptr<T> record() const
	{
		return std::dynamic_pointer_cast<T>(held_record());
	}
	template<class T> Ref<T> reference() const { return dynamic_cast<T*>(held_living()); }

	double as_double() const; // converts any number, and a bool to 1 or 0; other kinds give 0
	std::string text() const; // a stable text form, for messages and conversions: "True", "0.25", "Soft"

	// Looks up a map entry. Returns Nothing if the key is missing or this is not a map.
	const Value& operator[](std::string_view key) const;
	// Numbers of different kinds are unequal. Records and references compare by identity. Callbacks are never
	// equal.
	bool operator==(const Value& other) const;

private:
	template<class T> static constexpr Kind kind_of();
	template<class T> const T& as() const { return *reinterpret_cast<const T*>(m_held); }
	template<class T> T& as() { return *reinterpret_cast<T*>(m_held); }
	template<class T> void hold(T value);
	void take(Value& other); // moves from `other`; this value must be empty
	void release()
	{
		if (m_kind >= Text) destroy();
	}
	void destroy();
	std::shared_ptr<Record> held_record() const;
	Living* held_living() const;

	alignas(8) unsigned char m_held[32]; // storage for the type that m_kind names
	Kind m_kind = Nothing;
};

// Number kinds come in the order of their widths, the signed one first.
template<class T> constexpr Value::Kind Value::kind_of()
{
	if constexpr (std::is_same_v<T, bool>)
		return Bool;
	else if constexpr (std::is_floating_point_v<T>)
		return sizeof(T) == 4 ? Float : Double;
	else if constexpr (std::is_same_v<T, char32_t>)
		return Character;
	else {
		static_assert(std::is_integral_v<T>, "no kind of value");
		return Kind(Int8 + 2 * __builtin_ctz(sizeof(T)) + (T(-1) > T(0)));
	}
}
template<> constexpr Value::Kind Value::kind_of<std::string>() { return Text; }
template<> constexpr Value::Kind Value::kind_of<Date>() { return DateTime; }
template<> constexpr Value::Kind Value::kind_of<Vec3>() { return Vector; }
template<> constexpr Value::Kind Value::kind_of<EnumValue>() { return Enum; }
template<> constexpr Value::Kind Value::kind_of<Callback>() { return Call; }
template<> constexpr Value::Kind Value::kind_of<ValueList>() { return List; }
template<> constexpr Value::Kind Value::kind_of<ValueMap>() { return Map; }

// A map from strings to values that keeps insertion order. Large maps get a hash index. References to an
// entry stay valid until it is erased, so map["new"] = map["old"] is safe.
class ValueMap {
public:
	using Entry = std::pair<std::string, Value>;
	class Iterator;
	ValueMap() noexcept;
	ValueMap(std::initializer_list<Entry> entries);
	ValueMap(const ValueMap& other);
	ValueMap(ValueMap&& other) noexcept;
	ValueMap& operator=(ValueMap other) noexcept;
	~ValueMap();

	const Value* find(std::string_view key) const;
	Value* find(std::string_view key) { return const_cast<Value*>(std::as_const(*this).find(key)); }
	bool contains(std::string_view key) const { return find(key) != nullptr; }
	Value& operator[](std::string_view key); // inserts the key if it is missing
	void set(std::string key, Value value);
	bool erase(std::string_view key);
	void clear();
	size_t size() const { return m_entries.size(); }
	bool empty() const { return m_entries.empty(); }
	Iterator begin() const;
	Iterator end() const;
	bool operator==(const ValueMap& other) const; // ignores the order of entries

private:
	Value& add(std::string key);
	void build_index();

	std::vector<std::unique_ptr<Entry>> m_entries;
	// Hash table of positions in m_entries; null for small maps.
	std::unique_ptr<std::vector<uint32_t>> m_index;
};

class ValueMap::Iterator {
public:
	using value_type = Entry;
	using difference_type = std::ptrdiff_t;

	Iterator() = default;
	explicit Iterator(const std::unique_ptr<Entry>* at) : m_at(at) {}
	const Entry& operator*() const { return **m_at; }
	const Entry* operator->() const { return m_at->get(); }
	Iterator& operator++() { return ++m_at, *this; }
	Iterator operator++(int) { return Iterator(m_at++); }
	Iterator& operator--() { return --m_at, *this; }
	Iterator operator+(difference_type steps) const { return Iterator(m_at + steps); }
	Iterator operator-(difference_type steps) const { return Iterator(m_at - steps); }
	difference_type operator-(Iterator other) const { return m_at - other.m_at; }
	bool operator==(const Iterator&) const = default;

private:
	const std::unique_ptr<Entry>* m_at = nullptr;
};
inline ValueMap::Iterator ValueMap::begin() const { return Iterator(m_entries.data()); }
inline ValueMap::Iterator ValueMap::end() const { return Iterator(m_entries.data() + m_entries.size()); }

} // namespace engine
