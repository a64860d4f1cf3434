// A 24-hour coupon on one gem product.
#pragma once

#include "engine/core/event.h"
#include "engine/objects/scene_object.h"
#include "game/base/listening.h"
#include "game/base/saved_time.h"
#include "game/enums/coupon_source.h"
#include "game/enums/coupon_type.h"
#include "game/enums/product_type_iap.h"
#include "game/save/saved.h"
#include "game/util/ptr.h"

namespace game {

class Animal;
class ProductCurrencyPremium;
class ValidationBehavior;
enum class AnimalSource : int32_t;
enum class PurchaseType : int32_t;

// Outside the cooldown, a claimed reward or a gem purchase arms a threshold a few such events ahead, and
// reaching it starts a coupon. A BOGO coupon grants its product's gems twice. Each purchase that was started
// with the coupon is doubled, even if the coupon has ended by the time of the grant. A Discount coupon needs
// a discounted product, and no product type is one, so that draw starts nothing. Times are seconds on the
// game clock.
class ProductCoupon : public StaticListening<ProductCoupon> {
public:
	static constexpr game::CouponType FIRST_COUPON_TYPE = game::CouponType::BOGO;
	static constexpr double DURATION = 86'400;
	static constexpr double COOLDOWN_INSTALL = 1'209'600;
	static constexpr double COOLDOWN_IAP = 1'209'600;
	static constexpr double COOLDOWN_NEXT = 1'209'600;
	static constexpr int32_t NUM_GACHA_MIN = 3;
	static constexpr int32_t NUM_GACHA_MAX = 3;
	static constexpr int32_t NUM_IAP_MIN = 1;
	static constexpr int32_t NUM_IAP_MAX = 1;
	static constexpr int32_t NUM_REWARDS_MIN = 3;
	static constexpr int32_t NUM_REWARDS_MAX = 3;
	static constexpr int32_t PRICE_TIER_OFFSET_BOGO = 0;
	static constexpr int32_t PRICE_TIER_OFFSET_DISCOUNT = 1;
	static constexpr int32_t WEIGHT_BOGO = 1;
	static constexpr int32_t WEIGHT_DISCOUNT = 1;

	static inline engine::Event<> on_product_coupon_start_event;
	static inline engine::Event<ProductCurrencyPremium&> on_product_coupon_claimed_event;

	static void setup();
	static void select_coupon(game::CouponSource source); // Draws a type and a target, and starts the coupon.
	static void start(ProductTypeIAP target, game::CouponType type, game::CouponSource source);
	// Redeems the coupon noted with the product's purchase, and ends the running one if it is for the
	// product.
	static void consume_coupon(ProductCurrencyPremium& product);
	static void reset(bool clear_end_time); // If the end time stays, the cooldown counts from it.

	// ---- The running coupon. Asking for its availability or its time ends it if it has expired.
	static bool IsAvailable();
	static double SecondsRemaining();
	static game::CouponType CouponType() { return s_coupon_type; }
	static game::CouponSource CouponSource() { return s_coupon_source; }
	static ProductTypeIAP Target() { return s_target; }
	static ProductCurrencyPremium* DiscountProduct(); // null unless a Discount coupon runs
	static double EndTime() { return s_end_time; }

	// ---- The way to the next one. A threshold that is not armed reads as INT32_MAX, as does its distance.
	static int32_t PlayerLevelRequirement();
	static double Cooldown() { return s_cooldown; } // the time at which it ends
	static bool IsOnCooldown();
	static int32_t NumAnimals() { return s_num_animals; }
	static int32_t NumIAP() { return s_num_iap; }
	static int32_t NumRewards() { return s_num_rewards; }
	static int32_t RemainingAnimals();
	static int32_t RemainingIAP();
	static int32_t RemainingRewards();
	static int32_t NumCouponsOffered() { return s_num_coupons_offered; }
	static int32_t NumCouponsUsed() { return s_num_coupons_used; }

	// A third trigger, which counts gacha spins. No event calls it.
	static void on_animal_count_changed_listener(const Ptr<Animal>& animal, bool is_new_level,
	                                             bool is_new_unlock, AnimalSource source);

private:
	static game::CouponType draw_coupon_type();
	static void extend_cooldown(double time);
	static void on_reward_claimed_listener();
	static void on_product_currency_premium_purchased_listener(ProductCurrencyPremium& product, PurchaseType,
	                                                           ValidationBehavior*);

	static inline engine::Ref<ProductCurrencyPremium> s_discount_product;
	static inline Saved<game::CouponType> s_coupon_type{"ProductCoupon::CouponType",
	                                                    game::CouponType::Invalid};
	static inline Saved<game::CouponSource> s_coupon_source{"ProductCoupon::CouponSource",
	                                                        game::CouponSource::Invalid};
	static inline Saved<ProductTypeIAP> s_target{"ProductCoupon::ProductType", ProductTypeIAP::Invalid};
	static inline SavedTime s_end_time{"ProductCoupon::TimeEnd", within(DURATION)};
	static inline SavedTime s_cooldown{"ProductCoupon::TimeCooldown", within(DURATION + COOLDOWN_NEXT)};
	static inline Saved<int32_t> s_num_animals{"ProductCoupon::NumAnimal", INT32_MAX, {.min = 0}};
	static inline Saved<int32_t> s_num_iap{"ProductCoupon::NumIAP", INT32_MAX, {.min = 0}};
	static inline Saved<int32_t> s_num_rewards{"ProductCoupon::NumRewards", INT32_MAX, {.min = 0}};
	// These two keys are swapped, and must stay so because saves hold them.
	static inline Saved<int32_t> s_num_coupons_offered{"ProductCoupon::NumCouponsUsed", 0, {.min = 0}};
	static inline Saved<int32_t> s_num_coupons_used{"ProductCoupon::NumCouponsOffered", 0, {.min = 0}};
};

} // namespace game
