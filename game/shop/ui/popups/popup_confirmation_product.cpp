#include "game/shop/ui/popups/popup_confirmation_product.h"

#include "game/enums/ui_source.h"
#include "game/shop/products/product_base.h"
#include "game/shop/ui/products/widget_product_blob.h"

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
	if (m_widget_product_blob) m_widget_product_blob->populate(m_product.get());
}

} // namespace game
