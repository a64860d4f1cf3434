// Maps the name of a server's service to its base URL in the current environment.
#pragma once

#include "engine/content/resources.h"
#include "engine/values/enum.h"
#include "engine/values/value.h"

#include <map>
#include <string>
#include <vector>

namespace hadrix {

// Each file in content/NetworkURLConfigurations configures one service:
//
//	SystemIdentifier = CoreServer
//	Production = qvs://host/path
//
// The Production URL also serves every environment that has no line. Every operation initialises on first
// use.
class NetworkEnvironmentManager {
public:
	CLASS_ENUM(EnvironmentType, Invalid = -1, Development, Unstable, Staging, Production)
	using SystemUrls = std::map<EnvironmentType, std::string>;

	static constexpr std::string_view LINE_FORMAT_SPLIT = " = ";
	static constexpr const char* CONFIGURATIONS_FILE_DIRECTORY = "NetworkURLConfigurations";
	static constexpr const char* EXAMPLE_TEXT_FILE_NAME = "Example";
	static constexpr const char* SYSTEM_IDENTIFIER_LINE_PREFIX = "SystemIdentifier";
	static constexpr const char* ENVIRONMENT_SETTINGS_DIRECTORY_NAME = "NetworkEnvironmentSettings";
	static constexpr const char* ENVIRONMENT_OVERRIDE_KEY = "NetworkEnvironmentOverride";
	static constexpr const char* ENVIRONMENT_OVERRIDE_ENABLED_KEY = "NetworkEnvironmentOverrideEnabled";

	static inline bool UnitTestURLActive = false; // while true, every service resolves to the test URL

	static void initialize(); // later calls do nothing
	// The QA companion's choice, else Development in debug builds and Production in release builds.
	static EnvironmentType CurrentEnvironment();
	// Stores the environment as the QA companion's choice and quits, so that the next launch uses it.
	static void set_new_server_environment(EnvironmentType environment);

	static std::string get_current_url(const std::string& system_identifier); // empty if unknown
	static const std::map<std::string, std::string>& get_current_urls();
	static SystemUrls get_available_system_urls(const std::string& system_identifier);

	// Replaces the configured URLs with those of the given files. Malformed files and lines are skipped.
	static void load_urls(const std::vector<engine::TextResource>& files);
	static void update_current_urls();

private:
	static EnvironmentType load_qatoolkit_override(); // Invalid if there is none
	static void set_qatoolkit_override(EnvironmentType environment);

	static inline EnvironmentType s_current_environment_type = EnvironmentType::Invalid;
	static inline std::map<std::string, SystemUrls> s_available_urls;
	static inline std::map<std::string, std::string> s_current_urls;
	static inline bool s_has_initialized = false;
};

namespace QVApi {

// The values that apply where the server has not sent its own.
struct ServerDefaults {
	static engine::ValueMap settings()
	{
		return {{"Leader.PostScoreInterval", 60}, {"Leader.BoardUpdateInterval", 90}};
	}
};

} // namespace QVApi

} // namespace hadrix
