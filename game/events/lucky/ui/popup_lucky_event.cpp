/*
 * Shows a lucky event's reward and boost offer and carries the player's answer to
 * LuckyEventManager. show() stores the event, on_show_start() sets which boost is on offer, and
 * refresh() redraws after a purchase or a video. Claiming hands the event to the manager, starts
 * the fly-offs and closes after a wait; declining closes at once. s_is_answered keeps the claim
 * and decline buttons from answering twice, and the pending flag lets show_if_pending() reopen the
 * popup with the same event.
 */
#include "game/events/lucky/ui/popup_lucky_event.h"

#include "engine/motion/tween.h"
#include "engine/ui/label.h"
#include "game/animals/eggs/ui/widget_egg_info.h"
#include "game/base/scene_helpers.h"
#include "game/board/candy_definition.h"
#include "game/board/queue_manager.h"
#include "game/board/ui/flyoff_candy.h"
#include "game/board/ui/widget_candy_info.h"
#include "game/economy/ui/widget_currency_delta.h"
#include "game/enums/ui_source.h"
#include "game/events/festival/festival_manager.h"
#include "game/events/festival/ui/widget_festival_display.h"
#include "game/events/lucky/lucky_event.h"
#include "game/events/lucky/lucky_event_manager.h"
#include "game/events/lucky/product_lucky_event.h"
#include "game/events/lucky/ui/widget_product_lucky_event.h"
#include "game/fx/sound/sound_manager.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/text/number_texts.h"
#include "game/text/timer_texts.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_lists.h"
#include "game/ui/helpers/ui_helper_motion.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/widgets/widget_button.h"

#include <algorithm>
#include <utility>

