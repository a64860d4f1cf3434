// The catalogue: its set-up and its look-ups.
#include "game/shop/product_manager.h"

#include "framework/iap/iap_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/enums/egg_type.h"
#include "game/events/festival/product_festival_reward_bundle.h"
#include "game/events/lucky/product_lucky_event.h"
#include "game/rules/shop_rules.h"
#include "game/shop/currency_premium_sale.h"
#include "game/shop/product_random_pool.h"
#include "game/shop/products/animals/product_animal.h"
#include "game/shop/products/animals/product_egg_accelerate.h"
#include "game/shop/products/animals/product_egg_hybrid.h"
#include "game/shop/products/candies/product_candy.h"
#include "game/shop/products/real_money/product_coupon.h"
#include "game/shop/products/real_money/product_currency_premium.h"
#include "game/shop/products/real_money/product_pack.h"
#include "game/shop/products/real_money/product_subscription.h"
#include "game/shop/products/rewards/product_reward_bundle.h"
#include "game/util/quib_helper.h"
#include "game/util/sorting_helper.h"

namespace game {

// Goes list by list, so a product that is in its own list and in the ProductBase list gets the
// action once for each. Actions must therefore bear repetition. Empty references are skipped.
template<class Action> static void for_each_product(Action action)
{
	for (const auto& list : ProductManager::Catalogue())
		for (const auto& product : list.products)
			if (product) action(*product);
}

// ---- Life cycle

void ProductManager::setup()
{
	// The lists must be filled by setup_products() before the purchase counts at the end are
	// summed, because num_purchases() reads them.
	add_listeners();
	setup_shop();
	setup_products();
	validate_price_tiers();
	load_purchase_history();
	CurrencyPremiumSale::setup();
	ProductCoupon::setup();
	// The counts can only raise the saved flag. If it is already true, it stays true even when all
	// three sums are 0.
	if (num_purchases<ProductCurrencyPremium>() + num_purchases<ProductSubscription>() +
	        num_purchases<ProductPack>() >
	    0)
		s_has_purchased_iap = true;
}

void ProductManager::setup_products()
{
	const ProductManager& data = *Data();
	// Each name must equal the CLASS_NAME of its class, since get_list() compares the two. A
	// mismatch raises no error: look-ups for that class just find nothing. The vectors are copied,
	// so the sort below leaves the fields of the component as they are.
	s_products = {
	    {"ProductBase", data.m_products},
	    {"ProductAnimal", data.m_products_animal},
	    {"ProductAnimalEvolve", data.m_products_animal_evolve},
	    {"ProductAnimalGacha", data.m_products_animal_gacha},
	    {"ProductCandy", data.m_products_candy},
	    {"ProductCandyQuickBuy", data.m_products_candy_quick_buy},
	    {"ProductCandyUpgrade", data.m_products_candy_upgrade},
	    {"ProductCurrencyPremium", data.m_products_currency_premium},
	    {"ProductCurrencySoft", data.m_products_currency_soft},
	    {"ProductCurrencySoftExchange", data.m_products_currency_soft_exchange},
	    {"ProductCurrencyTreat", data.m_products_currency_treat},
	    {"ProductEgg", data.m_products_egg},
	    {"ProductEggAccelerate", data.m_products_egg_accelerate},
	    {ProductFestivalRewardBundle::CLASS_NAME, data.m_products_festival_reward_bundle},
	    {"ProductFortuneWheel", data.m_products_fortune_wheel},
	    {"ProductLuckyEvent", data.m_products_lucky_event},
	    {"ProductPack", data.m_products_pack},
	    {"ProductQuestRefresh", data.m_products_quest_refresh},
	    {"ProductQuestSkip", data.m_products_quest_skip},
	    {"ProductRewardBundle", data.m_products_reward},
	    {"ProductStandard", data.m_products_standard},
	    {"ProductSubscription", data.m_products_subscription},
	    {"ProductTokenFortuneWheel", data.m_products_token_fortune_wheel},
	    {"ProductTokenGacha", data.m_products_token_gacha},
	    {"ProductWelcomeBack", data.m_products_welcome_back},
	};
	for_each_product([](ProductBase& product) { product.setup(); });
	for (ProductLuckyEvent* const product : get<ProductLuckyEvent>()) product->apply_remote_values();
	setup_products_pack();
	setup_products_reward_bundle();
	// find() returns the first match, so this order decides which product wins when several fit.
	// Nothing here sorts again on refresh().
	for (CatalogueList& list : s_products)
		SortingHelper::sort(list.products, SortType::SortOrder, /*ascending=*/true);
}

void ProductManager::refresh()
{
	// The shop level is set first, so that a product which reads it while refreshing gets the new
	// one.
	set_shop_level();
	for_each_product([](ProductBase& product) { product.refresh(); });
}

void ProductManager::localize_strings()
{
	for_each_product([](ProductBase& product) {
		// Refreshing first lets the strings be built from current values.
		product.refresh();
		product.localize_strings();
	});
}

// ---- Look-ups

const ProductManager::Products& ProductManager::get_list(std::string_view class_name)
{
	// It is static because the function returns a reference, which has to outlive the call when
	// the class has no list.
	static const Products EMPTY;
	const auto list = std::ranges::find(s_products, class_name, &CatalogueList::class_name);
	return list != s_products.end() ? list->products : EMPTY;
}

bool ProductManager::is_any_type(const ProductBase& product, const std::vector<ProductTypeIAP>& types)
{
	// A product that is not a ProductIAP matches no type, so callers may pass products of every
	// kind.
	const auto* const iap = dynamic_cast<const ProductIAP*>(&product);
	return iap && std::ranges::count(types, iap->ProductTypeIAP());
}

int64_t ProductManager::num_purchases(std::string_view class_name)
{
	int64_t total = 0;
	for (const auto& product : get_list(class_name))
		if (product) total += product->NumPurchases();
	return total;
}

ProductBase* ProductManager::get_product(const std::string& save_key_base)
{
	for (const CatalogueList& list : s_products)
		for (const auto& product : list.products)
			if (product && product->SaveKeyBase() == save_key_base) return product.get();
	return nullptr;
}

ProductIAP* ProductManager::get_product(const hadrix::IAPOffer& offer)
{
	// The cast is valid because the test accepts nothing but a ProductIAP; a null result stays
	// null. Offer() is checked before the id is read, so products without an offer are passed
	// over.
	return static_cast<ProductIAP*>(find<ProductBase>([&](const ProductBase& product) {
		const auto* const iap = dynamic_cast<const ProductIAP*>(&product);
		return iap && iap->Offer() && iap->OfferID() == offer.OfferID;
	}));
}

ProductIAP* ProductManager::get_product(ProductTypeIAP type)
{
	return static_cast<ProductIAP*>(
	    find<ProductBase>([&](const ProductBase& product) { return is_any_type(product, {type}); }));
}

// Pairs the two products by amount, not by type: if the regular product gives 500, the first
// discount product that also gives 500 is returned. Without a regular product the amount sought is
// 0.
ProductCurrencyPremium* ProductManager::get_discounted_product(ProductTypeIAP type)
{
	const ProductCurrencyPremium* const regular = get<ProductCurrencyPremium>(type);
	const double amount = regular ? regular->get_amount() : 0;
	return find<ProductCurrencyPremium>([&](const ProductCurrencyPremium& product) {
		return product.IsVanillaDiscount() && product.get_amount() == amount;
	});
}

std::vector<ProductBase*> ProductManager::get_products(ShopCategory category)
{
	using enum ShopCategory;
	// These categories list no products here, whatever the catalogue holds.
	if (QuibHelper::is_any_equal(category, Invalid, Footer, Header, Video, Offerwall)) return {};
	// Packs stay hidden until the listener for the initialized store has set the flag.
	if (EnumHelper::is_pack(category) && !s_is_iap_initialized) return {};
	// At most one pack is listed, the active one, even if several are available.
	if (category == Pack) {
		ProductBase* const pack = get_active_product_pack();
		return pack ? std::vector{pack} : std::vector<ProductBase*>();
	}
	if (category == Animal_00 || category == Animal_01) {
		const std::vector<ProductAnimal*> animals = get_active_product_animals(category);
		return {animals.begin(), animals.end()};
	}

	std::vector<ProductBase*> listed;
	// The ProductBase list covers every kind, so one pass over it can serve all remaining
	// categories.
	std::vector<ProductBase*> candidates = get<ProductBase>();
	// The free bundle that is due goes first, without a check of IsAvailable(), and the other free
	// products are dropped so that it is the only gift. If none is due, free products stay
	// candidates and are listed like the rest.
	if (ProductBase* const gift = category == RewardBundle ? get_product_reward_bundle_free() : nullptr) {
		std::erase_if(candidates, [](const ProductBase* product) { return product->IsFree(); });
		listed.push_back(gift);
	}
	// The count keeps a product from being listed twice, such as a gift that does not report
	// itself as free and so is still a candidate.
	for (ProductBase* const product : candidates)
		if (product->ShopCategory() == category && product->IsAvailable() &&
		    !std::ranges::count(listed, product))
			listed.push_back(product);
	return listed;
}

EggType ProductManager::get_egg_type(const ProductStandard* product)
{
	// An acceleration carries its own egg type, while the hybrid egg is known by its class alone.
	// Null and other products give Invalid, as dynamic_cast turns null into null.
	if (const auto* const acceleration = dynamic_cast<const ProductEggAccelerate*>(product))
		return acceleration->EggType();
	return dynamic_cast<const ProductEggHybrid*>(product) ? EggType::Hybrid : EggType::Invalid;
}

std::string ProductManager::get_display_name(ProductType type)
{
	// The first product of the type in sort order gives the name. It is refreshed before the name
	// is read, and an unknown type gives an empty string.
	ProductStandard* const product =
	    find<ProductStandard>([&](const ProductStandard& each) { return each.ProductType() == type; });
	if (!product) return {};
	product->refresh();
	return product->DisplayName();
}

// Several products can share a type and differ in currency, so both level look-ups below match on
// the pair.
static ProductStandard* find_priced_in(ProductType type, CurrencyType currency)
{
	return ProductManager::find<ProductStandard>([&](const ProductStandard& product) {
		return product.ProductType() == type && product.PriceCurrencyType() == currency;
	});
}

int32_t ProductManager::get_player_level_requirement(ProductType type, CurrencyType currency)
{
	const ProductStandard* const product = find_priced_in(type, currency);
	// Without a matching product the result is 0, the same as no requirement.
	return product ? product->PlayerLevelRequirement() : 0;
}

int32_t ProductManager::get_player_level_requirement_queue(ProductType type, CurrencyType currency)
{
	// Only the first match is tried: if it is not a ProductCandy, the result is 0.
	const auto* const product = dynamic_cast<const ProductCandy*>(find_priced_in(type, currency));
	return product ? product->PlayerLevelRequirementQueue() : 0;
}

bool ProductManager::is_any_available(ProductType type)
{
	return type != ProductType::Invalid && find<ProductStandard>([&](const ProductStandard& product) {
		       return product.ProductType() == type && product.IsAvailable();
	       });
}

bool ProductManager::is_queueing_available(const ProductCandy* product)
{
	if (!product || !product->Price().IsValid()) return false;
	// A premium price lifts the level requirement; for other prices the player must have reached
	// the queue level.
	return product->IsPricePremium() || PlayerManager::Level() >= product->PlayerLevelRequirementQueue();
}

// ---- Random pools

ProductRandomPool* ProductManager::get_product_random_pool(ShopCategory category)
{
	// The number of the category is the index of its slot. The range check covers a table that is
	// empty or too short, and the last line rejects a pool that sits in the slot of another
	// category.
	const int32_t index = EnumHelper::to_int(category);
	if (index < 0 || index >= std::ssize(s_product_random_pools)) return nullptr;
	ProductRandomPool* const pool = s_product_random_pools[size_t(index)].get();
	return pool && pool->ShopCategory() == category ? pool : nullptr;
}

ProductRandomPool* ProductManager::get_product_random_pool(const ProductBase* product)
{
	return product ? get_product_random_pool(product->ShopCategory()) : nullptr;
}

bool ProductManager::is_sold_out(ShopCategory category)
{
	const ProductRandomPool* const pool = get_product_random_pool(category);
	// One purchase empties the pool. A category without a pool is never sold out.
	return pool && pool->NumPurchases() > 0;
}

void ProductManager::increment_num_purchases_product_random(const ProductBase* product)
{
	if (ProductRandomPool* const pool = get_product_random_pool(product)) pool->increment_num_purchases();
}

// ---- The not-enough popups

static Saved<bool>& has_seen_not_enough_currency(CurrencyType type)
{
	// Soft and premium have a flag each, while all other currencies share the third: once one of
	// them is marked as viewed, the rest count as viewed too. The reference returned lets the
	// setter write to the saved value.
	static Saved<bool> s_premium{"ProductManager::HasSeenNotEnoughCurrencyPremium"};
	static Saved<bool> s_soft{"ProductManager::HasSeenNotEnoughCurrencySoft"};
	static Saved<bool> s_any_other{"NULL"};
	return type == CurrencyType::Premium ? s_premium : type == CurrencyType::Soft ? s_soft : s_any_other;
}

bool ProductManager::is_not_enough_currency_viewed(CurrencyType type)
{
	return has_seen_not_enough_currency(type);
}

bool ProductManager::is_any_not_enough_currency_viewed(std::span<const CurrencyType> types)
{
	return std::ranges::any_of(types, &is_not_enough_currency_viewed);
}

void ProductManager::set_not_enough_currency_viewed(CurrencyType type)
{
	// Only the first view of a flag has effects, so later calls neither unlock the shop nor start
	// the pack cycle.
	if (is_not_enough_currency_viewed(type)) return;
	has_seen_not_enough_currency(type) = true;
	if (type == CurrencyType::Soft || type == CurrencyType::Premium) s_is_shop_unlocked = true;
	// A pack that is already running is left alone, as cycling is meant for the case where none is
	// active.
	if (!s_active_product_pack) cycle_product_pack();
}

} // namespace game
