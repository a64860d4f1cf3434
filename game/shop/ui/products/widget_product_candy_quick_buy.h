// Sells the candy that the player has chosen for quick buying.
#pragma once

#include "game/economy/wallet/currency.h"
#include "game/ui/base/widget_base.h"

namespace game {

class CandyDefinition;
class WidgetButton;
class WidgetCandyInfo;
struct CandyChangeData;

class WidgetProductCandyQuickBuy : public WidgetBase {
	COMPONENT(WidgetProductCandyQuickBuy, WidgetBase)
	FIELDS(m_widget_button_soft, m_widget_candy_info, m_labels_price)
	ACTIONS(on_purchase_click, on_purchase_unavailable_click)

	void refresh() override;
	void refresh_product(); // shows the candy that is chosen now
	void on_purchase_click();
	void on_purchase_unavailable_click();

protected:
	void add_listeners() override;

private:
	double get_price() const;
	void on_currency_soft_changed_listener(Currency&, double, CurrencySource) { refresh(); }
	void on_candy_definitions_changed_listener(const CandyChangeData&) { refresh_product(); }

	engine::Ref<WidgetButton> m_widget_button_soft;
	engine::Ref<WidgetCandyInfo> m_widget_candy_info;
	std::vector<engine::Ref<engine::UILabel>> m_labels_price;
	std::shared_ptr<CandyDefinition> m_definition;
};

} // namespace game
