#include "game/shop/ui/products/widget_product_egg.h"

#include "game/animals/eggs/egg.h"
#include "game/animals/eggs/ui/screen_egg_info.h"
#include "game/animals/eggs/ui/widget_egg_info.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/animals/product_egg.h"
#include "game/shop/products/animals/product_egg_accelerate.h"
#include "game/shop/products/animals/product_egg_hybrid.h"
#include "game/ui/managers/screen_manager.h"

namespace game {

// ---- An egg

void WidgetProductEgg::populate(ProductBase* product)
{
	WidgetProductStandard::populate(product);
	if (m_widget_egg_info) m_widget_egg_info->populate(get_product<ProductEgg>());
}

void WidgetProductEgg::refresh()
{
	WidgetProductStandard::refresh();
	ProductEgg* const product = get_product<ProductEgg>();
	if (product) product->refresh();
	if (!product || !product->Definition()) return object().set_active(false);
	if (m_widget_egg_info) m_widget_egg_info->populate(product->Definition());
}

bool WidgetProductEgg::is_product_valid(const ProductBase* product) const
{
	return dynamic_cast<const ProductEgg*>(product);
}

void WidgetProductEgg::on_info_click()
{
	if (const ProductEgg* const product = get_product<ProductEgg>())
		ScreenManager::show<ScreenEggInfo>({product->Definition(), UISource()});
}

// ---- The end of an incubation

void WidgetProductEggAccelerate::populate(ProductBase* product)
{
	WidgetProductStandard::populate(product);
	refresh_price(); // Tells the shared product which egg this widget is for.
	if (m_widget_egg_info) m_widget_egg_info->populate(get_product<ProductEggAccelerate>());
}

void WidgetProductEggAccelerate::populate(const Ptr<game::Egg>& egg)
{
	m_egg = egg;
	if (!egg) return dismiss();
	populate(ProductManager::get_first<ProductEggAccelerate>());
}

bool WidgetProductEggAccelerate::is_product_valid(const ProductBase* product) const
{
	return dynamic_cast<const ProductEggAccelerate*>(product);
}

void WidgetProductEggAccelerate::purchase(const Arguments& arguments)
{
	WidgetProductStandard::purchase({m_egg, arguments});
}

void WidgetProductEggAccelerate::refresh_price()
{
	if (ProductEggAccelerate* const product = get_product<ProductEggAccelerate>()) product->set_price(m_egg);
}

// ---- A hybrid egg

void WidgetProductEggHybrid::populate(ProductBase* product)
{
	WidgetProductStandard::populate(product);
	if (m_widget_egg_info) m_widget_egg_info->populate(get_product<ProductEggHybrid>());
}

bool WidgetProductEggHybrid::is_product_valid(const ProductBase* product) const
{
	return dynamic_cast<const ProductEggHybrid*>(product);
}

} // namespace game
