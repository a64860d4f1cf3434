#include "game/rewards/wheel/widget_product_fortune_wheel.h"

#include "game/base/scene_helpers.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/shop/products/real_money/product_token_fortune_wheel.h"
#include "game/shop/products/rewards/product_fortune_wheel.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/widgets/widget_button.h"

namespace game {

static bool has_token() { return CurrencyManager::get_amount(CurrencyType::TokenFortuneWheel) >= 1; }

bool WidgetProductTokenFortuneWheel::is_product_valid(const ProductBase* product) const
{
	return dynamic_cast<const ProductTokenFortuneWheel*>(product);
}

// Leaves the price empty until the store has sent it. The base would write "Buy", with which the button's
// text begins.
void WidgetProductTokenFortuneWheel::set_price_text()
{
	WidgetProductIAP::set_price_text();
	const ProductIAP* const product = get_product<ProductIAP>();
	if (product && !product->Offer()) UIHelper::set_value(m_labels_price, std::string());
}

void WidgetProductFortuneWheel::populate(ProductFortuneWheel* product,
                                         ProductTokenFortuneWheel* product_token)
{
	populate(product);
	if (m_widget_product_token) m_widget_product_token->populate(product_token);
}

void WidgetProductFortuneWheel::refresh()
{
	WidgetProductStandard::refresh();
	UIHelper::set_displayed(WidgetsButtonPurchase(), has_token());
	UIHelper::set_displayed(m_widget_product_token, !has_token());
}

engine::SceneObject* WidgetProductFortuneWheel::TransformButton()
{
	return QuibHelper::is_active(m_widget_product_token) ? m_widget_product_token->TransformButtonPurchase()
	                                                     : TransformButtonPurchase();
}

} // namespace game
