#include "framework/services/variables/ab_variables.h"

#include "framework/runtime/device/framework_settings.h"
#include "framework/runtime/diagnostics/debug_manager.h"
#include "framework/services/variables/ab_test_manager.h"
#include "framework/services/variables/ab_variable.h"
#include "framework/services/variables/ab_variable_array.h"

#include <cstdlib>

namespace hadrix {

namespace {

// A string variable whose value is hidden from listings.
class ABVariableSecret final : public ABVariable<std::string> {
public:
	ABVariableSecret(const char* name, const char* environment_variable)
	    : ABVariable(name, text_of(std::getenv(environment_variable)))
	{}
	bool IsSecret() const override { return true; }

private:
	static std::string text_of(const char* text) { return text ? text : ""; }
};

ABVariableBase* make_Int(const char* name, int32_t value) { return new ABVariableInt(name, value); }
ABVariableBase* make_Float(const char* name, float value) { return new ABVariableFloat(name, value); }
ABVariableBase* make_Bool(const char* name, bool value) { return new ABVariableBool(name, value); }
ABVariableBase* make_Text(const char* name, std::string value)
{
	return new ABVariableString(name, std::move(value));
}
ABVariableBase* make_TextArray(const char* name, std::string only_element)
{
	return new ABVariableArrayString(name, {std::move(only_element)});
}
ABVariableBase* make_Secret(const char* name, const char* environment_variable)
{
	return new ABVariableSecret(name, environment_variable);
}

std::vector<ABVariables::Entry> make_all()
{
	const FrameworkSettings& settings = FrameworkSettings::Instance();
	return {
#define AB_VARIABLE(KIND, FIELD, KEY, DEFAULT) {#FIELD, make_##KIND(KEY, DEFAULT)},
#include "framework/services/variables/ab_variable_table.inc"
#undef AB_VARIABLE
	};
}

template<class Variable, class T> auto value_or(const std::string& name, const T& fallback)
{
	const auto* variable = dynamic_cast<const Variable*>(ABVariables::get_variable(name));
	return variable ? variable->Value() : fallback;
}

// DebugManager needs this before any service has started.
[[maybe_unused]] const auto s_set_at_start =
    DebugManager::s_is_developer_device = [] { return ABVariables::DEBUG_IS_DEVELOPER_DEVICE.Value(); };

} // namespace

const std::vector<ABVariables::Entry>& ABVariables::all()
{
	static const auto& s_all = *new std::vector<Entry>(make_all());
	return s_all;
}

template<class Variable, class T> Variable* ABVariableHandle<Variable, T>::operator->() const
{
	return static_cast<Variable*>(ABVariables::all()[m_row].variable);
}
template<class Variable, class T> const T& ABVariableHandle<Variable, T>::Value() const
{
	return operator->()->Value();
}
template class ABVariableHandle<ABVariable<int32_t>, int32_t>;
template class ABVariableHandle<ABVariable<float>, float>;
template class ABVariableHandle<ABVariable<bool>, bool>;
template class ABVariableHandle<ABVariable<std::string>, std::string>;
template class ABVariableHandle<ABVariableArray<std::string>, std::vector<std::string>>;

ABVariableBase* ABVariables::get_variable(const std::string& name)
{
	initialize();
	return ABTestManager::Instance().get_variable(name);
}
bool ABVariables::get_bool(const std::string& name, bool fallback)
{
	return value_or<ABVariableBool>(name, fallback);
}
int32_t ABVariables::get_int(const std::string& name, int32_t fallback)
{
	return value_or<ABVariableInt>(name, fallback);
}
float ABVariables::get_float(const std::string& name, float fallback)
{
	return value_or<ABVariableFloat>(name, fallback);
}
std::string ABVariables::get_string(const std::string& name, const std::string& fallback)
{
	return value_or<ABVariableString>(name, fallback);
}
ABVariables::Array<std::string> ABVariables::get_string_array(const std::string& name,
                                                              const Array<std::string>& fallback)
{
	return value_or<ABVariableArrayString>(name, fallback);
}
ABVariables::Array<int32_t> ABVariables::get_int_array(const std::string& name,
                                                       const Array<int32_t>& fallback)
{
	return value_or<ABVariableArrayInt>(name, fallback);
}
ABVariables::Array<float> ABVariables::get_float_array(const std::string& name, const Array<float>& fallback)
{
	return value_or<ABVariableArrayFloat>(name, fallback);
}
ABVariables::Array<bool> ABVariables::get_bool_array(const std::string& name, const Array<bool>& fallback)
{
	return value_or<ABVariableArrayBool>(name, fallback);
}

} // namespace hadrix
