/*
 * Shows one of two variants, for invites or for requests, above a running countdown. The flag from
 * the first argument is stored before the base popup shows, because on_show_start reads it to
 * choose the variant.
 */
#include "game/social/ui/popup_facebook_limit_reached.h"

#include "engine/ui/label.h"
#include "game/social/facebook_reward_manager.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/util/enum_helper.h"

namespace game {

void PopupFacebookLimitReached::show(const Arguments& arguments)
{
	if (arguments.size() > 1)
		invoke_show(QuibHelper::get_bool(arguments, 0, /*default_value=*/false), arguments);
}

void PopupFacebookLimitReached::invoke_show(bool is_app_invite, const Arguments& arguments)
{
	m_is_app_invite = is_app_invite;
	PopupBase::show(arguments);
}

void PopupFacebookLimitReached::on_show_start()
{
	PopupBase::on_show_start();
	// The two displays get opposite values, so exactly one of them is asked to appear.
	UIHelper::set_displayed(m_display_max_invite, m_is_app_invite);
	UIHelper::set_displayed(m_display_max_request, !m_is_app_invite);
	start_timer(m_label_timer);
}

// Both variants count down to the reset of the requests for keys.
double PopupFacebookLimitReached::get_timer_seconds(Label)
{
	return FacebookRewardManager::get_seconds_remaining(EnumHelper::get_string(CurrencyType::RewardKey));
}

} // namespace game
