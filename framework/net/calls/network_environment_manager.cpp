#include "framework/net/calls/network_environment_manager.h"

#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/system/files.h"
#include "engine/values/split.h"
#include "framework/runtime/device/framework_settings.h"
#include "framework/runtime/device/qa_toolkit.h"
#include "framework/runtime/diagnostics/debug_manager.h"
#include "framework/runtime/diagnostics/text_alert_display.h"
#include "framework/runtime/text/mini_json_extensions.h"
#include "framework/runtime/text/object_parser.h"

namespace hadrix {

using Manager = NetworkEnvironmentManager;
using Environment = Manager::EnvironmentType;

static Environment default_environment()
{
	return DebugManager::IsDebugBuild() ? Environment::Development : Environment::Production;
}

static std::string override_path()
{
	const std::string name = Manager::ENVIRONMENT_SETTINGS_DIRECTORY_NAME;
	return QAToolkit::Instance().QAToolkitPath() + "/" + name + "/" + name + ".txt";
}

// Returns the parts of each line that is not empty, split at " = ".
static std::vector<std::vector<std::string>> split_lines(std::string text)
{
	std::erase(text, '\r');
	std::vector<std::vector<std::string>> lines;
	for (const std::string& line : engine::split(text, "\n"))
		if (!line.empty()) lines.push_back(engine::split(line, Manager::LINE_FORMAT_SPLIT));
	return lines;
}

void NetworkEnvironmentManager::initialize()
{
	if (s_has_initialized) return;
	load_urls(engine::load_texts(CONFIGURATIONS_FILE_DIRECTORY));
	const Environment chosen = load_qatoolkit_override();
	s_current_environment_type = chosen == Environment::Invalid ? default_environment() : chosen;
	update_current_urls();
	s_has_initialized = true;
}

void NetworkEnvironmentManager::load_urls(const std::vector<engine::TextResource>& files)
{
	s_available_urls.clear();
	for (const engine::TextResource& file : files) {
		const auto lines = split_lines(file.text);
		if (file.name == EXAMPLE_TEXT_FILE_NAME || lines.empty()) continue;
		if (lines[0].size() != 2 || lines[0][0] != SYSTEM_IDENTIFIER_LINE_PREFIX) continue;
		SystemUrls urls;
		for (size_t i = 1; i < lines.size(); ++i) {
			Environment environment;
			if (lines[i].size() == 2 &&
			    ObjectParser::try_convert_to_enum(lines[i][0], environment, /*show_errors=*/false))
				urls[environment] = lines[i][1];
		}
		s_available_urls[lines[0][1]] = std::move(urls);
	}
}

void NetworkEnvironmentManager::update_current_urls()
{
	if (s_current_environment_type != default_environment())
		TextAlertDisplay::Instance().display_debug_alert("Network Environment set to: " +
		                                                 engine::Value(s_current_environment_type).text());
	s_current_urls.clear();
	for (const auto& [identifier, urls] : s_available_urls) {
		const auto url = urls.find(urls.contains(s_current_environment_type) ? s_current_environment_type
		                                                                     : Environment::Production);
		s_current_urls[identifier] = url == urls.end() ? std::string() : url->second;
	}
}

Environment NetworkEnvironmentManager::load_qatoolkit_override()
{
	if (!QAToolkit::Instance().is_qatoolkit_system_enabled(ENVIRONMENT_OVERRIDE_ENABLED_KEY)) {
		QAToolkit::Instance().log("NetworkEnvironmentManager: Network Environment Override is not enabled.");
		return Environment::Invalid;
	}
	auto settings = MiniJsonExtensions::dictionary_from_json(engine::read_file(override_path()).value_or(""));
	if (!settings || settings->empty()) return Environment::Invalid;
	return engine::parse_enum((*settings)[ENVIRONMENT_OVERRIDE_KEY].get_or(std::string()),
	                          Environment::Development);
}

void NetworkEnvironmentManager::set_qatoolkit_override(Environment environment)
{
	if (!QAToolkit::Instance().IsAvailable()) return;
	const engine::ValueMap settings{{ENVIRONMENT_OVERRIDE_KEY, engine::name_of(environment)}};
	if (!engine::replace_file(override_path(), MiniJsonExtensions::to_json(settings).value()))
		engine::log_warning("The network environment could not be saved in " + override_path());
}

void NetworkEnvironmentManager::set_new_server_environment(Environment environment)
{
	initialize();
	s_current_environment_type = environment;
	set_qatoolkit_override(environment);
	engine::Loop::current().quit();
}

Environment NetworkEnvironmentManager::CurrentEnvironment()
{
	initialize();
	return s_current_environment_type;
}

const std::map<std::string, std::string>& NetworkEnvironmentManager::get_current_urls()
{
	initialize();
	return s_current_urls;
}

std::string NetworkEnvironmentManager::get_current_url(const std::string& system_identifier)
{
	initialize();
	if (UnitTestURLActive) return FrameworkSettings::Instance().m_unit_test_server_url;
	const auto found = s_current_urls.find(system_identifier);
	return found == s_current_urls.end() ? std::string() : found->second;
}

Manager::SystemUrls NetworkEnvironmentManager::get_available_system_urls(const std::string& system_identifier)
{
	initialize();
	const auto found = s_available_urls.find(system_identifier);
	return found == s_available_urls.end() ? SystemUrls() : found->second;
}

} // namespace hadrix
