// Makes a scene component and fills its authored fields from a map.
#pragma once

#include "engine/core/loop.h"
#include "engine/values/value.h"

#include <string_view>

namespace hadrix {

class EngineObjectCreator {
public:
	// Adds a T to parent_object itself. If that is null, adds it to a new inactive object, so on_wake() is
	// not called yet.
	template<class T>
	static T& create_object(engine::SceneObject* parent_object = nullptr,
	                        const engine::ValueMap& serialized_fields = {})
	{
		engine::SceneObject& object =
		    parent_object ? *parent_object : engine::Loop::current().root().add_child("", false);
		T& made = object.add<T>();
		for (const auto& [fieldname, value] : serialized_fields) set_serialized_field(made, fieldname, value);
		return made;
	}
	// Logs a warning for an unknown field and an error for a value of the wrong type.
	static void set_serialized_field(engine::Component& instance_object, std::string_view fieldname,
	                                 const engine::Value& value);
};

} // namespace hadrix
