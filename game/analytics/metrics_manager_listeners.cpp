// The catalogue: which game event becomes which analytics event. Reports depend on the names, the keys and
// the order of the keys.
#include "engine/core/format.h"
#include "framework/device/notifications/local_notification_data.h"
#include "framework/runtime/device/platforms.h"
#include "framework/social/facebook/qv_facebook_manager.h"
#include "game/ads/incentivize_manager.h"
#include "game/ads/interstitials/internal_interstitial.h"
#include "game/ads/ui/promotions.h"
#include "game/analytics/metric_data.h"
#include "game/analytics/metrics_manager.h"
#include "game/analytics/metrics_vocabulary.h"
#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"
#include "game/animals/eggs/egg.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/app/main.h"
#include "game/board/board_manager.h"
#include "game/board/candy.h"
#include "game/board/candy_change_data.h"
#include "game/board/candy_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/player/vip_manager.h"
#include "game/economy/profit/profit_boost_manager.h"
#include "game/economy/profit/profit_manager.h"
#include "game/economy/statistics/statistics.h"
#include "game/economy/ui/widget_perk_info.h"
#include "game/economy/wallet/currency.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/acceleration_type.h"
#include "game/enums/incent_type.h"
#include "game/enums/open_type.h"
#include "game/enums/purchase_type.h"
#include "game/enums/push_notification_type.h"
#include "game/enums/statistic_type.h"
#include "game/events/festival/festival_manager.h"
#include "game/events/festival/product_festival_reward_bundle.h"
#include "game/events/festival/ui/toast_festival_reward.h"
#include "game/events/festival/ui/toast_festival_timer.h"
#include "game/events/gacha/animal_gacha_manager.h"
#include "game/events/lucky/lucky_event_manager.h"
#include "game/events/lucky/product_lucky_event.h"
#include "game/events/tournament/tournament_manager.h"
#include "game/events/tournament/ui/toast_tournament_timer.h"
#include "game/habitat_ui/habitat/widget_animal_radial.h"
#include "game/hud/screens/screen_map.h"
#include "game/hud/toasts/toast_base.h"
#include "game/quests/achievements/achievement.h"
#include "game/quests/product_quest_refresh.h"
#include "game/quests/product_quest_skip.h"
#include "game/quests/quest.h"
#include "game/quests/quest_manager.h"
#include "game/rewards/daily/daily_reward_manager.h"
#include "game/rewards/reward_bundle.h"
#include "game/rewards/reward_definition.h"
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
#include "game/shop/ui/toasts/toast_product_pack_shop.h"
#include "game/shop/ui/toasts/toast_product_shop.h"
#include "game/social/game_social_manager.h"
#include "game/social/ui/popup_game_social.h"
#include "game/social/ui/screen_facebook_inbox.h"
#include "game/text/number_texts.h"
#include "game/tutorials/hints/widget_hint.h"
#include "game/tutorials/notifications/notification_manager.h"
#include "game/tutorials/tutorial_base.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/base/screen_base.h"
#include "game/ui/base/ui_base.h"
#include "game/ui/managers/ui_manager.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace game {

using namespace MetricsVocabulary;
using Data = MetricData;
using Price = const CurrencyDelta&;
using Source = const ValidationBehavior*; // the interface piece that started a purchase; may be null

