#include "framework/runtime/device/qa_toolkit.h"

#include "engine/core/log.h"
#include "engine/system/files.h"
#include "framework/runtime/diagnostics/debug_manager.h"
#include "framework/runtime/diagnostics/logger_utilities.h"
#include "framework/runtime/text/mini_json_extensions.h"
#include "platform/qa_toolkit/qa_toolkit_bridge.h"

namespace hadrix {

void QAToolkit::initialize()
{
	if (m_is_initialized) return;
	m_is_initialized = true;
	platform::QAToolkitBridge& companion = platform::QAToolkitBridge::instance();
	if (!companion.is_available()) return;
	m_path = companion.get_path();
	const auto text = engine::read_file(m_path + "/" + SETTINGS_FILE_NAME);
	if (!text) return;
	if (auto settings = MiniJsonExtensions::dictionary_from_json(*text))
		m_settings = std::move(*settings);
	else
		engine::log_warning(std::string(SETTINGS_FILE_NAME) + " holds no JSON object.");
}

bool QAToolkit::is_qatoolkit_system_enabled(const std::string& switch_name) const
{
	const engine::Value* const setting = m_settings.find(switch_name);
	return setting && setting->get_or(false);
}

void QAToolkit::log(const std::string& message) const
{
	if (IsAvailable())
		LoggerUtilities::log_raw(message, SYSTEM_IDENTIFIER, LogLevel::LogVerbose);
	else
		DebugManager::log_debug(SYSTEM_IDENTIFIER, message);
}

} // namespace hadrix
