// Which analytics event reports what happens in play: progress, animals, eggs, the board, live events.
#include "engine/values/format.h"
#include "game/analytics/metric_tracking.h"
#include "game/analytics/metrics_vocabulary.h"
#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"
#include "game/animals/eggs/egg.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/board/board_manager.h"
#include "game/board/candy.h"
#include "game/board/candy_change_data.h"
#include "game/board/candy_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/player/vip_manager.h"
#include "game/economy/profit/profit_boost_manager.h"
#include "game/economy/profit/profit_manager.h"
#include "game/economy/statistics/statistics.h"
#include "game/economy/wallet/currency.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/acceleration_type.h"
#include "game/enums/currency_source.h"
#include "game/enums/open_type.h"
#include "game/enums/statistic_type.h"
#include "game/events/festival/festival_manager.h"
#include "game/events/lucky/lucky_event_manager.h"
#include "game/events/tournament/tournament_manager.h"
#include "game/quests/achievements/achievement.h"
#include "game/quests/quest.h"
#include "game/quests/quest_manager.h"
#include "game/rewards/daily/daily_reward_manager.h"
#include "game/rewards/reward_bundle.h"
#include "game/rewards/reward_definition.h"
#include "game/rules/source_rules.h"
#include "game/shop/products/candies/product_candy.h"
#include "game/text/number_texts.h"

#include <algorithm>
#include <cmath>

