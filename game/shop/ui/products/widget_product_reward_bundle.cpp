#include "game/shop/ui/products/widget_product_reward_bundle.h"

#include "engine/content/texts.h"
#include "engine/motion/tween.h"
#include "game/enums/ui_source.h"
#include "game/events/festival/festival_manager.h"
#include "game/shop/products/rewards/product_reward_bundle.h"
#include "game/shop/ui/products/widget_product_reward_free_timer.h"
#include "game/ui/managers/screen_manager.h"

namespace game {

UISource WidgetProductRewardBundle::get_ui_source(const ProductBase* product)
{
	using Source = game::UISource;
	using enum game::TierType;
	switch (dynamic_cast<const ProductRewardBundle*>(product) ? product->TierType() : Invalid) {
	case Wood: return Source::WidgetProductRewardWood;
	case Stone: return Source::WidgetProductRewardStone;
	case Bronze: return Source::WidgetProductRewardBronze;
	case Silver: return Source::WidgetProductRewardSilver;
	case Gold: return Source::WidgetProductRewardGold;
	case Platinum: return Source::WidgetProductRewardPlatinum;
	default: return Source::Invalid;
	}
}

bool WidgetProductRewardBundle::is_product_valid(const ProductBase* product) const
{
	return dynamic_cast<const ProductRewardBundle*>(product);
}

void WidgetProductRewardBundle::populate(ProductBase* product)
{
	WidgetProductStandard::populate(product);
	if (m_widget_product_reward_free_timer) m_widget_product_reward_free_timer->populate(product);
}

engine::Tween* WidgetProductRewardBundle::TweenAffordable() const { return m_tween_affordable.get(); }

void WidgetProductRewardBundle::on_purchase_unavailable_click()
{
	if (Product() && Product()->IsFree() && Product()->SecondsRemaining() > 0)
		show_unavailable_text(engine::Texts::get("PHRASE_NOT_READY"));
}

double WidgetProductRewardBundle::get_currency_festival() const
{
	if (!FestivalManager::IsActive()) return 0;
	return WidgetProductStandard::get_currency_festival() +
	       FestivalManager::get_currency_festival_per_reward_bundle(TierType());
}

std::string WidgetProductRewardBundle::get_probability_info(bool) const
{
	return Product() ? Product()->get_probability_info(/*hide_zero_weights=*/true) : std::string();
}

void WidgetProductRewardBundle::add_listeners()
{
	WidgetProductStandard::add_listeners();
	listen<&WidgetProductRewardBundle::on_product_reward_bundle_purchased_listener>(
	    ProductRewardBundle::on_product_reward_bundle_purchased_event);
}

void WidgetProductRewardBundle::on_product_reward_bundle_purchased_listener(ProductRewardBundle& product,
                                                                            const CurrencyDelta&,
                                                                            PurchaseType, ValidationBehavior*)
{
	if (&product != Product()) return;
	refresh();
	ScreenManager::queue_rewards(product.Rewards(), UISource());
}

} // namespace game
