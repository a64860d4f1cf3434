/*
 * Runs one gem coupon at a time, from its trigger to its use or expiry. Listeners for rewards, gem
 * purchases and gacha animals arm random thresholds; once a count reaches its threshold,
 * select_coupon() picks a type and a price tier, and start() opens the offer. A purchase that was
 * granted a coupon ends in consume_coupon(). Expiry has no timer: asking for the remaining time
 * closes a coupon that has run out, so even simple queries can change the state.
 */
#include "game/shop/products/real_money/product_coupon.h"

#include "framework/runtime/numbers/random_helper.h"
#include "framework/services/variables/ab_variables.h"
#include "game/app/main.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/statistics/statistics.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/animal_source.h"
#include "game/enums/currency_source.h"
#include "game/rewards/reward_base.h"
#include "game/shop/currency_premium_sale.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/real_money/product_currency_premium.h"
#include "game/util/quib_helper.h"

#include <algorithm>

namespace game {

void ProductCoupon::setup()
{
	listen<&on_product_currency_premium_purchased_listener>(
	    ProductCurrencyPremium::on_product_currency_premium_purchased_event);
	listen<&on_reward_claimed_listener>(RewardBase::on_reward_claimed_event);
	// With no cooldown stored yet, the first one starts now, which holds back the arming of
	// thresholds.
	if (Cooldown() == 0) s_cooldown = Main::CurrentTime() + COOLDOWN_INSTALL;
	if (SecondsRemaining() <= 0 || CouponType() == game::CouponType::BOGO) return;
	// Looks the discounted product up again from the target; if there is none, the coupon is
	// dropped without extending the cooldown.
	s_discount_product = ProductManager::get_discounted_product(Target());
	if (!s_discount_product) reset(/*clear_end_time=*/true);
}

// ---- The running coupon

ProductCurrencyPremium* ProductCoupon::DiscountProduct() { return s_discount_product.get(); }

bool ProductCoupon::IsAvailable()
{
	switch (CouponType()) {
	case game::CouponType::BOGO: return Target() != ProductTypeIAP::Invalid && SecondsRemaining() > 0;
	case game::CouponType::Discount: return s_discount_product && SecondsRemaining() > 0;
	default: return false;
	}
}

double ProductCoupon::SecondsRemaining()
{
	const double seconds = EndTime() - Main::CurrentTime();
	if (seconds > 0) return seconds;
	// The type check lets an expired coupon be closed once; later calls find it Invalid and just
	// return 0.
	if (CouponType() != game::CouponType::Invalid) reset(/*clear_end_time=*/false);
	return 0;
}

CouponType ProductCoupon::draw_coupon_type()
{
	// The first coupon has a fixed type; later ones are drawn by weight. An empty draw gives
	// Invalid, which select_coupon() takes as no offer.
	if (NumCouponsOffered() == 0) return FIRST_COUPON_TYPE;
	WeightedInt weights[] = {{int32_t(game::CouponType::BOGO), WEIGHT_BOGO},
	                         {int32_t(game::CouponType::Discount), WEIGHT_DISCOUNT}};
	const WeightedInt* const drawn = WeightedObjectHelper::get_random_weighted_entry(weights);
	return drawn ? game::CouponType(drawn->Value()) : game::CouponType::Invalid;
}

static PriceTier get_coupon_tier(CouponType type)
{
	const PriceTier own = ProductManager::get_price_tier();
	// A Discount counts from the player's tier but at least from Ten, a BOGO from the player's
	// tier as it is. Each adds its own offset, and the result is capped at Hundred.
	const int32_t tier = type == CouponType::Discount ? int32_t(std::max(own, PriceTier::Ten)) +
	                                                        ProductCoupon::PRICE_TIER_OFFSET_DISCOUNT
	                                                  : int32_t(own) + ProductCoupon::PRICE_TIER_OFFSET_BOGO;
	return std::min(PriceTier(tier), PriceTier::Hundred);
}

void ProductCoupon::select_coupon(game::CouponSource source)
{
	// Each early return leaves the thresholds in place, so a trigger that is due tries again at
	// its next event.
	if (IsAvailable() || PlayerManager::Level() < PlayerLevelRequirement()) return;
	if (CurrencyPremiumSale::IsAvailable()) return;
	const game::CouponType type = draw_coupon_type();
	if (type == game::CouponType::Invalid) return;
	const ProductCurrencyPremium* const target = ProductCurrencyPremium::get_product(
	    ProductManager::get<ProductCurrencyPremium>(), get_coupon_tier(type));
	if (target) start(target->ProductTypeIAP(), type, source);
}

void ProductCoupon::start(ProductTypeIAP target, game::CouponType type, game::CouponSource source)
{
	s_discount_product = nullptr;
	s_coupon_source = source;
	s_coupon_type = type;
	s_target = target;
	s_end_time = Main::CurrentTime() + DURATION;
	// The state is already written here, so a failure has to reset it; clearing the end time
	// avoids a cooldown for a coupon that never opened.
	if (!ProductManager::get<ProductCurrencyPremium>(target)) return reset(/*clear_end_time=*/true);
	if (type == game::CouponType::Discount) {
		s_discount_product = ProductManager::get_discounted_product(target);
		if (!s_discount_product) return reset(/*clear_end_time=*/true);
	}
	// Thresholds go only once the coupon is certain to open, and are armed afresh from later
	// counts.
	s_num_animals.remove();
	s_num_iap.remove();
	s_num_rewards.remove();
	s_num_coupons_offered += 1;
	on_product_coupon_start_event();
}

void ProductCoupon::consume_coupon(ProductCurrencyPremium& product)
{
	if (product.GrantedCoupon() == game::CouponType::Invalid) return;
	if (product.GrantedCoupon() == game::CouponType::BOGO)
		CurrencyManager::add_amount(CurrencyType::PremiumIAP, product.get_amount(), CurrencySource::IAP);
	// Raised before the reset below, so listeners can still read the running coupon.
	on_product_coupon_claimed_event(product);
	s_num_coupons_used += 1;
	// The purchase may carry a coupon other than the running one, which then stays open.
	if (product.ProductTypeIAP() == Target() || &product == DiscountProduct())
		reset(/*clear_end_time=*/false);
}

// Clearing the end time adds no cooldown. Otherwise the cooldown counts from the scheduled end,
// not from now: a coupon used an hour early delays the next by that hour plus COOLDOWN_NEXT.
void ProductCoupon::reset(bool clear_end_time)
{
	s_discount_product = nullptr;
	s_coupon_source = game::CouponSource::Invalid;
	s_coupon_type = game::CouponType::Invalid;
	s_target = ProductTypeIAP::Invalid;
	if (clear_end_time)
		s_end_time = 0;
	else
		extend_cooldown(EndTime() + COOLDOWN_NEXT);
}

// ---- Thresholds

int32_t ProductCoupon::PlayerLevelRequirement()
{
	return hadrix::ABVariables::PRODUCT_COUPON_PLAYER_LEVEL_REQUIREMENT;
}

bool ProductCoupon::IsOnCooldown() { return Cooldown() > Main::CurrentTime(); }
// Can only move the cooldown later, so a short one never cuts a longer one.
void ProductCoupon::extend_cooldown(double time) { s_cooldown = std::max(Cooldown(), time); }

static int32_t narrowed(int64_t count) { return int32_t(std::clamp<int64_t>(count, INT32_MIN, INT32_MAX)); }

static int32_t get_remaining(const Saved<int32_t>& threshold, int64_t count)
{
	// An unarmed threshold reads as INT32_MAX and so is never due. With a threshold of 12, a count
	// of 10 leaves 2 and a count of 12 leaves 0, which is due.
	return threshold.is_stored() ? narrowed(threshold.get() - count) : INT32_MAX;
}

// Sets a threshold `min` to `max` events beyond `count`, unless it is armed or the cooldown runs.
static void arm(Saved<int32_t>& threshold, int64_t count, int32_t min, int32_t max)
{
	if (threshold.is_stored() || ProductCoupon::IsOnCooldown()) return;
	// The + 1 brings `max` itself into the draw: from a count of 40, a range of 3 to 5 gives 43 to
	// 45.
	threshold = narrowed(count + hadrix::RandomHelper::random(min, max + 1));
}

static int64_t num_gem_purchases() { return ProductManager::num_purchases<ProductCurrencyPremium>(); }

int32_t ProductCoupon::RemainingIAP() { return get_remaining(s_num_iap, num_gem_purchases()); }
int32_t ProductCoupon::RemainingRewards() { return get_remaining(s_num_rewards, Statistics::NumRewards()); }

int32_t ProductCoupon::RemainingAnimals()
{
	return get_remaining(s_num_animals, Statistics::get_num_gacha_spins());
}

void ProductCoupon::on_reward_claimed_listener()
{
	if (RemainingRewards() < 1) return select_coupon(game::CouponSource::Reward);
	arm(s_num_rewards, Statistics::NumRewards(), NUM_REWARDS_MIN, NUM_REWARDS_MAX);
}

void ProductCoupon::on_product_currency_premium_purchased_listener(ProductCurrencyPremium& product,
                                                                   PurchaseType, ValidationBehavior*)
{
	// While a coupon runs, purchases without a granted coupon end here too; consume_coupon()
	// ignores them, and no threshold is checked or armed.
	if (IsAvailable() || product.GrantedCoupon() != game::CouponType::Invalid)
		consume_coupon(product);
	else if (RemainingIAP() < 1)
		select_coupon(game::CouponSource::IAP);
	else if (s_cooldown.is_stored())
		arm(s_num_iap, num_gem_purchases(), NUM_IAP_MIN, NUM_IAP_MAX);
	// Stays last, because arm() does nothing during a cooldown and would otherwise be blocked by
	// the one that this purchase starts.
	extend_cooldown(Main::CurrentTime() + COOLDOWN_IAP);
}

void ProductCoupon::on_animal_count_changed_listener(const Ptr<Animal>&, bool, bool, AnimalSource source)
{
	using enum AnimalSource;
	// Animals from other sources neither arm the threshold nor trigger a coupon.
	if (!QuibHelper::is_any_equal(source, GachaBronze, GachaSilver, GachaGold)) return;
	if (RemainingAnimals() < 1) return select_coupon(game::CouponSource::Animal);
	// Measured in gacha spins, not in animals owned.
	arm(s_num_animals, Statistics::get_num_gacha_spins(), NUM_GACHA_MIN, NUM_GACHA_MAX);
}

} // namespace game