namespace game {

using namespace MetricsVocabulary;
using namespace MetricTracking;
using Data = MetricData;

namespace {

// ---- Progression and economy

void on_player_level_changed_listener(int32_t /*previous*/, int32_t level)
{
	constexpr int32_t PARTNER_LEVELS[] = {45, 80, 100, 110};
	// Compares the new level alone, as the previous one is ignored. Reaching 45 calls
	// send_cpe_event() and then tracks the level-up event below; reaching 46 only tracks the
	// level-up event.
	if (std::ranges::count(PARTNER_LEVELS, level))
		MetricsManager::send_cpe_event(
		    engine::format(CPE_EVENT_PLAYER_LEVEL, StringHelper::to_metric(level)));
	// The attributes include the player level, so they are refreshed before the event that reports
	// the change.
	MetricsManager::set_user_attributes();
	// Taken for the lineage that is active at the moment of levelling up, not as the maximum over
	// the lineages.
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
	// Checked before the type, so these sources are silent for all currencies, Festival included.
	if (source == CurrencySource::Debug || source == CurrencySource::Profit ||
	    source == CurrencySource::UnitTest)
		return false;
	// Festival currency is decided completely here and does not reach the list below. From
	// MergeCombo it gives false, while a Premium gain from MergeCombo gives true, since the two
	// extra sources matter only for Festival.
	if (type == CurrencyType::Festival)
		return source != CurrencySource::MergeCombo && source != CurrencySource::ProductCandy;
	return type != CurrencyType::Invalid && type != CurrencyType::Free && type != CurrencyType::Soft &&
	       type != CurrencyType::XP;
}

void on_currency_added_listener(const Currency& currency, double delta, CurrencySource source)
{
	const CurrencyType type = currency.CurrencyType();
	if (!is_gain_reported(type, source)) return;
	Data data;
	data.set(DATA_KEY_SOURCE, source);
	if (type == CurrencyType::VIP)
		data.set(DATA_KEY_SECONDS_REMAINING, VIPManager::SecondsRemaining())
		    .set_int(DATA_KEY_VIP_LEVEL, VIPManager::Level());
	data.append_currency_data(type, CurrencyStatisticType::Current).append_ui_data();
	// The value is sent without its sign: a delta of -5 is reported as 5.
	track({DATA_KEY_EARNED, SUBTYPE_CURRENCY, EnumHelper::get_string(type)}, data, std::abs(delta));
}

// Shared by the claimed and completed events, which differ only in name. The tier is sent as the
// event's value and not as a data key.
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
	// Relies on the count being raised before this listener runs. The first boost then reads 1 and
	// is skipped, and the second reads 2 and is sent. With the count raised later, the first would
	// read 0 and be sent, and the second would be skipped.
	if (Statistics::get_num_profit_boost() == 1) return; // the player's first boost, already counted
	track({DATA_KEY_ACTIVATED, SUBTYPE_GAMEPLAY, SUBTYPE_PROFIT_BOOST}, Data().set(DATA_KEY_SOURCE, source));
}

void on_reward_bundle_claimed_listener(const Ptr<RewardBundle>& bundle)
{
	if (!bundle) return;
	Data data;
	// The rewards and the XP are each packed into JSON text, so that a whole structure fits under
	// one key.
	data.set(DATA_KEY_REWARDS_CLAIMED, Data::build_json(Data::build_reward_data(bundle)))
	    .set(DATA_KEY_XP, Data::build_json(Data::build_xp_data()));
	if (bundle->RewardSource() == RewardSource::DailyReward)
		data.set_int(DATA_KEY_DAY_NUMBER, DailyRewardManager::ActiveDay());
	if (bundle->RewardSource() == RewardSource::Festival) {
		// Passed to the call below to be filled in. It starts at -1, which stands for no result:
		// if it is still -1 afterwards, both festival keys are left out. The direct comparison
		// works because a float holds -1 exactly.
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
	// Filters out progress on unfinished quests, so the Completed event is not sent for a partial
	// step.
	if (!quest || !quest->IsComplete()) return;
	track({DATA_KEY_COMPLETED, SUBTYPE_GAMEPLAY, SUBTYPE_QUEST},
	      Data().set(DATA_KEY_XP, Data::build_json(Data::build_xp_data())).append_quest_data(quest));
}

// ---- Animals, eggs, habitats and the board

void on_animal_acquired_listener(const Ptr<Animal>& animal)
{
	if (!animal) return;
	// The event's value is the total number of animals, not 1 for the one just acquired.
	track({DATA_KEY_ACQUIRED, SUBTYPE_GAMEPLAY, SUBTYPE_ANIMAL}, Data().append_animal_data(animal),
	      AnimalManager::NumAnimals());
}

void on_animal_feed_listener(const Ptr<Animal>& animal, const Ptr<Candy>& candy)
{
	if (!animal || !candy) return;
	Data data;
	data.append_candy_data(candy->Level());
	// Uses the key table that setup_currency_keys() fills, so the keys of these two types depend
	// on setup() having run.
	for (const CurrencyType type : {CurrencyType::EggPoint, CurrencyType::HabitatPoint})
		data.set_currency(MetricsManager::DATA_KEY_CURRENCY_CURRENT, type, CurrencyManager::get_amount(type));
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
	// The animal goes under a single key as JSON, while the egg data is appended to the event
	// directly at the end.
	data.set(DATA_KEY_ACCELERATION_TYPE, egg->AccelerationType())
	    .set(DATA_KEY_ANIMAL, Data::build_json(Data::build_animal_data(animal)));
	// treats is 0 unless the animal is a duplicate, so a new animal gets no currency keys, and
	// neither does a duplicate worth nothing. A duplicate worth 5 adds the amount 5 and the type
	// Treat.
	if (const double treats = is_duplicate ? AnimalManager::get_currency_treat_amount(animal) : 0; treats > 0)
		data.set(DATA_KEY_CURRENCY, treats).set(DATA_KEY_CURRENCY_TYPE, CurrencyType::Treat);
	track({DATA_KEY_HATCHED, SUBTYPE_GAMEPLAY, SUBTYPE_EGG}, data.append_egg_data(egg));
}

void on_egg_box_opened_listener(BoardSocket&, const Ptr<EggBox>& box, const Ptr<Egg>& egg, OpenType open_type)
{
	// The socket is not reported, and a box opened without an egg sends nothing.
	if (!box || !egg) return;
	track({DATA_KEY_OPENED, SUBTYPE_GAMEPLAY, SUBTYPE_EGG},
	      Data().set(DATA_KEY_OPEN_TYPE, open_type).append_egg_data(egg));
}

// Builds the Changed, Completed and Acquired habitat events, which carry the same two keys, read
// at the time of the call.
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
	track_habitat(objective ? DATA_KEY_COMPLETED : DATA_KEY_ACQUIRED);
}

void on_candy_definitions_changed_listener(const CandyChangeData& change)
{
	// The two levels come from the change itself, while the candy data describes the quick buy
	// level that the manager holds now.
	track({DATA_KEY_LEVEL_CHANGED, SUBTYPE_GAMEPLAY, SUBTYPE_CANDY},
	      Data()
	          .set_int(DATA_KEY_LEVEL_NEW, change.QuickBuyNew)
	          .set_int(DATA_KEY_LEVEL_PREVIOUS, change.QuickBuyPrevious)
	          .set_padded(DATA_KEY_NUM_CANDY_PURCHASE, Statistics::NumPurchaseCandy())
	          .append_candy_data(CandyManager::QuickBuy()));
}

// ---- Live events

void on_tournament_enroll_listener()
{
	track({DATA_KEY_ENROLLED, SUBTYPE_GAMEPLAY, SUBTYPE_TOURNAMENT},
	      Data()
	          .append_league_data()
	          .set_int(DATA_KEY_NUM_TOURNAMENT_REWARDS, Statistics::get_num_rewards(RewardSource::Tournament))
	          .append_tournament_data());
}

void on_lucky_event_claimed_listener(const Ptr<LuckyEvent>& lucky_event)
{
	if (!lucky_event) return;
	// Filed under SUBTYPE_UI, unlike the tournament event above, which is filed under gameplay.
	track({DATA_KEY_CLAIMED, SUBTYPE_UI, SUBTYPE_LUCKY_EVENT}, Data().append_lucky_event_data(lucky_event));
}

} // namespace

