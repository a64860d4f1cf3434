#include "game/shop/ui/products/widget_product_currency_soft.h"

#include "engine/motion/animation.h"
#include "engine/motion/clip.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/currencies/product_currency_soft.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/widgets/widget_button.h"

namespace game {

using UIHelper::set_displayed;

bool WidgetProductCurrencySoft::is_product_valid(const ProductBase* product) const
{
	return dynamic_cast<const ProductCurrencySoft*>(product);
}

void WidgetProductCurrencySoft::populate(ProductBase* product)
{
	WidgetProductCurrency::populate(product);
	if (!m_animation_level_up) return;
	m_animation_level_up->rewind();
	m_animation_level_up->sample();
	m_animation_level_up->stop();
}

// Asks the current shop level also during a preview, as the price on the button does.
bool WidgetProductCurrencySoft::is_free() const
{
	const ProductCurrencySoft* const product = get_product<ProductCurrencySoft>();
	return product && product->is_free_available(ProductManager::ShopLevel());
}

void WidgetProductCurrencySoft::refresh()
{
	WidgetProductCurrency::refresh();
	const ProductCurrencySoft* const product = get_product<ProductCurrencySoft>();
	if (!product) return;
	const auto amount_at = [&](int32_t shop_level) {
		return is_free() ? ProductManager::get_amount_currency_soft_free(shop_level)
		                 : ProductManager::get_amount_currency_soft(product, shop_level);
	};
	const double amount = amount_at(get_shop_level());
	const double amount_previous = amount_at(get_shop_level() - 1);

	set_displayed(m_display_free, is_free());
	set_displayed(m_display_default, !is_free());
	set_displayed(m_display_description, amount_previous != amount && amount_previous > 0);
	UIHelper::set_value(m_label_description, CurrencyType::Soft, amount_previous, 0);
	UIHelper::set_value(m_label_title, CurrencyType::Soft, amount, 0);
}

WidgetButton* WidgetProductCurrencySoft::get_button_variant()
{
	return is_free() ? m_widget_button_free.get() : m_widget_button_premium.get();
}

void WidgetProductCurrencySoft::on_purchase_click()
{
	if (get_shop_level() != ProductManager::ShopLevel()) return on_animation_level_up();
	WidgetProductCurrency::on_purchase_click();
}

void WidgetProductCurrencySoft::add_listeners()
{
	WidgetProductCurrency::add_listeners();
	listen<&WidgetProductCurrencySoft::wait_to_refresh_end_of_frame>(
	    ProductCurrencySoft::on_product_currency_soft_purchased_event);
}

// ---- Previews

void WidgetProductCurrencySoft::set_preview_level(int32_t shop_level)
{
	s_preview_levels.emplace();
	for (const ProductCurrencySoft* const product : ProductManager::get<ProductCurrencySoft>())
		set_preview_level(product, shop_level);
}

void WidgetProductCurrencySoft::set_preview_level(const ProductCurrencySoft* product, int32_t shop_level)
{
	if (s_preview_levels && product) (*s_preview_levels)[product->SortOrder()] = shop_level;
}

int32_t WidgetProductCurrencySoft::get_shop_level() const
{
	const ProductCurrencySoft* const product = get_product<ProductCurrencySoft>();
	if (!product) return -1;
	if (s_preview_levels) {
		const auto preview = s_preview_levels->find(product->SortOrder());
		if (preview != s_preview_levels->end() && preview->second >= 0) return preview->second;
	}
	return ProductManager::ShopLevel();
}

static void play_clip(engine::Animation* animation, engine::AnimationClip* clip)
{
	if (!animation || !clip) return;
	animation->set_clip(clip);
	animation->play();
}

void WidgetProductCurrencySoft::play_animation_clip_level_up()
{
	play_clip(m_animation_level_up.get(), m_animation_clip_level_up.get());
}

void WidgetProductCurrencySoft::play_animation_clip_level_up_free()
{
	play_clip(m_animation_level_up.get(), m_animation_clip_level_up_free.get());
}

void WidgetProductCurrencySoft::on_animation_level_up()
{
	clear_preview_level(get_product<ProductCurrencySoft>());
	refresh();
}

} // namespace game
