/*
 * Opens a popup for one pack and remembers whether the player turned it down. The pack is stored
 * before the base shows the popup, because the start of the show fills the widget from it or
 * closes the popup for null. The profit boost variant records its product's type first.
 */
#include "game/shop/ui/popups/popup_product_pack.h"

#include "game/enums/ui_source.h"
#include "game/shop/products/real_money/product_pack.h"
#include "game/shop/ui/products/widget_product_pack.h"

namespace game {

ProductPack* PopupProductPack::Product() const { return m_product.get(); }

void PopupProductPack::show(const Arguments& arguments)
{
	if (arguments.size() >= 2) invoke_show(QuibHelper::get<ProductPack>(arguments).get(), arguments);
}

void PopupProductPack::invoke_show(ProductPack* pack, const Arguments& arguments)
{
	m_product = pack;
	PopupBase::show(arguments);
}

void PopupProductPack::on_show_start()
{
	PopupBase::on_show_start();
	// The popup can be shown again, so an earlier refusal must not carry over.
	m_is_declined = false;
	if (!m_product) return dismiss(UISource::NullReference);
	if (m_widget_pack) m_widget_pack->populate(Product());
}

void PopupProductPack::on_dismiss_click()
{
	// Set before the base call, so code run by the dismissal already sees it.
	m_is_declined = true;
	PopupBase::on_dismiss_click();
}

void PopupProfitBoostProduct::show(const Arguments& arguments)
{
	const auto product = QuibHelper::get<ProductCurrencyPremium>(arguments);
	s_product_type = product ? product->ProductTypeIAP() : game::ProductTypeIAP::Invalid;
	PopupProductPack::show(arguments);
}

} // namespace game
