/*
 * Decides when an interstitial may follow a dismissed popup or screen, or the player's quitting. A
 * dismissal becomes a placement, a routine waits for a quiet moment, and show_interstitial() picks
 * an internal or an external ad. Each kind has its own level requirement, daily cap and cooldown
 * in a Pacing, and both share s_cooldown. An ad is counted when AdSystem reports it as displayed,
 * not when it is requested, so a request that shows nothing uses up no allowance.
 */
#include "game/ads/ad_manager.h"

#include "framework/ads/ad_system.h"
#include "framework/services/session/network_state_manager.h"
#include "framework/services/variables/ab_variables.h"
#include "game/ads/interstitials/internal_interstitial.h"
#include "game/app/main.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/statistics/statistics.h"
#include "game/events/lucky/lucky_event_manager.h"
#include "game/habitat_ui/collection/screen_animal_acquired.h"
#include "game/hud/bars/hud.h"
#include "game/text/list_texts.h"
#include "game/tutorials/tutorial_manager.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_manager.h"

#include <cctype>
#include <utility>

namespace game {

using hadrix::ABVariables;
using hadrix::AdSystem;

// Returns the longest cooldown of a remote variable's range, in seconds.
static double get_longest(const std::string& cooldown_range)
{
	const std::vector<float> seconds = StringHelper::parse_floats(cooldown_range);
	// The last number is taken as the longest, so the range has to be written in ascending order:
	// 60 and 180 give 180. An empty range gives 0.
	return seconds.empty() ? 0 : seconds.back();
}

// The first argument is a key prefix: the count, for example, is kept under
// "AdManager::InternalNumShown". The range is passed as a lambda, so each evaluation of the rule
// reads the variable's value at that moment.
AdManager::Pacing AdManager::s_internal{
    "AdManager::Internal",
    within([] { return get_longest(ABVariables::INTERSTITIAL_INTERNAL_COOLDOWN_RANGE.Value()); })};
AdManager::Pacing AdManager::s_external{
    "AdManager::External",
    within([] { return get_longest(ABVariables::INTERSTITIAL_EXTERNAL_COOLDOWN_RANGE.Value()); })};
Cooldown AdManager::s_cooldown{"AdManager::Cooldown", within(ABVariables::INTERSTITIAL_COOLDOWN)};

void AdManager::setup()
{
	listen<&on_interstitial_displayed_listener>(AdSystem::OnInterstitialDisplayedEvent);
	listen<&on_interstitial_quit_cancelled_listener>(AdSystem::OnInterstitialQuitCancelledEvent);
	listen<&on_popup_dismiss_listener>(PopupBase::on_popup_dismiss_event);
	listen<&on_screen_dismiss_listener>(ScreenBase::on_screen_dismiss_event);
	listen<&on_ui_idle_listener>(UIManager::on_ui_idle_event);
	InternalInterstitialProductPack::add_listeners();
}

// ---- Levels, caps and cooldowns

AdManager::Pacing::Pacing(const std::string& key, TimeRule cooldown_rule)
    : cooldown(key + "Cooldown", std::move(cooldown_rule)),
      num_shown(key + "NumShown", 0, {.min = 0}),
      time_reset(key + "TimeReset", by_next_reset)
{}

// Nothing resets num_shown when the day ends. Once the time reaches time_reset the stored number
// simply reads as 0.
int32_t AdManager::Pacing::NumToday() const { return Main::CurrentTime() < time_reset ? num_shown.get() : 0; }

bool AdManager::Pacing::allows(int32_t player_level, int32_t daily_cap) const
{
	// The cap is the number of ads allowed: with a cap of 3, a count of 2 lets the third through
	// and a count of 3 refuses. A cap of 0 turns the kind off.
	return PlayerManager::Level() >= player_level && NumToday() < daily_cap && !cooldown.IsActive() &&
	       !s_cooldown.IsActive();
}

void AdManager::Pacing::count(const std::string& cooldown_range)
{
	// Has to come before time_reset moves. An expired count of 4 reads as 0 here and becomes 1;
	// with the new reset time already set it would be taken as current and become 5.
	num_shown = NumToday() + 1;
	time_reset = Main::Midnight();
	// Started before the range is looked at, so even with an empty range the shared pause holds
	// back both kinds.
	s_cooldown.start(ABVariables::INTERSTITIAL_COOLDOWN.Value());
	const std::vector<float> seconds = StringHelper::parse_floats(cooldown_range);
	if (seconds.empty()) return;
	// A range of a single number gives equal bounds.
	cooldown.RangeMin = seconds.front();
	cooldown.RangeMax = seconds.back();
	cooldown.start();
}

bool AdManager::IsAvailableInternal()
{
	return s_internal.allows(ABVariables::INTERSTITIAL_INTERNAL_PLAYER_LEVEL_REQUIREMENT,
	                         ABVariables::INTERSTITIAL_INTERNAL_DAILY_CAP);
}

bool AdManager::IsAvailableExternal()
{
	return s_external.allows(ABVariables::INTERSTITIAL_EXTERNAL_PLAYER_LEVEL_REQUIREMENT,
	                         ABVariables::INTERSTITIAL_EXTERNAL_DAILY_CAP);
}

bool AdManager::IsAvailableInterstitial()
{
	// Conditions that hold for both kinds of ad. Levels, caps and cooldowns are not part of them
	// and are tested separately.
	return AdSystem::IsInitialized() && hadrix::NetworkStateManager::isConnected() && HUD::is_visible() &&
	       LuckyEventManager::ActiveSecondsRemaining() <= 0 && !AdSystem::is_offerwall_active();
}

void AdManager::on_interstitial_displayed_listener(const std::string&, const std::string& alias)
{
	// Every alias other than the internal one counts as external, including that of the quit
	// placement.
	if (alias == PLACEMENT_INTERNAL)
		s_internal.count(ABVariables::INTERSTITIAL_INTERNAL_COOLDOWN_RANGE.Value());
	else
		s_external.count(ABVariables::INTERSTITIAL_EXTERNAL_COOLDOWN_RANGE.Value());
}

// ---- Placements

std::string AdManager::get_alias(InterstitialPlacement placement)
{
	std::string alias;
	// AnimalAcquire becomes "animal_acquire": a capital gets an underscore before it unless it is
	// the first letter. The letters are read as unsigned char because isupper() and tolower() are
	// undefined for negative values.
	for (const unsigned char letter : engine::name_of(placement)) {
		if (std::isupper(letter) && !alias.empty()) alias += '_';
		alias += char(std::tolower(letter));
	}
	return alias;
}

// Apart from AnimalAcquire, a placement has the name of its screen or popup.
static InterstitialPlacement get_placement(const UIBase& ui)
{
	if (ui.is_a(ScreenAnimalAcquired::CLASS_NAME)) return InterstitialPlacement::AnimalAcquire;
	return EnumHelper::parse_enum<InterstitialPlacement>(ui.ClassName());
}

void AdManager::on_popup_dismiss_listener(PopupBase* popup)
{
	if (popup) queue_interstitial(get_placement(*popup));
}

void AdManager::on_screen_dismiss_listener(ScreenBase* screen)
{
	if (screen) queue_interstitial(get_placement(*screen));
}

void AdManager::queue_interstitial(InterstitialPlacement placement)
{
	// Avoids starting a routine when neither pacing would allow an ad. show_interstitial() tests
	// them again, since the answer may have changed during the wait.
	if (placement != InterstitialPlacement::Invalid && (IsAvailableInternal() || IsAvailableExternal()))
		start_coroutine(queue_routine(placement), s_coroutine_queue);
}

static bool is_player_busy()
{
	return Main::IsPaused() || UIManager::IsInputLocked() || UIManager::IsIncentPending() ||
	       UIManager::IsPurchasePending() || AdSystem::IsBusy() || AdSystem::is_incent_video_active() ||
	       AdSystem::is_interstitial_active() || TutorialManager::is_any_active() ||
	       PopupManager::is_any_active() || ScreenManager::is_any_transitioning();
}

engine::Routine AdManager::queue_routine(InterstitialPlacement placement)
{
	for (int32_t attempt = 0; attempt < QUEUE_ATTEMPTS; ++attempt) {
		// The wait comes first, so no ad follows directly on the dismissal. A blocked attempt is
		// used up, and after QUEUE_ATTEMPTS of them the placement is dropped.
		co_await engine::after(QUEUE_DELAY);
		if (!IsAvailableInterstitial() || is_player_busy()) continue;
		show_interstitial(placement);
		break;
	}
}

void AdManager::show_interstitial(InterstitialPlacement placement)
{
	s_active_placement = placement;
	// Internal ads go first. If the pacing forbids them or none fits the placement, an external
	// one is tried in the same call. The internal alias is fixed, which is how the displayed
	// listener tells the two apart.
	if (IsAvailableInternal() && InternalInterstitial::find_available(placement))
		AdSystem::show_interstitial(PLACEMENT_INTERNAL);
	else if (IsAvailableExternal())
		AdSystem::show_interstitial(get_alias(placement));
}

// ---- Quitting

void AdManager::show_interstitial_and_quit(std::function<void()> on_cancelled)
{
	s_on_quit_cancelled = std::move(on_cancelled);
	// If external ads are not allowed now, or the Offerwall count is above zero, the game quits
	// without an ad.
	if (!IsAvailableExternal() || Statistics::get_num_incent_type(IncentType::Offerwall) > 0)
		return Main::quit();
	s_active_placement = InterstitialPlacement::GameQuit;
	// The placement has to be known to AdSystem before quit_game() is called.
	AdSystem::set_quit_interstitial_placement(get_alias(s_active_placement));
	AdSystem::quit_game();
}

void AdManager::on_interstitial_quit_cancelled_listener()
{
	// The stored callback is taken out before it runs. It is thus called once at most, and if it
	// starts another quit, the callback stored by that call is kept.
	if (const auto on_cancelled = std::exchange(s_on_quit_cancelled, nullptr)) on_cancelled();
}

} // namespace game
