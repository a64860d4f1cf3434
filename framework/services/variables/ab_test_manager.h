// Registry of all remote variables by key; applies downloaded values to them.
#pragma once

#include "engine/core/event.h"
#include "engine/values/value.h"
#include "framework/runtime/diagnostics/status_report.h"
#include "framework/runtime/lifecycle/singleton.h"
#include "framework/services/variables/variable_value_type.h"

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

namespace hadrix {

class ABVariableBase;
class ABTestAdapterBase;

// Remote values are applied once per run: the first download updates all variables at once, and later
// downloads only raise an event. Until then, or without an adapter, variables use their defaults and QA
// overrides.
class ABTestManager : public Singleton<ABTestManager>, public engine::Living {
public:
	static constexpr std::string_view VARIABLE_NAME_DATA_TYPE_SPLIT_FILE_FORMAT = "~~";
	static constexpr const char* AB_VARIABLES_FILENAME_FORMAT = "ABVariables{0}.txt";

	// Later calls do nothing. Call set_network_timeout() and subscribe to on_variables_updated_event first.
	void initialize(const std::string& user_id);
	// The adapter may be null.
	void initialize(const std::string& user_id, std::shared_ptr<ABTestAdapterBase> adapter);
	bool IsInitialized() const { return m_is_initialized; }
	const std::string& CurrentUserID() const { return m_current_user_id; }
	// Raised after downloaded values have been applied.
	static inline engine::Event<> on_variables_updated_event;
	// Raised for a later download, whose values are not applied.
	static inline engine::Event<> on_new_variable_values_downloaded_event;

	void set_network_timeout(int32_t start_seconds, int32_t download_seconds);
	void set_user_id(const std::string& user_id);
	void request_new_values_from_server();

	void add_variable(ABVariableBase& variable);                 // ignores a duplicate name
	ABVariableBase* get_variable(const std::string& name) const; // null if unknown

	// ---- Listings, in the order of the variable table; secret values are left out
	struct ABVariableInfo {
		std::string Identifier; // the remote key
		std::string FieldName;  // the field name in ABVariables
		engine::Value DefaultValue;
		engine::Value Value;
		engine::Value RawValue;
		std::string DataType;
		bool OverrideEnabled = false;
		std::string ToString() const;
	};
	static std::vector<ABVariableInfo> get_all_ab_variable_data();
	// Splits the listing into JSON objects of at most character_limit characters. A variable too long to fit
	// on its own is omitted.
	static std::vector<std::string> get_all_variables_as_json(int32_t character_limit, VariableValueType type,
	                                                          bool include_data_type);
	// Returns the listing as human-readable JSON.
	static std::string get_variable_state_json(VariableValueType type, bool include_data_type);
	// Writes the listing and returns the path, or an empty string if nothing was written. An empty list of
	// overrides deletes the file.
	static std::string write_variable_state(const std::string& path, VariableValueType type,
	                                        bool include_data_type);
	static std::string ABTestSaveDirectory();

private:
	void start_adapter();
	void on_new_values_available_listener();
	void load_latest_pulled_variable_values();
	StatusReport::Status on_request_status_listener();
	void clear_directory();

	std::shared_ptr<ABTestAdapterBase> m_ab_test_adapter;
	std::unordered_map<std::string, ABVariableBase*> m_variable_registry;
	bool m_is_initialized = false;
	bool m_initial_variable_download_complete = false;
	struct Timeouts {
		int32_t start;
		int32_t download;
	};
	std::optional<Timeouts> m_timeouts; // kept until there is an adapter
	std::string m_current_user_id;
	std::vector<std::string> m_status_report_files;
};

} // namespace hadrix
