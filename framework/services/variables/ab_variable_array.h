// Remote variables that hold a list. The service and the listings see it as one comma-separated string.
#pragma once

#include "framework/services/variables/ab_variable_base.h"

#include <optional>
#include <vector>

namespace hadrix {

// Elements are not trimmed, and empty ones are kept. The string is parsed lazily, on the first read after a
// change. Instantiated for int32_t, float, bool and std::string.
template<class T> class ABVariableArray : public ABVariableBase {
public:
	ABVariableArray(std::string name, std::vector<T> default_value);
	const std::vector<T> DefaultValue;
	const std::vector<T>& Value() const; // the effective value; the default if it cannot be parsed
	const std::string& UnparsedDefaultValue() const { return m_unparsed_default_value; }
	const std::string& UnparsedValue() const { return m_override ? *m_override : m_latest_received_value; }
	const std::string& RawValue() const { return m_latest_received_value; }

	bool OverrideEnabled() const override { return m_override.has_value(); }
	std::string_view UnderlyingType() const override;
	std::string_view ValueType() const override;
	std::string debug_get_current_value_as_string() const override; // as JSON

	// Accepts a list, or a comma-separated string with or without brackets.
	bool debug_set_override_value(const engine::Value& value) override;
	void clear_override() override;
	void var_value_changed_listener(const engine::Value& value) override;

protected:
	void apply_file_override() override;
	engine::Value default_object() const override { return UnparsedDefaultValue(); }
	engine::Value value_object() const override { return UnparsedValue(); }
	engine::Value raw_object() const override { return RawValue(); }

private:
	std::vector<T> parse_values() const;
	void set_override(std::optional<std::string> text);

	std::string m_unparsed_default_value;
	std::string m_latest_received_value;
	std::optional<std::string> m_override;
	mutable std::optional<std::vector<T>> m_value_array; // parse cache; nullopt when stale
};

using ABVariableArrayInt = ABVariableArray<int32_t>;
using ABVariableArrayFloat = ABVariableArray<float>;
using ABVariableArrayBool = ABVariableArray<bool>;
using ABVariableArrayString = ABVariableArray<std::string>;

} // namespace hadrix
