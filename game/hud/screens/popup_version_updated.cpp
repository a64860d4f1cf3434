/*
 * Grants a remotely defined reward after an update: show_if_pending compares the versions,
 * on_show_start builds the reward, and on_confirm_click saves the version and claims it.
 */
#include "game/hud/screens/popup_version_updated.h"

#include "framework/runtime/device/app_info.h"
#include "framework/services/variables/ab_variables.h"
#include "game/app/main.h"
#include "game/enums/ui_source.h"
#include "game/rewards/reward_base.h"
#include "game/rewards/reward_manager.h"
#include "game/rewards/ui/widget_reward.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/managers/popup_manager.h"

namespace game {

using hadrix::ABVariables;

static float app_version() { return hadrix::AppInfo::Instance()->Version(); }

bool PopupVersionUpdated::show_if_pending(UISource source)
{
	if (!std::exchange(IsPending(), false)) return false;
	const float version = app_version();
	// Example: installed at 2.1, last confirmed at 2.2, now running 2.3 with 2.3 as the remote
	// version, the popup shows. A fresh install at 2.3 is refused by the first test.
	if (Main::InstallVersion() >= version || VersionViewed() >= version ||
	    float(ABVariables::POPUP_VERSION_UPDATED_VERSION.Value()) < version)
		return false;
	PopupManager::show<PopupVersionUpdated>({source});
	return true;
}

void PopupVersionUpdated::on_show_start()
{
	PopupBase::on_show_start();
	const auto definition =
	    RewardManager::parse_definition(ABVariables::POPUP_VERSION_UPDATED_REWARD.Value());
	m_reward = definition ? RewardManager::create_reward(definition, RewardSource::VersionUpdated) : nullptr;
	// The version stays unsaved here, so a later attempt can show the popup again.
	if (!m_reward) return dismiss(UISource::NullReference);
	UIHelper::set_loc(m_label_desription, ABVariables::POPUP_VERSION_UPDATED_DESCRIPTION_KEY.Value());
	if (m_widget_reward) m_widget_reward->populate(m_reward);
}

void PopupVersionUpdated::on_confirm_click()
{
	constexpr UISource SOURCE = UISource::PopupVersionUpdatedButtonConfirm;
	disable_input(this);
	// Saved before the claim, so a failed claim does not bring the popup back for this version.
	s_version_viewed = app_version();
	if (!m_reward || !m_reward->claim()) return dismiss(SOURCE);
	wait_to_dismiss(m_widget_reward ? m_widget_reward->show_flyoffs(0, 0.25f) : 0, SOURCE);
}

} // namespace game
