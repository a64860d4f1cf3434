#include "framework/services/variables/ab_variable.h"

#include "engine/core/developer_build.h"
#include "engine/values/format.h"
#include "framework/services/variables/ab_value_conversion.h"
#include "framework/services/variables/ab_variable_file_overrides.h"

namespace hadrix {

template<class T> std::string ABVariableBounds<T>::text() const
{
	const auto text = [](std::optional<T> bound) { return bound ? engine::Value(*bound).text() : "None"; };
	return engine::format("\nMin Value: {0}\nMax Value: {1}", text(m_min), text(m_max));
}

template<class T>
ABVariable<T>::ABVariable(std::string name, T default_value, ABVariableBounds<T> bounds)
    : ABVariableBase(std::move(name)),
      DefaultValue(std::move(default_value)),
      m_bounds(bounds),
      m_latest_received_value(DefaultValue),
      m_value(DefaultValue)
{
	connect();
}

template<class T> std::string_view ABVariable<T>::UnderlyingType() const { return TYPE_TAG<T>; }

template<class T> void ABVariable<T>::update()
{
	const T& value = m_override ? *m_override : m_latest_received_value;
	m_value = m_bounds.contains(value) ? value : DefaultValue;
	OnValueChanged();
}

template<class T> void ABVariable<T>::var_value_changed_listener(const engine::Value& value)
{
	const std::optional<T> converted = from_remote_value<T>(value);
	m_latest_received_value = converted.value_or(DefaultValue);
	update();
	if (!converted || !m_bounds.contains(*converted)) track_invalid_value_event(value);
}

template<class T> void ABVariable<T>::apply_file_override()
{
	if (auto value = ABVariableFileOverrides::Instance().get_variable_override<T>(Name))
		m_override = std::move(value);
	update();
}

template<class T> bool ABVariable<T>::debug_set_override_value(const engine::Value& value)
{
	if (!engine::is_developer_build()) return false;
	std::optional<T> converted = from_override<T>(value);
	if (!converted) return false;
	m_override = std::move(converted);
	update();
	return true;
}

template<class T> void ABVariable<T>::debug_clear_set_value()
{
	m_override.reset();
	update();
}

template class ABVariable<int32_t>;
template class ABVariable<float>;
template class ABVariable<bool>;
template class ABVariable<std::string>;

} // namespace hadrix
