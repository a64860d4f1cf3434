/*
 * Chooses gem products around the current shortfall, mixes in one free offer, and pays the video's
 * reward through a second opening. In the first opening cache_products() picks the list, and
 * refresh() picks again when the free offer appears or vanishes. A finished video stores its
 * reward in the popup and raises the pending flag; show_if_pending() then reopens it, and
 * on_show_start() queues the reward and closes at once. The shortfall is read from the live
 * balance here, not from the value stored at opening.
 */
#include "game/shop/ui/popups/popup_not_enough_currency_premium.h"

#include "framework/services/variables/ab_variables.h"
#include "game/ads/incentivize_manager.h"
#include "game/ads/ui/widget_offerwall.h"
#include "game/economy/player/player_manager.h"
#include "game/enums/ui_source.h"
#include "game/rewards/paid_rewards.h"
#include "game/rewards/reward_kinds.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/real_money/product_currency_premium.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/ui/base/widget_base.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/util/enum_helper.h"

namespace game {

using hadrix::ABVariables;

// ---- Opening

bool PopupNotEnoughCurrencyPremium::show_if_pending(UISource source)
{
	if (!IsPending()) return false;
	// The flag is lowered only after this call because show() reads it to choose its path. With
	// this single argument the ordinary path would return without opening.
	PopupManager::show<PopupNotEnoughCurrencyPremium>({source});
	PendingPopups::flag(CLASS_NAME) = false;
	return true;
}

void PopupNotEnoughCurrencyPremium::show(const Arguments& arguments)
{
	if (IsPending())
		PopupProducts::show(arguments); // PopupNotEnoughCurrency::show() would clear the video's reward
	else
		PopupNotEnoughCurrency::show(arguments);
}

void PopupNotEnoughCurrencyPremium::clear()
{
	PopupNotEnoughCurrency::clear();
	m_video_reward.reset();
}

void PopupNotEnoughCurrencyPremium::on_show_start()
{
	PopupNotEnoughCurrency::on_show_start();
	// On the reopening after a video the popup is already being dismissed here, so the offerwall
	// widget is not filled.
	if (handle_reward()) return;
	if (m_widget_offerwall) m_widget_offerwall->populate(IncentTypeOfferwall());
}

// ---- What is offered

bool PopupNotEnoughCurrencyPremium::IsVideoAvailable() const
{
	// The limits are inclusive for the shortfall and exclusive for the count: a shortfall of 30
	// with no video watched qualifies, while 31, or one watched video, does not.
	return Shortfall() <= VIDEO_SHORTFALL &&
	       PlayerManager::Level() >=
	           ABVariables::POPUP_NOT_ENOUGH_CURRENCY_PREMIUM_PLAYER_LEVEL_REQUIREMENT_VIDEO &&
	       IncentivizeManager::is_available(IncentTypeVideo()) &&
	       IncentivizeManager::NumVideosWatched() < VIDEO_LIMIT;
}

bool PopupNotEnoughCurrencyPremium::IsOfferwallAvailable() const
{
	return is_offerwall_available(
	    ABVariables::POPUP_NOT_ENOUGH_CURRENCY_PREMIUM_PLAYER_LEVEL_REQUIREMENT_OFFERWALL);
}

// Lists the smallest product that covers the shortfall and the next larger one, or else the largest ones. A
// video or an offerwall takes the place of one.
void PopupNotEnoughCurrencyPremium::cache_products()
{
	// A list that exists is kept, even an empty one; clear() or refresh() must reset it before a
	// new choice is made.
	if (m_products) return;
	m_products.emplace();
	size_t count = NUM_PRODUCTS;
	// Remembered so that refresh() can tell when the choice below no longer fits.
	m_has_free_offer = is_free_offer_available();
	if (m_has_free_offer) {
		m_offers_displayed.push_back(EnumHelper::get_string(
		    IsVideoAvailable() ? game::IncentType::Video : game::IncentType::Offerwall));
		count = 1;
	}

	const std::vector<ProductCurrencyPremium*> all = ProductManager::get<ProductCurrencyPremium>();
	// The first match is the smallest covering product only if the list runs from small to large
	// amounts.
	const auto covering = std::ranges::find_if(all, [&](const ProductCurrencyPremium* product) {
		return product->IsVanilla() && product->get_amount(/*include_vip=*/false) >= Shortfall();
	});
	// With 6 products, the first covering one at index 2 and count 2, end is 4 and indices 2 and 3
	// are listed. If none covers, the search ends at 6, end is capped at 6 and the last two, 4 and
	// 5, are listed.
	const size_t end = std::min(all.size(), size_t(covering - all.begin()) + count);
	// The inner minimum keeps the unsigned subtraction from wrapping: one product with count 2
	// starts at 0.
	for (size_t i = end - std::min(end, count); i < end; ++i) {
		m_products->emplace_back(all[i]);
		m_offers_displayed.push_back(EnumHelper::get_string(all[i]->ProductTypeIAP()));
	}
}

void PopupNotEnoughCurrencyPremium::refresh()
{
	// The free offer comes and goes with the connection.
	if (m_products && m_has_free_offer != is_free_offer_available()) {
		// Both lists are emptied together, because cache_products() keeps an existing product list
		// and appends to the offer names.
		m_products.reset();
		m_offers_displayed.clear();
		populate_widgets_product();
	}
	PopupNotEnoughCurrency::refresh();
	UIHelper::set_displayed(m_widget_offerwall, IsOfferwallAvailable());
	UIHelper::set_displayed(m_widget_video, IsVideoAvailable());
	UIHelper::set_displayed(m_display_no_products, m_offers_displayed.empty());
	set_description_shortfall(CurrencyType::Premium, Shortfall());
	UIHelper::set_loc(m_label_title, "TITLE_NOT_ENOUGH_CURRENCY_PREMIUM");
	UIHelper::set_loc(m_label_video, "DESCRIPTION_NOT_ENOUGH_CURRENCY_PREMIUM_VIDEO", VIDEO_AMOUNT);
	// The base refresh laid out the grid before the widgets above were shown or hidden, so it is
	// laid out again.
	reposition_grid();
}

// ---- The player's choices

bool PopupNotEnoughCurrencyPremium::on_video_complete(int32_t /*points*/)
{
	// The reward is only held at this point. It stays in the popup until the pending reopening,
	// where handle_reward() queues it.
	m_video_reward = std::make_shared<RewardCurrency>(CurrencyType::Premium, VIDEO_AMOUNT,
	                                                  RewardSource::VideoNotEnoughCurrencyPremium);
	PaidRewards::hold(m_video_reward);
	PendingPopups::flag(CLASS_NAME) = true;
	return true;
}

bool PopupNotEnoughCurrencyPremium::handle_reward()
{
	if (!m_video_reward) return false;
	// The exchange empties the member as it hands the reward over, so another showing cannot queue
	// it twice.
	PopupManager::queue_reward(std::exchange(m_video_reward, nullptr), /*is_animated=*/false,
	                           UISourceVideo());
	dismiss(UISourceVideo());
	return true;
}

void PopupNotEnoughCurrencyPremium::on_shop_click()
{
	constexpr UISource SOURCE = UISource::PopupNotEnoughCurrencyPremiumButtonPremium;
	dismiss(SOURCE);
	ScreenManager::show<ScreenShop>({ProductTypeIAP::CurrencyPremium_08900_USD050, SOURCE});
}

} // namespace game
