#include "game/shop/ui/products/widget_product_candy_quick_buy.h"

#include "engine/content/texts.h"
#include "game/board/candy_manager.h"
#include "game/board/ui/widget_candy_info.h"
#include "game/economy/player/player_manager.h"
#include "game/hud/alerts/alert_manager.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/candies/product_candy.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_lists.h"
#include "game/ui/managers/ui_manager.h"
#include "game/ui/widgets/widget_button.h"

namespace game {

static bool is_increment_alert_active()
{
	return AlertManager::get_num_active(AlertType::QuickBuyIncrement) > 0;
}

// ---- Following the quick-buy candy

void WidgetProductCandyQuickBuy::populate(ProductBase* product)
{
	WidgetProductCandy::populate(product);
	if (m_widget_candy_info_swap) m_widget_candy_info_swap->populate(Ptr<CandyDefinition>());
}

void WidgetProductCandyQuickBuy::refresh_product()
{
	ProductCandyQuickBuy* const product =
	    Product() ? get_product<ProductCandyQuickBuy>() : ProductManager::get_first<ProductCandyQuickBuy>();
	const Ptr<CandyDefinition> definition = CandyManager::DefinitionQuickBuy();
	if (!product || !definition) return;
	if (definition != Definition()) {
		product->set_price(definition);
		populate(product);
	}
	if (definition != m_definition_previous) {
		if (object().active_in_hierarchy() && m_widget_candy_info && m_widget_candy_info_swap)
			start_coroutine(swap_routine(m_definition_previous), m_coroutine_swap);
		m_definition_previous = definition;
	}
	refresh();
}

engine::Routine WidgetProductCandyQuickBuy::swap_routine(Ptr<CandyDefinition> previous)
{
	m_widget_candy_info->dismiss(/*is_tween_skipped=*/true);
	m_widget_candy_info_swap->populate(previous, 1, /*is_tween_skipped=*/true);
	co_await UIManager::WAIT_FOR_UI_REFRESH;
	m_widget_candy_info_swap->dismiss();
	while (m_widget_candy_info_swap->IsDismissInProgress()) co_await UIManager::WAIT_FOR_UI_REFRESH;
	m_widget_candy_info->show();
	while (m_widget_candy_info->IsShowInProgress()) co_await UIManager::WAIT_FOR_UI_REFRESH;
}

// Hiding the widget ends a swap wherever it is, which may be before the new candy was shown.
void WidgetProductCandyQuickBuy::on_enable()
{
	WidgetProductCandy::on_enable();
	if (m_widget_candy_info_swap) m_widget_candy_info_swap->object().set_active(false);
	if (m_widget_candy_info && Definition()) m_widget_candy_info->object().set_active(true);
}

void WidgetProductCandyQuickBuy::refresh()
{
	if (!Product()) return; // it stays in the HUD until refresh_product() binds the product
	WidgetProductCandy::refresh();
	if (m_cooldown.IsActive() && object().active_in_hierarchy() && is_increment_alert_active())
		wait_to_suppress_alert();
}

// ---- Buttons

void WidgetProductCandyQuickBuy::refresh_buttons()
{
	WidgetProductCandy::refresh_buttons();
	const int32_t lowest = PlayerManager::get_candy_level_min();
	const int32_t highest = PlayerManager::get_candy_level_max();
	for (const auto& button : {m_widget_button_decrement, m_widget_button_increment, m_widget_button_max})
		UIHelper::set_displayed(button, highest > 1);
	UIHelper::set_available({m_widget_button_decrement}, Level() > lowest);
	UIHelper::set_available({m_widget_button_increment, m_widget_button_max}, Level() < highest);
	UIHelper::set_available(WidgetsButtonPurchase(), IsProductAvailable());
}

// The player taps this button in quick succession, so it has no time-out.
void WidgetProductCandyQuickBuy::on_prep_purchase()
{
	WidgetProductCandy::on_prep_purchase();
	refresh_buttons();
}

engine::SceneObject* WidgetProductCandyQuickBuy::TransformButtonIncrement() const
{
	return SceneNode(m_widget_button_increment).get();
}

void WidgetProductCandyQuickBuy::on_decrement_click() { CandyManager::change_quick_buy(-1); }
void WidgetProductCandyQuickBuy::on_increment_click() { CandyManager::change_quick_buy(1); }
void WidgetProductCandyQuickBuy::on_max_click() { CandyManager::change_quick_buy(INT32_MAX); }

void WidgetProductCandyQuickBuy::on_decrement_unavailable_click()
{
	show_flyoff_text(engine::Texts::get("PHRASE_CANDY_LEVEL_MIN"));
}

void WidgetProductCandyQuickBuy::on_increment_unavailable_click()
{
	show_flyoff_text(engine::Texts::get("PHRASE_CANDY_LEVEL_MAX"));
}

// ---- The increment alert

void WidgetProductCandyQuickBuy::add_listeners()
{
	WidgetProductCandy::add_listeners();
	listen<&WidgetProductCandyQuickBuy::on_alert_active_listener>(AlertManager::on_alert_active_event);
	listen<&WidgetProductCandyQuickBuy::refresh_product>(CandyManager::on_candy_definitions_changed_event);
}

void WidgetProductCandyQuickBuy::on_alert_active_listener(AlertType type, int32_t count)
{
	if (type != AlertType::QuickBuyIncrement || count <= 0) return;
	m_cooldown.Duration = m_quick_buy_increment_alert_timeout;
	m_cooldown.restart();
	wait_to_suppress_alert();
}

void WidgetProductCandyQuickBuy::wait_to_suppress_alert()
{
	wait_to_call([this] { on_wait_to_suppress_alert(); }, m_wait_to_suppress_alert,
	             float(m_cooldown.SecondsRemaining()));
}

void WidgetProductCandyQuickBuy::on_wait_to_suppress_alert()
{
	if (m_cooldown.IsActive())
		wait_to_suppress_alert();
	else if (is_increment_alert_active())
		AlertManager::suppress(AlertType::QuickBuyIncrement, SuppressionType::Session);
}

} // namespace game
