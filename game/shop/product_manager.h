// The catalogue of everything that is for sale.
#pragma once

#include "engine/core/event.h"
#include "game/base/manager_singleton.h"
#include "game/base/saved_time.h"
#include "game/enums/price_tier.h"
#include "game/enums/product_type_iap.h"
#include "game/save/saved.h"
#include "game/util/ptr.h"

#include <algorithm>
#include <array>
#include <span>
#include <string>
#include <vector>

namespace hadrix {
struct IAPOffer;
}

namespace game {

class AnimalDefinition;
class Cooldown;
class CurrencyDelta;
class LuckyEvent;
class ProductAnimal;
class ProductBase;
class ProductCandy;
class ProductStandard;
class ProductCurrencyPremium;
class ProductCurrencySoft;
class ProductIAP;
class ProductPack;
class ProductRandomPool;
class ProductRewardBundle;
enum class EggType : int32_t;
enum class AnimalType : int32_t;
enum class CurrencyType : int32_t;
enum class LuckyEventType : int32_t;
enum class HabitatType : int32_t;
enum class ProductType : int32_t;
enum class PurchaseType : int32_t;
enum class ShopCategory : int32_t;

// Holds one list of products for each kind, sets the products up and answers look-ups. It also keeps the
// purchase history, the shop level, the player's price tier, the pack on offer and the free reward bundles.
//
// A list belongs to exactly one class: get<ProductCandy>() does not see the quick-buy products, and a class
// without a list finds nothing. Every product is therefore also listed in m_products and, if it is a
// ProductStandard, in m_products_standard.
class ProductManager : public ManagerSingleton<ProductManager> {
	COMPONENT(ProductManager, ManagerSingleton<ProductManager>)
	FIELDS(m_products, m_products_animal, m_products_animal_evolve, m_products_animal_gacha, m_products_candy,
	       m_products_candy_quick_buy, m_products_candy_upgrade, m_products_currency_premium,
	       m_products_currency_soft, m_products_currency_soft_exchange, m_products_currency_treat,
	       m_products_egg, m_products_egg_accelerate, m_products_festival_reward_bundle,
	       m_products_fortune_wheel, m_products_lucky_event, m_products_pack, m_products_quest_refresh,
	       m_products_quest_skip, m_products_reward, m_products_standard, m_products_subscription,
	       m_products_token_fortune_wheel, m_products_token_gacha, m_products_welcome_back)

	using Products = std::vector<engine::Ref<ProductBase>>;
	struct CatalogueList {
		std::string_view class_name;
		Products products; // by sort order
	};

	static void setup();
	static void refresh();
	static void localize_strings();

	// ---- Look-ups in the list of class T; they return null or an empty list when nothing matches
	static const std::vector<CatalogueList>& Catalogue() { return s_products; }
	template<class T> static std::vector<T*> get()
	{
		return find_all<T>([](const T&) { return true; });
	}
	template<class T> static T* get_first()
	{
		return find<T>([](const T&) { return true; });
	}
	template<class T> static T* get(ProductTypeIAP type)
	{
		return find<T>([&](const T& product) { return product.ProductTypeIAP() == type; });
	}
	template<class T> static T* get(LuckyEventType type, bool is_deluxe) // among the available products
	{
		return find<T>([&](const T& product) {
			return product.LuckyEventType() == type && product.IsAvailable() &&
			       product.IsDeluxe() == is_deluxe;
		});
	}
	template<class T, std::same_as<LuckyEvent> Event> static T* get(const Ptr<Event>& lucky_event)
	{
		return lucky_event ? get<T>(lucky_event->LuckyEventType(), lucky_event->IsDeluxe()) : nullptr;
	}
	template<class T, std::predicate<T&> Test> static T* find(Test test)
	{
		for (const engine::AnyRef& each : get_list(T::CLASS_NAME))
			if (T* const product = dynamic_cast<T*>(each.living()); product && test(*product)) return product;
		return nullptr;
	}
	template<class T, std::predicate<T&> Test> static std::vector<T*> find_all(Test test)
	{
		std::vector<T*> found;
		for (const engine::AnyRef& each : get_list(T::CLASS_NAME))
			if (T* const product = dynamic_cast<T*>(each.living()); product && test(*product))
				found.push_back(product);
		return found;
	}
	template<class T> static std::vector<T*> find_all(const std::vector<ProductType>& types)
	{
		return find_all<T>(
		    [&](const T& product) { return std::ranges::count(types, product.ProductType()); });
	}
	template<class T> static std::vector<T*> find_all(const std::vector<ProductTypeIAP>& types)
	{
		return find_all<T>([&](const T& product) { return is_any_type(product, types); });
	}
	template<class T> static bool is_any_available()
	{
		return find<T>([](const T& product) { return product.IsAvailable(); });
	}
	template<class T> static bool is_any_affordable()
	{
		return find<T>([](T& product) { return product.refresh(), product.IsAffordable(); });
	}
	template<class T> static int64_t num_purchases() { return num_purchases(T::CLASS_NAME); }
	template<class T> static T* get_last_product_purchased()
	{
		T* last = nullptr;
		for (T* const product : get<T>())
			if (product->TimePurchased() > (last ? last->TimePurchased() : 0)) last = product;
		return last;
	}

