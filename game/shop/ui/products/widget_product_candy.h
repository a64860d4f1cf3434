// Sells a candy product.
#pragma once

#include "game/enums/candy_source.h"
#include "game/enums/purchase_type.h"
#include "game/shop/ui/products/widget_product_standard.h"
#include "game/util/ptr.h"

namespace engine {
class ParticleSystem;
}

namespace game {

class Candy;
class CandyDefinition;
class ProductCandy;
class ProductCandyUpgrade;
class ValidationBehavior;
class WidgetCandyInfo;

// Sells the candy for which the product was priced when the widget was populated.
class WidgetProductCandy : public WidgetProductStandard {
	COMPONENT(WidgetProductCandy, WidgetProductStandard)
	FIELDS(m_widget_candy_info, m_label_level_verbose, m_label_player_level_requirement, m_fx_selected,
	       m_tweens_selected)

	void populate(ProductBase* product) override;
	bool is_product_valid(const ProductBase* product) const override;
	void on_purchase_click() override;
	void purchase(const Arguments& arguments) override;

	const Ptr<CandyDefinition>& Definition() const { return m_definition; }
	int32_t Level() const; // 0 without a candy
	virtual game::CandySource CandySource() const { return game::CandySource::Product; }

protected:
	void refresh_price() override;
	void add_listeners() override;

	engine::Ref<WidgetCandyInfo> m_widget_candy_info;

private:
	bool refuse_without_room();
	void on_product_candy_purchased_listener(ProductCandy& product, const Ptr<Candy>& candy,
	                                         const CurrencyDelta& price, PurchaseType type,
	                                         ValidationBehavior* source);
	void on_product_candy_upgrade_purchased_listener(ProductCandyUpgrade& product, const CurrencyDelta& price,
	                                                 PurchaseType type, ValidationBehavior* source);

	Label m_label_level_verbose;
	Label m_label_player_level_requirement;
	List<engine::ParticleSystem> m_fx_selected;
	List<engine::Tween> m_tweens_selected;
	Ptr<CandyDefinition> m_definition;
};

} // namespace game
