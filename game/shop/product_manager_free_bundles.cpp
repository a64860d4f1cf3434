// Free reward bundles: a stock of one claim for each free product, refilled one after another.
#include "engine/values/format.h"
#include "framework/services/variables/ab_variables.h"
#include "game/base/cooldown.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/rewards/product_reward_bundle.h"
#include "game/text/list_texts.h"

namespace game {

using hadrix::ABVariables;

static std::vector<ProductRewardBundle*> get_free_bundles()
{
	return ProductManager::find_all<ProductRewardBundle>(
	    [](const ProductRewardBundle& product) { return product.IsFree(); });
}

// Rebuilds both lists from scratch. The wait comes last because it reads the first cooldown of the
// new list.
void ProductManager::setup_products_reward_bundle()
{
	const std::vector<ProductRewardBundle*> bundles = get_free_bundles();
	s_cooldowns_product_reward_bundle.clear();
	for (int32_t index = 0; index < std::ssize(bundles); ++index) {
		// The index makes each cooldown's name distinct and sets its length. With a period of 3600
		// seconds the cooldowns last 3600, 7200, 10800 and so on, one more claim becoming free
		// after each period.
		s_cooldowns_product_reward_bundle.push_back(std::make_shared<Cooldown>(
		    "ProductManager::TimeResetProductRewardBundle" + engine::format_number(index, "00"),
		    within([=] { return (index + 1) * ABVariables::SHOP_PRODUCT_REWARD_FREE_COOLDOWN.Value(); })));
	}

	s_products_reward_bundle_waterfall.clear();
	for (const TierType tier :
	     StringHelper::parse_enums<TierType>(ABVariables::SHOP_PRODUCT_REWARD_BUNDLE_TIER_TYPE.Value())) {
		// The first bundle of a tier is taken. A tier without a free bundle still fills its place
		// with null, so that the configured sequence keeps its length and order.
		const auto found = std::ranges::find(bundles, tier, &ProductRewardBundle::TierType);
		s_products_reward_bundle_waterfall.emplace_back(found != bundles.end() ? *found : nullptr);
	}
	wait_for_product_reward_free_available();
}

ProductRewardBundle* ProductManager::get_product_reward_bundle_free()
{
	const auto& waterfall = s_products_reward_bundle_waterfall;
	const std::vector<ProductRewardBundle*> bundles = get_free_bundles();
	if (waterfall.empty() || bundles.empty()) return nullptr;
	size_t num_claims = 0;
	for (const ProductRewardBundle* const bundle : bundles) num_claims += size_t(bundle->NumPurchases());
	// The claims of all free bundles together choose the place in the sequence, which starts over
	// at its end: 7 claims in a sequence of 3 give 7 % 3 = 1, the second entry. The result is null
	// if that entry is.
	return waterfall[num_claims % waterfall.size()].get();
}

// ---- The stock

double ProductManager::ProductRewardFreeSecondsRemaining()
{
	const auto& cooldowns = s_cooldowns_product_reward_bundle;
	// The first cooldown is the earliest to end, so it alone decides when a claim is possible.
	// Zero means now.
	return cooldowns.empty() ? 0 : cooldowns.front()->SecondsRemaining();
}

double ProductManager::get_next_active_cooldown_product_reward_free()
{
	// Skips the claims already in stock, so the result is the time until the stock next grows, or
	// 0 when it is full.
	for (const Ptr<Cooldown>& cooldown : s_cooldowns_product_reward_bundle)
		if (cooldown->IsActive()) return cooldown->SecondsRemaining();
	return 0;
}

int32_t ProductManager::get_num_products_reward_free_available(int32_t& total)
{
	total = int32_t(s_cooldowns_product_reward_bundle.size());
	int32_t available = 0;
	for (const Ptr<Cooldown>& cooldown : s_cooldowns_product_reward_bundle) {
		// The assignment sets the out parameter as well, so the caller sees 1 of 1.
		if (cooldown->TimeReset() <= 0) return total = 1; // no bundle was ever claimed: one is available
		// Cooldowns end in list order, so none after the first active one can be ready.
		if (cooldown->IsActive()) break;
		++available;
	}
	return available;
}

// Each cooldown takes over the time of its successor. One that has no started successor ends one period after
// its predecessor.
void ProductManager::refresh_cooldown_product_reward_free()
{
	const auto& cooldowns = s_cooldowns_product_reward_bundle;
	const double period = ABVariables::SHOP_PRODUCT_REWARD_FREE_COOLDOWN.Value();
	double seconds = 0;
	for (size_t i = 0; i < cooldowns.size(); ++i) {
		// Must run from front to back, as each successor is read before its own turn clears it.
		// Take a period of 10: the first claim starts 10, 20 and 30 seconds. A second claim 15
		// seconds later leaves 5 and 15 from the successors, and the last gets 15 + 10 = 25.
		const bool is_inherited = i + 1 < cooldowns.size() && cooldowns[i + 1]->TimeReset() > 0;
		cooldowns[i]->clear();
		cooldowns[i]->start(is_inherited ? cooldowns[i + 1]->SecondsRemaining() : seconds + period);
		seconds = cooldowns[i]->SecondsRemaining();
	}
	wait_for_product_reward_free_available();
}

void ProductManager::wait_for_product_reward_free_available()
{
	// Drops a wait that is still pending, so that a refresh does not leave two running. When the
	// wait ends this method runs again and checks the time anew before it raises the event.
	stop_coroutine(s_wait_for_product_reward_free_available);
	const double seconds = ProductRewardFreeSecondsRemaining();
	if (seconds <= 0) return on_product_reward_bundle_free_available_event();
	wait_to_call(&wait_for_product_reward_free_available, s_wait_for_product_reward_free_available, seconds);
}

void ProductManager::on_product_reward_bundle_purchased_listener(ProductRewardBundle& product,
                                                                 const CurrencyDelta& price, PurchaseType,
                                                                 ValidationBehavior*)
{
	if (product.IsFree()) refresh_cooldown_product_reward_free();
	update_purchase_history(product, price);
}

} // namespace game
