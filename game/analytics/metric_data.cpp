/*
 * Turns game objects and manager state into the keys and values of analytics events. The append
 * methods write a group of keys into the map and return the same object, so that calls can be
 * chained. The build methods return separate maps or lists, which can be nested in an event as
 * JSON text. What comes from a manager is its state at the moment of the call, so an event has to
 * be filled before that state moves on.
 */
#include "game/analytics/metric_data.h"

#include "framework/runtime/device/device_utilities.h"
#include "framework/services/metrics/metrics.h"
#include "framework/social/facebook/qv_facebook_manager.h"
#include "game/analytics/metrics_manager.h"
#include "game/analytics/metrics_vocabulary.h"
#include "game/animals/animal.h"
#include "game/animals/animal_definition.h"
#include "game/animals/eggs/egg.h"
#include "game/animals/eggs/egg_definition.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/board/candy.h"
#include "game/board/candy_box.h"
#include "game/economy/player/perk_definition.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/profit/profit_manager.h"
#include "game/economy/statistics/statistics.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/events/festival/festival_manager.h"
#include "game/events/lucky/lucky_event.h"
#include "game/events/lucky/product_lucky_event.h"
#include "game/events/tournament/tournament_leauge.h"
#include "game/events/tournament/tournament_manager.h"
#include "game/fx/sound/sound_manager.h"
#include "game/quests/quest.h"
#include "game/rewards/reward_bundle.h"
#include "game/rewards/wheel/fortune_wheel_manager.h"
#include "game/rules/animal_rules.h"
#include "game/shop/currency_premium_sale.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/real_money/product_pack.h"
#include "game/text/number_texts.h"
#include "game/util/enum_list.h"

