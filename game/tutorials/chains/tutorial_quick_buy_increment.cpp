#include "game/tutorials/chains/tutorial_quick_buy_increment.h"

#include "framework/services/variables/ab_variables.h"
#include "game/board/candy_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/shop/ui/products/widget_product_candy_quick_buy.h"
#include "game/tutorials/tutorial_trigger.h"

namespace game {

static const TutorialSteps<TutorialQuickBuyIncrement_00> s_steps;

static void on_tutorial_heartbeat_listener()
{
	if (PlayerManager::Level() <
	    hadrix::ABVariables::CANDY_QUICK_BUY_PLAYER_LEVEL_REQUIREMENT_TOGGLES.Value())
		return;
	const int32_t level_max = PlayerManager::get_candy_level_max();
	if (level_max < 2 || CandyManager::QuickBuy() == level_max) return;
	if (TutorialManager::is_ui_busy() || !HUD::Bottom()->IsBoardIdle()) return;
	TutorialManager::show<TutorialQuickBuyIncrement_00>();
}

void TutorialQuickBuyIncrement_00::register_step()
{
	if (TutorialManager::is_complete<Self>()) return;
	TutorialTrigger<Self>::listen<&on_tutorial_heartbeat_listener>(
	    TutorialManager::on_tutorial_heartbeat_event);
}

engine::SceneObject* TutorialQuickBuyIncrement_00::get_target_transform()
{
	const WidgetProductCandyQuickBuy* const quick_buy = HUD::Bottom()->WidgetQuickBuy();
	return quick_buy ? quick_buy->TransformButtonIncrement() : nullptr;
}

void TutorialQuickBuyIncrement_00::add_listeners()
{
	TutorialInteraction::add_listeners();
	dismiss_on(CandyManager::on_candy_definitions_pending_event);
}

} // namespace game
