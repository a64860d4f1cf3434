// Starts a connected game and opens its shop.
#pragma once

#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_manager.h"
#include "tests/game/economy/economy_fixture.h"
#include "tests/game/shop/shop_fixture.h"
#include "tests/support/ads.h"
#include "tests/support/touch.h"

namespace shop {

template<class Variable, class T> void set_remote(Variable& variable, const T& value)
{
	variable->var_value_changed_listener(value);
}

// Returns at the habitat, with the store and the ad networks ready and nothing in the way.
inline void start_connected(int32_t level)
{
	start_ads();
	run_to_habitat();
	run_until(&IAPManager::IsInitialized);
	set_remote(ABVariables::DAILY_REWARD_PLAYER_LEVEL_REQUIREMENT, 999);
	set_best_profit(4); // coin bundles are sold once the animals earn
	reach_level(level);
	ProductManager::set_shop_level();
	ProductManager::set_IsShopUnlocked(true);
	HUD::refresh();
	run_for(1);
}

inline ScreenShop& open_shop()
{
	tap(HUD::Bottom(), "on_shop_click");
	return *wait_for<ScreenShop>();
}

// Returns whether the widget's middle lies between the ribbon and the navigation.
inline bool is_in_view(const engine::Component* widget)
{
	REQUIRE(widget);
	const float y = Player::place_of(widget->object()).y;
	return widget->object().active_in_hierarchy() && y < 420 && y > -440;
}

inline void drag_shop_to_end()
{
	for (int swipe = 0; swipe < 4; ++swipe) Player::drag({0, -400}, {0, 300});
	run_for(2);
}

} // namespace shop
