// The widgets of the three egg products.
#pragma once

#include "game/enums/ui_source.h"
#include "game/shop/ui/products/widget_product_standard.h"
#include "game/util/ptr.h"

namespace game {

class Egg;
class WidgetEggInfo;

class WidgetProductEgg : public WidgetProductStandard {
	COMPONENT(WidgetProductEgg, WidgetProductStandard)
	FIELDS(m_widget_egg_info)
	ACTIONS(on_info_click)

	void populate(ProductBase* product) override;
	void refresh() override;
	bool is_product_valid(const ProductBase* product) const override;
	void on_info_click();

private:
	engine::Ref<WidgetEggInfo> m_widget_egg_info;
};

class WidgetProductEggAccelerate : public WidgetProductStandard {
	COMPONENT(WidgetProductEggAccelerate, WidgetProductStandard)
	FIELDS(m_widget_egg_info)

	const Ptr<game::Egg>& Egg() const { return m_egg; }
	void populate(ProductBase* product) override;
	// Both forms use the catalogue's first acceleration product. A null argument dismisses the widget.
	void populate(const Ptr<game::Egg>& egg);
	void populate(ProductBase* product, const Ptr<game::Egg>& egg) { populate(product ? egg : nullptr); }
	bool is_product_valid(const ProductBase* product) const override;
	game::UISource UISource() const override { return game::UISource::WidgetProductEggAccelerate; }
	void purchase(const Arguments& arguments) override;

protected:
	void refresh_price() override;

private:
	engine::Ref<WidgetEggInfo> m_widget_egg_info;
	Ptr<game::Egg> m_egg;
};

class WidgetProductEggHybrid : public WidgetProductStandard {
	COMPONENT(WidgetProductEggHybrid, WidgetProductStandard)
	FIELDS(m_widget_egg_info)

	void populate(ProductBase* product) override;
	bool is_product_valid(const ProductBase* product) const override;
	game::UISource UISource() const override { return game::UISource::WidgetProductEggHybrid; }

private:
	engine::Ref<WidgetEggInfo> m_widget_egg_info;
};

} // namespace game
