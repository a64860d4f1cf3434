// Sells one spin of the animal gacha.
#pragma once

#include "game/enums/alert_type.h"
#include "game/enums/purchase_type.h"
#include "game/shop/ui/products/widget_product_standard.h"

namespace game {

class Currency;
class ProductAnimalGacha;
class WidgetAlertType;

// Its description is the tier's range of rarities, such as "1-3"; the first bronze or silver product that it
// shows fixes that range. While animal content is missing, a click offers the download instead of a spin.
class WidgetProductAnimalGacha : public WidgetProductStandard {
	COMPONENT(WidgetProductAnimalGacha, WidgetProductStandard)
	FIELDS(m_widgets_alert_type)

	static game::UISource get_ui_source(const ProductBase* product);
	static AlertType get_alert_type(const ProductBase* product);
	static AlertType get_alert_type(game::TierType tier_type);
	static std::string get_nothing_to_draw_text(); // says what brings more animals, if anything does

	void populate(ProductBase* product) override;
	void refresh() override;
	game::UISource UISource() const override { return get_ui_source(Product()); }
	bool is_product_valid(const ProductBase* product) const override;
	PurchaseType get_purchase_type() const;
	ProductAnimalGacha* ProductFree() const; // the free product of the same tier, or null
	void on_purchase_click() override;
	void on_purchase_unavailable_click() override;
	void refresh_buttons() override;
	void on_time_available_changed_listener(ProductAnimalGacha& product);

protected:
	void add_listeners() override;
	void refresh_price() override;

private:
	bool is_anything_to_draw() const;
	void read_rarity_range();
	void show_rarity_range();
	void on_currency_token_changed_listener(Currency& currency, double, CurrencySource);

	List<WidgetAlertType> m_widgets_alert_type;
	engine::Ref<ProductAnimalGacha> m_product_free;
	game::Rarity m_rarity_min = game::Rarity::Invalid;
	game::Rarity m_rarity_max = game::Rarity::Invalid;
};

} // namespace game
