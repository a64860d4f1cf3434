/*
 * Stores a loosely typed value in a component field that is looked up by name at run time. The
 * field's declared type selects one of the put functions, which report by their result whether the
 * value was stored. set_serialized_field turns a failed lookup into a warning and a refused value
 * into an error, so one bad entry does not keep the rest of a map from being applied.
 */
#include "framework/runtime/scene/engine_object_creator.h"

#include "engine/core/log.h"
#include "engine/objects/field.h"

namespace hadrix {

using engine::FieldType;
using engine::Value;

namespace {

template<class T> bool put(engine::Field field, const Value& value)
{
	// A value that holds no T leaves the field as it was.
	const T* const held = value.get_if<T>();
	if (held) field.as<T>() = *held;
	return held != nullptr;
}

bool put_enum(engine::Field field, const Value& value)
{
	const engine::EnumValue* const held = value.get_if<engine::EnumValue>();
	// Enum tables are compared by address, so a value of another enum type is refused even if its
	// number exists here.
	if (!held || held->table != &field.type->enum_table()) return false;
	field.as<int32_t>() = held->value;
	return true;
}

bool put_reference(engine::Field field, const Value& value)
{
	const engine::Ref<engine::Living> living = value.reference<engine::Living>();
	const auto* const component = dynamic_cast<const engine::Component*>(living.get());
	// An Object field takes a scene object; a ComponentOf field takes a component of the declared
	// class.
	const bool fits = field.type->kind == FieldType::Object
	                      ? dynamic_cast<const engine::SceneObject*>(living.get()) != nullptr
	                      : component && component->is_a(field.type->class_name);
	// Nothing is accepted as well, while a reference of the wrong type leaves the field untouched.
	if (fits || value.is_nothing()) field.as<engine::AnyRef>() = living;
	return fits || value.is_nothing();
}

bool put_value(engine::Field field, const Value& value)
{
	switch (field.type->kind) {
	case FieldType::Bool: return put<bool>(field, value);
	case FieldType::Int32: return put<int32_t>(field, value);
	case FieldType::Int64: return put<int64_t>(field, value);
	case FieldType::Float: return put<float>(field, value);
	case FieldType::Double: return put<double>(field, value);
	case FieldType::Text: return put<std::string>(field, value);
	case FieldType::Vector3: return put<engine::Vec3>(field, value);
	case FieldType::DateTime: return put<engine::Date>(field, value);
	case FieldType::Enum: return put_enum(field, value);
	case FieldType::Object:
	case FieldType::ComponentOf: return put_reference(field, value);
	case FieldType::RecordOf: return field.type->put_record(field.data, value.record<engine::Record>());
	default: return false;
	}
}

} // namespace

void EngineObjectCreator::set_serialized_field(engine::Component& instance_object, std::string_view fieldname,
                                               const Value& value)
{
	const engine::Field field = engine::find_field(instance_object, fieldname);
	const std::string name(fieldname), owner(instance_object.class_name());
	// This test has to come first, because put_value reads field.type without checking it.
	if (!field.type)
		engine::log_warning("EngineObjectCreator: set_serialized_field: A private, instance field of " +
		                    name + " was not found in " + owner + ", or any base types.");
	else if (!put_value(field, value))
		engine::log_error("EngineObjectCreator: set_serialized_field: The field " + name + " in " + owner +
		                  " cannot hold " + value.text());
}

} // namespace hadrix
