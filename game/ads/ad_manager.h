// Decides when the game shows interstitials.
#pragma once

#include "engine/core/function.h"
#include "game/base/cooldown.h"
#include "game/base/manager_singleton.h"
#include "game/enums/interstitial_placement.h"

namespace game {

class PopupBase;
class ScreenBase;

// A placement is queued when its screen or popup closes. At the next calm moment it shows one of the game's
// own promotions (an internal interstitial) or else an ad network's card (an external one). Each of the two
// kinds has a player level, a daily cap and a cooldown, and one more cooldown holds for both.
class AdManager : public ManagerSingleton<AdManager> {
	COMPONENT(AdManager, ManagerSingleton<AdManager>)

	static constexpr const char* PLACEMENT_INTERNAL = "internal"; // alias in the ad profile
	static constexpr double QUEUE_DELAY = 0.5;                    // seconds until the first attempt
	static constexpr int32_t QUEUE_ATTEMPTS = 10;                 // a placement that finds no calm is dropped

	static void setup();

	static bool IsAvailableInterstitial(); // whether one may interrupt the player now
	static bool IsAvailableInternal();     // by level, cap and cooldowns
	static bool IsAvailableExternal();
	static void queue_interstitial(InterstitialPlacement placement);              // replaces a queued one
	static InterstitialPlacement ActivePlacement() { return s_active_placement; } // of the latest request
	static void reset_internal_cooldown() { s_internal.cooldown.clear(); }
	// Returns the alias of a placement's external interstitial in the ad profile, such as "game_quit".
	static std::string get_alias(InterstitialPlacement placement);

	// Quits the game, after an interstitial if one is available. Runs the callback if the player cancels.
	static void show_interstitial_and_quit(std::function<void()> on_cancelled);

private:
	// How often one kind of interstitial has been shown.
	struct Pacing {
		Pacing(const std::string& key, TimeRule cooldown_rule);
		bool allows(int32_t player_level, int32_t daily_cap) const;
		void count(const std::string& cooldown_range);
		int32_t NumToday() const;

		CooldownRandom cooldown;
		Saved<int32_t> num_shown;
		SavedTime time_reset; // the daily reset that ends num_shown
	};

	static engine::Routine queue_routine(InterstitialPlacement placement);
	static void show_interstitial(InterstitialPlacement placement);
	static void on_interstitial_displayed_listener(const std::string& provider, const std::string& alias);
	static void on_interstitial_quit_cancelled_listener();
	static void on_popup_dismiss_listener(PopupBase* popup);
	static void on_screen_dismiss_listener(ScreenBase* screen);
	static void on_ui_idle_listener() { queue_interstitial(InterstitialPlacement::Idle); }

	static Pacing s_internal;
	static Pacing s_external;
	static Cooldown s_cooldown;
	static inline InterstitialPlacement s_active_placement = InterstitialPlacement::Invalid;
	static inline std::function<void()> s_on_quit_cancelled;
	static inline engine::RoutineSlot s_coroutine_queue;
};

} // namespace game
