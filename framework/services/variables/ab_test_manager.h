// All remote variables by their keys, and the way of the remote values to them.
#pragma once

#include "engine/core/event.h"
#include "engine/core/value.h"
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

// Remote values come once a run: the first download is applied to all variables at once, later ones are only
// announced. Until then, and without an adapter, variables have their defaults and the testers' overrides.
class ABTestManager : public Singleton<ABTestManager>, public engine::Living {
public:
	static constexpr std::string_view VARIABLE_NAME_DATA_TYPE_SPLIT_FILE_FORMAT = "~~";
	static constexpr const char* AB_VARIABLES_FILENAME_FORMAT = "ABVariables{0}.txt";

	// Once. The time-outs must be set and the event below be subscribed to before.
	void initialize(const std::string& user_id);
	void initialize(const std::string& user_id, std::shared_ptr<ABTestAdapterBase> adapter); // or none
	bool IsInitialized() const { return m_is_initialized; }
	const std::string& CurrentUserID() const { return m_current_user_id; }
	static inline engine::Event<> on_variables_updated_event;              // applied
	static inline engine::Event<> on_new_variable_values_downloaded_event; // not applied

	void set_network_timeout(int32_t start_seconds, int32_t download_seconds);
	void set_user_id(const std::string& user_id);
	void request_new_values_from_server();

	void add_variable(ABVariableBase& variable);                 // the first of a name stays
	ABVariableBase* get_variable(const std::string& name) const; // or none

	// ---- Listings, without secrets, in the order of the catalogue
	struct ABVariableInfo {
		std::string Identifier, FieldName; // the remote key, the name in the catalogue
		engine::Value DefaultValue, Value, RawValue;
		std::string DataType;
		bool OverrideEnabled = false;
		std::string ToString() const;
	};
	static std::vector<ABVariableInfo> get_all_ab_variable_data();
	// JSON objects of at most so many characters; what is longer alone is left out.
	static std::vector<std::string> get_all_variables_as_json(int32_t character_limit, VariableValueType type,
	                                                          bool include_data_type);
	static std::string get_variable_state_json(VariableValueType type, bool include_data_type); // for people
	// Answers the path, empty when nothing was written. An empty list of overrides deletes the file.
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
	bool m_is_initialized = false, m_initial_variable_download_complete = false;
	struct Timeouts {
		int32_t start, download;
	};
	std::optional<Timeouts> m_timeouts; // kept until there is an adapter
	std::string m_current_user_id;
	std::vector<std::string> m_status_report_files;
};

} // namespace hadrix