namespace {

// The four-part name of an analytics event, from the action down to the narrowest subtype. Callers
// build it in braces and may stop after two parts: {DATA_KEY_IDLE, SUBTYPE_GAMEPLAY} leaves the
// other two empty. The parts are filled by position, so a new member in the middle would shift the
// existing calls.
struct Path {
	// These pointers don't own their text. Name, primary and tertiary need strings that outlive
	// the track call, such as the vocabulary constants.
	const char* name;
	const char* primary;
	// This part owns its text because it isn't always a constant: the currency events fill it from
	// EnumHelper::get_string.
	std::string secondary = {};
	const char* tertiary = "";
};

// Joins the path, the keys in data and an optional number into one MetricEventData and passes it
// to MetricsManager::track_event. Purchase events mostly take another way, through the
// track_product functions of MetricsManager. Callers with no keys or no number rely on the
// defaults.
void track(const Path& path, const Data& data = {}, hadrix::MetricEventValue value = {})
{
	MetricsManager::track_event(hadrix::MetricEventData(path.name, path.primary, path.secondary,
	                                                    path.tertiary, data.Map(), std::move(value)));
}

// True when piece is one of the listed types or derives from one. A null piece gives false, since
// dynamic_cast of a null pointer is null, and the fold stops at the first match. Screens, toasts
// and products all convert to ValidationBehavior, so one helper can test them all.
template<class... T> bool is_any(const ValidationBehavior* piece)
{
	return (... || dynamic_cast<const T*>(piece));
}

// ---- Progression and economy

void on_player_level_changed_listener(int32_t /*previous*/, int32_t level)
{
	// Only an exact match counts: level 80 gives a count of 1 and sends the partner event with the
	// level formatted into its name, while level 81 gives 0 and sends no partner event.
	constexpr int32_t PARTNER_LEVELS[] = {45, 80, 100, 110};
	if (std::ranges::count(PARTNER_LEVELS, level))
		MetricsManager::send_cpe_event(
		    engine::format(CPE_EVENT_PLAYER_LEVEL, StringHelper::to_metric(level)));
	// The user attributes are refreshed on every level change, whether or not it is a partner
	// level, and before the level-up event is tracked.
	MetricsManager::set_user_attributes();
	// The maximum is looked up for the active lineage alone, so it isn't a figure over all
	// lineages.
	const double max_profit =
	    Statistics::get_statistic(LineageManager::ActiveLineageType(), StatisticType::MaxProfitSoft);
	track({DATA_KEY_LEVEL_UP, SUBTYPE_GAMEPLAY, SUBTYPE_PROGRESSION},
	      Data()
	          .set(DATA_KEY_MAX_PROFIT_SOFT, max_profit)
	          .set_padded(DATA_KEY_NUM_CANDY_PURCHASE, Statistics::NumPurchaseCandy()));
}

// Profit, merges and candy purchases add currency many times a second, so they are not reported.
bool is_gain_reported(CurrencyType type, CurrencySource source)
{
	// The source is tested before the type and overrides it: a gain from Debug is dropped whatever
	// its currency.
	if (source == CurrencySource::Debug || source == CurrencySource::Profit ||
	    source == CurrencySource::UnitTest)
		return false;
	// Festival currency is settled here and doesn't reach the list below. It is reported unless it
	// came from a merge combo or a candy purchase.
	if (type == CurrencyType::Festival)
		return source != CurrencySource::MergeCombo && source != CurrencySource::ProductCandy;
	// What is left is reported unless its type is on this list. A new CurrencyType is therefore
	// reported by default, and one that is gained very often has to be added here.
	return type != CurrencyType::Invalid && type != CurrencyType::Free && type != CurrencyType::Soft &&
	       type != CurrencyType::XP;
}

void on_currency_added_listener(const Currency& currency, double delta, CurrencySource source)
{
	const CurrencyType type = currency.CurrencyType();
	// The filter runs before any Data is filled, so the frequent gains cost little more than this
	// test.
	if (!is_gain_reported(type, source)) return;
	Data data;
	data.set(DATA_KEY_SOURCE, source);
	// The remaining time and the level are read from VIPManager when the event is handled. They
	// describe the VIP state at that moment, not the delta.
	if (type == CurrencyType::VIP)
		data.set(DATA_KEY_SECONDS_REMAINING, VIPManager::SecondsRemaining())
		    .set_int(DATA_KEY_VIP_LEVEL, VIPManager::Level());
	data.append_currency_data(type, CurrencyStatisticType::Current).append_ui_data();
	// The name of the currency type becomes the secondary part of the path, and the size of the
	// change travels as the event's value. std::abs drops the sign, so a delta of -5 would be
	// reported as 5.
	track({DATA_KEY_EARNED, SUBTYPE_CURRENCY, EnumHelper::get_string(type)}, data, std::abs(delta));
}

// Serves both achievement listeners, which differ only in the action name. The tier is sent as the
// event's value rather than as a key, and a null achievement is dropped here so the callers
// needn't test it.
void track_achievement(const char* name, const Ptr<Achievement>& achievement, int32_t tier)
{
	if (!achievement) return;
	track({name, SUBTYPE_GAMEPLAY, SUBTYPE_PROGRESSION, SUBTYPE_ACHIEVEMENTS},
	      Data().set(DATA_KEY_UNIQUE_ID, achievement->UniqueID()), tier);
}

void on_achievement_claimed_listener(const Ptr<Achievement>& achievement, int32_t tier)
{
	track_achievement(DATA_KEY_CLAIMED, achievement, tier);
}

void on_achievement_tier_complete_listener(const Ptr<Achievement>& achievement, int32_t tier)
{
	track_achievement(DATA_KEY_COMPLETED, achievement, tier);
}

void on_profit_boost_activated_listener(LineageType, ProfitBoostSource source)
{
	// The statistic must already include the current boost when this event is raised, because the
	// first one is recognised by a count of exactly 1.
	if (Statistics::get_num_profit_boost() == 1) return; // the player's first boost, already counted
	track({DATA_KEY_ACTIVATED, SUBTYPE_GAMEPLAY, SUBTYPE_PROFIT_BOOST}, Data().set(DATA_KEY_SOURCE, source));
}

void on_reward_bundle_claimed_listener(const Ptr<RewardBundle>& bundle)
{
	if (!bundle) return;
	Data data;
	// The rewards and the XP figures each hold several values, so build_json packs each group
	// under a single key.
	data.set(DATA_KEY_REWARDS_CLAIMED, Data::build_json(Data::build_reward_data(bundle)))
	    .set(DATA_KEY_XP, Data::build_json(Data::build_xp_data()));
	if (bundle->RewardSource() == RewardSource::DailyReward)
		data.set_int(DATA_KEY_DAY_NUMBER, DailyRewardManager::ActiveDay());
	if (bundle->RewardSource() == RewardSource::Festival) {
		// The -1 means that no index was found. The call may replace it, so the test has to come
		// after the call. If it is still -1, the requirement is discarded and neither key is
		// added, but the claim itself is still reported.
		float index = -1;
		const double requirement = FestivalManager::get_currency_festival_required(bundle, index);
		if (index != -1)
			data.set(DATA_KEY_REQUIREMENT, requirement)
			    .set(DATA_KEY_OBJECTIVE, engine::format_number(index, "#.0"));
	}
	track({DATA_KEY_REWARDS_CLAIMED, SUBTYPE_GAMEPLAY}, data);
}

void on_quest_activated_listener(const Ptr<Quest>& quest, int32_t /*slot*/)
{
	if (quest) track({DATA_KEY_ACTIVATED, SUBTYPE_GAMEPLAY, SUBTYPE_QUEST}, Data().append_quest_data(quest));
}

void on_quest_progress_listener(const Ptr<Quest>& quest)
{
	// The event is raised on progress, so an unfinished quest is a normal case here and is
	// skipped. Only a call that finds the quest complete is reported.
	if (!quest || !quest->IsComplete()) return;
	track({DATA_KEY_COMPLETED, SUBTYPE_GAMEPLAY, SUBTYPE_QUEST},
	      Data().set(DATA_KEY_XP, Data::build_json(Data::build_xp_data())).append_quest_data(quest));
}

// ---- Animals, eggs, habitats and the board

void on_animal_acquired_listener(const Ptr<Animal>& animal)
{
	// The event's value is the count that AnimalManager gives at this moment. Whether it includes
	// the new animal depends on the animal being added before the event is raised.
	if (!animal) return;
	track({DATA_KEY_ACQUIRED, SUBTYPE_GAMEPLAY, SUBTYPE_ANIMAL}, Data().append_animal_data(animal),
	      AnimalManager::NumAnimals());
}

void on_animal_feed_listener(const Ptr<Animal>& animal, const Ptr<Candy>& candy)
{
	if (!animal || !candy) return;
	Data data;
	data.append_candy_data(candy->Level());
	// The two balances are set in the order of this list, egg points and then habitat points, so
	// swapping the entries would change the order of the keys. The amounts are the balances when
	// the event is handled.
	for (const CurrencyType type : {CurrencyType::EggPoint, CurrencyType::HabitatPoint})
		data.set_currency(MetricsManager::DATA_KEY_CURRENCY_CURRENT, type, CurrencyManager::get_amount(type));
	// The goal comes from FeedGoalPrevious, so it is not read as the animal's present goal. The
	// animal's own keys go in last, after the candy, the balances and the bonus.
	data.set_int(DATA_KEY_FEED_GOAL, animal->FeedGoalPrevious())
	    .set_padded(DATA_KEY_NUM_FEED_BOOSTS, AnimalManager::NumFeedBoosts())
	    .set(DATA_KEY_PROFIT_BONUS, ProfitManager::ProfitPerSecondBonus())
	    .append_animal_data(animal);
	track({DATA_KEY_FED, SUBTYPE_GAMEPLAY, SUBTYPE_ANIMAL}, data);
}

void on_egg_hatched_listener(const Ptr<Egg>& egg, const Ptr<Animal>& animal, bool is_duplicate)
{
	if (!egg || !animal) return;
	Data data;
	// The animal is packed as JSON under one key, while the egg's keys are appended to the event
	// itself at the end.
	data.set(DATA_KEY_ACCELERATION_TYPE, egg->AccelerationType())
	    .set(DATA_KEY_ANIMAL, Data::build_json(Data::build_animal_data(animal)));
	// A duplicate may be worth treats. For a new animal the choice gives 0, the test fails and
	// both currency keys are left out. A duplicate worth 25 gets an amount of 25 and the type
	// Treat, and one worth 0 is reported without the two keys.
	if (const double treats = is_duplicate ? AnimalManager::get_currency_treat_amount(animal) : 0; treats > 0)
		data.set(DATA_KEY_CURRENCY, treats).set(DATA_KEY_CURRENCY_TYPE, CurrencyType::Treat);
	track({DATA_KEY_HATCHED, SUBTYPE_GAMEPLAY, SUBTYPE_EGG}, data.append_egg_data(egg));
}

void on_egg_box_opened_listener(BoardSocket&, const Ptr<EggBox>& box, const Ptr<Egg>& egg, OpenType open_type)
{
	// The box is needed only for this test: the report describes the egg and how it was opened.
	// The socket has no name in the parameter list because nothing is read from it.
	if (!box || !egg) return;
	track({DATA_KEY_OPENED, SUBTYPE_GAMEPLAY, SUBTYPE_EGG},
	      Data().set(DATA_KEY_OPEN_TYPE, open_type).append_egg_data(egg));
}

// Serves the changed, completed and acquired events of a habitat. The active habitat and the
// furthest one are sent together because they are separate values in HabitatManager, and both are
// read when the event is handled.
void track_habitat(const char* name)
{
	track({name, SUBTYPE_GAMEPLAY, SUBTYPE_HABITAT},
	      Data()
	          .set(DATA_KEY_CURRENT_HABITAT_TYPE, HabitatManager::ActiveHabitatType())
	          .set(DATA_KEY_FURTHEST_HABITAT_TYPE, HabitatManager::FurthestAcquired()));
}

void on_habitat_changed_listener() { track_habitat(DATA_KEY_CHANGED); }

// An objective is set when a habitat is complete, and cleared when the next habitat has been acquired.
void on_habitat_objective_changed_listener(const Ptr<ObjectiveDefinition>& objective)
{
	// Null is a meaningful input here, unlike in the listeners that return on it: it selects the
	// acquired event. A null guard at the top would lose that event.
	track_habitat(objective ? DATA_KEY_COMPLETED : DATA_KEY_ACQUIRED);
}

void on_candy_definitions_changed_listener(const CandyChangeData& change)
{
	// The two levels come from the change record, but the candy data is read from
	// CandyManager::QuickBuy(). It describes the quick-buy candy as the manager holds it when the
	// event is handled.
	track({DATA_KEY_LEVEL_CHANGED, SUBTYPE_GAMEPLAY, SUBTYPE_CANDY},
	      Data()
	          .set_int(DATA_KEY_LEVEL_NEW, change.QuickBuyNew)
	          .set_int(DATA_KEY_LEVEL_PREVIOUS, change.QuickBuyPrevious)
	          .set_padded(DATA_KEY_NUM_CANDY_PURCHASE, Statistics::NumPurchaseCandy())
	          .append_candy_data(CandyManager::QuickBuy()));
}

// ---- Purchases with game currency

void track_purchase(Data data, const ProductStandard& product, Price price, PurchaseType type, Source source)
{
	// Passes the product's own keys on with the price, purchase type and source, and
	// MetricsManager tracks the purchase. The listeners below differ mainly in which keys they put
	// into data before calling this.
	MetricsManager::track_product_purchased(data, product, price, type, source);
}

// For the products that have no data of their own.
void track_plain_purchase(const ProductStandard& product, Price price, PurchaseType type, Source source)
{
	// Uses the overload that takes no data, so nothing specific to the product is added on this
	// side.
	MetricsManager::track_product_purchased(product, price, type, source);
}

// These six names are references to one function, so each gives listen the address of
// track_plain_purchase. If one of the products needs keys of its own, its alias has to be replaced
// by a real function with a matching parameter list.
constexpr auto& on_product_currency_soft_purchased_listener = track_plain_purchase;
constexpr auto& on_product_currency_soft_exchange_purchased_listener = track_plain_purchase;
constexpr auto& on_product_lucky_event_purchased_listener = track_plain_purchase;
constexpr auto& on_product_quest_refresh_purchased_listener = track_plain_purchase;
constexpr auto& on_product_token_gacha_purchased_listener = track_plain_purchase;
constexpr auto& on_product_welcome_back_double_purchased_listener = track_plain_purchase;

void on_product_animal_purchased_listener(const ProductAnimal& product, Price price, PurchaseType type,
                                          Source source)
{
	// The animal comes from the product itself, since this event passes no separate animal. The
	// evolve event below does pass one, and that one is reported.
	track_purchase(Data().append_animal_data(product.Animal()), product, price, type, source);
}

void on_product_animal_evolve_listener(const ProductAnimalEvolve& product, const Ptr<Animal>& animal,
                                       Price price, PurchaseType type, Source source)
{
	track_purchase(Data().append_animal_data(animal), product, price, type, source);
}

void on_product_animal_gacha_purchased_listener(const ProductAnimalGacha& product, Price price,
                                                PurchaseType type, Source source)
{
	// Without a source the whole spin is dropped, the gacha event as well as the purchase.
	if (!source) return;
	Data data;
	data.set(DATA_KEY_PURCHASE_TYPE, type).set(DATA_KEY_PRODUCT_TYPE, product.ProductType());
	// A paid spin gives two events, first the purchase and then the spin. A free spin gives only
	// the spin. The purchase type and product type are set beforehand, so they are in the data for
	// both.
	if (type != PurchaseType::Free)
		MetricsManager::track_product_purchased(data, product, price, type, source);
	// The animal is appended after the purchase has been tracked, so it is added for the spin
	// event alone. It is read from AnimalGachaManager::AwardedAnimal, which must already hold this
	// spin's animal when the event is raised.
	track({DATA_KEY_SPIN, SUBTYPE_GAMEPLAY, SUBTYPE_GACHA},
	      data.append_animal_data(AnimalGachaManager::AwardedAnimal));
}

void on_product_candy_purchased_listener(const ProductCandy& product, const Ptr<Candy>& candy, Price price,
                                         PurchaseType type, Source source)
{
	// Candy paid for with soft currency, or bought through quick buy, is left out because such
	// purchases come too often. Either condition is enough: a quick buy is skipped even when its
	// price is in another currency.
	if (price.IsCurrencySoft() || is_any<ProductCandyQuickBuy>(&product)) return;
	track_purchase(Data().append_candy_data(candy), product, price, type, source);
}

void on_product_currency_treat_purchased_listener(const ProductCurrencyTreat& product, Price price,
                                                  PurchaseType type, Source source)
{
	// The key holds the product's currency type. What the player paid is passed separately in
	// price.
	track_purchase(Data().set(DATA_KEY_CURRENCY_TREAT, product.CurrencyType()), product, price, type, source);
}

void on_product_egg_purchased_listener(const ProductEgg& product, const Ptr<Egg>& egg, Price price,
                                       PurchaseType type, Source source)
{
	// A purchase that arrives without an egg is not reported at all.
	if (egg) track_purchase(Data().append_egg_data(egg), product, price, type, source);
}

void on_product_egg_accelerate_purchased_listener(const ProductEggAccelerate& product, Price price,
                                                  PurchaseType type, Source source)
{
	// This event has no egg argument, so the egg being accelerated is taken from the product.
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
	// The reward is an argument of the event and is not looked up from the product, so the keys
	// describe the one that was handed over with this purchase.
	track_purchase(Data().append_reward_data(reward), product, price, type, source);
}

void on_product_quest_skip_purchased_listener(const ProductQuestSkip& product, Price price, PurchaseType type,
                                              Source source)
{
	track_purchase(Data().append_quest_data(product.Quest()), product, price, type, source);
}

void on_product_reward_bundle_purchased_listener(const ProductStandard& product, Price price,
                                                 PurchaseType type, Source source)
{
	// The parameter is the base class ProductStandard because this function also serves the
	// festival bundles through the alias below. It can use only what the base offers, and both
	// kinds of bundle are told apart by MetricsManager's own data or by the tier, not here.
	track_purchase(Data().set(DATA_KEY_TIER_TYPE, product.TierType()), product, price, type, source);
}

constexpr auto& on_product_festival_reward_bundle_purchased_listener =
    on_product_reward_bundle_purchased_listener;

// ---- Real money and offers

void on_product_currency_premium_purchased_listener(const ProductIAP& product, PurchaseType, Source source)
{
	// The real-money call takes neither a price nor a purchase type, so the purchase type the
	// event passes is left unnamed and unused.
	MetricsManager::track_product_iap_purchased(product, source);
}

void on_product_token_fortune_wheel_purchased_listener(const ProductIAP& product, Price, PurchaseType,
                                                       Source source)
{
	// Does the same as the premium currency listener, but needs a function of its own because this
	// event also passes a price.
	MetricsManager::track_product_iap_purchased(product, source);
}

void on_product_pack_purchased_listener(const ProductPack& pack, Price, PurchaseType, Source source)
{
	// A pack adds its own keys, so it uses the overload that takes data first. The null test of
	// the source is not made here; the pointer is passed on as it came.
	MetricsManager::track_product_iap_purchased(Data().append_product_pack_data(&pack), pack, source);
}

void on_product_subscription_purchased_listener(const ProductSubscription& product, PurchaseType,
                                                Source source)
{
	// Subscriptions don't use track_product_iap_purchased. They are reported as earned PremiumIAP
	// currency with the product's amount as the value. A subscription that arrives without a
	// source is skipped.
	if (!source) return;
	Data data;
	data.set(DATA_KEY_PRODUCT_TYPE, product.ProductTypeIAP()).append_sale_data();
	// The order is sale, festival, tournament and then interface data. It decides the order of the
	// keys, so these calls can't be rearranged freely.
	data.append_festival_data().append_tournament_data().append_ui_data(source);
	track({DATA_KEY_EARNED, SUBTYPE_CURRENCY, EnumHelper::get_string(CurrencyType::PremiumIAP)}, data,
	      product.get_amount());
}

void on_product_pack_changed_listener(const ProductPack& pack)
{
	// Reports that the special pack on offer has changed. It is not a purchase, so there is no
	// price, source or value.
	track({DATA_KEY_CHANGED, SUBTYPE_MONETIZATION, SUBTYPE_SPECIAL_PACK},
	      Data().append_product_pack_data(&pack));
}

void on_product_coupon_claimed_listener(const ProductCurrencyPremium& product)
{
	// The coupon's type and source are read from ProductCoupon itself, not from the product that
	// was claimed. They must still describe this coupon when the event is raised, so clearing them
	// earlier would change the report.
	track({DATA_KEY_CLAIMED, SUBTYPE_GAMEPLAY, SUBTYPE_COUPON},
	      Data()
	          .set(DATA_KEY_COUPON_TYPE, ProductCoupon::CouponType())
	          .set(DATA_KEY_PRODUCT_TYPE, product.ProductTypeIAP())
	          .set(DATA_KEY_SOURCE, ProductCoupon::CouponSource())
	          .append_ui_data());
}

void on_screen_shop_hyperlink_listener(const std::string& variant)
{
	// The link's variant is stored under the product type key and is sent as it came, even when it
	// is empty.
	track({DATA_KEY_CLICKED, SUBTYPE_UI, SUBTYPE_SHOP}, Data().set(DATA_KEY_PRODUCT_TYPE, variant));
}

void on_widget_product_iap_purchase_listener(const WidgetProductIAP* widget)
{
	// One test covers three cases: no widget, a widget without a product, and a product that isn't
	// sold for real money. dynamic_cast turns the last two into null, and nothing is reported.
	const ProductIAP* const product = widget ? dynamic_cast<const ProductIAP*>(widget->Product()) : nullptr;
	if (!product) return;
	Data data;
	data.set(DATA_KEY_SHOW_SOURCE, widget->UISource()).append_sale_data();
	// Only premium currency gets the product type key. Other real-money products are still
	// reported, but without it. The key has to be set here to stay between the sale and the
	// festival data.
	if (is_any<ProductCurrencyPremium>(product)) data.set(DATA_KEY_PRODUCT_TYPE, product->ProductTypeIAP());
	data.append_festival_data().append_tournament_data();
	// This reports the click in the shop, with the product's amount as the value. The purchase
	// itself is reported by the purchase listeners when their events arrive.
	track({DATA_KEY_CLICKED, SUBTYPE_UI, SUBTYPE_SHOP}, data, product->get_amount());
}

// ---- Live events

void on_tournament_enroll_listener()
{
	// The event has no arguments, so everything is read from the managers: the league keys first,
	// then the number of tournament rewards, then the tournament keys.
	track({DATA_KEY_ENROLLED, SUBTYPE_GAMEPLAY, SUBTYPE_TOURNAMENT},
	      Data()
	          .append_league_data()
	          .set_int(DATA_KEY_NUM_TOURNAMENT_REWARDS, Statistics::get_num_rewards(RewardSource::Tournament))
	          .append_tournament_data());
}

void on_lucky_event_claimed_listener(const Ptr<LuckyEvent>& lucky_event)
{
	if (!lucky_event) return;
	// This claim is filed under the interface subtype, whereas coupon and daily reward claims are
	// filed under gameplay.
	track({DATA_KEY_CLAIMED, SUBTYPE_UI, SUBTYPE_LUCKY_EVENT}, Data().append_lucky_event_data(lucky_event));
}

// ---- The interface

void on_popup_show_listener(const PopupBase* popup)
{
	if (!popup) return;
	Data data;
	// The two common keys are set first and append_popup_show_data adds the rest, so a popup can
	// contribute more keys without a change to this listener.
	data.set(DATA_KEY_POPUP_NAME, popup->ClassName()).set(DATA_KEY_SHOW_SOURCE, popup->ShowSource());
	track({DATA_KEY_DISPLAYED, SUBTYPE_UI, SUBTYPE_POPUP}, data.append_popup_show_data(popup));
}

void on_screen_show_listener(const ScreenBase* screen)
{
	// The map is the one screen that is filtered out. The test uses dynamic_cast, so a class
	// derived from ScreenMap would be skipped too.
	if (!screen || is_any<ScreenMap>(screen)) return;
	Data data;
	data.set(DATA_KEY_SCREEN_NAME, screen->ClassName()).set(DATA_KEY_SHOW_SOURCE, screen->ShowSource());
	track({DATA_KEY_DISPLAYED, SUBTYPE_UI, SUBTYPE_SCREEN}, data.append_screen_show_data(screen));
}

// Builds the report for a toast and leaves the action to the caller. Keys already in data come
// before the priority and the widget keys, and event data is added only for toasts that belong to
// a festival or tournament.
void on_toast_listener(Data data, const ToastBase* toast, const char* name)
{
	if (!toast) return;
	data.set_int(DATA_KEY_PRIORITY, toast->Priority()).append_widget_data(toast);
	if (is_any<ToastFestivalReward, ToastFestivalTimer>(toast)) data.append_festival_data();
	if (is_any<ToastTournamentTimer>(toast)) data.append_tournament_data();
	// The promo test doesn't affect the keys. It only selects the tertiary part of the path, so
	// promotions can be counted apart from gameplay toasts.
	const bool is_promo = is_any<ToastProductShop, ToastProductPackShop, ToastCrossPromo>(toast);
	track({name, SUBTYPE_UI, SUBTYPE_TOAST, is_promo ? SUBTYPE_PROMO : SUBTYPE_GAMEPLAY}, data);
}

void on_toast_tweens_show_listener(const ToastBase* toast)
{
	on_toast_listener({}, toast, DATA_KEY_DISPLAYED);
}

// The three widget listeners share this path, so their events can be told apart only by the data,
// beginning with the widget keys each of them appends.
void track_widget(const Data& data) { track({DATA_KEY_DISPLAYED, SUBTYPE_UI, SUBTYPE_WIDGET}, data); }

void on_widget_hint_show_listener(const WidgetHint* widget)
{
	if (widget) track_widget(Data().append_widget_data(widget));
}

void on_widget_animal_radial_show_listener(const WidgetAnimalRadial* widget)
{
	// The animal's keys follow the widget's. The null test guards both the append and the call to
	// Animal().
	if (widget) track_widget(Data().append_widget_data(widget).append_animal_data(widget->Animal()));
}

void on_widget_perk_info_show_listener(const WidgetPerkInfo* widget)
{
	if (widget) track_widget(Data().append_widget_data(widget).append_perk_data(widget->Definition()));
}

void track_tutorial(const char* name, const TutorialBase& step, Data data)
{
	// The chain and tutorial names are added to what the listener has already set, so they follow
	// its keys. The step is a reference, which means a caller has to rule out null first.
	data.set(DATA_KEY_TUTORIAL_CHAIN, step.ChainName()).set(DATA_KEY_TUTORIAL_NAME, step.ClassName());
	track({name, SUBTYPE_UI, SUBTYPE_TUTORIAL}, data);
}

void on_tutorial_show_listener(const TutorialBase* step)
{
	if (!step) return;
	// When a step appears there is no time on screen to report, so this event sends TimeDismissed
	// and the seconds of the chain instead.
	track_tutorial(DATA_KEY_DISPLAYED, *step,
	               Data()
	                   .set(DATA_KEY_SHOW_SOURCE, step->ShowSource())
	                   .set(DATA_KEY_SECONDS_CHAIN, step->SecondsChain())
	                   .set(DATA_KEY_TIME, step->TimeDismissed()));
}

void on_tutorial_click_listener(const TutorialBase* step)
{
	if (!step) return;
	track_tutorial(DATA_KEY_CLICKED, *step,
	               Data()
	                   .set(DATA_KEY_SECONDS_CHAIN, step->SecondsChain())
	                   .set(DATA_KEY_SECONDS_SHOWN, step->SecondsShown()));
}

void on_tutorial_dismiss_listener(const TutorialBase* step)
{
	if (!step) return;
	// The fullest of the three tutorial events: it holds both the show source and the dismiss
	// source, along with the seconds for the chain and for this step.
	track_tutorial(DATA_KEY_DISMISSED, *step,
	               Data()
	                   .set(DATA_KEY_DISMISS_SOURCE, step->DismissSource())
	                   .set(DATA_KEY_SECONDS_CHAIN, step->SecondsChain())
	                   .set(DATA_KEY_SECONDS_SHOWN, step->SecondsShown())
	                   .set(DATA_KEY_SHOW_SOURCE, step->ShowSource()));
}

// Idle time is reported by the path alone, with no keys and no value.
void on_ui_idle_listener() { track({DATA_KEY_IDLE, SUBTYPE_GAMEPLAY}); }

// ---- Adverts

void on_internal_interstitial_show_listener(const InternalInterstitial& interstitial)
{
	Data data;
	data.set(DATA_KEY_IDENTIFIER, interstitial.Identifier())
	    .set(DATA_KEY_PLACEMENT, interstitial.PlacementID());
	// Only the interstitial that advertises a product pack gets this key. The pack is taken from
	// ProductManager and not from the interstitial, so the value is whichever pack is active when
	// the advert is shown.
	if (dynamic_cast<const InternalInterstitialProductPack*>(&interstitial))
		data.set(DATA_KEY_PRODUCT_TYPE, ProductManager::ActivePackTypeIAP());
	track({DATA_KEY_DISPLAYED, SUBTYPE_UI}, data);
}

// Shared by the video and offerwall listeners. The kind takes the place of the primary subtype, so
// the path has just two parts. A null piece is dropped, because the interface data is built from
// it.
void track_incent_click(const char* kind, const UIBase* piece, IncentType type)
{
	if (!piece) return;
	track({DATA_KEY_DISPLAYED, kind}, Data()
	                                      .set(DATA_KEY_INCENT_TYPE, type)
	                                      .append_festival_data()
	                                      .append_ui_data(piece)
	                                      .append_tournament_data());
}

void on_watch_video_click_listener(const UIBase* piece, IncentType type)
{
	track_incent_click(SUBTYPE_INCENT_VIDEO, piece, type);
}

void on_offerwall_click_listener(const UIBase* piece, IncentType type)
{
	track_incent_click(SUBTYPE_OFFERWALL, piece, type);
}

void on_incent_complete_listener(IncentType type, int32_t points)
{
	// The answer is used twice, for the partner event and for the path. Types that aren't
	// offerwalls count as incentive videos, so a new kind of incentive would be filed there unless
	// this is extended.
	const bool is_offerwall = EnumHelper::is_offerwall(type);
	if (is_offerwall) MetricsManager::send_cpe_event(CPE_EVENT_OFFERWALL_COMPLETED);
	Data data;
	data.set_int(DATA_KEY_AMOUNT, points).set(DATA_KEY_INCENT_TYPE, type);
	// The completion event doesn't say which piece of interface asked for the incentive, so it is
	// fetched from UIManager. IncentRequester must still hold that piece when the event is raised.
	data.append_festival_data().append_tournament_data().append_ui_data(UIManager::IncentRequester());
	track({DATA_KEY_COMPLETED, is_offerwall ? SUBTYPE_OFFERWALL : SUBTYPE_INCENT_VIDEO}, data);
}

// ---- Friends and the game platform

void track_friends(const char* name, int32_t count)
{
	// The count goes into the data as an amount and not into the event's value. Invites, requests
	// sent and requests accepted all share this layout.
	track({name, SUBTYPE_FACEBOOK},
	      Data().set_int(DATA_KEY_AMOUNT, count).append_festival_data().append_tournament_data());
}

void on_app_invite_completed_listener(const std::vector<std::string>& friends, const std::string& /*request*/)
{
	// An empty list means nobody was invited and is not reported. Three friends give one event
	// with an amount of 3, not three events.
	if (!friends.empty()) track_friends(DATA_KEY_INVITES_SENT, int32_t(friends.size()));
}

void on_app_request_completed_listener(const std::vector<std::string>& friends,
                                       const std::string& /*request*/)
{
	if (!friends.empty()) track_friends(DATA_KEY_REQUEST_SENT, int32_t(friends.size()));
}

void on_facebook_requests_accepted_listener(int32_t count)
{
	// The count is passed on unchanged. Unlike the two listeners above, this one has no test for
	// an empty result.
	track_friends(DATA_KEY_REQUEST_ACCEPTED, count);
}
void on_facebook_login_complete_listener() { track({DATA_KEY_LOGIN_COMPLETE, SUBTYPE_FACEBOOK}); }
void on_facebook_logout_complete_listener() { track({DATA_KEY_LOGOUT_COMPLETE, SUBTYPE_FACEBOOK}); }

// Chosen at compile time, so a build has a single value: Game Center on iOS and Google Play Games
// on every other platform. The sign-in, sign-out, achievements and leaderboards events all use it.
constexpr const char* GAME_SOCIAL =
    hadrix::Platforms::IsiOS() ? SUBTYPE_GAME_CENTER : SUBTYPE_GOOGLE_PLAY_GAMES;

void on_game_social_login_complete_listener() { track({DATA_KEY_SIGNED_IN, SUBTYPE_GAMEPLAY, GAME_SOCIAL}); }
void on_game_social_logout_complete_listener()
{
	track({DATA_KEY_SIGNED_OUT, SUBTYPE_GAMEPLAY, GAME_SOCIAL});
}

void on_popup_game_social_achievements_listener()
{
	// A path with all four parts: the platform is the secondary part and the button that was
	// pressed is the tertiary one.
	track({DATA_KEY_CLICKED, SUBTYPE_UI, GAME_SOCIAL, SUBTYPE_ACHIEVEMENTS});
}

void on_popup_game_social_leaderboards_listener()
{
	track({DATA_KEY_CLICKED, SUBTYPE_UI, GAME_SOCIAL, SUBTYPE_LEADERBOARDS});
}

// ---- Notifications and the session

void on_game_notifications_processed_listener(const NotificationManager::Notifications& notifications)
{
	// This test also protects front() on the next line, which must not be called on an empty
	// container.
	if (notifications.empty()) return;
	std::string names = notifications.front().Identifier;
	// Starting at 1 puts a comma only between names, as the first is already in the string.
	// Identifiers a, b and c become "a,b,c" and are sent in one event.
	for (size_t index = 1; index < notifications.size(); ++index)
		names += "," + notifications[index].Identifier;
	track({DATA_KEY_SENT, SUBTYPE_NOTIFICATION, SUBTYPE_LOCAL}, Data().set(DATA_KEY_NAME, names));
}

void on_push_notification_processed_listener(PushNotificationType type)
{
	Data data;
	data.set(DATA_KEY_NAME, type);
	// Only this type of notification carries a reward, so the reward key is absent for the others.
	// The key holds the currency type, not an amount.
	if (type == PushNotificationType::ChurnIncentivized) data.set(DATA_KEY_REWARD_ID, CurrencyType::Premium);
	track({DATA_KEY_RECEIVED, SUBTYPE_NOTIFICATION, SUBTYPE_PUSH}, data);
}

void on_main_notifications_changed_listener(bool is_on)
{
	track({DATA_KEY_TOGGLED, SUBTYPE_NOTIFICATION}, Data().set(DATA_KEY_IS_ACTIVE, is_on));
}

// A session change sends no event from here. It only refreshes the user attributes, as a level
// change also does.
void on_main_session_changed_listener() { MetricsManager::set_user_attributes(); }

} // namespace

