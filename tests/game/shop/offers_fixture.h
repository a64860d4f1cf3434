// Helpers for the tests of real-money offers: packs, coupons, the sale and the subscription.
#pragma once

#include "game/hud/bars/hud.h"
#include "game/hud/toasts/toast_base.h"
#include "game/hud/toasts/toaster.h"
#include "game/ui/managers/ui_template_manager.h"
#include "tests/game/economy/economy_fixture.h"
#include "tests/game/shop/shop_fixture.h"
#include "tests/support/store.h"

namespace shop {

using economy_test::balance;
using economy_test::DAY, economy_test::HOUR;

// Starts that many hours after Monday 1 March 2027, 00:00 UTC, with the store's offers and no daily reward.
inline void play_at(GameFolder& folder, double hours, const std::function<void()>& script)
{
	folder.play([&] {
		economy_test::set_device_hours(hours);
		ABVariables::DAILY_REWARD_PLAYER_LEVEL_REQUIREMENT->var_value_changed_listener(99);
		run_to_habitat();
		open_store();
		script();
	});
}
inline void play_at_noon(const std::function<void()>& script)
{
	GameFolder folder;
	play_at(folder, 12, script);
}

// Moves the clock without running the frames between.
inline void pass(double seconds)
{
	engine::Date::set_utc_now(engine::Date::utc_now().add_seconds(seconds));
	Player::step(3);
}

// Shows a toast of the toaster, closing any popup in its way, and taps it.
template<class T> void tap_toast()
{
	Toaster::set_IsUnlocked(true);
	const auto is_up = [] {
		PopupManager::dismiss_all();
		HUD::Toaster()->request_toast<T>();
		return HUD::Toaster()->is_idle<T>();
	};
	run_until(is_up, 30);
	Player::click(HUD::Toaster()->get<T>()->object());
}

} // namespace shop
