/*
 * Picks one of three Facebook prompts from the login state and pending requests, and sends the
 * offerwall button either to the points already earned or to the usual offerwall.
 */
#include "game/shop/ui/popups/popup_not_enough_reward_key.h"

#include "framework/social/facebook/qv_facebook_manager.h"
#include "game/ads/incentivize_manager.h"
#include "game/ads/ui/popup_offerwall.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/managers/popup_manager.h"

namespace game {

void PopupNotEnoughRewardKey::on_show_start()
{
	PopupBase::on_show_start();
	const bool is_logged_in = hadrix::QVFacebookManager::IsLoggedIn();
	const bool has_requests = hadrix::QVFacebookManager::AreRequestsPending();
	// The three conditions exclude one another, so exactly one group is visible: connect when
	// logged out, otherwise inbox or request.
	UIHelper::set_displayed(m_displays_facebook_connect, !is_logged_in);
	UIHelper::set_displayed(m_displays_facebook_inbox, is_logged_in && has_requests);
	UIHelper::set_displayed(m_displays_facebook_request, is_logged_in && !has_requests);
}

void PopupNotEnoughRewardKey::on_offerwall_click()
{
	// Only when points are waiting does this popup close and open the offerwall popup itself;
	// otherwise the base handles the click.
	if (!IncentivizeManager::has_points(game::IncentType::IronSource)) return PopupBase::on_offerwall_click();
	dismiss(UISourceOfferwall());
	PopupManager::show<PopupOfferwall>({game::IncentType::IronSource, UISourceOfferwall()});
}

} // namespace game
