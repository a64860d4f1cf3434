#include "game/shop/ui/popups/popup_confirmation_product.h"

#include "game/enums/ui_source.h"
#include "game/shop/products/product_base.h"
#include "game/shop/ui/products/widget_product_base.h"
#include "game/shop/ui/products/widget_product_blob.h"
#include "game/ui/widgets/widget_image.h"
#include "game/ui/widgets/widget_tier_type.h"

namespace game {

ProductBase* PopupConfirmationProduct::Product() const { return m_product.get(); }

void PopupConfirmationProduct::show(const Arguments& arguments)
{
	invoke_show(QuibHelper::get<ProductBase>(arguments).get(), arguments);
}

void PopupConfirmationProduct::invoke_show(ProductBase* product, const Arguments& arguments)
{
	m_product = product;
	PopupConfirmation::show(arguments);
}

void PopupConfirmationProduct::on_show_start()
{
	PopupConfirmation::on_show_start();
	if (!m_product) return dismiss(UISource::NullReference);
	show_product();
}

void PopupConfirmationProduct::show_product()
{
	if (!m_widget_product_blob) return;
	m_widget_product_blob->populate(m_product.get());
	const WidgetProductBase* const widget = m_widget_product_blob->get_widget(m_product.get());
	const bool is_shown = widget && widget->is_product_valid(m_product.get());
	const TierType tier_type = is_shown ? TierType::Invalid : m_product->TierType();
	const bool is_crate = m_widget_tier_type && tier_type != TierType::Invalid;
	if (m_widget_tier_type) m_widget_tier_type->populate(tier_type);
	if (m_icon_product)
		m_icon_product->set_sprite(is_shown || is_crate ? std::string() : m_product->SpriteName());
}

} // namespace game
