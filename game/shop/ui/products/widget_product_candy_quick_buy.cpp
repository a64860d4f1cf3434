#include "game/shop/ui/products/widget_product_candy_quick_buy.h"

#include "engine/content/texts.h"
#include "game/board/board_manager.h"
#include "game/board/candy_manager.h"
#include "game/board/ui/widget_candy_info.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/candy_source.h"
#include "game/shop/products/product_candy.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/widgets/widget_button.h"

namespace game {

double WidgetProductCandyQuickBuy::get_price() const
{
	return ProductCandy::calculate_price_amount(m_definition, CurrencyType::Soft, 1);
}

void WidgetProductCandyQuickBuy::refresh_product()
{
	const auto& definition = CandyManager::DefinitionQuickBuy();
	if (definition && definition != m_definition) {
		m_definition = definition;
		if (m_widget_candy_info) m_widget_candy_info->populate(definition);
	}
	refresh();
}

void WidgetProductCandyQuickBuy::refresh()
{
	WidgetBase::refresh();
	if (!m_definition) return;
	UIHelper::set_value(m_labels_price, get_price(), 2, true);
	if (m_widget_button_soft)
		m_widget_button_soft->set_IsAvailable(CurrencyManager::has_amount(CurrencyType::Soft, get_price()));
}

void WidgetProductCandyQuickBuy::on_purchase_click()
{
	if (!m_definition) return;
	if (!BoardManager::has_empty_socket())
		return show_flyoff_text(engine::Texts::get("ERROR_MERGE_BOARD_FULL"));
	const CurrencyDelta price(CurrencyType::Soft, get_price(), CurrencySource::ProductCandy);
	if (!CurrencyManager::remove_amount(price.CurrencyType(), price.Amount(), price.CurrencySource())) return;
	ProductCandy product;
	ProductCandy::on_product_candy_purchased_event(
	    product, BoardManager::create_candy(m_definition, CandySource::QuickBuy), price,
	    PurchaseType::Default, this);
}

void WidgetProductCandyQuickBuy::on_purchase_unavailable_click()
{
	show_flyoff_text(engine::Texts::get("ERROR_NOT_ENOUGH_COINS"));
}

void WidgetProductCandyQuickBuy::add_listeners()
{
	WidgetBase::add_listeners();
	listen<&WidgetProductCandyQuickBuy::on_currency_soft_changed_listener>(
	    Currency::on_currency_soft_changed_event);
	listen<&WidgetProductCandyQuickBuy::on_candy_definitions_changed_listener>(
	    CandyManager::on_candy_definitions_changed_event);
}

} // namespace game
