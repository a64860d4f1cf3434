/*
 * Loads the ad configuration on the first call of Instance() and shares that one object
 * afterwards. A missing file gives default values instead of null, so callers can use the
 * reference unchecked.
 */
#include "framework/ads/ad_system_config.h"

#include "engine/content/templates.h"
#include "engine/core/log.h"

#include <string>

namespace hadrix {

static std::shared_ptr<AdSystemConfig> load()
{
	const std::string path = std::string("data/") + AdSystemConfig::ASSET_FILE_NAME;
	if (auto config = engine::load_record<AdSystemConfig>(path)) return config;
	engine::log_error("There is no file " + path + ": no ad can be shown.");
	return std::make_shared<AdSystemConfig>();
}

AdSystemConfig& AdSystemConfig::Instance()
{
	static const std::shared_ptr<AdSystemConfig> s_instance = load();
	return *s_instance;
}

} // namespace hadrix
