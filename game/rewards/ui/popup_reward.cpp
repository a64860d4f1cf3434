/*
 * Shows one currency reward at a time, claims it on the button press and can swap it for another
 * after a video. Rewards that have to wait sit in the static list s_pending, from which
 * show_if_pending takes the front one and sends it through show and invoke_show to on_show_start.
 * From there show_reward fills the popup, either at once or at the end of reveal_routine. A
 * completed video replaces m_reward with m_reward_incent and puts it at the front of the list, so
 * that it gets a showing of its own. The currency counters obtained in on_show_start are released
 * on both dismissal and tombstoning.
 */
#include "game/rewards/ui/popup_reward.h"

#include "game/economy/ui/widget_currency.h"
#include "game/economy/ui/widget_currency_delta.h"
#include "game/economy/wallet/currency_texts.h"
#include "game/enums/ui_source.h"
#include "game/events/festival/festival_manager.h"
#include "game/fx/sound/sound_manager.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/rewards/paid_rewards.h"
#include "game/rewards/reward_kinds.h"
#include "game/rewards/reward_manager.h"
#include "game/rules/source_rules.h"
#include "game/text/number_texts.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/managers/popup_manager.h"

namespace game {

using UIHelper::set_displayed;

static constexpr float FESTIVAL_FLYOFF_DELAY = 0.1f; // seconds

static bool is_festival_active() { return FestivalManager::FeatureState() == FeatureState::Active; }

RewardSource PopupReward::RewardSource() const
{
	return m_reward ? m_reward->RewardSource() : RewardSource::Invalid;
}

// ---- Waiting rewards

void PopupReward::queue(const Ptr<RewardBase>& reward, bool is_animated)
{
	Ptr<RewardCurrency> currency = std::dynamic_pointer_cast<RewardCurrency>(reward);
	// Duplicates are found by pointer, so two separate rewards with equal contents both wait.
	if (!currency || std::ranges::count(s_pending, currency, &Pending::reward)) return;
	PaidRewards::hold(reward);
	s_pending.push_back({std::move(currency), is_animated});
}

bool PopupReward::show_if_pending(UISource source)
{
	if (s_pending.empty()) return false;
	// The entry leaves the list before the popup is shown, so code that runs during the show finds
	// a list without it and can add to it freely.
	const Pending next = std::move(s_pending.front());
	s_pending.pop_front();
	PopupManager::show<PopupReward>({next.reward, next.is_animated, source});
	return true;
}

// ---- Coming and going

void PopupReward::show(const Arguments& arguments)
{
	// Needs at least the reward and the source; a shorter list is ignored. The flag for the reveal
	// may be left out and then counts as false.
	if (arguments.size() < 2) return;
	invoke_show(QuibHelper::get<RewardCurrency>(arguments),
	            QuibHelper::get_bool(arguments, 0, /*default_value=*/false), arguments);
}

void PopupReward::invoke_show(const Ptr<RewardCurrency>& reward, bool show_animation,
                              const Arguments& arguments)
{
	if (!reward) return;
	// A tombstoned popup still counts as open, because it keeps its reward for its return. A
	// different reward then has to wait instead of replacing m_reward, while the same reward
	// passes and is shown again.
	const bool is_open = (object().active_self() || IsTombstoned()) && !IsDismissInProgress();
	if (is_open && reward != m_reward)
		return PopupManager::queue_reward(reward, show_animation,
		                                  EnumHelper::get_enum(arguments, UISource::Invalid));
	m_reward = reward;
	m_show_animation = show_animation;
	PaidRewards::hold(reward);
	PopupBase::show(arguments);
}

void PopupReward::on_show_start()
{
	PopupBase::on_show_start();
	if (!m_reward) return dismiss(UISource::NullReference);

	// The counter is kept in a member so that release_counters can unpause it later.
	m_widget_flyoffs = FlyoffManager::prep_currency_flyoffs(this, m_reward->CurrencyType());
	if (is_festival_active())
		m_widget_flyoffs_festival = FlyoffManager::prep_currency_flyoffs(this, CurrencyType::Festival);
	// These three start hidden because the reveal delays show_reward by a frame, and they could
	// otherwise still show the state of the previous reward.
	set_displayed(m_display_perk, false);
	set_displayed(m_display_reveal, false);
	set_displayed(m_display_festival, false);
	if (m_show_animation)
		start_coroutine(reveal_routine(), m_wait_for_animation);
	else
		show_reward();
}

void PopupReward::on_dismiss_start()
{
	PopupBase::on_dismiss_start();
	// The flag holds for one showing only. If it stayed set, show_reward would present the next
	// reward as a finished exchange and make no offer for it.
	m_incent_successful = false;
	PaidRewards::claim(m_reward);
	release_counters();
}

// Releases the counters but, unlike on_dismiss_start, neither claims the reward nor clears
// m_incent_successful.
void PopupReward::on_tombstone()
{
	release_counters();
	PopupBase::on_tombstone();
}

void PopupReward::release_counters()
{
	// Each member is emptied as its counter is released, so a dismissal that follows a tombstoning
	// does not unpause the same counter twice.
	for (engine::Ref<WidgetCurrency>* const held : {&m_widget_flyoffs, &m_widget_flyoffs_festival})
		if (const engine::Ref<WidgetCurrency> counter = std::exchange(*held, nullptr)) counter->unpause(this);
}

// ---- What it shows

engine::Routine PopupReward::reveal_routine()
{
	UIHelper::set_loc(m_label_description, "PHRASE_OPENING_REWARD_CRATE");
	set_displayed(m_display_incent_success, false);
	set_displayed(m_display_incent_offer, false);
	set_displayed(m_display_default, false);
	set_displayed(m_widget_currency, false);
	// The displays stay hidden for one frame before the reveal is switched on and show_reward
	// turns on those that apply.
	co_await engine::next_frame;
	set_displayed(m_display_reveal, true);
	show_reward();
}

// Reads the tier of m_reward, which must not be null.
double PopupReward::get_amount_festival() const
{
	return FestivalManager::get_currency_festival_per_reward_bundle(m_reward->TierType());
}

void PopupReward::show_reward()
{
	if (EnumHelper::is_video(m_reward->RewardSource())) SoundManager::play_sound(SoundType::EventReward_02);
	// The result is null when there is nothing to exchange for, or when it is not a currency
	// reward; no offer is made then.
	m_reward_incent = std::dynamic_pointer_cast<RewardCurrency>(
	    RewardManager::create_reward_exchange_incent(m_reward, RewardSource::VideoExchange));
	// Exactly one of the success, offer and default displays ends up on. After an exchange it is
	// success, even if a further exchange reward could be created; otherwise it is the offer if
	// there is one, and default if not.
	const bool is_offered = !m_incent_successful && m_reward_incent;
	set_displayed(m_display_perk, m_reward->IsAffectedByPerk());
	set_displayed(m_display_festival, is_festival_active());
	set_displayed(m_display_incent_success, m_incent_successful);
	set_displayed(m_display_incent_offer, is_offered);
	set_displayed(m_display_default, !m_incent_successful && !is_offered);
	UIHelper::set_value(m_label_currency_festival, CurrencyType::Festival, get_amount_festival(), /*sign=*/0);
	if (m_widget_currency) m_widget_currency->populate(m_reward);

	const CurrencyType type = m_reward->CurrencyType();
	m_pull_currency_soft = m_reward->CurrencyDelta().IsCurrencySoft();
	m_pull_currency_premium =
	    type == CurrencyType::VIP || type == CurrencyType::VIPTime || type == CurrencyType::Premium;
	set_text();
}

void PopupReward::set_text()
{
	const CurrencyDelta& delta = m_reward->CurrencyDelta();
	const std::string text = m_reward->DisplayName();
	// Every soft currency is mapped to Soft first, so those with a type of their own share its
	// phrase. A type without a case shows its display name alone.
	switch (delta.IsCurrencySoft() ? CurrencyType::Soft : delta.CurrencyType()) {
	case CurrencyType::Soft:
	case CurrencyType::Festival:
	case CurrencyType::Premium:
	case CurrencyType::RewardKey:
	case CurrencyType::TokenQuestRefresh:
	case CurrencyType::TokenQuestSkip:
	case CurrencyType::TokenProductCurrencySoft:
	case CurrencyType::VIP: return UIHelper::set_loc(m_label_description, "DESCRIPTION_YOU_GOT", {text});
	case CurrencyType::VIPTime:
		return UIHelper::set_loc(m_label_description, "DESCRIPTION_VIP_TIME",
		                         {StringHelper::to_string(delta.Amount())});
	case CurrencyType::TokenProfitBoost:
		return UIHelper::set_loc(m_label_description, "DESCRIPTION_FREE_PROFIT_BOOST");
	default: return UIHelper::set_value(m_label_description, text);
	}
}

// ---- Claiming and exchanging

bool PopupReward::navigate_backwards()
{
	// Going back acts as a press of the claim button, so the reward is claimed on this way out
	// too.
	if (!IsInputDisabled()) on_claim_click();
	return true;
}

void PopupReward::on_claim_click()
{
	if (IsDismissInProgress()) return;
	// Stays in force while the flyoffs run, so that a second press cannot start them again.
	disable_input(this);
	// A reward that is claimed already goes straight to the flyoffs. If the claim fails, the popup
	// closes without any, so the player sees no gain that did not happen.
	if (!m_reward->IsClaimed() && !m_reward->claim()) return dismiss(UISource::PopupRewardButtonClaim);

	float duration = FlyoffManager::show_flyoffs(this, m_reward, m_flyoff_origin, /*show_text=*/true,
	                                             /*add_duration_text=*/false);
	if (m_display_festival) { // shown only; the claim does not grant it
		const float festival = FlyoffManager::show_flyoffs(
		    this, CurrencyType::Festival, get_amount_festival(), FESTIVAL_FLYOFF_DELAY, m_display_festival,
		    /*show_text=*/true, /*add_duration_text=*/false);
		// The popup waits for the longer of the two, so with 1.2 and 1.5 seconds it closes after
		// 1.5.
		duration = std::max(duration, festival);
	}
	wait_to_dismiss(duration, UISource::PopupRewardButtonClaim);
}

// The button dismisses the popup. The reward is queued here, because a request that is refused or times out
// reports no result.
void PopupReward::on_watch_video_click()
{
	if (IsDismissInProgress() || !m_reward) return;
	// The front place brings this reward back before those that were already waiting. It returns
	// without the reveal, which is meant for a first showing.
	if (!m_reward->IsClaimed()) s_pending.push_front({m_reward, /*is_animated=*/false});
	PopupBase::on_watch_video_click();
}

bool PopupReward::on_incent_complete(IncentType type, int32_t points)
{
	// A result without an offer is refused and changes nothing. The exchange below empties
	// m_reward_incent, so a repeated result is refused too until show_reward makes a new offer.
	if (type == IncentType::Invalid || points < 1 || !m_reward_incent) return false;
	// Takes out the entry that on_watch_video_click added, or the player would get the original
	// reward as well as its replacement. It has to run before m_reward changes, since it compares
	// with the old value.
	std::erase_if(s_pending, [&](const Pending& pending) { return pending.reward == m_reward; });
	RewardManager::set_NumRewardsExchanged(RewardManager::NumRewardsExchanged() + 1);
	m_incent_successful = true;
	m_reward = std::exchange(m_reward_incent, nullptr);
	PaidRewards::hold(m_reward);
	// The queued reward is now also m_reward, so invoke_show lets it through even if the popup is
	// still open.
	if (m_reward) s_pending.push_front({m_reward, /*is_animated=*/false});
	return true;
}

} // namespace game
