// Remote variables that testers pin with a file.
#pragma once

#include "engine/core/event.h"
#include "engine/core/value.h"
#include "framework/runtime/lifecycle/singleton.h"
#include "framework/services/variables/ab_value_conversion.h"
#include "framework/services/variables/variable_value_type.h"

#include <optional>
#include <string>

namespace hadrix {

// The file lies in the folder of the testers' program and is read once a run, when the remote variables
// start: a JSON object of values by remote key. What it pins wins over the remote service and the defaults.
class ABVariableFileOverrides : public Singleton<ABVariableFileOverrides> {
public:
	static constexpr const char* OVERRIDES_ENABLED_KEY = "VariableOverridesEnabled";
	static constexpr const char* OVERRIDES_DIRECTORY_NAME = "ABVariableOverrides";
	// Raised once, when the file was read, whatever it held.
	static inline engine::Event<> on_override_file_loaded_event;

	void initialize();
	bool IsEnabled() const { return m_is_enabled; }
	bool Loaded() const { return m_loaded; }
	bool HasOverrides() const { return !m_variables.empty(); }
	const engine::ValueMap& Variables() const { return m_variables; }

	// None when the file has none, or one that is no T.
	template<class T> std::optional<T> get_variable_override(const std::string& name) const
	{
		const engine::Value* value = m_variables.find(name);
		return value && !value->is_nothing() ? from_override<T>(*value) : std::nullopt;
	}

	// Writes the listing beside the override file, under its name when none is given. Answers the path, empty
	// when nothing was written.
	std::string export_variable_state(const std::string& file_name, VariableValueType type,
	                                  bool include_data_type) const;
	std::string get_local_file_contents() const;
	void parse_config_file(const std::string& json);

private:
	std::string m_overrides_directory_path, m_overrides_file_name;
	bool m_is_enabled = false, m_loaded = false;
	engine::ValueMap m_variables;
};

} // namespace hadrix
