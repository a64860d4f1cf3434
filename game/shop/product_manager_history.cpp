// The purchase history and the real-money totals.
#include "engine/values/format.h"
#include "framework/iap/iap_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/app/main.h"
#include "game/economy/player/player_manager.h"
#include "game/events/festival/product_festival_reward_bundle.h"
#include "game/events/lucky/product_lucky_event.h"
#include "game/shop/currency_premium_subscription.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/animals/product_animal.h"
#include "game/shop/products/animals/product_animal_evolve.h"
#include "game/shop/products/animals/product_animal_gacha.h"
#include "game/shop/products/animals/product_egg.h"
#include "game/shop/products/animals/product_egg_accelerate.h"
#include "game/shop/products/currencies/product_currency_soft.h"
#include "game/shop/products/currencies/product_currency_soft_exchange.h"
#include "game/shop/products/currencies/product_currency_treat.h"
#include "game/shop/products/currencies/product_token_gacha.h"
#include "game/shop/products/currencies/product_welcome_back.h"
#include "game/shop/products/real_money/product_currency_premium.h"
#include "game/shop/products/real_money/product_pack.h"
#include "game/shop/products/real_money/product_subscription.h"
#include "game/shop/products/real_money/product_token_fortune_wheel.h"
#include "game/shop/products/rewards/product_fortune_wheel.h"
#include "game/shop/products/rewards/product_reward_bundle.h"
#include "game/text/list_texts.h"
#include "game/text/number_texts.h"

#include <tuple>

