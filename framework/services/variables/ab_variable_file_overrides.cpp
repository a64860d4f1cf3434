#include "framework/services/variables/ab_variable_file_overrides.h"

#include "engine/core/log.h"
#include "engine/system/files.h"
#include "framework/runtime/device/app_info.h"
#include "framework/runtime/device/qa_toolkit.h"
#include "framework/runtime/diagnostics/text_alert_display.h"
#include "framework/runtime/text/mini_json_extensions.h"
#include "framework/services/variables/ab_test_manager.h"
#include "framework/services/variables/ab_variable_base.h"

namespace hadrix {

void ABVariableFileOverrides::initialize()
{
	const QAToolkit& companion = QAToolkit::Instance();
	if (!companion.IsInitialized() || !companion.IsAvailable()) return;
	m_overrides_directory_path = companion.QAToolkitPath() + "/" + OVERRIDES_DIRECTORY_NAME;
	m_overrides_file_name = std::string(AppInfo::PACKAGE_IDENTIFIER) + ".txt";
	m_is_enabled = companion.is_qatoolkit_system_enabled(OVERRIDES_ENABLED_KEY);
	if (!m_is_enabled || !engine::file_exists(m_overrides_directory_path + "/" + m_overrides_file_name))
		return;
	parse_config_file(get_local_file_contents());
}

static void warn(const std::string& text)
{
	engine::log_warning(text);
	TextAlertDisplay::Instance().display_debug_alert(text);
}

void ABVariableFileOverrides::report() const
{
	if (!m_loaded) return;
	if (!HasOverrides()) return warn("The file of overrides holds no JSON object, or an empty one.");
	bool is_active = false;
	for (const auto& [name, value] : m_variables) {
		const ABVariableBase* const variable = ABTestManager::Instance().get_variable(name);
		if (variable && variable->OverrideEnabled())
			is_active = true;
		else if (!value.is_nothing())
			warn("Not overridden: " + name);
	}
	if (is_active) TextAlertDisplay::Instance().display_debug_alert("ABVariable File Overrides Active!");
}

std::string ABVariableFileOverrides::get_local_file_contents() const
{
	std::string text =
	    engine::read_file(m_overrides_directory_path + "/" + m_overrides_file_name).value_or("");
	constexpr std::string_view BYTE_ORDER_MARK = "\xEF\xBB\xBF";
	if (text.starts_with(BYTE_ORDER_MARK)) text.erase(0, BYTE_ORDER_MARK.size());
	return text;
}

void ABVariableFileOverrides::parse_config_file(const std::string& json)
{
	m_variables = MiniJsonExtensions::dictionary_from_json(json).value_or(engine::ValueMap{});
	m_loaded = true;
	on_override_file_loaded_event();
}

std::string ABVariableFileOverrides::export_variable_state(const std::string& file_name,
                                                           VariableValueType type,
                                                           bool include_data_type) const
{
	if (m_overrides_directory_path.empty()) return {};
	const std::string& name = file_name.empty() ? m_overrides_file_name : file_name;
	return ABTestManager::write_variable_state(m_overrides_directory_path + "/" + name, type,
	                                           include_data_type);
}

} // namespace hadrix
