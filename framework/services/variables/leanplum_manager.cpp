/*
 * Holds the user id and attributes until initialize() passes them to QVLeanplum::init(), and
 * forwards later changes straight to the service. m_is_initialized selects between the two paths,
 * so values set early are kept, while state changes and pauses reported early are dropped.
 */
#include "framework/services/variables/leanplum_manager.h"

#include "framework/accounts/user_ids.h"
#include "framework/runtime/device/app_ids.h"
#include "framework/runtime/device/app_info.h"
#include "framework/runtime/diagnostics/debug_manager.h"
#include "framework/services/variables/qv_leanplum.h"

namespace hadrix {

void LeanplumManager::initialize(const std::string& advertiser_id, const std::string& user_id,
                                 const engine::ValueMap& attributes)
{
	if (m_is_initialized) return;
	if (m_current_user_id.empty()) m_current_user_id = user_id;
	// The flag is still false here, so this merges the attributes into the stored map that
	// QVLeanplum::init() receives below.
	set_user_attributes(attributes);
	const bool is_debug_build = DebugManager::IsDebugBuild();
	const auto key = is_debug_build ? AppIDs::LeanPlumDevelopmentKey() : AppIDs::LeanPlumProductionKey();
	const AppInfo* const app = AppInfo::Instance();
	// With ad tracking off, even a non-empty advertiser id is passed over for the device id.
	const bool is_tracked = UserIDs::IsAdTrackingEnabled() && !advertiser_id.empty();
	// A missing app id or key becomes empty text, which QVLeanplum::init() reports and refuses.
	QVLeanplum::init(AppIDs::LeanPlumID().value_or(""), key.value_or(""), is_debug_build,
	                 app ? app->VersionString() : "", is_tracked ? advertiser_id : UserIDs::DeviceID(),
	                 m_current_user_id, m_initial_user_attributes);
	m_is_initialized = true;
}

void LeanplumManager::set_user_id(const std::string& user_id)
{
	m_current_user_id = user_id;
	if (m_is_initialized) QVLeanplum::set_user_id(user_id);
}

void LeanplumManager::set_user_attributes(const engine::ValueMap& attributes)
{
	if (m_is_initialized) return QVLeanplum::set_user_attributes(attributes);
	for (const auto& [key, value] : attributes) m_initial_user_attributes.set(key, value);
}

void LeanplumManager::advance_to_state(const std::string& state_name, const std::string& info,
                                       const std::optional<engine::ValueMap>& parameters) const
{
	if (m_is_initialized) QVLeanplum::advance_to_state(state_name, info, parameters);
}

void LeanplumManager::set_pause_state(bool is_paused) const
{
	if (m_is_initialized) QVLeanplum::set_pause_state(is_paused);
}

} // namespace hadrix