namespace game {

using EnumHelper::get_string;

// These words open a history line in build_receipt(). Premium currency lines start with "IAP"
// instead.
static constexpr const char* RECEIPT_TYPE_CURRENCY = "Currency";
static constexpr const char* RECEIPT_TYPE_FESTIVAL = "Festival";
static constexpr const char* RECEIPT_TYPE_GACHA = "Gacha";
static constexpr const char* RECEIPT_TYPE_REWARD = "Reward";
static constexpr const char* RECEIPT_TYPE_STANDARD = "Standard";

// ---- Listening

template<class Product, class... A>
void ProductManager::on_product_purchased_listener(Product& product, [[maybe_unused]] A... data)
{
	// Decided at compile time, because real-money events need not carry a CurrencyDelta. For the
	// others std::get picks the price by its type, so the event must have exactly one const
	// CurrencyDelta& argument or the build fails.
	if constexpr (std::is_base_of_v<ProductIAP, Product>)
		update_purchase_history_iap(product);
	else
		update_purchase_history(product, std::get<const CurrencyDelta&>(std::tuple<A...>(data...)));
}

// Takes the product class and the further arguments from the event's own type, so one line in
// add_listeners() is enough for another kind of product.
template<class Product, class... A>
void ProductManager::record_purchases(engine::Event<Product&, A...>& event)
{
	listen<&on_product_purchased_listener<Product, A...>>(event);
}

void ProductManager::add_listeners()
{
	// Earlier registrations go first. Otherwise a second call would leave two listeners on each
	// event, and a purchase would be entered twice.
	stop_listening();
	listen<&on_habitat_socket_acquired_listener>(HabitatManager::on_habitat_socket_acquired_event);
	listen<&on_iap_initialized_listener>(hadrix::IAPManager::on_initialized_event);
	listen<&on_player_level_changed_listener>(PlayerManager::on_player_level_changed_event);

	record_purchases(ProductAnimal::on_product_animal_purchased_event);
	record_purchases(ProductAnimalEvolve::on_product_animal_evolve_purchased_event);
	record_purchases(ProductAnimalGacha::on_product_animal_gacha_purchased_event);
	record_purchases(ProductTokenGacha::on_product_token_gacha_purchased_event);

	record_purchases(ProductCurrencyPremium::on_product_currency_premium_purchased_event);
	record_purchases(ProductCurrencySoft::on_product_currency_soft_purchased_event);
	record_purchases(ProductCurrencySoftExchange::on_product_currency_soft_exchange_purchased_event);
	record_purchases(ProductCurrencyTreat::on_product_currency_treat_purchased_event);

	record_purchases(ProductEgg::on_product_egg_purchased_event);
	record_purchases(ProductEggAccelerate::on_product_egg_accelerate_purchased_event);

	record_purchases(ProductLuckyEvent::on_product_lucky_event_purchased_event);
	record_purchases(ProductFestivalRewardBundle::on_product_festival_reward_bundle_purchased_event);

	// Packs and reward bundles have listeners of their own, which do extra work and then update
	// the history themselves. Adding record_purchases() for them would enter each purchase twice.
	listen<&on_product_pack_purchased_listener>(ProductPack::on_product_pack_purchased_event);
	listen<&on_product_reward_bundle_purchased_listener>(
	    ProductRewardBundle::on_product_reward_bundle_purchased_event);
	record_purchases(ProductSubscription::on_product_subscription_purchased_event);
	record_purchases(ProductWelcomeBack::on_product_welcome_back_double_purchased_event);

	record_purchases(ProductFortuneWheel::on_product_fortune_wheel_purchased_event);
	record_purchases(ProductTokenFortuneWheel::on_product_token_fortune_wheel_purchased_event);
}

// ---- The history

template<class T> static void keep_newest(std::vector<T>& list)
{
	constexpr size_t LIMIT = ProductManager::NUM_PURCHASE_HISTORY;
	// New entries are added at the back, so the surplus is cut from the front: with 3 entries too
	// many, the first 3 go. The size check keeps end() - LIMIT from pointing before the start.
	if (list.size() > LIMIT) list.erase(list.begin(), list.end() - LIMIT);
}

void ProductManager::load_purchase_history()
{
	s_purchase_history_receipts = StringHelper::split_list(s_saved_receipts.get());
	s_purchase_history.clear();
	// Keys that no longer lead to a product are dropped, so this list can be shorter than the
	// receipts. Do not pair the two by index.
	for (const std::string& key : StringHelper::split_list(s_saved_history.get()))
		if (ProductBase* const product = get_product(key)) s_purchase_history.emplace_back(product);
	keep_newest(s_purchase_history_receipts);
	keep_newest(s_purchase_history);
	// Reads s_purchase_history, so it has to follow the loading and the trimming.
	calculate_price_tier_target();
}

// Changes the lists in memory first, trims them, and then writes both out whole. The price tier
// target is worked out from the new history at the end.
void ProductManager::update_purchase_history(ProductBase& product, const CurrencyDelta& price)
{
	increment_num_purchases_product_random(&product);
	s_purchase_history_receipts.push_back(build_receipt(product, price));
	s_purchase_history.emplace_back(&product);
	keep_newest(s_purchase_history_receipts);
	keep_newest(s_purchase_history);

	std::string receipts; // every slot is written, the empty ones too
	for (size_t slot = 0; slot < NUM_PURCHASE_HISTORY; ++slot) {
		// The bar goes before each slot but the first, so the text has one bar fewer than there
		// are slots. The keys below are written differently, with a bar after each one.
		if (slot > 0) receipts += '|';
		if (slot < s_purchase_history_receipts.size()) receipts += s_purchase_history_receipts[slot];
	}
	s_saved_receipts = receipts;
	std::string keys;
	for (const auto& each : s_purchase_history)
		if (each) keys += each->SaveKeyBase() + '|';
	s_saved_history = keys;
	calculate_price_tier_target();
}

void ProductManager::update_purchase_history_iap(ProductIAP& product)
{
	// Real-money purchases have no in-game price. The invalid delta makes build_receipt() leave
	// amount and currency blank where it would use them.
	update_purchase_history(product, CurrencyDelta::INVALID);
	s_has_purchased_iap = true;
	s_last_purchase_session = Main::Session();
	s_last_purchase_time = Main::CurrentTime();
	// Holds the moment at which the timer ends, not a length of time.
	s_iap_timer = Main::CurrentTime() + SECONDS_IAP_TIMER;
	// If the price cannot be parsed, the totals stay as they are, while the history, session and
	// time of the purchase are still recorded.
	if (const auto usd = engine::parse_double(product.Offer() ? product.Offer()->USDPrice : "")) {
		s_highest_iap_usd = std::max(HighestIAPUSD(), float(*usd));
		s_total_iap_usd += float(*usd);
	}
	// Has to come after the highest price is updated, since the new tier is worked out from it.
	raise_price_tier();
}

// Returns the kind word of a product's history line and the detail that follows its name.
static std::pair<const char*, std::string> get_receipt_type(const ProductStandard& product)
{
	const std::string tier = get_string(product.TierType());
	// The first match wins, so a product that passes several of these tests gets the word of the
	// earliest. The reward kinds show their tier as detail, the rest their product type.
	if (product.is_a(ProductFestivalRewardBundle::CLASS_NAME)) return {RECEIPT_TYPE_FESTIVAL, tier};
	if (product.is_a(ProductAnimalGacha::CLASS_NAME)) return {RECEIPT_TYPE_GACHA, tier};
	if (product.is_a(ProductRewardBundle::CLASS_NAME)) return {RECEIPT_TYPE_REWARD, tier};
	return {product.is_a(ProductCurrency::CLASS_NAME) ? RECEIPT_TYPE_CURRENCY : RECEIPT_TYPE_STANDARD,
	        get_string(product.ProductType())};
}

std::string ProductManager::build_receipt(const ProductBase& product, const CurrencyDelta& price)
{
	const std::string name = product.DisplayName();
	if (const auto* const premium = dynamic_cast<const ProductCurrencyPremium*>(&product))
		return engine::format("IAP: {0} [{1}] Amount: {2} Price: {3} USD: {4}", name,
		                      get_string(premium->ProductTypeIAP()), premium->get_amount(),
		                      premium->DisplayPrice(), premium->Offer() ? premium->Offer()->USDPrice : "??");
	const auto* const standard = dynamic_cast<const ProductStandard*>(&product);
	// Products outside ProductStandard have neither tier nor product type to show, so the class
	// name serves as the kind and the price is left out.
	if (!standard) return engine::format("{0}: {1}", product.ClassName(), name);

	const auto [kind, detail] = get_receipt_type(*standard);
	// An invalid price leaves both texts empty, but the word "Price:" stays in the line.
	const std::string amount = price.IsValid() ? StringHelper::to_metric(price.Amount()) : "";
	const std::string currency = price.IsValid() ? get_string(price.CurrencyType()) : "";
	// Leaves out the brackets when they would only repeat the name.
	if (detail == name) return engine::format("{0}: {1} Price: {2} {3}", kind, name, amount, currency);
	return engine::format("{0}: {1} [{2}] Price: {3} {4}", kind, name, detail, amount, currency);
}

double ProductManager::get_lifetime_currency_premium_purchased()
{
	// Without a premium product the answer is 0, and the subscription's amount is not counted
	// either.
	if (!get_first<ProductCurrencyPremium>()) return 0;
	double total = CurrencyPremiumSubscription::AmountCollected();
	// Multiplies the number of purchases by the amount the product has now: 3 purchases of 220 add
	// 660. A later change of a product's amount therefore changes the total for past purchases
	// too.
	for (const ProductCurrencyPremium* const product : get<ProductCurrencyPremium>())
		total += product->get_amount() * product->NumPurchases();
	return total;
}

} // namespace game
