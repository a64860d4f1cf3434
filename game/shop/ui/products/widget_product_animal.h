// Sells one animal.
#pragma once

#include "game/shop/ui/products/widget_product_standard.h"

namespace game {

class WidgetAnimalInfo;

// The treat button is unavailable once the player owns the species.
class WidgetProductAnimal : public WidgetProductStandard {
	COMPONENT(WidgetProductAnimal, WidgetProductStandard)
	FIELDS(m_widget_animal_info)
	ACTIONS(on_info_click)

	void populate(ProductBase* product) override;
	void refresh() override;
	void refresh_buttons() override;
	bool is_product_valid(const ProductBase* product) const override;
	void on_info_click();

private:
	engine::Ref<WidgetAnimalInfo> m_widget_animal_info;
};

} // namespace game
