// Which analytics event reports purchases with game currency or real money, and offers.
#include "game/analytics/metric_tracking.h"
#include "game/analytics/metrics_vocabulary.h"
#include "game/animals/animal.h"
#include "game/animals/eggs/egg.h"
#include "game/board/candy.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/purchase_type.h"
#include "game/enums/ui_source.h"
#include "game/events/festival/product_festival_reward_bundle.h"
#include "game/events/gacha/animal_gacha_manager.h"
#include "game/events/lucky/product_lucky_event.h"
#include "game/quests/product_quest_refresh.h"
#include "game/quests/product_quest_skip.h"
#include "game/quests/quest.h"
#include "game/rules/source_rules.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/animals/product_animal.h"
#include "game/shop/products/animals/product_animal_evolve.h"
#include "game/shop/products/animals/product_animal_gacha.h"
#include "game/shop/products/animals/product_egg.h"
#include "game/shop/products/animals/product_egg_accelerate.h"
#include "game/shop/products/animals/product_egg_hybrid.h"
#include "game/shop/products/candies/product_candy.h"
#include "game/shop/products/currencies/product_currency_soft.h"
#include "game/shop/products/currencies/product_currency_soft_exchange.h"
#include "game/shop/products/currencies/product_currency_treat.h"
#include "game/shop/products/currencies/product_token_gacha.h"
#include "game/shop/products/currencies/product_welcome_back.h"
#include "game/shop/products/real_money/product_coupon.h"
#include "game/shop/products/real_money/product_currency_premium.h"
#include "game/shop/products/real_money/product_pack.h"
#include "game/shop/products/real_money/product_subscription.h"
#include "game/shop/products/real_money/product_token_fortune_wheel.h"
#include "game/shop/products/rewards/product_fortune_wheel.h"
#include "game/shop/products/rewards/product_reward_bundle.h"
#include "game/shop/ui/products/widget_product_iap.h"
#include "game/shop/ui/screen/screen_shop.h"