	// ---- Animals. The active products are those of the furthest habitat, in the order of its species.
	static ProductAnimal* get_product(AnimalType animal_type); // in either animal category
	static ProductAnimal* get_product(AnimalType animal_type, ShopCategory category);
	static std::vector<ProductAnimal*> get_active_product_animals();
	static std::vector<ProductAnimal*> get_active_product_animals(ShopCategory category);
	static std::vector<ProductAnimal*> get_active_product_animals_unacquired();
	static bool can_buy_new_animal(); // the player has the treats for one of those
	// Return whether the catalogue has a product for the species, available or not.
	static bool is_product_available(AnimalType animal_type);
	static bool is_product_available(const Ptr<AnimalDefinition>& definition);

	// ---- Other look-ups
	static ProductBase* get_product(const std::string& save_key_base);
	static ProductIAP* get_product(const hadrix::IAPOffer& offer);
	static ProductIAP* get_product(ProductTypeIAP type);
	static ProductCurrencyPremium* get_discounted_product(ProductTypeIAP type);
	static std::vector<ProductBase*> get_products(ShopCategory category); // what a shop section lists
	static EggType get_egg_type(const ProductStandard* product);     // of an acceleration or the hybrid egg
	static HabitatType get_habitat_type(const ProductBase* product); // of a pack
	static std::string get_display_name(ProductType type);
	static int32_t get_player_level_requirement(ProductType type, CurrencyType currency);
	static int32_t get_player_level_requirement_queue(ProductType type, CurrencyType currency);
	static bool is_any_available(ProductType type);
	static bool is_queueing_available(const ProductCandy* product); // it may make room on a full board

	// ---- Random pools, by the position of their category. The game creates none, so nothing sells out.
	static std::vector<Ptr<ProductRandomPool>>& ProductRandomPools() { return s_product_random_pools; }
	static ProductRandomPool* get_product_random_pool(ShopCategory category);
	static ProductRandomPool* get_product_random_pool(const ProductBase* product);
	static bool is_sold_out(ShopCategory category);
	static void increment_num_purchases_product_random(const ProductBase* product);

	// ---- The pack cycle. One pack runs until its time is up or it is bought; a cooldown follows, and then
	// the next available pack. Times are seconds on the game clock.
	static constexpr int32_t IAP_PACK_LEVEL_REQUIREMENT = 5;
	static constexpr double IAP_PACK_DISABLE_COOLDOWN = 86'400; // after any real-money purchase
	static constexpr double SECONDS_IAP_TIMER = 86'400;
	// Returns the pack on offer, or null. If the next one is due, it starts in the next frame.
	static ProductPack* get_active_product_pack();
	static bool set_active_product_pack(ProductPack* pack); // false if null, unavailable or already active
	static bool is_active(const ProductPack* pack);
	static void cycle_product_pack();
	static void wait_to_cycle_product_pack();
	static ProductTypeIAP ActivePackTypeIAP();                  // of the pack that was activated last
	static double PackTimeStart() { return s_pack_time_start; } // 0 before the first run
	static double PackTimeEnd() { return s_pack_time_end; }     // -1 for a run without an end
	static double PackSecondsRemaining();                       // infinite for a run without an end
	static double PackCooldownSecondsRemaining();
	static bool IsPackOnCooldown() { return PackCooldownSecondsRemaining() > 0; }
	static bool IsPackExpired() { return PackTimeStart() > 0 && PackSecondsRemaining() <= 0; }
	static bool IsPackPendingStart() { return PackTimeStart() == 0; }
	static bool IsPremiumPackAvailable(); // whether the shop's toasts may advertise

	static inline engine::Event<ProductPack&> on_product_pack_changed_event; // a pack became active

	// ---- Free reward bundles. Each claim moves on in a remote sequence of tiers.
	static ProductRewardBundle* get_product_reward_bundle_free(); // null if the due tier has no free product
	static double ProductRewardFreeSecondsRemaining();            // until one can be claimed
	static double get_next_active_cooldown_product_reward_free(); // seconds until the stock grows; 0 if full
	static int32_t get_num_products_reward_free_available(int32_t& total);

