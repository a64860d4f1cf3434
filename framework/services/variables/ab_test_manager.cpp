#include "framework/services/variables/ab_test_manager.h"

#include "engine/system/disk_queue.h"
#include "engine/system/files.h"
#include "engine/values/format.h"
#include "engine/values/utf8.h"
#include "framework/runtime/device/device_utilities.h"
#include "framework/runtime/text/json_formatter.h"
#include "framework/runtime/text/json_utility.h"
#include "framework/services/variables/ab_test_adapter_base.h"
#include "framework/services/variables/ab_variable_base.h"
#include "framework/services/variables/ab_variable_file_overrides.h"
#include "framework/services/variables/ab_variables.h"
#include "framework/services/variables/leanplum_ab_test_adapter.h"

#include <limits>

namespace hadrix {

void ABTestManager::initialize(const std::string& user_id)
{
	if (!m_is_initialized) initialize(user_id, std::make_shared<LeanplumABTestAdapter>());
}

void ABTestManager::initialize(const std::string& user_id, std::shared_ptr<ABTestAdapterBase> adapter)
{
	if (m_is_initialized) return;
	ABVariableFileOverrides::Instance().initialize();
	ABVariables::initialize();
	ABVariableFileOverrides::Instance().report();
	if (!user_id.empty()) m_current_user_id = user_id;
	m_ab_test_adapter = std::move(adapter);
	if (m_ab_test_adapter) start_adapter();
	m_is_initialized = true;
	StatusReport::on_clear_report_event.add<&ABTestManager::clear_directory>(this);
	StatusReport::subscribe(StatusReport::provider<&ABTestManager::on_request_status_listener>(this));
}

void ABTestManager::start_adapter()
{
	engine::ValueMap defaults;
	for (const auto& [name, variable] : m_variable_registry)
		defaults.set(engine::format("{0}{1}{2}", name, VARIABLE_NAME_DATA_TYPE_SPLIT_FILE_FORMAT,
		                            variable->UnderlyingType()),
		             variable->DefaultValueObject());
	m_ab_test_adapter->OnNewValuesAvailableEvent.add<&ABTestManager::on_new_values_available_listener>(this);
	if (m_timeouts)
		m_ab_test_adapter->set_variable_download_network_timeout(m_timeouts->start, m_timeouts->download);
	m_ab_test_adapter->init(defaults, m_current_user_id);
}

void ABTestManager::on_new_values_available_listener()
{
	if (m_initial_variable_download_complete) return on_new_variable_values_downloaded_event();
	m_initial_variable_download_complete = true;
	load_latest_pulled_variable_values();
}

void ABTestManager::load_latest_pulled_variable_values()
{
	for (const auto& [name, value] : m_ab_test_adapter->get_current_variable_values())
		if (ABVariableBase* variable = get_variable(name)) variable->var_value_changed_listener(value);
	on_variables_updated_event();
}

void ABTestManager::set_network_timeout(int32_t start_seconds, int32_t download_seconds)
{
	if (!m_is_initialized)
		m_timeouts = {start_seconds, download_seconds};
	else if (m_ab_test_adapter)
		m_ab_test_adapter->set_variable_download_network_timeout(start_seconds, download_seconds);
}

void ABTestManager::set_user_id(const std::string& user_id)
{
	m_current_user_id = user_id;
	if (m_is_initialized && m_ab_test_adapter) m_ab_test_adapter->set_user_id(user_id);
}

void ABTestManager::request_new_values_from_server()
{
	if (m_is_initialized && m_ab_test_adapter) m_ab_test_adapter->request_new_values_from_server();
}

void ABTestManager::add_variable(ABVariableBase& variable)
{
	m_variable_registry.try_emplace(variable.Name, &variable);
}

ABVariableBase* ABTestManager::get_variable(const std::string& name) const
{
	const auto found = m_variable_registry.find(name);
	return found == m_variable_registry.end() ? nullptr : found->second;
}

std::string ABTestManager::ABVariableInfo::ToString() const
{
	return engine::format("FieldName: {0}, Identifier: {1}, Value: {2}, RawValue: {3}, OverrideEnabled: {4}",
	                      FieldName, Identifier, Value, RawValue, OverrideEnabled);
}

std::vector<ABTestManager::ABVariableInfo> ABTestManager::get_all_ab_variable_data()
{
	std::vector<ABVariableInfo> rows;
	for (const auto& [field_name, variable] : ABVariables::all())
		if (!variable->IsSecret())
			rows.push_back({variable->Name, field_name, variable->DefaultValueObject(),
			                variable->ValueObject(), variable->RawValueObject(),
			                std::string(variable->ValueType()), variable->OverrideEnabled()});
	return rows;
}

static const engine::Value& shown_value(const ABTestManager::ABVariableInfo& row, VariableValueType type)
{
	if (type == VariableValueType::Dashboard) return row.RawValue;
	return type == VariableValueType::CodeDefault ? row.DefaultValue : row.Value;
}

std::vector<std::string> ABTestManager::get_all_variables_as_json(int32_t character_limit,
                                                                  VariableValueType type,
                                                                  bool include_data_type)
{
	std::vector<std::string> chunks;
	std::string members; // each with its comma
	int64_t length = 0;  // in characters
	const auto close = [&] {
		if (!members.empty()) members.back() = '}', chunks.push_back("{" + members);
		members.clear(), length = 0;
	};
	for (const ABVariableInfo& row : get_all_ab_variable_data()) {
		if (type == VariableValueType::OverridesOnly && !row.OverrideEnabled) continue;
		std::string name = row.Identifier;
		if (include_data_type) name += std::string(VARIABLE_NAME_DATA_TYPE_SPLIT_FILE_FORMAT) + row.DataType;
		const std::string member = *JSONUtility::encode_json(engine::Value(name)) + ":" +
		                           JSONUtility::encode_json(shown_value(row, type)).value_or("null");
		const int64_t member_length = engine::count_characters(member);
		if (member_length + 3 > character_limit) continue;
		if (length + member_length + 3 > character_limit) close();
		members += member + ",", length += member_length + 1;
	}
	close();
	return chunks;
}

std::string ABTestManager::get_variable_state_json(VariableValueType type, bool include_data_type)
{
	const auto chunks =
	    get_all_variables_as_json(std::numeric_limits<int32_t>::max(), type, include_data_type);
	return chunks.empty() ? "" : JSONFormatter::format(chunks[0], "    ");
}

std::string ABTestManager::write_variable_state(const std::string& path, VariableValueType type,
                                                bool include_data_type)
{
	if (path.empty()) return {};
	const std::string state = get_variable_state_json(type, include_data_type);
	if (!state.empty()) return engine::replace_file(path, state) ? path : "";
	if (type == VariableValueType::OverridesOnly) engine::delete_recursively(path);
	return {};
}

std::string ABTestManager::ABTestSaveDirectory()
{
	const std::string storage = DeviceUtilities::get_internal_storage_path();
	return (storage.empty() ? engine::data_folder() : storage) + "/ABTest";
}

StatusReport::Status ABTestManager::on_request_status_listener()
{
	const auto write = [&](const char* name, VariableValueType type) {
		const std::string path =
		    ABTestSaveDirectory() + "/" + engine::format(AB_VARIABLES_FILENAME_FORMAT, name);
		m_status_report_files.push_back(path);
		engine::DiskQueue::add([path, state = get_variable_state_json(type, /*include_data_type=*/false)] {
			if (!engine::replace_file(path, state)) engine::delete_recursively(path); // no outdated listing
		});
	};
	write("Dashboard", VariableValueType::Dashboard);
	write("Local", VariableValueType::Local);
	return {"Hadrix", "ABTest", "", m_status_report_files};
}

void ABTestManager::clear_directory()
{
	for (const std::string& path : m_status_report_files)
		engine::DiskQueue::add([path] { engine::delete_recursively(path); });
	m_status_report_files.clear();
}

} // namespace hadrix