// Reports one collection of daily rewards as a single event, however many rewards it holds. An
// empty collection is ignored.
void MetricsManager::on_daily_rewards_collected_listener(const RewardDefinitions& definitions)
{
	if (definitions.empty()) return;
	std::string ids;
	// Null entries are skipped. The separator depends on what has been gathered so far and not on
	// the position, so a, null and b give "a|b", and a leading null leaves no stray bar. If every
	// entry is null, the event is still sent with an empty list.
	for (const Ptr<RewardDefinition>& definition : definitions)
		if (definition) ids += (ids.empty() ? "" : "|") + definition->UniqueID();
	// The day number and the reward tier are both derived from this one count, which keeps the
	// three keys consistent with each other. Reading the statistic again for each key could mix
	// two states.
	const int32_t count = Statistics::get_num_rewards(RewardSource::DailyReward);
	track({DATA_KEY_CLAIMED, SUBTYPE_GAMEPLAY, SUBTYPE_DAILY_REWARD},
	      MetricData()
	          .set_int(DATA_KEY_CONSECUTIVE_DAYS, count)
	          .set_int(DATA_KEY_DAY_NUMBER, DailyRewardManager::get_day(count))
	          .set(DATA_KEY_REWARD_ID, ids)
	          .set(DATA_KEY_REWARD_TIER_TYPE, DailyRewardManager::get_tier_type(count)));
}

