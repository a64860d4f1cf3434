// Counts the player's actions, in total and for the current player level.
#pragma once

#include "game/base/listening.h"
#include "game/enums/currency_source.h"
#include "game/enums/currency_type.h"
#include "game/enums/incent_type.h"

#include <string>

namespace game {

// Keeps a history of play as saved counters and answers questions about it. Two paths write the
// counters: setup() registers listeners for game events, and the wallet reports currency changes
// directly once the balance has its new value. The getters read the same counters and, where a key
// is left out, usually add up the values over the members of an enumeration. A few figures, such
// as current profit and balances, come live from other managers. The functions are static and
// share their state through the counters namespace, so no instance has to be passed around.
class Animal;
class AnimalDefinition;
class Currency;
// The fixed underlying type makes these enumerations complete enough to pass by value, so this
// header need not include their definitions.
enum class AnimalCategory : int32_t;
enum class AnimalEvolutionLine : int32_t;
enum class AnimalType : int32_t;
enum class CandySource : int32_t;
enum class EggSource : int32_t;
enum class EggType : int32_t;
enum class LineageType : int32_t;
enum class QuestCategory : int32_t;
enum class QuestType : int32_t;
enum class RewardSource : int32_t;
enum class StatisticType : int32_t;
enum class TierType : int32_t;

// Updates its saved counters by listening to the other managers' events. An unused counter reads as 0.
class Statistics : public StaticListening<Statistics> {
public:
	static void setup();

	// ---- Called by the wallet after a balance has changed
	static void update_currency(const Currency& currency, double change, CurrencySource source);
	// Repairs the totals from the balance; update_currency() is the one that books a change.
	static void patch_currency(const Currency& currency);

	// ---- Currencies
	static double get_num_acquired(CurrencyType type);
	static double get_num_acquired_current_player_level(CurrencyType type);
	// Leaves out refunds of push notifications, which have their own total.
	static double get_num_acquired_reward(CurrencyType type);
	// Positive, although payments arrive as negative changes.
	static double get_num_spent(CurrencyType type);
	static double get_num_spent_current_player_level(CurrencyType type);
	static double get_max_amount(CurrencyType type); // the highest balance
	static double get_num_acquired_xp(CurrencySource source);
	static double get_num_acquired_xp_current_player_level(CurrencySource source);
	static double NumCurrencyPremiumGacha();
	static double NumCurrencyPremiumRefund();
	// Lets other code reach the saved value by its key, also before anything has been acquired.
	static const std::string& get_save_key_currency_acquired(CurrencyType type);

	// ---- Animals
	static int32_t get_num_animals_acquired();
	// The lineage is the one that was active at the acquisition, which need not be the animal's
	// own.
	static int32_t get_num_animals_acquired(LineageType lineage);
	static int32_t get_num_animals_acquired(LineageType lineage, AnimalCategory category);
	static int32_t get_num_animals_acquired(LineageType lineage, AnimalType type);
	// Without a lineage, the figures of the lineages are added up.
	static int32_t get_num_animals_acquired(AnimalCategory category);
	static int32_t get_num_animals_acquired(AnimalType type);
	static int32_t get_num_acquired(AnimalType type) { return get_num_animals_acquired(type); }
	// Looks up the animal's type, so it counts all animals of that type and not this one. Null
	// gives 0.
	static int32_t get_num_acquired(const Animal* animal);
	static int32_t get_num_acquired(const AnimalDefinition* definition);
	static bool is_acquired(AnimalCategory category) { return get_num_animals_acquired(category) > 0; }
	static bool is_acquired(AnimalType type) { return get_num_animals_acquired(type) > 0; }
	static int32_t get_num_animals_evolved();
	static int32_t get_num_animals_evolved(AnimalEvolutionLine line);
	static int32_t get_num_animals_evolved(AnimalType type); // counts the type's whole evolution line

	// ---- Eggs
	static int32_t get_num_eggs_hatched();
	static int32_t get_num_eggs_hatched(EggType type);
	static int32_t get_num_eggs_hatched_basic();
	static int32_t get_num_eggs_hatched_per_player_level(int32_t level);
	static int32_t get_num_eggs_hatched_per_player_level(int32_t level, EggType type);
	// Both bounds are included, and a lowest level above the highest gives 0.
	static int32_t get_num_eggs_hatched_per_player_level(int32_t lowest, int32_t highest);
	static int32_t get_num_eggs_hatched_per_player_level(int32_t lowest, int32_t highest, EggType type);
	static int32_t get_num_eggs_incubated();
	static int32_t get_num_eggs_incubated(EggType type);
	static int32_t get_num_skipped(EggType type); // egg boxes since the last of this type; 999 without one

	// ---- Offerwalls and videos. IncentType::Offerwall and IncentType::Video give the total of their kind.
	static int32_t get_num_incent_type(IncentType type);
	static int32_t get_num_incent_type_current_player_level(IncentType type);
	static int32_t get_num_incent_points(IncentType type);
	static int32_t get_num_incent_points_current_player_level(IncentType type);

	// ---- Others
	static int32_t get_num_gacha_spins();
	static int32_t get_num_gacha_spins(LineageType lineage);
	// Read from its own counter, which is kept beside the total of the lineage.
	static int32_t get_num_gacha_spins(LineageType lineage, TierType tier);
	static int32_t get_num_lucky_events_collected();
	static int32_t get_num_lucky_events_collected(LineageType lineage);
	static int32_t get_num_profit_boost();
	static int32_t get_num_profit_boost(LineageType lineage);
	static int32_t get_num_profit_boost_bonus();
	static int32_t get_num_profit_boost_bonus(LineageType lineage);
	static int32_t get_num_purchase_candy(int32_t candy_level);
	static int32_t get_num_quest_complete(QuestCategory category);
	static int32_t get_num_quest_complete(QuestType type);
	static int32_t get_num_rewards(RewardSource source);
	static int32_t get_num_rewards(TierType tier);
	// A live value from ProfitManager without timed bonuses, not a saved counter.
	static double get_current_profit_per_second(LineageType lineage);
	static int32_t NumPurchaseCandy();
	static int32_t NumQuestsComplete();
	static int32_t NumRandomCandyBox();
	static int32_t NumRandomEggBox();
	static int32_t NumRewards();
	static int32_t NumSentRequestsRewardKey();
	static double SecondsCurrentLevel();

	// ---- Lookup by StatisticType, for achievements and quests. Unsupported types return 0.
	static bool is_statistic_supported_globaly(StatisticType type);
	static bool is_statistic_supported(LineageType lineage, StatisticType type);
	static double get_statistic(StatisticType type);
	// Soft currency figures depend on the lineage, while premium figures are the same for each
	// lineage.
	static double get_statistic(LineageType lineage, StatisticType type);
};

} // namespace game