namespace game {

using namespace MetricsVocabulary;
using namespace MetricTracking;
using Data = MetricData;
using Price = const CurrencyDelta&;
using Source = const ValidationBehavior*; // the interface piece that started a purchase; may be null

namespace {

// ---- Purchases with game currency

void track_purchase(Data data, const ProductStandard& product, Price price, PurchaseType type, Source source)
{
	// The data is taken by value, so a caller can build it in one chained expression on a
	// temporary and hand over the result. Price, type and source pass through unchanged.
	MetricsManager::track_product_purchased(data, product, price, type, source);
}

// For the products that have no data of their own.
void track_plain_purchase(const ProductStandard& product, Price price, PurchaseType type, Source source)
{
	// Calls the overload that takes no data at all, instead of passing an empty data object.
	MetricsManager::track_product_purchased(product, price, type, source);
}

// These six names are references to one function, not copies of it, so a change in
// track_plain_purchase changes the report of all six products. To give one of them data of its
// own, replace its alias with a function of the same name; its line in add_purchase_listeners can
// stay as it is.
constexpr auto& on_product_currency_soft_purchased_listener = track_plain_purchase;
constexpr auto& on_product_currency_soft_exchange_purchased_listener = track_plain_purchase;
constexpr auto& on_product_lucky_event_purchased_listener = track_plain_purchase;
constexpr auto& on_product_quest_refresh_purchased_listener = track_plain_purchase;
constexpr auto& on_product_token_gacha_purchased_listener = track_plain_purchase;
constexpr auto& on_product_welcome_back_double_purchased_listener = track_plain_purchase;

// The event carries no animal of its own, so the animal is taken from the product. The evolve
// listener below gets its animal as an argument instead.
void on_product_animal_purchased_listener(const ProductAnimal& product, Price price, PurchaseType type,
                                          Source source)
{
	track_purchase(Data().append_animal_data(product.Animal()), product, price, type, source);
}

void on_product_animal_evolve_listener(const ProductAnimalEvolve& product, const Ptr<Animal>& animal,
                                       Price price, PurchaseType type, Source source)
{
	track_purchase(Data().append_animal_data(animal), product, price, type, source);
}

// One spin can lead to two events. With a source and a type other than Free, both a purchase and a
// spin are reported; with type Free, only the spin is. Without a source, neither is.
void on_product_animal_gacha_purchased_listener(const ProductAnimalGacha& product, Price price,
                                                PurchaseType type, Source source)
{
	if (!source) return;
	Data data;
	// Both events share these two values, so a spin can be matched to the way it was paid for even
	// when no purchase event is sent.
	data.set(DATA_KEY_PURCHASE_TYPE, type).set(DATA_KEY_PRODUCT_TYPE, product.ProductType());
	if (type != PurchaseType::Free)
		MetricsManager::track_product_purchased(data, product, price, type, source);
	// The animal is appended only now, after the purchase call, so the purchase event goes out
	// without it. The event does not carry the animal either: it is read from AnimalGachaManager,
	// so the award must already be stored there when the purchase event fires.
	track({DATA_KEY_SPIN, SUBTYPE_GAMEPLAY, SUBTYPE_GACHA},
	      data.append_animal_data(AnimalGachaManager::AwardedAnimal));
}

void on_product_candy_purchased_listener(const ProductCandy& product, const Ptr<Candy>& candy, Price price,
                                         PurchaseType type, Source source)
{
	// Two kinds of candy purchase stay unreported: those priced in soft currency, whatever their
	// purchase type, and those whose product is a ProductCandyQuickBuy. The second test looks at
	// the runtime type, because the parameter is only the base class.
	if (price.IsCurrencySoft() || is_any<ProductCandyQuickBuy>(&product)) return;
	track_purchase(Data().append_candy_data(candy), product, price, type, source);
}

void on_product_currency_treat_purchased_listener(const ProductCurrencyTreat& product, Price price,
                                                  PurchaseType type, Source source)
{
	// One product class covers several treat currencies, so the currency type has to be in the
	// data to tell the purchases apart.
	track_purchase(Data().set(DATA_KEY_CURRENCY_TREAT, product.CurrencyType()), product, price, type, source);
}

void on_product_egg_purchased_listener(const ProductEgg& product, const Ptr<Egg>& egg, Price price,
                                       PurchaseType type, Source source)
{
	// A purchase that yields no egg sends no event at all, rather than an event without egg data.
	if (egg) track_purchase(Data().append_egg_data(egg), product, price, type, source);
}

void on_product_egg_accelerate_purchased_listener(const ProductEggAccelerate& product, Price price,
                                                  PurchaseType type, Source source)
{
	// Speeding up concerns an egg that the product already refers to, so the egg comes from the
	// product. For a hybrid, the next listener, the egg arrives with the event.
	track_purchase(Data().append_egg_data(product.Egg()), product, price, type, source);
}

void on_product_egg_hybrid_purchased_listener(const ProductEggHybrid& product, const Ptr<Egg>& egg,
                                              Price price, PurchaseType type, Source source)
{
	track_purchase(Data().append_egg_data(egg), product, price, type, source);
}

void on_product_fortune_wheel_purchased_listener(const ProductFortuneWheel& product,
                                                 const Ptr<RewardBase>& reward, Price price,
                                                 PurchaseType type, Source source)
{
	// The product alone does not tell what the wheel gave, so the reward that comes with the event
	// is added to the data.
	track_purchase(Data().append_reward_data(reward), product, price, type, source);
}

void on_product_quest_skip_purchased_listener(const ProductQuestSkip& product, Price price, PurchaseType type,
                                              Source source)
{
	track_purchase(Data().append_quest_data(product.Quest()), product, price, type, source);
}

// Takes the base class ProductStandard and uses nothing beyond its tier, which lets the alias
// below serve festival bundles with the same code. Narrowing the parameter to one bundle class
// would break the other registration.
void on_product_reward_bundle_purchased_listener(const ProductStandard& product, Price price,
                                                 PurchaseType type, Source source)
{
	track_purchase(Data().set(DATA_KEY_TIER_TYPE, product.TierType()), product, price, type, source);
}

constexpr auto& on_product_festival_reward_bundle_purchased_listener =
    on_product_reward_bundle_purchased_listener;

// ---- Real money and offers

void on_product_currency_premium_purchased_listener(const ProductIAP& product, PurchaseType, Source source)
{
	// Real money purchases go through a separate call that takes neither price nor purchase type,
	// so the type is left unnamed here and dropped.
	MetricsManager::track_product_iap_purchased(product, source);
}

// Has the same body as the listener above, but this event also passes a price. The parameter lists
// differ, so one function cannot simply be bound to both events.
void on_product_token_fortune_wheel_purchased_listener(const ProductIAP& product, Price, PurchaseType,
                                                       Source source)
{
	MetricsManager::track_product_iap_purchased(product, source);
}

void on_product_pack_purchased_listener(const ProductPack& pack, Price, PurchaseType, Source source)
{
	// A pack adds a description of itself, so this uses the overload that takes data first. The
	// pack is passed twice: by address for its data and by reference as the product bought.
	MetricsManager::track_product_iap_purchased(Data().append_product_pack_data(&pack), pack, source);
}

void on_product_subscription_purchased_listener(const ProductSubscription& product, PurchaseType,
                                                Source source)
{
	// Without a source, a subscription is not reported at all.
	if (!source) return;
	Data data;
	data.set(DATA_KEY_PRODUCT_TYPE, product.ProductTypeIAP()).append_sale_data();
	data.append_festival_data().append_tournament_data().append_ui_data(source);
	// A subscription does not use track_product_iap_purchased like the other real money products
	// here. It is reported as currency earned, with PremiumIAP as the currency name and the
	// product's amount as the value of the event, so totals of purchase events do not include it.
	track({DATA_KEY_EARNED, SUBTYPE_CURRENCY, EnumHelper::get_string(CurrencyType::PremiumIAP)}, data,
	      product.get_amount());
}

void on_product_pack_changed_listener(const ProductPack& pack)
{
	// Reports that the pack on offer changed, not that anyone bought it; a purchase of the pack
	// arrives through on_product_pack_purchased_listener.
	track({DATA_KEY_CHANGED, SUBTYPE_MONETIZATION, SUBTYPE_SPECIAL_PACK},
	      Data().append_product_pack_data(&pack));
}

// The product here is the premium currency product that grants the coupon, so the data holds both
// the coupon type and that product's own type. The coupon's source is read from static state of
// ProductCoupon, and no interface piece is passed on, because the event carries neither.
void on_product_coupon_claimed_listener(const ProductCurrencyPremium& product)
{
	track({DATA_KEY_CLAIMED, SUBTYPE_GAMEPLAY, SUBTYPE_COUPON},
	      Data()
	          .set(DATA_KEY_COUPON_TYPE, product.GrantedCoupon())
	          .set(DATA_KEY_PRODUCT_TYPE, product.ProductTypeIAP())
	          .set(DATA_KEY_SOURCE, ProductCoupon::CouponSource())
	          .append_ui_data());
}

void on_screen_shop_hyperlink_listener(const std::string& variant)
{
	// No product object exists for a link, so the variant text itself is stored as the product
	// type.
	track({DATA_KEY_CLICKED, SUBTYPE_UI, SUBTYPE_SHOP}, Data().set(DATA_KEY_PRODUCT_TYPE, variant));
}

void on_widget_product_iap_purchase_listener(const WidgetProductIAP* widget)
{
	// One null result covers three cases: no widget, a widget without a product, and a product
	// that is not sold for real money. A product that passes the next check therefore also proves
	// that the widget is not null, which the later call to UISource relies on.
	const ProductIAP* const product = widget ? dynamic_cast<const ProductIAP*>(widget->Product()) : nullptr;
	if (!product) return;
	Data data;
	data.set(DATA_KEY_SHOW_SOURCE, widget->UISource()).append_sale_data();
	// Only premium currency products name their type here. For other products the key is left out,
	// so a missing product type in this event is normal.
	if (is_any<ProductCurrencyPremium>(product)) data.set(DATA_KEY_PRODUCT_TYPE, product->ProductTypeIAP());
	data.append_festival_data().append_tournament_data();
	// This uses the same three names as the shop link event above. The two can be told apart by
	// their data: this one has the show source and an amount, the link has only a product type. It
	// records the tap, while a completed purchase is reported by the listeners further up.
	track({DATA_KEY_CLICKED, SUBTYPE_UI, SUBTYPE_SHOP}, data, product->get_amount());
}

} // namespace

// The listeners have internal linkage, so this function is what connects them to the game. A new
// listener that gets no line here never runs. Each function is a template argument, so its choice
// is fixed at compile time and its parameters must fit what the event passes.
void MetricsManager::add_purchase_listeners()
{
	listen<&on_product_animal_purchased_listener>(ProductAnimal::on_product_animal_purchased_event);
	listen<&on_product_animal_evolve_listener>(ProductAnimalEvolve::on_product_animal_evolve_purchased_event);
	listen<&on_product_animal_gacha_purchased_listener>(
	    ProductAnimalGacha::on_product_animal_gacha_purchased_event);
	listen<&on_product_candy_purchased_listener>(ProductCandy::on_product_candy_purchased_event);
	listen<&on_product_coupon_claimed_listener>(ProductCoupon::on_product_coupon_claimed_event);
	listen<&on_product_currency_premium_purchased_listener>(
	    ProductCurrencyPremium::on_product_currency_premium_purchased_event);
	listen<&on_product_currency_soft_purchased_listener>(
	    ProductCurrencySoft::on_product_currency_soft_purchased_event);
	listen<&on_product_currency_soft_exchange_purchased_listener>(
	    ProductCurrencySoftExchange::on_product_currency_soft_exchange_purchased_event);
	listen<&on_product_currency_treat_purchased_listener>(
	    ProductCurrencyTreat::on_product_currency_treat_purchased_event);
	listen<&on_product_egg_purchased_listener>(ProductEgg::on_product_egg_purchased_event);
	listen<&on_product_egg_accelerate_purchased_listener>(
	    ProductEggAccelerate::on_product_egg_accelerate_purchased_event);
	listen<&on_product_egg_hybrid_purchased_listener>(
	    ProductEggHybrid::on_product_egg_hybrid_purchased_event);
	// The alias leads to the same function that is bound to ProductRewardBundle further down, so
	// both kinds of bundle send the same data.
	listen<&on_product_festival_reward_bundle_purchased_listener>(
	    ProductFestivalRewardBundle::on_product_festival_reward_bundle_purchased_event);
	listen<&on_product_fortune_wheel_purchased_listener>(
	    ProductFortuneWheel::on_product_fortune_wheel_purchased_event);
	listen<&on_product_lucky_event_purchased_listener>(
	    ProductLuckyEvent::on_product_lucky_event_purchased_event);
	// This event belongs to ProductManager rather than to the pack, since it is the manager that
	// announces a change of pack.
	listen<&on_product_pack_changed_listener>(ProductManager::on_product_pack_changed_event);
	listen<&on_product_pack_purchased_listener>(ProductPack::on_product_pack_purchased_event);
	listen<&on_product_quest_refresh_purchased_listener>(
	    ProductQuestRefresh::on_product_quest_refresh_purchased_event);
	listen<&on_product_quest_skip_purchased_listener>(
	    ProductQuestSkip::on_product_quest_skip_purchased_event);
	listen<&on_product_reward_bundle_purchased_listener>(
	    ProductRewardBundle::on_product_reward_bundle_purchased_event);
	listen<&on_product_subscription_purchased_listener>(
	    ProductSubscription::on_product_subscription_purchased_event);
	listen<&on_product_token_gacha_purchased_listener>(
	    ProductTokenGacha::on_product_token_gacha_purchased_event);
	listen<&on_product_token_fortune_wheel_purchased_listener>(
	    ProductTokenFortuneWheel::on_product_token_fortune_wheel_purchased_event);
	listen<&on_product_welcome_back_double_purchased_listener>(
	    ProductWelcomeBack::on_product_welcome_back_double_purchased_event);
	listen<&on_screen_shop_hyperlink_listener>(ScreenShop::on_screen_shop_hyperlink_event);
	listen<&on_widget_product_iap_purchase_listener>(WidgetProductIAP::on_widget_product_iap_purchase_event);
}

} // namespace game