void MetricsManager::on_daily_rewards_collected_listener(const RewardDefinitions& definitions)
{
	if (definitions.empty()) return;
	// Joins the ids with a bar and skips null entries: A, null, B gives "A|B". The parentheses
	// below matter, because + binds tighter than the conditional operator, and without them an
	// empty ids would stay empty for good.
	std::string ids;
	for (const Ptr<RewardDefinition>& definition : definitions)
		if (definition) ids += (ids.empty() ? "" : "|") + definition->UniqueID();
	// The day and the tier are worked out from this one reading, so the three values in the event
	// belong together.
	const int32_t count = Statistics::get_num_rewards(RewardSource::DailyReward);
	track({DATA_KEY_CLAIMED, SUBTYPE_GAMEPLAY, SUBTYPE_DAILY_REWARD},
	      MetricData()
	          .set_int(DATA_KEY_CONSECUTIVE_DAYS, count)
	          .set_int(DATA_KEY_DAY_NUMBER, DailyRewardManager::get_day(count))
	          .set(DATA_KEY_REWARD_ID, ids)
	          .set(DATA_KEY_REWARD_TIER_TYPE, DailyRewardManager::get_tier_type(count)));
}

// Connects the handlers above to their events. add_listeners() calls this after
// remove_listeners(), so old subscriptions have been dropped by then. A new handler reports
// nothing until it has a line here, and its parameters have to suit what the event passes.
void MetricsManager::add_gameplay_listeners()
{
	listen<&on_achievement_claimed_listener>(Achievement::on_achievement_claimed_event);
	listen<&on_achievement_tier_complete_listener>(Achievement::on_achievement_tier_complete_event);
	listen<&on_animal_acquired_listener>(Animal::on_animal_acquired_event);
	listen<&on_animal_feed_listener>(Animal::on_animal_feed_event);
	listen<&on_egg_box_opened_listener>(BoardManager::on_egg_box_opened_event);
	listen<&on_candy_definitions_changed_listener>(CandyManager::on_candy_definitions_changed_event);
	listen<&on_currency_added_listener>(Currency::on_currency_added_event);
	listen<&on_egg_hatched_listener>(Egg::on_egg_hatched_event);
	listen<&on_habitat_changed_listener>(HabitatManager::on_habitat_changed_event);
	listen<&on_habitat_objective_changed_listener>(HabitatManager::on_habitat_objective_changed_event);
	listen<&on_lucky_event_claimed_listener>(LuckyEventManager::on_lucky_event_claimed_event);
	listen<&on_player_level_changed_listener>(PlayerManager::on_player_level_changed_event);
	listen<&on_profit_boost_activated_listener>(ProfitBoostManager::on_profit_boost_activated_event);
	listen<&on_quest_progress_listener>(Quest::on_quest_progress_event);
	listen<&on_quest_activated_listener>(QuestManager::on_quest_activated_event);
	listen<&on_reward_bundle_claimed_listener>(RewardBundle::on_reward_bundle_claimed_event);
	listen<&on_tournament_enroll_listener>(TournamentManager::on_tournament_enroll_event);
}

} // namespace game
