// Base of the popups that list products.
#pragma once

#include "game/ui/base/popup_base.h"

#include <optional>

namespace game {

class WidgetProductBase;

// The template has a fixed set of widget slots; each takes the next listed product that it can show.
class PopupProducts : public PopupBase {
	COMPONENT(PopupProducts, PopupBase)
	FIELDS(m_widgets_product, m_label_description, m_label_title)

	void refresh() override;
	WidgetProductBase* get_widget(const ProductBase* product) const; // the first slot that shows it, or null

protected:
	virtual void cache_products() = 0; // builds m_products if it has no value
	virtual bool populate_widget(WidgetProductBase* widget, ProductBase* product); // false if it does not fit
	virtual void populate_widgets_product();
	virtual void refresh_description() {}
	void on_show_start() override;
	void on_timer_complete(Label label) override;

	List<WidgetProductBase> m_widgets_product;
	Label m_label_description;
	Label m_label_title;
	std::optional<List<ProductBase>> m_products;
};

} // namespace game