	static inline engine::Event<> on_product_reward_bundle_free_available_event;

	// ---- Whether the player has seen the not-enough popup of a currency
	static bool is_not_enough_currency_viewed(CurrencyType type);
	static bool is_any_not_enough_currency_viewed(std::span<const CurrencyType> types);
	static void set_not_enough_currency_viewed(CurrencyType type);

	// ---- Purchase history, oldest first. Candy purchases are not recorded.
	static constexpr size_t NUM_PURCHASE_HISTORY = 100;
	static const Products& PurchaseHistory() { return s_purchase_history; }
	static const std::vector<std::string>& PurchaseHistoryReceipts() { return s_purchase_history_receipts; }
	static std::string build_receipt(const ProductBase& product, const CurrencyDelta& price);

	// ---- Real-money totals
	static bool HasPurchasedProductIAP() { return s_has_purchased_iap; }
	static void set_HasPurchasedProductIAP(bool has_purchased) { s_has_purchased_iap = has_purchased; }
	static double LastPurchaseTime() { return s_last_purchase_time; }
	static int32_t LastPurchaseSession() { return s_last_purchase_session; }
	static float HighestIAPUSD() { return s_highest_iap_usd; }
	static float TotalIAPUSD() { return s_total_iap_usd; }
	static double get_lifetime_currency_premium_purchased();

	// ---- Shop levels, from 0; -1 while the shop is locked
	static constexpr const char* TAPJOY_SHOP_LEVEL = "TapjoyShopLevel_{0}";
	static int32_t ShopLevel() { return s_shop_level; }
	static int32_t get_shop_level(int32_t player_level);
	static void set_shop_level();
	static void set_shop_level(int32_t player_level);
	static bool IsShopUnlocked() { return s_is_shop_unlocked; }
	static void set_IsShopUnlocked(bool is_unlocked) { s_is_shop_unlocked = is_unlocked; }
	static int32_t PlayerLevelRequirementShop();
	// Returns the player level that reaches a shop level, or -1 if there is no such shop level.
	static int32_t get_player_level_requirement_shop_level_up(int32_t shop_level = ShopLevel() + 1);
	static std::vector<std::string> get_tapjoy_user_tags(int32_t shop_level);
	// Coins by shop level, which is clamped into the table. They return -1 if there is no table.
	static double get_amount_currency_soft(const ProductCurrencySoft* product,
	                                       int32_t shop_level = ShopLevel());
	static double get_amount_currency_soft(int32_t sort_order, int32_t shop_level = ShopLevel());
	static double get_amount_currency_soft_free(int32_t shop_level = ShopLevel());
	static double get_amount_currency_soft_per_currency_premium(int32_t shop_level = ShopLevel());
	static double get_amount_currency_soft_video(int32_t shop_level = ShopLevel());

	static inline engine::Event<int32_t /*previous*/, int32_t> on_shop_level_changed_event;

	// ---- Price tiers: the US-dollar price points by which offers follow what the player has paid
	static constexpr PriceTier PRICE_TIER_START = PriceTier::One;
	static constexpr size_t PRICE_TIER_TARGET_BUFFER_LENGTH = 5;
	static float get_usd_price(PriceTier tier);
	static PriceTier get_price_tier(float usd_price);
	static PriceTier get_price_tier();          // the player's
	static void set_price_tier(PriceTier tier); // at most two steps below the highest ever stored
	static PriceTier PriceTierTarget() { return s_price_tier_target; } // the median of recent gem purchases
	static void set_PriceTierTarget(PriceTier tier) { s_price_tier_target = tier; }
	static std::vector<PriceTier> get_price_tier_target_buffer();             // newest first
	static double calculate_price_per_product_iap(const ProductIAP* product); // of one unit of its currency
	static double calculate_price_per_currency_premium();

private:
	static const Products& get_list(std::string_view class_name);
	static bool is_any_type(const ProductBase& product, const std::vector<ProductTypeIAP>& types);
	static int64_t num_purchases(std::string_view class_name);
	static void add_listeners();
	static void setup_products();
	static void setup_shop();

	static void setup_products_pack();
	static void on_habitat_socket_acquired_listener(HabitatType habitat_type, int32_t index);
	static void on_product_pack_purchased_listener(ProductPack& pack, const CurrencyDelta& price,
	                                               PurchaseType, ValidationBehavior*);

