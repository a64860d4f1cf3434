// What all remote variables have in common.
#pragma once

#include "engine/core/event.h"
#include "engine/core/value.h"

#include <string>
#include <string_view>

namespace hadrix {

// A named value with a built-in default, which the remote service can replace for the player, and which an
// override of the testers pins whatever the service sends.
class ABVariableBase : public engine::Living {
public:
	const std::string Name;         // the remote key
	engine::Event<> OnValueChanged; // also when the new value is the old one, or is masked by an override

	virtual bool OverrideEnabled() const = 0;
	virtual bool IsSecret() const { return false; } // then the texts and loose values below are empty

	// Of arrays, the text with the elements.
	engine::Value DefaultValueObject() const { return shown(default_object()); }
	engine::Value ValueObject() const { return shown(value_object()); }  // in force
	engine::Value RawValueObject() const { return shown(raw_object()); } // last received
	std::string RawValueString() const { return RawValueObject().text(); }
	virtual std::string_view UnderlyingType() const = 0; // as the remote service knows it: a type tag
	virtual std::string_view ValueType() const = 0;      // of what Value() answers
	virtual std::string debug_get_current_value_as_string() const { return ValueObject().text(); }
	virtual std::string ToString() const;

	virtual bool debug_set_override_value(const engine::Value& value) = 0; // whether it was accepted
	virtual void clear_override() = 0;
	virtual void var_value_changed_listener(const engine::Value& value) = 0; // from the remote service

protected:
	explicit ABVariableBase(std::string name) : Name(std::move(name)) {}
	void connect(); // the last that constructors do
	virtual void apply_file_override() = 0;
	void track_invalid_value_event(const engine::Value& value) const;

	virtual engine::Value default_object() const = 0;
	virtual engine::Value value_object() const = 0;
	virtual engine::Value raw_object() const = 0;

private:
	void on_override_file_loaded_listener();
	engine::Value shown(engine::Value value) const { return IsSecret() ? engine::Value("") : value; }
};

} // namespace hadrix
