/*
 * Offers a reward for a video, remembers when it has been earned, and claims it.
 * on_incent_complete() marks the reward and shows the popup again, and then either the claim
 * button or another dismissal grants it. m_is_earned carries this between the two showings.
 * PopupVideoVIP shares the flow but has its own pending reward.
 */
#include "game/ads/ui/popup_video_incent.h"

#include "game/economy/ui/screen_vip.h"
#include "game/economy/ui/widget_currency_delta.h"
#include "game/enums/ui_source.h"
#include "game/rewards/reward_kinds.h"
#include "game/rules/source_rules.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_template_manager.h"

namespace game {

// Moves the reward out of `pending`, so it is offered once. Without a template it stays pending.
static bool show_reward(std::string_view class_name, Ptr<RewardCurrency>& pending, UISource source)
{
	if (!pending || !UITemplateManager::has_template(class_name)) return false;
	PopupManager::show(class_name, {std::exchange(pending, nullptr), source});
	return true;
}

bool PopupVideoIncent::show_if_pending(UISource source) { return show_reward(CLASS_NAME, s_pending, source); }
bool PopupVideoVIP::show_if_pending(UISource source) { return show_reward(CLASS_NAME, s_pending, source); }

void PopupVideoIncent::show(const Arguments& arguments)
{
	// A dismissal still under way has to end first, because its handlers read the members replaced
	// below.
	finish_dismiss();
	const Ptr<RewardCurrency> reward = QuibHelper::get<RewardCurrency>(arguments);
	// The same reward returning from its video keeps its earned mark, while a different one starts
	// as an offer.
	if (reward != m_reward) m_is_earned = false;
	m_reward = reward;
	m_is_leaving_for_video = false;
	PopupBase::show(arguments);
}

void PopupVideoIncent::on_show_start()
{
	PopupBase::on_show_start();
	if (!m_reward) return dismiss(UISource::NullReference);
	if (m_widget_currency_delta) m_widget_currency_delta->populate(m_reward);
	UIHelper::set_displayed(m_display_offer, !m_is_earned);
	UIHelper::set_displayed(m_display_claim, m_is_earned);
}

void PopupVideoIncent::on_dismiss_start()
{
	PopupBase::on_dismiss_start();
	// on_claim_click() has already cleared the flag when it closes the popup, so the reward is not
	// claimed twice.
	if (std::exchange(m_is_earned, false)) m_reward->claim();
}

void PopupVideoIncent::on_watch_video_click()
{
	// Set before the base call, so that a dismissal started there already sees it.
	m_is_leaving_for_video = true;
	PopupBase::on_watch_video_click();
}

bool PopupVideoIncent::on_incent_complete(IncentType type, int32_t points)
{
	if (!m_reward || points < 1 || !EnumHelper::is_video(type)) return false;
	m_is_earned = true;
	// class_name() lets a derived popup reopen as its own kind.
	PopupManager::show(class_name(), {m_reward, ShowSource()});
	return true;
}

void PopupVideoIncent::on_claim_click()
{
	if (!std::exchange(m_is_earned, false)) return;
	disable_input(this);
	// claim() stands first, so the reward is granted even without a widget to animate it.
	const bool has_flyoffs = m_reward->claim() && m_widget_currency_delta;
	wait_to_dismiss(has_flyoffs ? m_widget_currency_delta->show_flyoffs(this, 0) : 0, UISourceClaim());
}

void PopupVideoVIP::send_events_on_dismiss()
{
	PopupVideoIncent::send_events_on_dismiss();
	if (!m_is_leaving_for_video) ScreenManager::show<ScreenVIP>({UISource::PopupVideoVIPButtonClaim});
}

} // namespace game
