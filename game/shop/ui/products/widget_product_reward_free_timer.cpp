#include "game/shop/ui/products/widget_product_reward_free_timer.h"

#include "game/shop/product_manager.h"
#include "game/shop/products/rewards/product_reward_bundle.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/util/arguments.h"

namespace game {

using UIHelper::set_displayed;

void WidgetProductRewardFreeTimer::populate(const ProductBase* product)
{
	dynamic_cast<const ProductRewardBundle*>(product) && product->IsFree() ? show() : dismiss();
}

double WidgetProductRewardFreeTimer::get_timer_seconds(Label)
{
	return ProductManager::get_next_active_cooldown_product_reward_free();
}

void WidgetProductRewardFreeTimer::refresh()
{
	m_num_available = ProductManager::get_num_products_reward_free_available(m_num_total);
	start_timer(m_labels_timer);
	if (get_timer_seconds(nullptr) <= 0) UIHelper::set_value(m_labels_timer, std::string());
	set_displayed(m_display_unavailable, m_num_available <= 0);
	set_displayed(m_display_some_available, m_num_available > 0 && m_num_available < m_num_total);
	set_displayed(m_display_all_available, m_num_available == m_num_total);
	UIHelper::set_loc(m_label_num_available, "PHRASE_X_AVAILABLE", Arguments{m_num_available});
}

} // namespace game
