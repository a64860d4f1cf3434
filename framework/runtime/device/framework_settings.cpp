/*
 * Loads the settings on first use; if that fails, a default-constructed record takes their place
 * for the rest of the run, so callers get a valid reference.
 */
#include "framework/runtime/device/framework_settings.h"

#include "engine/content/templates.h"

namespace hadrix {

FrameworkSettings& FrameworkSettings::Instance()
{
	static std::shared_ptr<FrameworkSettings> s_instance;
	if (!s_instance) s_instance = engine::load_record<FrameworkSettings>("data/FrameworkSettings");
	if (!s_instance) s_instance = std::make_shared<FrameworkSettings>();
	return *s_instance;
}

} // namespace hadrix