	static void setup_products_reward_bundle();
	static void refresh_cooldown_product_reward_free();
	static void wait_for_product_reward_free_available();
	static void on_product_reward_bundle_purchased_listener(ProductRewardBundle& product,
	                                                        const CurrencyDelta& price, PurchaseType,
	                                                        ValidationBehavior*);

	template<class Product, class... A> static void record_purchases(engine::Event<Product&, A...>& event);
	template<class Product, class... A>
	static void on_product_purchased_listener(Product& product, A... data);
	static void load_purchase_history();
	static void update_purchase_history(ProductBase& product, const CurrencyDelta& price);
	static void update_purchase_history_iap(ProductIAP& product);

	static void validate_price_tiers();
	static void raise_price_tier();
	static void calculate_price_tier_target();

	static void on_iap_initialized_listener() { s_is_iap_initialized = true; }
	static void on_player_level_changed_listener(int32_t /*previous*/, int32_t level)
	{
		set_shop_level(level);
	}

	static inline std::vector<CatalogueList> s_products;
	static inline bool s_is_iap_initialized = false;
	static inline std::vector<Ptr<ProductRandomPool>> s_product_random_pools;

	static inline engine::Ref<ProductPack> s_active_product_pack;
	static inline Saved<ProductTypeIAP> s_pack_type_active{"ProductManager::PackTypeActive",
	                                                       ProductTypeIAP::Invalid};
	static inline SavedTime s_pack_time_start{"ProductManager::PackTimeStart", in_past};
	static inline SavedTime s_pack_time_end{"ProductManager::PackTimeEnd", s_pack_time_start};
	static inline engine::RoutineSlot s_wait_to_cycle_product_pack;

	static inline std::vector<engine::Ref<ProductRewardBundle>> s_products_reward_bundle_waterfall;
	static inline std::vector<Ptr<Cooldown>> s_cooldowns_product_reward_bundle; // the earliest first
	static inline engine::RoutineSlot s_wait_for_product_reward_free_available;

	static inline Products s_purchase_history;
	static inline std::vector<std::string> s_purchase_history_receipts;
	static inline Saved<std::string> s_saved_history{"ProductManager::PurchaseHistory"};
	static inline Saved<std::string> s_saved_receipts{"ProductManager::PurchaseHistoryReceipts"};
	static inline Saved<bool> s_has_purchased_iap{"ProductManager::HasPurchasedIAP"};
	static inline Saved<int32_t> s_last_purchase_session{"ProductManager::IAPLastPurchaseSession"};
	static inline SavedTime s_last_purchase_time{"ProductManager::IAPLastPurchaseTime", in_past};
	static inline SavedTime s_iap_timer{"ProductManager::IAPTimer", within(SECONDS_IAP_TIMER)};
	static inline Saved<float> s_highest_iap_usd{"ProductManager::HighestIAPUSD"};
	static inline Saved<float> s_total_iap_usd{"ProductManager::TotalIAPUSD"};

	static inline int32_t s_shop_level = -1;
	static inline Saved<bool> s_is_shop_unlocked{"ProductManager::IsShopUnlocked"};
	static inline std::vector<int32_t> s_shop_level_player_level_requirement;
	static inline std::array<std::vector<double>, 6> s_shop_level_currency_soft; // by the bundle's sort order
	static inline std::vector<double> s_shop_level_currency_soft_free;
	static inline std::vector<double> s_shop_level_currency_soft_per_currency_premium;
	static inline std::vector<double> s_shop_level_currency_soft_video;

	static inline Saved<PriceTier> s_price_tier{"ProductManager::IAPPriceTier", PRICE_TIER_START};
	static inline Saved<PriceTier> s_price_tier_max{"ProductManager::IAPPriceTierMax", PRICE_TIER_START};
	static inline PriceTier s_price_tier_target = PriceTier::Invalid;

	Products m_products;
	Products m_products_animal;
	Products m_products_animal_evolve;
	Products m_products_animal_gacha;
	Products m_products_candy;
	Products m_products_candy_quick_buy;
	Products m_products_candy_upgrade;
	Products m_products_currency_premium;
	Products m_products_currency_soft;
	Products m_products_currency_soft_exchange;
	Products m_products_currency_treat;
	Products m_products_egg;
	Products m_products_egg_accelerate;
	Products m_products_festival_reward_bundle;
	Products m_products_fortune_wheel;
	Products m_products_lucky_event;
	Products m_products_pack;
	Products m_products_quest_refresh;
	Products m_products_quest_skip;
	Products m_products_reward;
	Products m_products_standard;
	Products m_products_subscription;
	Products m_products_token_fortune_wheel;
	Products m_products_token_gacha;
	Products m_products_welcome_back;
};

} // namespace game
