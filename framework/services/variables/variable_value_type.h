// Which value of the remote variables a listing shows.
#pragma once

namespace hadrix {

enum class VariableValueType {
	Dashboard,    // the last value received
	Local,        // the effective value
	CodeDefault,  // the built-in default
	OverridesOnly // the effective value, for overridden variables only
};

} // namespace hadrix
