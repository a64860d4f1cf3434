// Sells the boost of one lucky event.
#pragma once

#include "game/enums/ui_source.h"
#include "game/shop/ui/products/widget_product_standard.h"
#include "game/util/ptr.h"

namespace game {

class LuckyEvent;

class WidgetProductLuckyEvent : public WidgetProductStandard {
	COMPONENT(WidgetProductLuckyEvent, WidgetProductStandard)

	using WidgetProductStandard::populate;
	void populate(const Ptr<LuckyEvent>& lucky_event); // dismisses the widget if no product is available
	game::UISource UISource() const override { return game::UISource::WidgetProductLuckyEvent; }
	bool is_product_valid(const ProductBase* product) const override;
	void purchase(const Arguments& arguments) override;

private:
	Ptr<LuckyEvent> m_lucky_event;
};

} // namespace game
