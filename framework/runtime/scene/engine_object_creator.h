// Makes a scene component and fills its authored fields from a map.
#pragma once

#include "engine/core/loop.h"
#include "engine/core/value.h"

#include <string_view>

namespace hadrix {

class EngineObjectCreator {
public:
	// On the parent object itself, or on a new inactive one, where it does not wake yet.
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
	// A field that is missing is reported as a warning, a value that does not fit as an error.
	static void set_serialized_field(engine::Component& instance_object, std::string_view fieldname,
	                                 const engine::Value& value);
};

} // namespace hadrix