// Connects the listeners above to the game's events. Each line pairs a function, given as a
// template argument, with the event that calls it, so a new listener does nothing until it has a
// line here.
void MetricsManager::add_listeners()
{
	using hadrix::QVFacebookManager;
	// Removal has to come first. It lets this be called again without leaving a listener attached
	// twice, which would report the same event twice.
	remove_listeners();
	listen<&on_achievement_claimed_listener>(Achievement::on_achievement_claimed_event);
	listen<&on_achievement_tier_complete_listener>(Achievement::on_achievement_tier_complete_event);
	listen<&on_animal_acquired_listener>(Animal::on_animal_acquired_event);
	listen<&on_animal_feed_listener>(Animal::on_animal_feed_event);
	listen<&on_egg_box_opened_listener>(BoardManager::on_egg_box_opened_event);
	listen<&on_candy_definitions_changed_listener>(CandyManager::on_candy_definitions_changed_event);
	listen<&on_currency_added_listener>(Currency::on_currency_added_event);
	listen<&on_egg_hatched_listener>(Egg::on_egg_hatched_event);
	listen<&on_app_invite_completed_listener>(QVFacebookManager::on_app_invite_completed_event);
	listen<&on_app_request_completed_listener>(QVFacebookManager::on_app_request_completed_event);
	listen<&on_facebook_login_complete_listener>(QVFacebookManager::on_login_complete_event);
	listen<&on_facebook_logout_complete_listener>(QVFacebookManager::on_logout_complete_event);
	listen<&on_game_social_login_complete_listener>(GameSocialManager::on_game_social_login_complete_event);
	listen<&on_game_social_logout_complete_listener>(GameSocialManager::on_game_social_logout_complete_event);
	listen<&on_habitat_changed_listener>(HabitatManager::on_habitat_changed_event);
	listen<&on_habitat_objective_changed_listener>(HabitatManager::on_habitat_objective_changed_event);
	listen<&on_incent_complete_listener>(IncentivizeManager::on_incent_complete_event);
	listen<&on_internal_interstitial_show_listener>(InternalInterstitial::on_show_event);
	listen<&on_lucky_event_claimed_listener>(LuckyEventManager::on_lucky_event_claimed_event);
	listen<&on_main_notifications_changed_listener>(Main::on_main_notifications_changed_event);
	listen<&on_main_session_changed_listener>(Main::on_main_session_changed_event);
	listen<&on_game_notifications_processed_listener>(
	    NotificationManager::on_game_notifications_processed_event);
	listen<&on_push_notification_processed_listener>(
	    NotificationManager::on_push_notification_processed_event);
	listen<&on_player_level_changed_listener>(PlayerManager::on_player_level_changed_event);
	listen<&on_popup_show_listener>(PopupBase::on_popup_show_event);
	listen<&on_popup_game_social_achievements_listener>(
	    PopupGameSocial::on_popup_game_social_achievements_event);
	listen<&on_popup_game_social_leaderboards_listener>(
	    PopupGameSocial::on_popup_game_social_leaderboards_event);
	listen<&on_product_animal_purchased_listener>(ProductAnimal::on_product_animal_purchased_event);
	// The listener's name lacks the word purchased, but the event is the purchase event of the
	// evolve product.
	listen<&on_product_animal_evolve_listener>(ProductAnimalEvolve::on_product_animal_evolve_purchased_event);
	listen<&on_product_animal_gacha_purchased_listener>(
	    ProductAnimalGacha::on_product_animal_gacha_purchased_event);
	listen<&on_product_candy_purchased_listener>(ProductCandy::on_product_candy_purchased_event);
	listen<&on_product_coupon_claimed_listener>(ProductCoupon::on_product_coupon_claimed_event);
	listen<&on_product_currency_premium_purchased_listener>(
	    ProductCurrencyPremium::on_product_currency_premium_purchased_event);
	// This listener is one of the aliases of track_plain_purchase. It is registered by its own
	// name, so replacing the alias with a real function needs no change here.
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
	listen<&on_product_festival_reward_bundle_purchased_listener>(
	    ProductFestivalRewardBundle::on_product_festival_reward_bundle_purchased_event);
	listen<&on_product_fortune_wheel_purchased_listener>(
	    ProductFortuneWheel::on_product_fortune_wheel_purchased_event);
	listen<&on_product_lucky_event_purchased_listener>(
	    ProductLuckyEvent::on_product_lucky_event_purchased_event);
	// This event belongs to ProductManager, which reports a change of the pack on offer. The
	// purchase of a pack, on the next line, is raised by ProductPack.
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
	listen<&on_profit_boost_activated_listener>(ProfitBoostManager::on_profit_boost_activated_event);
	// Quest completion has no event of its own here: it is picked out of the progress events by
	// the listener.
	listen<&on_quest_progress_listener>(Quest::on_quest_progress_event);
	listen<&on_quest_activated_listener>(QuestManager::on_quest_activated_event);
	listen<&on_reward_bundle_claimed_listener>(RewardBundle::on_reward_bundle_claimed_event);
	listen<&on_screen_show_listener>(ScreenBase::on_screen_show_event);
	listen<&on_facebook_requests_accepted_listener>(ScreenFacebookInbox::on_facebook_requests_accepted_event);
	listen<&on_screen_shop_hyperlink_listener>(ScreenShop::on_screen_shop_hyperlink_event);
	listen<&on_toast_tweens_show_listener>(ToastBase::on_toast_tweens_show_event);
	listen<&on_tournament_enroll_listener>(TournamentManager::on_tournament_enroll_event);
	listen<&on_tutorial_click_listener>(TutorialBase::on_tutorial_click_event);
	listen<&on_tutorial_show_listener>(TutorialBase::on_tutorial_show_event);
	listen<&on_tutorial_dismiss_listener>(TutorialBase::on_tutorial_dismiss_event);
	// Both incentive clicks are raised by UIBase, and the listeners turn them into different
	// primary subtypes. The matching completions arrive through IncentivizeManager.
	listen<&on_offerwall_click_listener>(UIBase::on_offerwall_click_event);
	listen<&on_watch_video_click_listener>(UIBase::on_watch_video_click_event);
	listen<&on_ui_idle_listener>(UIManager::on_ui_idle_event);
	listen<&on_widget_hint_show_listener>(WidgetHint::on_widget_hint_show_event);
	listen<&on_widget_animal_radial_show_listener>(WidgetAnimalRadial::on_widget_animal_radial_show_event);
	listen<&on_widget_perk_info_show_listener>(WidgetPerkInfo::on_widget_perk_info_show_event);
	listen<&on_widget_product_iap_purchase_listener>(WidgetProductIAP::on_widget_product_iap_purchase_event);
}

} // namespace game
