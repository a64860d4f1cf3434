// Lets testers override remote variables with a file.
#pragma once

#include "engine/core/event.h"
#include "engine/values/value.h"
#include "framework/runtime/lifecycle/singleton.h"
#include "framework/services/variables/ab_value_conversion.h"
#include "framework/services/variables/variable_value_type.h"

#include <optional>
#include <string>

namespace hadrix {

// The file is a JSON object of values by remote key, in the QA toolkit's folder. It is read once per run,
// when the remote variables start. Its values take precedence over the remote service and the defaults.
class ABVariableFileOverrides : public Singleton<ABVariableFileOverrides> {
public:
	static constexpr const char* OVERRIDES_ENABLED_KEY = "VariableOverridesEnabled";
	static constexpr const char* OVERRIDES_DIRECTORY_NAME = "ABVariableOverrides";
	// Raised once after the file has been read, even if it has no overrides.
	static inline engine::Event<> on_override_file_loaded_event;

	void initialize();
	// Shows the tester that overrides are active, and names those that no variable has taken. Call it when
	// all variables are registered.
	void report() const;
	bool IsEnabled() const { return m_is_enabled; }
	bool Loaded() const { return m_loaded; }
	bool HasOverrides() const { return !m_variables.empty(); }
	const engine::ValueMap& Variables() const { return m_variables; }

	// Returns nullopt if the file has no override for the name, or the override is not a T.
	template<class T> std::optional<T> get_variable_override(const std::string& name) const
	{
		const engine::Value* value = m_variables.find(name);
		return value && !value->is_nothing() ? from_override<T>(*value) : std::nullopt;
	}

	// Writes the listing to the override file's folder; an empty file_name uses the override file's name.
	// Returns the path, or an empty string if nothing was written.
	std::string export_variable_state(const std::string& file_name, VariableValueType type,
	                                  bool include_data_type) const;
	std::string get_local_file_contents() const;
	void parse_config_file(const std::string& json);

private:
	std::string m_overrides_directory_path;
	std::string m_overrides_file_name;
	bool m_is_enabled = false;
	bool m_loaded = false;
	engine::ValueMap m_variables;
};

} // namespace hadrix
