#include "framework/services/variables/ab_variable_array.h"

#include "framework/runtime/text/json_utility.h"
#include "framework/services/variables/ab_value_conversion.h"
#include "framework/services/variables/ab_variable_file_overrides.h"

#include <algorithm>

namespace hadrix {

static std::string joined(const engine::ValueList& elements)
{
	std::string text;
	for (const engine::Value& element : elements)
		text += (&element == &elements[0] ? "" : ",") + element.text();
	return text;
}

template<class T> static engine::ValueList values_of(const std::vector<T>& elements)
{
	engine::ValueList values;
	for (const T& element : elements) values.emplace_back(element);
	return values;
}

template<class T>
ABVariableArray<T>::ABVariableArray(std::string name, std::vector<T> default_value)
    : ABVariableBase(std::move(name)),
      DefaultValue(std::move(default_value)),
      m_unparsed_default_value(joined(values_of(DefaultValue))),
      m_latest_received_value(m_unparsed_default_value)
{
	connect();
}

template<class T> std::string_view ABVariableArray<T>::UnderlyingType() const
{
	return TYPE_TAG<std::string>;
}
template<class T> std::string_view ABVariableArray<T>::ValueType() const { return ARRAY_TYPE_TAG<T>; }

template<class T> const std::vector<T>& ABVariableArray<T>::Value() const
{
	if (!m_value_array) m_value_array = parse_values();
	return *m_value_array;
}

template<class T> std::vector<T> ABVariableArray<T>::parse_values() const
{
	constexpr bool HOLDS_TEXTS = std::is_same_v<T, std::string>;
	const std::string& text = UnparsedValue();
	if (text.empty()) return HOLDS_TEXTS ? DefaultValue : std::vector<T>{};
	std::vector<T> values;
	for (size_t start = 0, end = 0; end != text.npos; start = end + 1) {
		end = text.find(',', start);
		const auto value = from_remote_value<T>(text.substr(start, end == text.npos ? end : end - start));
		if (!value) {
			track_invalid_value_event(text);
			return DefaultValue;
		}
		values.push_back(*value);
	}
	return values;
}

template<class T> void ABVariableArray<T>::var_value_changed_listener(const engine::Value& value)
{
	m_latest_received_value = value.text();
	if (!m_override) m_value_array.reset();
	OnValueChanged();
}

template<class T> void ABVariableArray<T>::set_override(std::optional<std::string> text)
{
	m_override = std::move(text);
	m_value_array.reset();
}

template<class T> void ABVariableArray<T>::apply_file_override()
{
	auto text = ABVariableFileOverrides::Instance().get_variable_override<std::string>(Name);
	if (!text) return;
	set_override(std::move(text));
	OnValueChanged();
}

template<class T> void ABVariableArray<T>::clear_override()
{
	set_override({});
	OnValueChanged();
}

template<class T> bool ABVariableArray<T>::debug_set_override_value(const engine::Value& value)
{
	if (const auto* elements = value.get_if<engine::ValueList>()) {
		if (std::ranges::any_of(*elements, &engine::Value::is_nothing)) return false;
		set_override(joined(*elements));
		OnValueChanged();
		return true;
	}
	if (!value.is_nothing() && value.kind() != engine::Value::Text) return false;
	std::string text = value.text();
	text.erase(0, std::min(text.find_first_not_of("[]"), text.size()));
	text.erase(text.find_last_not_of("[]") + 1);
	set_override(std::move(text));
	return true;
}

template<class T> std::string ABVariableArray<T>::debug_get_current_value_as_string() const
{
	std::string text = JSONUtility::encode_json(values_of(Value())).value_or("null");
	if constexpr (std::is_same_v<T, std::string>) std::erase(text, '"');
	return text;
}

template class ABVariableArray<int32_t>;
template class ABVariableArray<float>;
template class ABVariableArray<bool>;
template class ABVariableArray<std::string>;

} // namespace hadrix
