// Authored fields: what content files may set, what copying copies and what the content checks read.
#pragma once

#include "engine/core/enum.h"
#include "engine/core/living.h"
#include "engine/core/record.h"

#include <cstdint>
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

// The plain name of a class, also of one that is only declared.
template<class T> constexpr std::string_view type_name()
{
	std::string_view name = __PRETTY_FUNCTION__; // "... [T = engine::Name]"
	name = name.substr(name.find("T = ") + 4);
	name.remove_suffix(1);
	const size_t last = name.rfind(':');
	return last == name.npos ? name : name.substr(last + 1);
}

// What a field is, whatever class it stands in. Add a kind here once and every class may use it.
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
		RecordValue, // a record inside the object: see visit
		RecordOf,    // std::shared_ptr to a record of the class named below or one derived from it
		List         // of the element type
	};
	Kind kind;
	std::string_view class_name{};
	const EnumTable& (*enum_table)() = nullptr;
	void (*assign)(void* to, const void* from) = nullptr;
	Record& (*record)(void* field) = nullptr; // RecordValue
	bool (*put_record)(void* field,
	                   std::shared_ptr<Record> record) = nullptr; // RecordOf; false when of another class
	std::shared_ptr<Record> (*get_record)(const void* field) = nullptr; // RecordOf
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

template<class T> struct FieldTypeOf {
	template<class U> static void assign(void* to, const void* from)
	{
		*static_cast<U*>(to) = *static_cast<const U*>(from);
	}
	static constexpr FieldType make()
	{
		FieldType type{};
		type.assign = &assign<T>;
		if constexpr (std::is_same_v<T, bool>)
			type.kind = FieldType::Bool;
		else if constexpr (std::is_same_v<T, int32_t>)
			type.kind = FieldType::Int32;
		else if constexpr (std::is_same_v<T, int64_t>)
			type.kind = FieldType::Int64;
		else if constexpr (std::is_same_v<T, float>)
			type.kind = FieldType::Float;
		else if constexpr (std::is_same_v<T, double>)
			type.kind = FieldType::Double;
		else if constexpr (std::is_same_v<T, std::string>)
			type.kind = FieldType::Text;
		else if constexpr (std::is_same_v<T, Vec2>)
			type.kind = FieldType::Vector2;
		else if constexpr (std::is_same_v<T, Vec3>)
			type.kind = FieldType::Vector3;
		else if constexpr (std::is_same_v<T, Color>)
			type.kind = FieldType::Colour;
		else if constexpr (std::is_same_v<T, Curve>)
			type.kind = FieldType::CurveKeys;
		else if constexpr (std::is_same_v<T, Date>)
			type.kind = FieldType::DateTime;
		else if constexpr (std::is_same_v<T, CallbackList>)
			type.kind = FieldType::Calls;
		else if constexpr (std::is_enum_v<T>) {
			static_assert(sizeof(T) == sizeof(int32_t));
			type.kind = FieldType::Enum;
			type.enum_table = []() -> const EnumTable& { return enum_table(T{}); };
		} else {
			static_assert(std::is_base_of_v<Record, T>, "no kind of authored field");
			type.kind = FieldType::RecordValue;
			type.class_name = type_name<T>();
			type.record = [](void* field) -> Record& { return *static_cast<T*>(field); };
		}
		return type;
	}
};

template<class T> struct FieldTypeOf<Ref<T>> {
	static constexpr FieldType make()
	{
		FieldType type{};
		type.kind = std::is_same_v<T, SceneObject> ? FieldType::Object : FieldType::ComponentOf;
		type.class_name = type_name<T>();
		type.assign = [](void* to, const void* from) {
			*static_cast<AnyRef*>(to) = *static_cast<const AnyRef*>(from);
		};
		return type;
	}
};

template<class T> struct FieldTypeOf<std::shared_ptr<T>> {
	static constexpr FieldType make()
	{
		FieldType type{};
		type.kind = FieldType::RecordOf;
		type.class_name = type_name<T>();
		type.assign = &FieldTypeOf<void>::template assign<std::shared_ptr<T>>;
		type.put_record = [](void* field, std::shared_ptr<Record> record) {
			auto cast = std::dynamic_pointer_cast<T>(std::move(record));
			if (!cast) return false;
			*static_cast<std::shared_ptr<T>*>(field) = std::move(cast);
			return true;
		};
		type.get_record = [](const void* field) -> std::shared_ptr<Record> {
			return *static_cast<const std::shared_ptr<T>*>(field);
		};
		return type;
	}
};

template<class T> inline constexpr FieldType FIELD_TYPE = FieldTypeOf<T>::make();

template<class T> struct FieldTypeOf<std::vector<T>> {
	static constexpr FieldType make()
	{
		using Items = std::vector<T>;
		FieldType type{};
		type.kind = FieldType::List;
		type.assign = &FieldTypeOf<void>::template assign<Items>;
		type.element = &FIELD_TYPE<T>;
		type.size = [](const void* list) { return static_cast<const Items*>(list)->size(); };
		type.at = [](void* list, size_t index) -> void* { return &(*static_cast<Items*>(list))[index]; };
		type.resize = [](void* list, size_t size) { static_cast<Items*>(list)->resize(size); };
		return type;
	}
};

// Walks the authored fields of an object: the content loader, copying and the content checks are visitors.
class FieldVisitor {
public:
	virtual ~FieldVisitor() = default;
	virtual void field(std::string_view name, Field field) = 0;

	template<class... F> void visit(std::string_view list, F&... all)
	{
		(field(next_entry(list), Field{&FIELD_TYPE<F>, &all}), ...);
	}
};

// The field of that name, m_ before it or not; type is none when there is none.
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
