// What all remote variables have in common.
#pragma once

#include "engine/core/event.h"
#include "engine/values/value.h"

#include <string>
#include <string_view>

namespace hadrix {

// A named value with a built-in default. The remote service can replace the value, and a QA override takes
// precedence over both.
class ABVariableBase : public engine::Living {
public:
	const std::string Name;         // the remote key
	engine::Event<> OnValueChanged; // also raised if the value is unchanged or masked by an override

	virtual bool OverrideEnabled() const = 0;
	virtual bool IsSecret() const { return false; } // if true, the values below read as empty

	// For array variables these return the comma-separated string.
	engine::Value DefaultValueObject() const { return shown(default_object()); }
	engine::Value ValueObject() const { return shown(value_object()); }  // effective value
	engine::Value RawValueObject() const { return shown(raw_object()); } // last received
	std::string RawValueString() const { return RawValueObject().text(); }
	virtual std::string_view UnderlyingType() const = 0; // the type tag used by the remote service
	virtual std::string_view ValueType() const = 0;      // the type tag of Value()
	virtual std::string debug_get_current_value_as_string() const { return ValueObject().text(); }
	virtual std::string ToString() const;

	virtual bool debug_set_override_value(const engine::Value& value) = 0; // returns true if accepted
	virtual void clear_override() = 0;
	virtual void var_value_changed_listener(const engine::Value& value) = 0; // from the remote service

protected:
	explicit ABVariableBase(std::string name) : Name(std::move(name)) {}
	void connect(); // subclass constructors must call this last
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
