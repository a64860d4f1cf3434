/*
 * Finds the product for a lucky event and remembers the event, so that a purchase can pass it on
 * ahead of the caller's own arguments.
 */
#include "game/events/lucky/ui/widget_product_lucky_event.h"

#include "game/events/lucky/lucky_event.h"
#include "game/events/lucky/product_lucky_event.h"
#include "game/shop/product_manager.h"

namespace game {

void WidgetProductLuckyEvent::populate(const Ptr<LuckyEvent>& lucky_event)
{
	populate(ProductManager::get<ProductLuckyEvent>(lucky_event));
	m_lucky_event = lucky_event;
}

bool WidgetProductLuckyEvent::is_product_valid(const ProductBase* product) const
{
	// The cast gives null for a null product as well, so that counts as invalid too.
	return dynamic_cast<const ProductLuckyEvent*>(product);
}

void WidgetProductLuckyEvent::purchase(const Arguments& arguments)
{
	WidgetProductStandard::purchase({m_lucky_event, arguments});
}

} // namespace game
