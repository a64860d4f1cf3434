// Authored fields: what content files may set, what copying copies and what the content checks read.
#pragma once

#include "engine/objects/living.h"
#include "engine/objects/record.h"
#include "engine/values/enum.h"

#include <cstdint>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace engine {

class CallbackList;
class Component;
class Curve;
class Date;
class FieldVisitor;
class SceneObject;
struct Color;
struct Vec2;
struct Vec3;

// Returns the unqualified name of T, which may be an incomplete type.
template<class T> constexpr std::string_view type_name()
{
	std::string_view name = __PRETTY_FUNCTION__; // "... [T = engine::Name]"
	name = name.substr(name.find("T = ") + 4);
	name.remove_suffix(1);
	const size_t last = name.rfind(':');
	return last == name.npos ? name : name.substr(last + 1);
}

// Run-time description of a field's type. A kind added here is available to every class.
struct FieldType {
	enum Kind {
		Bool,
		Int32,
		Int64,
		Float,
		Double,
		Text,
		Vector2,
		Vector3,
		Colour,
		CurveKeys,
		DateTime,
		Calls,       // a CallbackList
		Enum,        // an int32_t with the table below
		Object,      // Ref<SceneObject>, held as AnyRef
		ComponentOf, // Ref<T> of the class named below, held as AnyRef
		RecordValue, // a record held by value; accessed through `record`
		RecordOf,    // std::shared_ptr to a record of the class named below or one derived from it
		List         // of the element type
	};
	Kind kind;
	std::string_view class_name{};
	const EnumTable& (*enum_table)() = nullptr;
	Record& (*record)(void* field) = nullptr; // RecordValue
	// RecordOf; returns false if the record has the wrong class.
	bool (*put_record)(void* field, std::shared_ptr<Record> record) = nullptr;
	std::shared_ptr<Record> (*get_record)(const void* field) = nullptr; // RecordOf
	void (*clear)(void* field) = nullptr;                               // RecordOf
	const FieldType* element = nullptr;
	size_t (*size)(const void* list) = nullptr;
	void* (*at)(void* list, size_t index) = nullptr;
	void (*resize)(void* list, size_t size) = nullptr;
};

// One field of one object.
struct Field {
	const FieldType* type;
	void* data;

	template<class T> T& as() const { return *static_cast<T*>(data); }
	size_t size() const { return type->size(data); }
	Field operator[](size_t index) const { return {type->element, type->at(data, index)}; }
	Field append() const
	{
		type->resize(data, size() + 1);
		return (*this)[size() - 1];
	}
};

// Maps a C++ type to its FieldType. The pointer only selects the overload and is never dereferenced.
constexpr FieldType field_type(bool*) { return {FieldType::Bool}; }
constexpr FieldType field_type(int32_t*) { return {FieldType::Int32}; }
constexpr FieldType field_type(int64_t*) { return {FieldType::Int64}; }
constexpr FieldType field_type(float*) { return {FieldType::Float}; }
constexpr FieldType field_type(double*) { return {FieldType::Double}; }
constexpr FieldType field_type(std::string*) { return {FieldType::Text}; }
constexpr FieldType field_type(Vec2*) { return {FieldType::Vector2}; }
constexpr FieldType field_type(Vec3*) { return {FieldType::Vector3}; }
constexpr FieldType field_type(Color*) { return {FieldType::Colour}; }
constexpr FieldType field_type(Curve*) { return {FieldType::CurveKeys}; }
constexpr FieldType field_type(Date*) { return {FieldType::DateTime}; }
constexpr FieldType field_type(CallbackList*) { return {FieldType::Calls}; }
constexpr FieldType field_type(Ref<SceneObject>*) { return {FieldType::Object, "SceneObject"}; }
template<class T> constexpr FieldType field_type(Ref<T>*) { return {FieldType::ComponentOf, type_name<T>()}; }
template<class T> constexpr FieldType field_type(std::vector<T>*);

template<class T> requires std::is_enum_v<T>
constexpr FieldType field_type(T*)
{
	static_assert(sizeof(T) == sizeof(int32_t));
	FieldType type{FieldType::Enum};
	type.enum_table = []() -> const EnumTable& { return enum_table(T{}); };
	return type;
}

template<class T> requires std::is_base_of_v<Record, T>
constexpr FieldType field_type(T*)
{
	FieldType type{FieldType::RecordValue, type_name<T>()};
	type.record = [](void* field) -> Record& { return *static_cast<T*>(field); };
	return type;
}

template<class T> constexpr FieldType field_type(std::shared_ptr<T>*)
{
	using Pointer = std::shared_ptr<T>;
	FieldType type{FieldType::RecordOf, type_name<T>()};
	type.put_record = [](void* field, std::shared_ptr<Record> record) {
		auto cast = std::dynamic_pointer_cast<T>(std::move(record));
		if (!cast) return false;
		*static_cast<Pointer*>(field) = std::move(cast);
		return true;
	};
	type.get_record = [](const void* field) -> std::shared_ptr<Record> {
		return *static_cast<const Pointer*>(field);
	};
	type.clear = [](void* field) { static_cast<Pointer*>(field)->reset(); };
	return type;
}

template<class T> inline constexpr FieldType FIELD_TYPE = field_type(static_cast<T*>(nullptr));

template<class T> constexpr FieldType field_type(std::vector<T>*)
{
	using Items = std::vector<T>;
	FieldType type{FieldType::List};
	type.element = &FIELD_TYPE<T>;
	type.size = [](const void* list) { return static_cast<const Items*>(list)->size(); };
	type.at = [](void* list, size_t index) -> void* { return &(*static_cast<Items*>(list))[index]; };
	type.resize = [](void* list, size_t size) { static_cast<Items*>(list)->resize(size); };
	return type;
}

// Walks the authored fields of an object: the content loader, copying and the content checks are visitors.
class FieldVisitor {
public:
	virtual ~FieldVisitor() = default;
	virtual void field(std::string_view name, Field field) = 0;

	template<class... F> void visit(std::string_view list, F&... all)
	{
		visit_all(list, {Field{&FIELD_TYPE<F>, &all}...});
	}

private:
	void visit_all(std::string_view list, std::initializer_list<Field> fields);
};

// Finds a field by name, with or without the m_ prefix. The result's `type` is null if there is no such
// field.
Field find_field(Record& record, std::string_view name);
Field find_field(Component& component, std::string_view name);

// In the body of a component or record: FIELDS(m_label_level, m_scale_drag), what authored data may set.
#define FIELDS(...)                                       \
	void visit_fields(::engine::FieldVisitor& v) override \
	{                                                     \
		Base::visit_fields(v);                            \
		v.visit(#__VA_ARGS__, __VA_ARGS__);               \
	}

} // namespace engine
