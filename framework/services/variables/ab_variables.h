// The remote variables of the whole program. They read like constants:
//	const float wait = ABVariables::CANDY_SPAWN_COOLDOWN_MIN;
//	for (const auto& entry : split(ABVariables::LUCKY_EVENT_WEIGHTS.Value(), '|'))
//	ABVariables::TIME_CHEAT_COUNT->OnValueChanged	with ab_variable.h
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace hadrix {

class ABVariableBase;
template<class T> class ABVariable;
template<class T> class ABVariableArray;

// A cheap, copyable handle to one variable.
template<class Variable, class T> class ABVariableHandle {
public:
	constexpr explicit ABVariableHandle(uint16_t row) : m_row(row) {}
	const T& Value() const; // the current effective value
	operator const T&() const { return Value(); }
	Variable* operator->() const;

private:
	uint16_t m_row;
};

// All variables are created when the first one is read, and are never destroyed.
class ABVariables {
public:
	using Int = ABVariableHandle<ABVariable<int32_t>, int32_t>;
	using Float = ABVariableHandle<ABVariable<float>, float>;
	using Bool = ABVariableHandle<ABVariable<bool>, bool>;
	using Text = ABVariableHandle<ABVariable<std::string>, std::string>;
	using Secret = Text; // the value never appears in listings, files or messages
	using TextArray = ABVariableHandle<ABVariableArray<std::string>, std::vector<std::string>>;

	enum Row : uint16_t {
#define AB_VARIABLE(KIND, FIELD, KEY, DEFAULT) ROW_OF_##FIELD,
#include "framework/services/variables/ab_variable_table.inc"
#undef AB_VARIABLE
	};
#define AB_VARIABLE(KIND, FIELD, KEY, DEFAULT) static constexpr KIND FIELD{ROW_OF_##FIELD};
#include "framework/services/variables/ab_variable_table.inc"
#undef AB_VARIABLE

	static void initialize() { all(); }
	struct Entry {
		const char* field_name;
		ABVariableBase* variable;
	};
	static const std::vector<Entry>& all(); // in the order of the table

	// Lookup by remote key. The getters return the fallback if no variable of that type has the key.
	static ABVariableBase* get_variable(const std::string& name);
	static bool get_bool(const std::string& name, bool fallback = false);
	static int32_t get_int(const std::string& name, int32_t fallback = 0);
	static float get_float(const std::string& name, float fallback = 0);
	static std::string get_string(const std::string& name, const std::string& fallback);
	template<class T> using Array = std::vector<T>;
	static Array<std::string> get_string_array(const std::string& name, const Array<std::string>& fallback);
	static Array<int32_t> get_int_array(const std::string& name, const Array<int32_t>& fallback);
	static Array<float> get_float_array(const std::string& name, const Array<float>& fallback);
	static Array<bool> get_bool_array(const std::string& name, const Array<bool>& fallback);
};

} // namespace hadrix
