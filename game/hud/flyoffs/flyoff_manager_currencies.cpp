// The fly-offs that carry a currency to its counter.
#include "engine/core/loop.h"
#include "game/economy/ui/flyoff_currency.h"
#include "game/economy/ui/widget_currency.h"
#include "game/economy/wallet/currency_delta.h"
#include "game/economy/wallet/currency_texts.h"
#include "game/events/festival/ui/screen_festival_launcher.h"
#include "game/events/festival/ui/screen_festival_objectives.h"
#include "game/events/festival/ui/widget_currency_festival.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/hud/bars/hud_top.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/rewards/reward_kinds.h"
#include "game/rewards/wheel/screen_fortune_wheel.h"
#include "game/rules/currency_rules.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/social/ui/screen_facebook_inbox.h"
#include "game/ui/base/screen_base.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_manager.h"

#include <algorithm>

namespace game {

// Returns an empty name for a currency that has no fly-off.
static std::string_view get_flyoff_class(CurrencyType currency_type)
{
	using enum CurrencyType;
	switch (currency_type) {
	case EggPoint: return FlyoffCurrencyEggPoint::CLASS_NAME;
	case Festival: return FlyoffCurrencyFestival::CLASS_NAME;
	case HabitatPoint: return FlyoffCurrencyHabitatPoint::CLASS_NAME;
	case RewardKey: return FlyoffRewardKey::CLASS_NAME;
	case Soft: return FlyoffCurrencySoft::CLASS_NAME;
	case TokenFortuneWheel: return FlyoffTokenFortuneWheel::CLASS_NAME;
	case TokenGachaBronze: return FlyoffTokenGachaBronze::CLASS_NAME;
	case TokenGachaSilver: return FlyoffTokenGachaSilver::CLASS_NAME;
	case TokenGachaGold: return FlyoffTokenGachaGold::CLASS_NAME;
	case TokenQuestRefresh: return FlyoffTokenQuestRefresh::CLASS_NAME;
	case TokenQuestSkip: return FlyoffTokenQuestSkip::CLASS_NAME;
	case TokenProfitBoost: return FlyoffTokenProfitBoost::CLASS_NAME;
	case TokenProductCurrencySoft: return FlyoffTokenProductCurrencySoft::CLASS_NAME;
	case VIP: return FlyoffVIP::CLASS_NAME;
	case VIPTime: return FlyoffVIPTime::CLASS_NAME;
	case XP: return FlyoffXP::CLASS_NAME;
	case Treat: return FlyoffCurrencyTreat::CLASS_NAME;
	default: break;
	}
	// Types without a case above end up here, so the premium ones share one class. An empty name
	// makes show_flyoffs skip the run.
	return EnumHelper::is_currency_premium(currency_type) ? FlyoffCurrencyPremium::CLASS_NAME
	                                                      : std::string_view();
}

static float get_text_run_time() { return FlyoffManager::get_flyoff_duration<FlyoffTextUpCurrency>(0); }

// ---- The receiving counter

// Returns the counter that an open screen has for a currency, or null.
static WidgetCurrency* get_screen_widget(std::string_view screen_class, CurrencyType currency_type)
{
	if (const ScreenBase* const screen = ScreenManager::get(screen_class))
		for (WidgetCurrency* const widget : screen->object().all_in_children<WidgetCurrency>())
			if (widget->CurrencyType() == currency_type) return widget;
	return nullptr;
}

// Looks first on the screens that have their own counter for the currency, then falls back to the
// top HUD. Null means that no counter was found, and callers must allow for that, as
// play_currency_run does by flying without one.
WidgetCurrency* FlyoffManager::get_widget(CurrencyType currency_type)
{
	WidgetCurrency* widget = nullptr;
	if (currency_type == CurrencyType::Festival) {
		if (const auto* const launcher = ScreenManager::get<ScreenFestivalLauncher>())
			widget = launcher->WidgetCurrencyFestival();
		else if (const auto* const objectives = ScreenManager::get<ScreenFestivalObjectives>())
			widget = objectives->WidgetCurrencyFestival();
		// Reached with a null widget when neither screen is open, or when the open one has no
		// counter. The objectives screen is not tried while the launcher is open.
		if (!widget && HUD::Bottom()) widget = HUD::Bottom()->WidgetCurrencyFestival();
	} else if (currency_type == CurrencyType::RewardKey) {
		if (const auto* const inbox = ScreenManager::get<ScreenFacebookInbox>())
			widget = inbox->WidgetRewardKey();
	} else if (currency_type == CurrencyType::TokenFortuneWheel) {
		widget = get_screen_widget(ScreenFortuneWheel::CLASS_NAME, currency_type);
	} else if (currency_type == CurrencyType::VIP) {
		widget = get_screen_widget(ScreenShop::CLASS_NAME, currency_type);
		// Only the top HUD lookup below sees this change: without a counter in the shop, VIP lands
		// on the Premium counter.
		currency_type = CurrencyType::Premium;
	}
	return widget || !HUD::Top() ? widget : HUD::Top()->get_widget(currency_type);
}

engine::SceneObject* FlyoffManager::get_flyoff_destination(CurrencyType currency_type)
{
	using enum CurrencyType;
	if (currency_type == Invalid) return nullptr;
	// A counter's own destination comes first. The fixed places below serve only currencies for
	// which get_widget found nothing.
	if (const WidgetCurrency* const widget = get_widget(currency_type)) return widget->FlyoffDestination();
	if (!HUD::Top() || !HUD::Bottom()) return nullptr;
	switch (currency_type) {
	case EggPoint: return HUD::Top()->FlyoffDestinationEggPoint();
	case HabitatPoint: return HUD::Top()->FlyoffDestinationHabitatPoint();
	case TokenFortuneWheel:
	case TokenGachaBronze:
	case TokenGachaSilver:
	case TokenGachaGold: return HUD::Bottom()->TransformButtonMenu();
	default: return nullptr;
	}
}

// While icons are in flight the counter is about to count, and another pause would make it stutter.
static void pause_if_calm(WidgetCurrency& widget, SceneNode requester, CurrencyType currency_type)
{
	// A counter that is already paused is left as it is, so prep_currency_flyoffs followed by
	// play_currency_run pauses it once.
	if (!widget.IsPaused() && !FlyoffManager::is_active(currency_type, FlyoffDepth::UI))
		widget.pause(requester);
}

// Call this before show_flyoffs to bring the counter up and hold it until the icons arrive. The
// run ends the pause by requester, so both calls need the same one. Returns null when the
// requester is missing, the type is Invalid or no counter is found.
WidgetCurrency* FlyoffManager::prep_currency_flyoffs(SceneNode requester, CurrencyType currency_type)
{
	if (!requester || currency_type == CurrencyType::Invalid) return nullptr;
	WidgetCurrency* widget = get_widget(currency_type);
	// The first lookup can miss a counter that is inactive, so this one asks for those too, and
	// the code below then shows it.
	if (!widget && HUD::Top()) widget = HUD::Top()->get_widget(currency_type, /*include_inactive=*/true);
	if (!widget) return nullptr;
	if (!widget->object().active_in_hierarchy()) {
		widget->show();
		// The bottom HUD hides the festival's counter by itself only after a gain, and when it appears.
		HUDBottom* const hud = HUD::Bottom();
		if (hud && widget == hud->WidgetCurrencyFestival() && hud->object().active_in_hierarchy())
			hud->wait_to_toggle_currency_festival(false);
	}
	pause_if_calm(*widget, requester, currency_type);
	return widget;
}

WidgetCurrency* FlyoffManager::prep_currency_flyoffs(SceneNode requester, const CurrencyDelta& delta)
{
	return prep_currency_flyoffs(requester, delta.CurrencyType());
}

WidgetCurrency* FlyoffManager::prep_currency_flyoffs(SceneNode requester, const Ptr<RewardBase>& reward)
{
	// The cast gives null both for a null reward and for a reward that is not a currency, so
	// neither prepares a counter.
	const auto* const currency = dynamic_cast<const RewardCurrency*>(reward.get());
	return currency ? prep_currency_flyoffs(requester, currency->CurrencyDelta()) : nullptr;
}

// Also waits for the delayed lifts of all runs: a counter that is lifted after the put-back would stay
// lifted.
void FlyoffManager::wait_to_resolve_widgets(float delay)
{
	// s_time_last_lift is a point in time, so subtracting now gives the time left. Example: a lift
	// due at 12, asked at 11 with a delay of 0.5, gives 1 + SPAWN_DELAY, which beats 0.5. Once the
	// lift is well past, the value is negative and delay decides.
	const double until_lifted = s_time_last_lift + SPAWN_DELAY - engine::Loop::current().time().now;
	wait_to_call(&resolve_widgets, s_wait_to_resolve_widgets, std::max(double(delay), until_lifted));
}

void FlyoffManager::resolve_widgets()
{
	// The list is emptied before the loop, so a counter added while parents are being restored
	// goes into the new list and cannot upset this loop. A counter whose currency is still
	// requested stays in the foreground, and is not tracked here again until another run adds it.
	for (const auto& widget : std::exchange(s_resolve_widgets, {}))
		if (widget && !UIManager::is_requested(widget->CurrencyType())) widget->restore_parent();
}

// ---- The run

FlyoffManager::Options FlyoffManager::get_resource_text_options(std::string_view class_name,
                                                                const WidgetCurrency* widget,
                                                                CurrencyType currency_type, double amount,
                                                                float delay)
{
	const bool is_bonus = s_bonus_types.contains(class_name);
	return {.BezierOptions = {.Start = widget ? widget->FlyoffTextOrigin() : nullptr},
	        .Text = is_bonus ? StringHelper::build_bonus_string(currency_type, amount)
	                         : StringHelper::build_string(currency_type, amount, 1),
	        .ShowDelay = is_bonus ? delay + BONUS_TEXT_DELAY : delay};
}

// Lifts and pauses the counter, sends the icons one after another, and lets the counter go on when
// the first icon finishes. The text is timed to appear once the run's duration has passed. The
// returned duration leaves out delay, so a caller that waits for the end has to add it.
float FlyoffManager::play_currency_run(std::string_view class_name, SceneNode requester,
                                       CurrencyType currency_type, double amount, float delay,
                                       SceneNode start, bool show_text)
{
	const engine::Ref<WidgetCurrency> widget = get_widget(currency_type);
	if (widget) {
		widget->pull_to_foreground(delay, /*disable_collision=*/true);
		// Overlapping runs keep the latest lift: a run at 10 with a delay of 2 stores 12, and a
		// run at 11 without a delay leaves it at 12.
		s_time_last_lift = std::max(s_time_last_lift, engine::Loop::current().time().now + delay);
		// Must stay ahead of the loop that plays the icons, since pause_if_calm does nothing once
		// icons of this currency are in flight.
		pause_if_calm(*widget, requester, currency_type);
	}
	const int32_t count = get_flyoff_count(amount);
	const float duration = get_flyoff_duration(class_name, count);
	if (show_text)
		show_flyoff<FlyoffTextUpCurrency>(
		    get_resource_text_options(class_name, widget.get(), currency_type, amount, duration + delay));

	const auto unpause = [widget, requester = engine::Ref(requester.get())] {
		if (widget) widget->unpause(requester);
	};
	// With no icons there is no finished event to end the pause, so it ends here.
	if (count <= 0) unpause();
	Options options{.BezierOptions = {.Start = start, .End = get_flyoff_destination(currency_type)}};
	for (int32_t i = 0; i < count; ++i) {
		// One Options object serves the whole run, so the callback added for the first icon has to
		// be removed again, or the later icons would carry it too.
		options.BezierOptions.clear_events();
		options.ShowDelay = delay + float(i) * SPAWN_DELAY;
		// Only the first icon ends the pause, so the counter can start counting while the rest are
		// still on their way.
		if (i == 0) options.BezierOptions.OnFinishedEvent.add(unpause);
		auto* const icon = dynamic_cast<FlyoffCurrency*>(play(class_name, options).flyoff);
		// Several currencies can share one class, as the premium ones do, so an icon that is set
		// up for another type is populated again.
		if (icon && icon->CurrencyType() != currency_type) icon->populate(currency_type);
	}

	// One entry for each counter is enough however many runs use it, and it keeps resolve_widgets
	// from restoring the same counter twice.
	if (widget && std::ranges::find(s_resolve_widgets, widget) == s_resolve_widgets.end())
		s_resolve_widgets.push_back(widget);
	wait_to_resolve_widgets(duration + (show_text ? get_text_run_time() : 0));
	return duration;
}

// The two flags are independent: show_text decides whether the text plays, while add_duration_text
// only lengthens the returned time. A missing requester, the Invalid type or an amount of zero or
// less returns 0 whatever the flags say.
float FlyoffManager::show_flyoffs(SceneNode requester, CurrencyType currency_type, double amount, float delay,
                                  SceneNode start, bool show_text, bool add_duration_text)
{
	if (!requester || currency_type == CurrencyType::Invalid || amount <= 0) return 0;
	float duration = 0;
	if (const std::string_view class_name = get_flyoff_class(currency_type); !class_name.empty())
		duration = play_currency_run(class_name, requester, currency_type, amount, delay, start, show_text);
	return add_duration_text ? duration + get_text_run_time() : duration;
}

// ---- Other forms of the amount

float FlyoffManager::show_flyoffs(SceneNode requester, CurrencyType currency_type, double amount,
                                  SceneNode start, bool show_text, bool add_duration_text)
{
	return show_flyoffs(requester, currency_type, amount, 0, start, show_text, add_duration_text);
}

float FlyoffManager::show_flyoffs(SceneNode requester, const CurrencyDelta& delta, float delay,
                                  SceneNode start, bool show_text, bool add_duration_text)
{
	return show_flyoffs(requester, delta.CurrencyType(), delta.Amount(), delay, start, show_text,
	                    add_duration_text);
}

float FlyoffManager::show_flyoffs(SceneNode requester, const CurrencyDelta& delta, SceneNode start,
                                  bool show_text, bool add_duration_text)
{
	return show_flyoffs(requester, delta, 0, start, show_text, add_duration_text);
}

float FlyoffManager::show_flyoffs(SceneNode requester, const Ptr<RewardCurrency>& reward, float delay,
                                  SceneNode start, bool show_text, bool add_duration_text)
{
	// The reward is dereferenced on the next line, so null must end here. The overload without a
	// delay relies on this check.
	if (!reward) return 0;
	return show_flyoffs(requester, reward->CurrencyDelta(), delay, start, show_text, add_duration_text);
}

float FlyoffManager::show_flyoffs(SceneNode requester, const Ptr<RewardCurrency>& reward, SceneNode start,
                                  bool show_text, bool add_duration_text)
{
	return show_flyoffs(requester, reward, 0, start, show_text, add_duration_text);
}

float FlyoffManager::show_flyoffs(SceneNode requester, const std::vector<CurrencyDelta>& deltas, float delay,
                                  SceneNode start, bool show_text, bool add_duration_text)
{
	float longest = 0;
	// The deltas all get the same delay and fly side by side, so the longest run counts and not
	// the sum: 1.2 and 0.8 give 1.2. An empty list gives 0.
	for (const CurrencyDelta& delta : deltas)
		longest =
		    std::max(longest, show_flyoffs(requester, delta, delay, start, show_text, add_duration_text));
	return longest;
}

} // namespace game