namespace game {

using namespace MetricsVocabulary;
using StringHelper::to_metric;

// ---- Single values

MetricData& MetricData::set(std::string key, std::string text)
{
	m_map.set(std::move(key), std::move(text));
	return *this;
}

MetricData& MetricData::set_int(std::string key, int32_t value)
{
	// The number enters the map as it is, whereas set_padded() turns it into text first.
	m_map.set(std::move(key), value);
	return *this;
}

// The bool serves as the index: false picks entry 0 and true entry 1.
MetricData& MetricData::set(std::string key, bool value) { return set(std::move(key), BOOL_NAME[value]); }
MetricData& MetricData::set(std::string key, double value) { return set(std::move(key), to_metric(value)); }
MetricData& MetricData::set(std::string key, float value) { return set(std::move(key), to_metric(value)); }

MetricData& MetricData::set_padded(std::string key, int32_t value)
{
	return set(std::move(key), to_metric(value));
}

// ---- Animals and eggs

MetricData& MetricData::append_animal_data(const Ptr<Animal>& animal)
{
	if (!animal) return *this;
	// Habitat and source belong to a single animal, so the overloads for a definition or a type
	// leave them out.
	return set(DATA_KEY_ANIMAL_CATEGORY, animal->AnimalCategory())
	    .set(DATA_KEY_ANIMAL_TYPE, animal->AnimalType())
	    .set(DATA_KEY_HABITAT_TYPE, animal->HabitatType())
	    .set(DATA_KEY_SOURCE, animal->AnimalSource());
}

MetricData& MetricData::append_animal_data(const Ptr<AnimalDefinition>& definition)
{
	if (!definition) return *this;
	return set(DATA_KEY_ANIMAL_CATEGORY, definition->AnimalCategory())
	    .set(DATA_KEY_ANIMAL_TYPE, definition->AnimalType());
}

MetricData& MetricData::append_animal_data(AnimalType type)
{
	// Invalid stands for no animal here, as null does in the other overloads.
	if (type == AnimalType::Invalid) return *this;
	return set(DATA_KEY_ANIMAL_CATEGORY, EnumHelper::get_animal_category(type))
	    .set(DATA_KEY_ANIMAL_TYPE, type);
}

MetricData& MetricData::append_egg_data(const Ptr<Egg>& egg)
{
	if (!egg) return *this;
	// Only an actual egg adds the animal category; the overloads for a definition or a type write
	// just the egg type.
	return set(DATA_KEY_ANIMAL_CATEGORY, egg->AnimalCategory()).set(DATA_KEY_EGG_TYPE, egg->EggType());
}

MetricData& MetricData::append_egg_data(const Ptr<EggDefinition>& definition)
{
	return definition ? set(DATA_KEY_EGG_TYPE, definition->EggType()) : *this;
}

MetricData& MetricData::append_egg_data(EggType type)
{
	return type != EggType::Invalid ? set(DATA_KEY_EGG_TYPE, type) : *this;
}

// ---- Candies

MetricData& MetricData::append_candy_data(const Ptr<Candy>& candy)
{
	return candy ? append_candy_data(candy->Level(), candy->CandyType()) : *this;
}

MetricData& MetricData::append_candy_data(const Ptr<CandyDefinition>& definition)
{
	// A definition gives its level but no candy type, so this goes to the overload that takes the
	// level alone.
	return definition ? append_candy_data(definition->Level()) : *this;
}

MetricData& MetricData::append_candy_data(int32_t level, CandyType type)
{
	// The type is written first and so comes before the level in the map. For level 7 and the
	// Default type only the level is added.
	return append_candy_type(type).append_candy_data(level);
}

MetricData& MetricData::append_candy_data(int32_t level) { return set_int(DATA_KEY_CANDY_LEVEL, level); }

MetricData& MetricData::append_candy_type(CandyType type)
{
	return type != CandyType::Default ? set(DATA_KEY_CANDY_TYPE, type) : *this;
}

MetricData& MetricData::append_candy_box_type(CandyBoxType type)
{
	return type != CandyBoxType::Default ? set(DATA_KEY_CANDY_BOX_TYPE, type) : *this;
}

MetricData& MetricData::append_candy_box_data(const Ptr<CandyBox>& box)
{
	// A box without a definition still reports its source, because the inner call then adds
	// nothing and returns this object.
	return box ? append_candy_data(box->Definition()).set(DATA_KEY_CANDY_SOURCE, box->CandySource()) : *this;
}

void MetricData::append_candy_queue_entry(engine::ValueList& list, CandyType type, int32_t level,
                                          int32_t count)
{
	if (count < 1) return;
	// The type is set directly and not through append_candy_type(), so an entry names its type
	// even when it is Default.
	list.push_back(MetricData()
	                   .append_candy_data(level)
	                   .set_int(DATA_KEY_COUNT, count)
	                   .set(DATA_KEY_CANDY_TYPE, type)
	                   .Map());
}

// ---- Perks, quests, rewards and offers

MetricData& MetricData::append_perk_data(const Ptr<PerkDefinition>& definition)
{
	return definition ? set(DATA_KEY_PERK_TYPE, definition->PerkType()) : *this;
}

MetricData& MetricData::append_quest_data(const Ptr<Quest>& quest)
{
	if (!quest) return *this;
	return set(DATA_KEY_CATEGORY, quest->QuestCategory())
	    .set(DATA_KEY_DIFFICULTY, quest->Difficulty())
	    .set(DATA_KEY_QUEST_TYPE, quest->QuestType())
	    .set(DATA_KEY_REWARD_TIER_TYPE, quest->RewardTierType())
	    .set(DATA_KEY_UNIQUE_ID, quest->UniqueID());
}

MetricData& MetricData::append_reward_data(const Ptr<RewardBase>& reward)
{
	if (!reward) return *this;
	set(DATA_KEY_REWARD_TIER_TYPE, reward->TierType()).set(DATA_KEY_REWARD_ID, reward->UniqueID());
	// The section is asked of the wheel and not of the reward, so this has to run while the wheel
	// still refers to this reward.
	if (reward->RewardSource() == RewardSource::FortuneWheel)
		set_int(DATA_KEY_SECTION, FortuneWheelManager::IndexOfReward());
	// The percentile is written even if there is no active league; append_league_data() then just
	// adds no key.
	if (reward->RewardSource() == RewardSource::Tournament)
		append_league_data().set(DATA_KEY_PERCENTILE, TournamentManager::Percentile());
	return *this;
}

MetricData& MetricData::append_lucky_event_data(const Ptr<LuckyEvent>& lucky_event)
{
	if (!lucky_event) return *this;
	set(DATA_KEY_BOOST_SOURCE, lucky_event->BoostSourcePending());
	set(DATA_KEY_IS_DELUXE, lucky_event->TierType()); // Reports expect the tier's name under this key.
	set(DATA_KEY_LUCKY_EVENT_TYPE, lucky_event->LuckyEventType());
	// The price is optional: it needs a product for this event and a valid price. The three keys
	// above are written in any case.
	const ProductLuckyEvent* const product = ProductManager::get<ProductLuckyEvent>(lucky_event);
	return product && product->Price().IsValid() ? set(DATA_KEY_PRICE, product->PriceAmount()) : *this;
}

MetricData& MetricData::append_product_pack_data(const ProductPack* pack)
{
	if (!pack) return *this;
	return set(DATA_KEY_PRICE_TIER, pack->PriceTier())
	    .set(DATA_KEY_RELATIVE_VALUE, pack->RelativeValue())
	    .set(DATA_KEY_PRODUCT_TYPE, pack->ProductTypeIAP())
	    .set(DATA_KEY_AB_DATA, pack->ABVariableData());
}

// ---- The state of the game

MetricData& MetricData::append_festival_data()
{
	// Tests whether festivals are unlocked, not whether one is running, so both keys are also
	// written between festivals.
	if (!FestivalManager::IsUnlocked()) return *this;
	return set(DATA_KEY_FESTIVAL_TYPE, FestivalManager::ActiveFestivalType())
	    .set(DATA_KEY_FEATURE_STATE, FestivalManager::FeatureState());
}

MetricData& MetricData::append_tournament_data()
{
	if (!TournamentManager::IsAvailable()) return *this;
	set(DATA_KEY_FEATURE_STATE, TournamentManager::FeatureState());
	set(DATA_KEY_IS_TOURNAMENT_ENROLLED, TournamentManager::IsEnrolled());
	// The enrollment itself is already written, so a player outside the tournament is reported as
	// "False", without the two keys below.
	if (!TournamentManager::IsEnrolled()) return *this;
	// A guest is an enrolled player who is not logged in to Facebook.
	return set(DATA_KEY_IS_TOURNAMENT_GUEST, !hadrix::QVFacebookManager::IsLoggedIn())
	    .set_int(DATA_KEY_NUM_TOURNAMENT_REWARDS, Statistics::get_num_rewards(RewardSource::Tournament));
}

MetricData& MetricData::append_league_data()
{
	const Ptr<TournamentLeauge>& league = TournamentManager::ActiveLeague();
	return league ? set(DATA_KEY_LEAGUE, league->UniqueID()) : *this;
}

MetricData& MetricData::append_sale_data()
{
	// Outside a sale the key is absent rather than "False". append_screen_dismiss_data() writes
	// the same key in both cases.
	return CurrencyPremiumSale::IsAvailable() ? set(DATA_KEY_IS_SALE, true) : *this;
}

MetricData& MetricData::append_sound_data()
{
	return set(DATA_KEY_VOLUME_DEVICE, hadrix::DeviceUtilities::get_media_volume_percentage())
	    .set(DATA_KEY_VOLUME_SFX, SoundManager::VolumeSFX())
	    .set(DATA_KEY_VOLUME_MUSIC, SoundManager::VolumeMusic());
}

// ---- Currencies

MetricData& MetricData::set_currency(const MetricsManager::CurrencyKeys& keys, CurrencyType type,
                                     double amount)
{
	// The table is const, so it is searched with find(); operator[] would have to insert a missing
	// currency. An entry of NO_KEY counts as missing too, and either way the map stays as it was.
	const auto key = keys.find(type);
	return key != keys.end() && key->second != MetricsManager::NO_KEY ? set(key->second, amount) : *this;
}

MetricData& MetricData::append_currency_data(CurrencyType type, CurrencyStatisticType statistics)
{
	// The negated comparison also rejects a NaN amount, which a test for <= 0 would let through.
	// Festival currency is left out while no festival is active, even if the player still owns
	// some.
	if (!CurrencyManager::is_valid(type) ||
	    (type == CurrencyType::Festival && !FestivalManager::IsActive()) ||
	    !(Statistics::get_num_acquired(type) > 0))
		return *this;
	// Tests one flag and fetches the amount only if it is set. With Current and Spent combined,
	// two of the five calls below write something. The casts are needed because a scoped enum has
	// no built-in & operator.
	const auto add = [&](CurrencyStatisticType flag, const MetricsManager::CurrencyKeys& keys,
	                     double (*get_amount)(CurrencyType)) {
		if (int32_t(statistics) & int32_t(flag)) set_currency(keys, type, get_amount(type));
	};
	using enum CurrencyStatisticType;
	// The order of these calls is the order of the keys in the map.
	add(Acquired, MetricsManager::DATA_KEY_CURRENCY_ACQUIRED, &Statistics::get_num_acquired);
	add(AcquiredLevel, MetricsManager::DATA_KEY_CURRENCY_ACQUIRED_LEVEL,
	    &Statistics::get_num_acquired_current_player_level);
	add(Current, MetricsManager::DATA_KEY_CURRENCY_CURRENT, &CurrencyManager::get_amount_for_metrics);
	add(Spent, MetricsManager::DATA_KEY_CURRENCY_SPENT, &Statistics::get_num_spent);
	add(SpentLevel, MetricsManager::DATA_KEY_CURRENCY_SPENT_LEVEL,
	    &Statistics::get_num_spent_current_player_level);
	// Soft currency gets its profit rate whichever flags were passed, but only after the checks at
	// the top have let it through.
	return type == CurrencyType::Soft ? append_profit_per_second(type) : *this;
}

MetricData& MetricData::append_profit_per_second(CurrencyType type)
{
	// The currency decides twice: it selects the lineage whose profit is read, and the key under
	// which the rate is stored. Without a key in that table nothing is written.
	const LineageType lineage = LineageManager::get_lineage_type(type);
	return set_currency(MetricsManager::DATA_KEY_CURRENCY_SOFT_PPS, type,
	                    ProfitManager::get_profit_per_second_no_timed_bonus(lineage));
}

// ---- Nested data

std::string MetricData::build_json(const engine::Value& map_or_list)
{
	return hadrix::Metrics::object_to_formatted_json_string(map_or_list, /*indent=*/"");
}

engine::ValueMap MetricData::build_animal_data(const Ptr<Animal>& animal)
{
	// A null animal gives an empty map.
	return MetricData().append_animal_data(animal).Map();
}

engine::ValueMap MetricData::build_currency_data()
{
	// One object collects all currencies, so each needs its own key in the tables; with a shared
	// key the later currency would replace the earlier one.
	MetricData data;
	for (const CurrencyType type : EnumList::all<CurrencyType>())
		data.append_currency_data(type, CurrencyStatisticType::All);
	return data.Map();
}

engine::ValueMap MetricData::build_xp_data()
{
	return MetricData()
	    .set(DATA_KEY_XP_CURRENT, CurrencyManager::get_amount(CurrencyType::XP))
	    .set(DATA_KEY_XP_NEEDED, PlayerManager::get_xp_needed())
	    .Map();
}

engine::ValueList MetricData::build_habitats_data()
{
	engine::ValueList list;
	for (const HabitatType type : LineageManager::ActiveHabitatTypes()) {
		const bool is_acquired = HabitatManager::is_acquired(type);
		// Built as a plain map, so the flag does not pass through MetricData::set(), which would
		// turn it into text.
		engine::ValueMap habitat = {{DATA_KEY_HABITAT_TYPE, EnumHelper::get_string(type)},
		                            {DATA_KEY_IS_ACQUIRED, is_acquired}};
		// A habitat that is not acquired has no socket count at all, rather than a count of 0.
		if (is_acquired)
			habitat.set(DATA_KEY_NUM_SOCKETS_ACQUIRED, HabitatManager::get_num_sockets_acquired(type));
		list.push_back(std::move(habitat));
	}
	return list;
}

engine::Value MetricData::build_reward_data(const Rewards& rewards)
{
	// The default Value is what callers get for Nothing, as opposed to an empty list.
	if (rewards.empty()) return {};
	engine::ValueList list;
	// Null entries are skipped, so the list can be shorter than `rewards` and its positions need
	// not match.
	for (const Ptr<RewardBase>& reward : rewards)
		if (reward) list.push_back(MetricData().append_reward_data(reward).Map());
	return list;
}

engine::Value MetricData::build_reward_data(const Ptr<RewardBundle>& bundle)
{
	// A null bundle is treated like one without rewards.
	return bundle ? build_reward_data(bundle->Rewards()) : engine::Value();
}

} // namespace game
