// One loose value: decoded JSON, plugin messages, metric data, and the arguments of screens.
#pragma once

#include "engine/core/date.h"
#include "engine/core/enum.h"
#include "engine/core/living.h"
#include "engine/core/math.h"
#include "engine/core/record.h"

#include <functional>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Value;
class ValueMap;
using ValueList = std::vector<Value>;
using Callback = std::function<void()>;

// A member of an enumeration, with the enumeration.
struct EnumValue {
	int32_t value = 0;
	const EnumTable* table = nullptr;
	bool operator==(const EnumValue&) const = default;
};

// Kinds are exact: a float is no double, an enumeration member no integer. Copies are whole copies;
// only records are shared.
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

	Value() = default;
	Value(std::nullptr_t) {}
	template<class T> requires std::is_arithmetic_v<T>
	Value(T value);
	Value(const char* text);
	Value(std::string text);
	Value(std::string_view text);
	Value(Date date);
	Value(Vec3 vector);
	Value(EnumValue member);
	template<NamedEnum E> Value(E member) : Value(EnumValue{int32_t(member), &enum_table(member)}) {}
	Value(std::shared_ptr<Record> record); // none is Nothing
	template<class T> requires std::is_base_of_v<Record, T>
	Value(std::shared_ptr<T> record) : Value(std::shared_ptr<Record>(std::move(record)))
	{}
	Value(AnyRef reference);
	template<class T> Value(Ref<T> reference) : Value(AnyRef(reference)) {}
	Value(Callback callback); // an empty one is Nothing
	Value(ValueList list);
	Value(ValueMap map);
	Value(const Value& other);
	Value(Value&& other) noexcept;
	Value& operator=(const Value& other);
	Value& operator=(Value&& other) noexcept;
	~Value();

	Kind kind() const { return m_kind; }
	bool is_nothing() const { return m_kind == Nothing; }
	bool is_integer() const { return m_kind >= Int8 && m_kind <= UInt64; }
	bool is_number() const { return m_kind >= Int8 && m_kind <= Double; }

	// What it holds when it is of exactly that kind, else nullptr. T is bool, one of the number types,
	// char32_t, std::string, Date, Vec3, EnumValue, Callback, ValueList or ValueMap.
	template<class T> const T* get_if() const;
	template<class T> T* get_if() { return const_cast<T*>(std::as_const(*this).template get_if<T>()); }
	template<class T> T get_or(T otherwise) const
	{
		const T* held = get_if<T>();
		return held ? *held : otherwise;
	}
	// The member when it is one of E.
	template<NamedEnum E> const E* get_if_enum() const;
	// The record, scene object or component when it is a T or derived from it, else none.
	template<class T> std::shared_ptr<T> record() const { return std::dynamic_pointer_cast<T>(held_record()); }
	template<class T> Ref<T> reference() const { return dynamic_cast<T*>(held_living()); }

	double as_double() const; // any number, truth as 1 or 0; else 0
	std::string text() const; // a stable text form, for messages and conversions: "True", "0.25", "Soft"

	// The entry of a map, Nothing when there is none or when this is no map.
	const Value& operator[](std::string_view key) const;
	bool operator==(const Value& other) const; // numbers of different kinds differ

private:
	std::shared_ptr<Record> held_record() const;
	Living* held_living() const;

	Kind m_kind = Nothing;
	// ... see value.cpp
};

// Text keys to values, in the order in which they were added. Look-ups stay fast when it is large.
class ValueMap {
public:
	using Entry = std::pair<std::string, Value>;
	ValueMap() = default;
	ValueMap(std::initializer_list<Entry> entries);

	const Value* find(std::string_view key) const;
	Value* find(std::string_view key);
	bool contains(std::string_view key) const { return find(key) != nullptr; }
	Value& operator[](std::string_view key); // added when it is missing
	void set(std::string key, Value value);
	bool erase(std::string_view key);
	void clear();
	size_t size() const;
	bool empty() const { return size() == 0; }
	std::vector<Entry>::const_iterator begin() const;
	std::vector<Entry>::const_iterator end() const;
	bool operator==(const ValueMap& other) const; // whatever the order
};

} // namespace engine
