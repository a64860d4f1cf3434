/*
 * Loads the build's record on first use and shares it afterwards; a failed load is tried again at
 * the next call.
 */
#include "framework/runtime/device/app_info.h"

#include "engine/content/templates.h"

namespace hadrix {

const AppInfo* AppInfo::Instance()
{
	static std::shared_ptr<AppInfo> s_instance;
	if (!s_instance) s_instance = engine::load_record<AppInfo>(APP_INFO_PATH);
	return s_instance.get();
}

} // namespace hadrix
