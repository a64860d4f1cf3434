#include "game/tutorials/chains/tutorial_quick_buy.h"

#include "game/animals/animal_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/base/cooldown.h"
#include "game/board/board_manager.h"
#include "game/board/candy_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/enums/ui_source.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/shop/products/candies/product_candy.h"
#include "game/tutorials/hints/widget_hint_kinds.h"
#include "game/tutorials/tutorial_trigger.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/helpers/ui_helper_labels.h"

namespace game {

static const TutorialSteps<TutorialQuickBuy_00> s_steps;

double TutorialQuickBuy::get_price_amount(int32_t num_candies)
{
	return ProductCandy::calculate_price_amount(CandyManager::DefinitionQuickBuy(), CurrencyType::Soft,
	                                            num_candies);
}

engine::SceneObject* TutorialQuickBuy::get_target_transform()
{
	return HUD::Bottom()->TransformWidgetQuickBuy();
}

void TutorialQuickBuy::on_show_start()
{
	TutorialInteraction::on_show_start();
	m_num_candy_purchased = 0;
	UIHelper::set_value(m_label_text_step, get_text());
	const double missing =
	    get_price_amount(NumCandyPurchased()) - CurrencyManager::get_amount(CurrencyType::Soft);
	if (missing > 0) CurrencyManager::add_amount(CurrencyType::Soft, missing + 1, CurrencySource::Tutorial);
}

void TutorialQuickBuy::add_listeners()
{
	TutorialInteraction::add_listeners();
	listen<&TutorialQuickBuy::on_product_candy_purchased_listener>(
	    ProductCandy::on_product_candy_purchased_event);
	dismiss_on(PopupBase::on_popup_show_event);
}

void TutorialQuickBuy::on_product_candy_purchased_listener()
{
	if (++m_num_candy_purchased >= NumCandyPurchased()) dismiss(UISource::TutorialListener);
}

// ---- TutorialQuickBuy_00

static CooldownVolatile s_cooldown;

void TutorialQuickBuy_00::register_step()
{
	TutorialManager::register_repeatable<Self, WidgetHintQuickBuy, &show_tutorial>();
}

void TutorialQuickBuy_00::show_tutorial()
{
	if (s_cooldown.IsActive() || TutorialManager::is_ui_busy() || !BoardManager::has_empty_socket()) return;
	if (!CurrencyManager::has_amount(CurrencyType::Soft, get_price_amount(1))) return;
	if (HUD::Bottom()->is_occluded_by_any() || !HUD::Bottom()->IsBoardIdle()) return;
	if (AnimalManager::get_animals(HabitatManager::ActiveHabitatType()).empty()) return;
	TutorialManager::show_hint_or_step<Self, WidgetHintQuickBuy>();
}

void TutorialQuickBuy_00::start_cooldown(float duration) { s_cooldown.start(duration); }

void TutorialQuickBuy_00::add_listeners()
{
	TutorialQuickBuy::add_listeners();
	listen<&Self::on_tutorial_heartbeat_listener>(TutorialManager::on_tutorial_heartbeat_event);
}

// Boxes arrive while the step waits, and a full board takes no candy.
void TutorialQuickBuy_00::on_tutorial_heartbeat_listener()
{
	if (!BoardManager::has_empty_socket()) dismiss(UISource::TutorialListener);
}

void TutorialQuickBuy_00::on_dismiss_start()
{
	TutorialQuickBuy::on_dismiss_start();
	start_cooldown(m_cooldown_duration);
}

} // namespace game
