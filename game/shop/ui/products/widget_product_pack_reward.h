// One slot of a pack's widget.
#pragma once

#include "game/ui/base/widget_base.h"

namespace game {

class ProductPack;
class WidgetProductIAP;

// Shows the pack's reward at an index: its definition, or its bundle once the pack has been bought. Without a
// reward at that index it shows the pack's gems.
class WidgetProductPackReward : public WidgetBase {
	COMPONENT(WidgetProductPackReward, WidgetBase)
	FIELDS(m_widget_product_iap, m_widget_reward, m_display_unique_animal)

	void populate(ProductPack* pack, int32_t index); // a null pack dismisses the slot
	ProductPack* Product() const;

private:
	// These return false if there is no reward at the index.
	bool show_definition(int32_t index);
	bool show_bundle(int32_t index);

	engine::Ref<WidgetProductIAP> m_widget_product_iap;
	engine::Ref<WidgetReward> m_widget_reward;
	engine::Ref<engine::SceneObject> m_display_unique_animal;
	engine::Ref<ProductPack> m_product;
};

} // namespace game
