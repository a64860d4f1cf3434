// Which value of the remote variables a listing shows.
#pragma once

namespace hadrix {

enum class VariableValueType {
	Dashboard,    // the last received
	Local,        // the one in force
	CodeDefault,  // the built-in one
	OverridesOnly // the one in force, of overridden variables only
};

} // namespace hadrix
