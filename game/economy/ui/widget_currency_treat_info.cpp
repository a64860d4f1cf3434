#include "game/economy/ui/widget_currency_treat_info.h"

#include "game/shop/products/currencies/product_currency_treat.h"
#include "game/text/sprite_helper.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_looks.h"
#include "game/ui/widgets/widget_image.h"

namespace game {

void WidgetCurrencyTreatInfo::populate(const ProductCurrencyTreat* product, bool has_vip)
{
	populate(product ? std::optional(product->CurrencyDelta()) : std::nullopt, has_vip);
}

void WidgetCurrencyTreatInfo::populate(const std::optional<CurrencyDelta>& delta, bool has_vip)
{
	WidgetCurrencyDelta::populate(delta, has_vip);
	UIHelper::set_sprite(m_widgets_image, SpriteHelper::get_sprite_name(CurrencyType()));
	UIHelper::set_displayed(m_display_small, Amount() < THRESHOLD_MEDIUM);
	UIHelper::set_displayed(m_display_medium, Amount() >= THRESHOLD_MEDIUM && Amount() < THRESHOLD_LARGE);
	UIHelper::set_displayed(m_display_large, Amount() >= THRESHOLD_LARGE);
}

} // namespace game