namespace game {

using UIHelper::set_displayed;

static constexpr float FLYOFF_DELAY = 0.1f; // seconds

// An event already boosted gets no second offer; a pending source of Invalid means there is
// nothing to offer.
static bool is_boost_offered(const LuckyEvent& event)
{
	return !event.IsBoosted() && event.BoostSourcePending() != BoostSource::Invalid;
}

// Returns 0 outside an active festival, so callers need only test for an amount above 0. The
// festival widget and the fly-off both take their amount from here.
static double get_currency_festival(const Ptr<LuckyEvent>& event)
{
	const bool is_active = FestivalManager::FeatureState() == FeatureState::Active;
	return is_active ? FestivalManager::get_currency_festival_per_lucky_event(event) : 0;
}

// ---- Opening

bool PopupLuckyEvent::show_if_pending(UISource source)
{
	if (!IsPending()) return false;
	// The flag is cleared first, so a request whose event is missing or already answered is
	// dropped and not tried again.
	set_IsPending(false);
	if (!s_lucky_event || s_is_answered) return false;
	PopupManager::show<PopupLuckyEvent>({s_lucky_event, source});
	return true;
}

void PopupLuckyEvent::show(const Arguments& arguments)
{
	// Needs the event and the UI source, as show_if_pending() passes them; with fewer arguments
	// nothing opens and the current event stays.
	if (arguments.size() < 2) return;
	s_lucky_event = QuibHelper::get<game::LuckyEvent>(arguments);
	s_is_answered = false;
	PopupBase::show(arguments);
}

void PopupLuckyEvent::on_show_start()
{
	PopupBase::on_show_start();
	set_IsPending(false); // it may have come back from under another popup by itself
	const Ptr<game::LuckyEvent> event = s_lucky_event;
	if (!event) return dismiss(UISource::NullReference);
	if (s_is_answered) return dismiss(UISource::PopupLuckyEventButtonClaim); // covered while it was closing
	// Has to come before the refreshes, since is_boost_offered() reads the pending source that is
	// set here.
	event->set_pending(LuckyEventManager::get_boost_source(event));
	// The regular refresh comes a frame later, so the previous event would show for a frame.
	refresh_reward(*event);
	refresh_displays(event);
	refresh_labels(*event);
}

void PopupLuckyEvent::on_tombstone()
{
	PopupBase::on_tombstone();
	set_IsPending(true);
}

void PopupLuckyEvent::add_listeners()
{
	PopupBase::add_listeners();
	listen<&PopupLuckyEvent::refresh>(ProductLuckyEvent::on_product_lucky_event_purchased_event);
}

// ---- What it shows

void PopupLuckyEvent::refresh()
{
	PopupBase::refresh();
	const Ptr<game::LuckyEvent> event = s_lucky_event;
	if (!event) return dismiss(UISource::NullReference);
	// After an answer the popup keeps its last look while the fly-offs run.
	if (s_is_answered) return;
	if (event->CurrencyDelta()) FlyoffManager::prep_currency_flyoffs(this, *event->CurrencyDelta());
	refresh_reward(*event); // a boost changes the amount or the egg
	refresh_displays(event);
	refresh_labels(*event);
	UIHelper::play(m_tweens_boost);
	UIHelper::populate(m_widgets_product, event);
	// Has to follow refresh_displays(), which hides the festival widgets.
	refresh_festival(event);
	if (event->IsBoosted()) SoundManager::play_sound(SoundType::EventReward_00);
}

void PopupLuckyEvent::refresh_reward(const game::LuckyEvent& event)
{
	UIHelper::populate(m_widgets_egg_info, event.EggDefinition());
	UIHelper::populate(m_widgets_currency_delta, event.CurrencyDelta());
	UIHelper::populate(m_widgets_candy_info, event.CandyDefinition(), 1);
}

// An ordinary event shows one of three states: boosted, boost on offer, or neither. The first two
// exclude each other because is_boost_offered() is false once the event is boosted. A deluxe event
// never shows the third and is split by IsDeluxeReady() into before and after.
void PopupLuckyEvent::refresh_displays(const Ptr<game::LuckyEvent>& event)
{
	const bool is_deluxe = event->IsDeluxe(), is_offered = is_boost_offered(*event);
	set_displayed(m_display_none, !is_offered && !event->IsBoosted() && !is_deluxe);
	set_displayed(m_display_boost_success, event->IsBoosted());
	set_displayed(m_display_boost, is_offered);
	set_displayed(m_display_deluxe, is_deluxe);
	set_displayed(m_display_deluxe_pre, is_deluxe && !event->IsDeluxeReady());
	set_displayed(m_display_deluxe_post, is_deluxe && event->IsDeluxeReady());
	set_displayed(m_display_basic, !is_deluxe);

	const LuckyEventType type = event->LuckyEventType();
	set_displayed(m_displays_animal_profit, type == LuckyEventType::AnimalProfit);
	set_displayed(m_displays_auto_merge, type == LuckyEventType::AutoMerge);
	set_displayed(m_displays_candy_rush, type == LuckyEventType::CandyRush);
	set_displayed(m_widgets_currency_premium, type == LuckyEventType::CurrencyPremium);
	set_displayed(m_widgets_currency_soft, type == LuckyEventType::CurrencySoft);
	set_displayed(m_widgets_egg_info, type == LuckyEventType::Egg);
	set_displayed(m_widgets_button_watch_video, LuckyEventManager::is_available_video(event));
	set_displayed(m_widgets_product, LuckyEventManager::is_available_product(event));
	set_displayed(m_widgets_festival_display, false);
}

void PopupLuckyEvent::refresh_labels(const game::LuckyEvent& event)
{
	// While a boost is on offer the labels promise the pending factor, otherwise they show the
	// event's current one. A factor of 2 gets an x label, a factor of 1 an empty one.
	const double boost = is_boost_offered(event) ? event.CoefficientBoostPending() : event.CoefficientBoost();
	const std::string factor = StringHelper::to_string(boost);
	UIHelper::set_loc(m_labels_claim_boost, event.IsEgg() ? "LABEL_NEW_EGG" : "LABEL_COLLECT_BOOST",
	                  {factor});
	UIHelper::set_loc(m_labels_rewards_boost, event.IsEgg() ? "LABEL_NEW_EGG_TYPE" : "LABEL_REWARDS_BOOST",
	                  {factor});
	UIHelper::set_value(m_labels_coefficient_boost, boost > 1 ? "x" + factor : "");
	UIHelper::set_value(m_labels_description, event.get_description());
	UIHelper::set_loc(m_label_description_boost, "DESCRIPTION_LUCKY_EVENT_BOOST_REWARD", {factor});
	UIHelper::set_loc(m_labels_claim, event.IsInstant() ? "LABEL_COLLECT_REWARD" : "LABEL_LUCKY_EVENT_START");
	UIHelper::set_value(m_labels_duration,
	                    event.IsInstant() ? std::string() : StringHelper::build_timer(event.Duration()));
}

void PopupLuckyEvent::refresh_festival(const Ptr<game::LuckyEvent>& event)
{
	if (const double amount = get_currency_festival(event); amount > 0)
		UIHelper::populate(m_widgets_festival_display, "+" + StringHelper::to_string(amount));
}

// ---- The video

// The button dismisses the popup. It is marked pending here, so that it returns however the video ends.
void PopupLuckyEvent::on_watch_video_click()
{
	set_IsPending(true);
	PopupBase::on_watch_video_click();
}

bool PopupLuckyEvent::on_incent_complete(IncentType type, int32_t points)
{
	if (type == IncentType::Invalid || points < 1) return false;
	if (s_is_answered) return true; // a result that came after its time-out
	LuckyEventManager::incent_video_successful(s_lucky_event);
	// An idle popup redraws at once; otherwise the pending flag lets it open later, after the
	// manager has handled the video.
	if (IsIdle())
		refresh();
	else
		set_IsPending(true);
	return true;
}

// ---- Closing

void PopupLuckyEvent::on_claim_click()
{
	if (!s_lucky_event) return dismiss(UISource::NullReference);
	// The flag is set before the claim, so a second click can't claim the event twice.
	if (std::exchange(s_is_answered, true)) return;
	LuckyEventManager::claim(s_lucky_event);
	wait_to_dismiss(show_flyoffs(), UISource::PopupLuckyEventButtonClaim);
}

// Returns the seconds to wait before closing, taken from the longest fly-off. Input stays disabled
// in this popup's name until on_dismiss_start() releases it.
float PopupLuckyEvent::show_flyoffs()
{
	disable_input(this);
	const Ptr<game::LuckyEvent> event = s_lucky_event;
	if (!event) return 0;
	engine::SceneObject* const origin = QuibHelper::get_active_transform(m_widgets_button_claim);
	const auto fly = [&](CurrencyType type, double amount) {
		return FlyoffManager::show_flyoffs(this, type, amount, FLYOFF_DELAY, origin, /*show_text=*/true,
		                                   /*add_duration_text=*/false);
	};

	float seconds = FLYOFF_DELAY;
	if (const double amount = get_currency_festival(event); amount > 0)
		seconds = std::max(seconds, fly(CurrencyType::Festival, amount));
	if (const auto& delta = event->CurrencyDelta())
		return std::max(seconds, fly(delta->CurrencyType(), delta->Amount()));
	// An event with neither currency nor candy waits only for the delay or the festival fly-off.
	if (!event->CandyDefinition()) return seconds;
	// The cap is applied as a double, before the conversion, so a huge amount can't overflow
	// int32_t. With 5 candies the wait is at least the delay plus five spawn intervals.
	const int32_t count = int32_t(std::min<double>(event->Amount(), QueueManager::QUEUE_LIMIT));
	FlyoffManager::show_flyoffs<FlyoffCandy>(event->CandyDefinition(), count, FLYOFF_DELAY, origin, nullptr);
	return std::max(seconds, FLYOFF_DELAY + FlyoffManager::SPAWN_DELAY * float(count));
}

void PopupLuckyEvent::on_decline_click()
{
	// A click after an answer declines nothing but still dismisses.
	if (!std::exchange(s_is_answered, true)) LuckyEventManager::decline(s_lucky_event);
	dismiss(UISource::PopupLuckyEventButtonDecline);
}

// Going back counts as a claim, so a reward that may already be boosted isn't lost. A deluxe event
// that isn't ready is dropped instead, which schedules no other event. While input is disabled, as
// during the fly-offs, it returns false and answers nothing.
bool PopupLuckyEvent::navigate_backwards()
{
	validate_disable_input_requests();
	if (IsInputDisabled()) return false;
	const bool is_unpaid = s_lucky_event && s_lucky_event->IsDeluxe() && !s_lucky_event->IsDeluxeReady();
	if (s_lucky_event && !is_unpaid) {
		on_claim_click();
		return true;
	}
	LuckyEventManager::drop(s_lucky_event);
	dismiss(UISource::NavigateBackwards);
	return true;
}

void PopupLuckyEvent::on_dismiss_start()
{
	PopupBase::on_dismiss_start();
	// Pairs with disable_input() in show_flyoffs(); without it this popup's request would outlast
	// the claim.
	enable_input(this);
}

} // namespace game
