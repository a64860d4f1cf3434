#include "game/events/festival/ui/widget_product_festival_reward_bundle.h"

#include "engine/ui/label.h"
#include "game/enums/ui_source.h"
#include "game/events/festival/product_festival_reward_bundle.h"
#include "game/rewards/paid_rewards.h"
#include "game/rewards/reward_bundle.h"
#include "game/rewards/ui/screen_rewards.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/widgets/widget_button.h"

namespace game {

UISource WidgetProductFestivalRewardBundle::get_ui_source(game::TierType tier_type)
{
	switch (tier_type) {
	case TierType::Bronze: return UISource::WidgetProductFestivalRewardBundleBronze;
	case TierType::Silver: return UISource::WidgetProductFestivalRewardBundleSilver;
	case TierType::Gold: return UISource::WidgetProductFestivalRewardBundleGold;
	default: return UISource::Invalid;
	}
}

bool WidgetProductFestivalRewardBundle::is_product_valid(const ProductBase* product) const
{
	return dynamic_cast<const ProductFestivalRewardBundle*>(product);
}

UISource WidgetProductFestivalRewardBundle::UISource() const
{
	return is_product_valid(Product()) ? get_ui_source(TierType()) : UISource::Invalid;
}

std::string WidgetProductFestivalRewardBundle::get_probability_info(bool) const
{
	return is_product_valid(Product()) ? Product()->get_probability_info(/*hide_zero_weights=*/true) : "";
}

void WidgetProductFestivalRewardBundle::set_price_text()
{
	WidgetProductStandard::set_price_text();
	const auto* const product = get_product<ProductFestivalRewardBundle>();
	if (!product || !m_widget_button_discount) return;
	UIHelper::set_displayed(m_widget_button_discount, product->IsDiscounted());
	UIHelper::set_loc(m_label_price_default, "LABEL_AMOUNT_SALE", product->PriceDefault().Amount());
	UIHelper::set_value(m_label_price_discount, product->PriceDiscount().Amount());
}

// A popup may confirm the purchase after the screen has closed. A hidden widget would not hear of it, and the
// player would pay for no crate.
void WidgetProductFestivalRewardBundle::purchase(const Arguments& arguments)
{
	if (IsShowing()) WidgetProductStandard::purchase(arguments);
}

void WidgetProductFestivalRewardBundle::add_listeners()
{
	WidgetProductStandard::add_listeners();
	listen<&WidgetProductFestivalRewardBundle::on_product_purchased_listener>(
	    ProductFestivalRewardBundle::on_product_festival_reward_bundle_purchased_event);
}

void WidgetProductFestivalRewardBundle::on_product_purchased_listener(ProductFestivalRewardBundle& product,
                                                                      const CurrencyDelta&, PurchaseType,
                                                                      ValidationBehavior*)
{
	if (&product != Product()) return;
	const Ptr<RewardBundle> bundle = product.create_rewards_random();
	PaidRewards::hold(bundle);
	ScreenManager::show<ScreenRewards>({bundle, true, UISource()});
}

} // namespace game
