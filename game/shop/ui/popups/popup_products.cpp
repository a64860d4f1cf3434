/*
 * Fills a popup's fixed widget slots from a product list that subclasses supply. Showing the popup
 * and the end of a timer both populate the slots anew, while a plain refresh updates the
 * description and the widgets as they stand. A slot takes a product only if the widget's own check
 * accepts it.
 */
#include "game/shop/ui/popups/popup_products.h"

#include "game/shop/products/product_base.h"
#include "game/shop/ui/products/widget_product_base.h"
#include "game/ui/helpers/ui_helper_lists.h"

namespace game {

void PopupProducts::on_show_start()
{
	PopupBase::on_show_start();
	populate_widgets_product();
}

void PopupProducts::refresh()
{
	PopupBase::refresh();
	refresh_description();
	UIHelper::refresh(m_widgets_product);
}

void PopupProducts::on_timer_complete(Label /*label*/)
{
	populate_widgets_product();
	refresh();
}

void PopupProducts::populate_widgets_product()
{
	cache_products();
	// Null first clears the slots, so one that gets no product below does not keep its old one.
	UIHelper::populate(m_widgets_product, nullptr);
	if (!m_products) return;
	size_t cursor = 0; // moves on by one for each filled slot, whichever product filled it
	for (const auto& widget : m_widgets_product)
		for (size_t i = cursor; i < m_products->size(); ++i)
			if (populate_widget(widget.get(), (*m_products)[i].get())) {
				++cursor;
				break;
			}
}

bool PopupProducts::populate_widget(WidgetProductBase* widget, ProductBase* product)
{
	if (!widget || !widget->is_product_valid(product)) return false;
	widget->populate(product);
	return true;
}

WidgetProductBase* PopupProducts::get_widget(const ProductBase* product) const
{
	for (const auto& widget : m_widgets_product)
		if (product && widget && widget->Product() == product) return widget.get();
	return nullptr;
}

} // namespace game
