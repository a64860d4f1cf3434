// Statistics: reading the counters.
#include "game/animals/animal.h"
#include "game/animals/animal_definition.h"
#include "game/animals/animal_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/app/main.h"
#include "game/economy/profit/profit_manager.h"
#include "game/economy/statistics/statistic_counters.h"
#include "game/economy/statistics/statistics.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/statistic_type.h"
#include "game/rules/rarity_rules.h"
#include "game/rules/source_rules.h"

#include <cmath>

namespace game {

// Adds up the values of all members except Invalid.
template<class E, class Get> static int32_t sum(Get get)
{
	// Invalid is left out because it marks the lack of a value. A caller that wants it included
	// has to add it, as get_num_animals_acquired() does.
	int32_t total = 0;
	for (const E member : EnumList::all<E>())
		if (!EnumHelper::is_invalid(member)) total += get(member);
	return total;
}
// Finds the enumeration from the counter's own type, so callers need not name it. The parameter
// hides the counters namespace inside this function. Summing also creates the entries of members
// that had not been used yet.
template<class E> static int32_t sum(Counters<int32_t, E>& counters)
{
	// get() yields a plain int32_t for the addition instead of a reference to the saved wrapper.
	return sum<E>([&](E member) { return counters(member).get(); });
}

// ---- Currencies

double Statistics::get_num_acquired(CurrencyType type) { return counters::acquired(type); }
// Gains that arrive while the balance is at its limit are missing here, although the lifetime
// total is adjusted for them.
double Statistics::get_num_acquired_current_player_level(CurrencyType type)
{
	return counters::acquired_level(type);
}
double Statistics::get_num_acquired_reward(CurrencyType type) { return counters::acquired_reward(type); }
double Statistics::get_num_spent(CurrencyType type) { return counters::spent(type); }
double Statistics::get_num_spent_current_player_level(CurrencyType type)
{
	return counters::spent_level(type);
}
// Checked on gains only, so it holds the highest balance seen after one.
double Statistics::get_max_amount(CurrencyType type) { return counters::max_amount(type); }
double Statistics::get_num_acquired_xp(CurrencySource source) { return counters::xp(source); }
double Statistics::get_num_acquired_xp_current_player_level(CurrencySource source)
{
	return counters::xp_level(source);
}
// Cuts the fraction off towards zero. The sum may be negative, and then -12.7 gives -12, where
// floor() would give -13.
double Statistics::NumCurrencyPremiumGacha() { return std::trunc(counters::premium_gacha); }
double Statistics::NumCurrencyPremiumRefund() { return std::trunc(counters::premium_refund); }
// Asking for the counter creates it if needed, so the key exists before the first gain.
const std::string& Statistics::get_save_key_currency_acquired(CurrencyType type)
{
	return counters::acquired(type).key();
}

// ---- Animals

int32_t Statistics::get_num_animals_acquired()
{
	// Animals acquired while the active lineage was Invalid still belong in the total, and sum()
	// skips that member. With 10 under Earth, 2 under Invalid and none elsewhere, sum() gives 10
	// and the result is 12.
	return counters::animals_acquired(LineageType::Invalid) + sum(counters::animals_acquired);
}
int32_t Statistics::get_num_animals_acquired(LineageType lineage)
{
	return counters::animals_acquired(lineage);
}
int32_t Statistics::get_num_animals_acquired(LineageType lineage, AnimalCategory category)
{
	return counters::animals_of_category(lineage, category);
}
int32_t Statistics::get_num_animals_acquired(LineageType lineage, AnimalType type)
{
	return counters::animals_of_type(lineage, type);
}
int32_t Statistics::get_num_animals_acquired(AnimalCategory category)
{
	// Adds the category over the listed lineages without the filter for Invalid that sum()
	// applies.
	int32_t total = 0;
	for (const LineageType lineage : EnumList::all<LineageType>())
		total += counters::animals_of_category(lineage, category);
	return total;
}
int32_t Statistics::get_num_animals_acquired(AnimalType type)
{
	int32_t total = 0;
	// As for the category, Invalid is not filtered out of this loop.
	for (const LineageType lineage : EnumList::all<LineageType>())
		total += counters::animals_of_type(lineage, type);
	return total;
}
// Uses the type the animal has now. After an evolution the answer is therefore that of the new
// type, over the lineages together.
int32_t Statistics::get_num_acquired(const Animal* animal)
{
	return animal ? get_num_animals_acquired(animal->AnimalType()) : 0;
}
int32_t Statistics::get_num_acquired(const AnimalDefinition* definition)
{
	return definition ? get_num_animals_acquired(definition->AnimalType()) : 0;
}

int32_t Statistics::get_num_animals_evolved() { return sum(counters::animals_evolved); }
int32_t Statistics::get_num_animals_evolved(AnimalEvolutionLine line)
{
	return counters::animals_evolved(line);
}
// Types in one evolution line share a counter, so asking for two of them gives the same number.
// Before the game is initialized the result is the total over the lines, so it should not be kept
// as the figure of one type.
int32_t Statistics::get_num_animals_evolved(AnimalType type)
{
	if (!Main::IsGameInitialized()) return get_num_animals_evolved(); // the lines are not known yet
	return counters::animals_evolved(AnimalManager::get_animal_evolution_line(type));
}

// ---- Eggs

int32_t Statistics::get_num_eggs_hatched() { return sum(counters::eggs_hatched); }
int32_t Statistics::get_num_eggs_hatched(EggType type) { return counters::eggs_hatched(type); }
// Walks through the egg types and lets those that are not basic contribute 0.
int32_t Statistics::get_num_eggs_hatched_basic()
{
	return sum<EggType>(
	    [](EggType type) { return EnumHelper::is_basic(type) ? counters::eggs_hatched(type).get() : 0; });
}
// Adds the egg types at one level. There is no separate counter for a level as a whole.
int32_t Statistics::get_num_eggs_hatched_per_player_level(int32_t level)
{
	return sum<EggType>([&](EggType type) { return get_num_eggs_hatched_per_player_level(level, type); });
}
int32_t Statistics::get_num_eggs_hatched_per_player_level(int32_t level, EggType type)
{
	return counters::eggs_hatched_on_level(level, type);
}
// Runs the level loop below once for each egg type. Levels 3 to 5 with four valid types read
// twelve counters.
int32_t Statistics::get_num_eggs_hatched_per_player_level(int32_t lowest, int32_t highest)
{
	return sum<EggType>(
	    [&](EggType type) { return get_num_eggs_hatched_per_player_level(lowest, highest, type); });
}
int32_t Statistics::get_num_eggs_hatched_per_player_level(int32_t lowest, int32_t highest, EggType type)
{
	int32_t total = 0;
	// Includes both ends: 3 to 5 reads levels 3, 4 and 5. If lowest is above highest, the loop
	// does not run and the total stays 0.
	for (int32_t level = lowest; level <= highest; ++level)
		total += get_num_eggs_hatched_per_player_level(level, type);
	return total;
}
int32_t Statistics::get_num_eggs_incubated() { return sum(counters::eggs_incubated); }
int32_t Statistics::get_num_eggs_incubated(EggType type) { return counters::eggs_incubated(type); }
// Gives 0 directly after a box of this type, and a value of 999 or more as long as there has been
// none.
int32_t Statistics::get_num_skipped(EggType type) { return counters::eggs_skipped(type); }

// ---- Offerwalls and videos

static int32_t get_incents(Counters<int32_t, IncentType>& counters, IncentType type)
{
	// Offerwall and Video act as names for a group here, so their own counters are not simply
	// returned. Other types are read directly. The parameter named counters hides the namespace,
	// which lets one function serve the four incent counters.
	if (type != IncentType::Offerwall && type != IncentType::Video) return counters(type);
	// Adds the members of the chosen kind. For Video, two video types with 3 and 4 completions
	// give 7, and an offerwall type with 5 contributes 0.
	return sum<IncentType>([&](IncentType other) {
		const bool is_of_kind =
		    type == IncentType::Video ? EnumHelper::is_video(other) : EnumHelper::is_offerwall(other);
		// get() gives both sides of the choice the type int32_t, which the lambda then returns.
		return is_of_kind ? counters(other).get() : 0;
	});
}

int32_t Statistics::get_num_incent_type(IncentType type) { return get_incents(counters::incents, type); }
int32_t Statistics::get_num_incent_type_current_player_level(IncentType type)
{
	return get_incents(counters::incents_level, type);
}
// Points follow the same grouping as completions, so Video gives the points of the video types
// together.
int32_t Statistics::get_num_incent_points(IncentType type)
{
	return get_incents(counters::incent_points, type);
}
int32_t Statistics::get_num_incent_points_current_player_level(IncentType type)
{
	return get_incents(counters::incent_points_level, type);
}

// ---- Others

int32_t Statistics::get_num_gacha_spins() { return sum(counters::gacha_spins); }
int32_t Statistics::get_num_gacha_spins(LineageType lineage) { return counters::gacha_spins(lineage); }
// Reads the counter for this exact pair. It is not derived from the total of the lineage.
int32_t Statistics::get_num_gacha_spins(LineageType lineage, TierType tier)
{
	return counters::gacha_spins_of_tier(lineage, tier);
}
// Leaves out what was filed under an invalid lineage, as do the other totals in this section that
// use sum().
int32_t Statistics::get_num_lucky_events_collected() { return sum(counters::lucky_events); }
int32_t Statistics::get_num_lucky_events_collected(LineageType lineage)
{
	return counters::lucky_events(lineage);
}
int32_t Statistics::get_num_profit_boost() { return sum(counters::profit_boosts); }
int32_t Statistics::get_num_profit_boost(LineageType lineage) { return counters::profit_boosts(lineage); }
int32_t Statistics::get_num_profit_boost_bonus() { return sum(counters::profit_boost_bonuses); }
int32_t Statistics::get_num_profit_boost_bonus(LineageType lineage)
{
	return counters::profit_boost_bonuses(lineage);
}
// Expects the level of the candy, not the level of the player at the time of purchase.
int32_t Statistics::get_num_purchase_candy(int32_t candy_level)
{
	return counters::candies_bought_of_level(candy_level);
}
int32_t Statistics::get_num_quest_complete(QuestCategory category)
{
	return counters::quests_of_category(category);
}
int32_t Statistics::get_num_quest_complete(QuestType type) { return counters::quests_of_type(type); }
int32_t Statistics::get_num_rewards(RewardSource source) { return counters::rewards_of_source(source); }
int32_t Statistics::get_num_rewards(TierType tier) { return counters::rewards_of_tier(tier); }
// Calculated by ProfitManager at the time of the call, so the value can go down as well as up,
// unlike a count of events.
double Statistics::get_current_profit_per_second(LineageType lineage)
{
	return ProfitManager::get_profit_per_second_no_timed_bonus(lineage);
}
int32_t Statistics::NumPurchaseCandy() { return counters::candies_bought; }
int32_t Statistics::NumQuestsComplete() { return counters::quests; }
int32_t Statistics::NumRandomCandyBox() { return counters::random_candy_boxes; }
int32_t Statistics::NumRandomEggBox() { return counters::random_egg_boxes; }
int32_t Statistics::NumRewards() { return counters::rewards; }
int32_t Statistics::NumSentRequestsRewardKey() { return counters::reward_key_requests; }
// Measures play time, not time on the clock. If the level began at 3600 seconds and the game has
// now been played for 4200, the result is 600. Before the first level change the start reads 0,
// and the whole play time is returned.
double Statistics::SecondsCurrentLevel() { return Main::SecondsInGame() - counters::seconds_level_start; }

// ---- By StatisticType

bool Statistics::is_statistic_supported_globaly(StatisticType type)
{
	// Types not named here fall to the default and are refused. A new global figure needs a case
	// here and one in get_statistic(), because neither function consults the other.
	switch (type) {
		using enum StatisticType;
	case CollectedLuckyEvents:
	case AcquiredAnimals:
	case AcquiredCurrencyPremium:
	case SpentCurrencyPremium:
	case CurrentCurrencyPremium:
	case MaxCurrencyPremium:
	case NumQuestsComplete:
	case NumRewards:
	case NumRewardsWood:
	case NumRewardsSilver:
	case NumRewardsGold:
	case NumRewardsPlatinum:
	case NumVideosCompleted:
	case SecondsInGame:
	case SecondsSinceInstall:
	case Session: return true;
	default: return false;
	}
}

bool Statistics::is_statistic_supported(LineageType lineage, StatisticType type)
{
	// Invalid stands for no lineage, so the question passes to the global list, which also has
	// figures such as quests and sessions that no lineage has.
	if (lineage == LineageType::Invalid) return is_statistic_supported_globaly(type);
	// Soft currency and profit appear in this list but not in the global one, as they have a
	// meaning only within a lineage.
	switch (type) {
		using enum StatisticType;
	case CollectedLuckyEvents:
	case AcquiredAnimals:
	case AcquiredCurrencyPremium:
	case AcquiredCurrencySoft:
	case SpentCurrencyPremium:
	case SpentCurrencySoft:
	case CurrentCurrencyPremium:
	case CurrentCurrencySoft:
	case CurrentProfitSoft:
	case MaxCurrencyPremium:
	case MaxCurrencySoft:
	case MaxProfitSoft: return true;
	default: return false;
	}
}

// Does not ask whether the type is supported. Counts are returned as double so that they share one
// result type with currency amounts and seconds.
double Statistics::get_statistic(StatisticType type)
{
	switch (type) {
	case StatisticType::CollectedLuckyEvents: return get_num_lucky_events_collected();
	case StatisticType::AcquiredAnimals: return get_num_animals_acquired();
	case StatisticType::AcquiredCurrencyPremium: return get_num_acquired(CurrencyType::Premium);
	case StatisticType::SpentCurrencyPremium: return get_num_spent(CurrencyType::Premium);
	// The present balance comes from the wallet, while the acquired, spent and maximum figures
	// beside it come from the counters.
	case StatisticType::CurrentCurrencyPremium: return CurrencyManager::get_amount(CurrencyType::Premium);
	case StatisticType::MaxCurrencyPremium: return get_max_amount(CurrencyType::Premium);
	case StatisticType::NumQuestsComplete: return NumQuestsComplete();
	case StatisticType::NumRewards: return NumRewards();
	case StatisticType::NumRewardsWood: return get_num_rewards(TierType::Wood);
	case StatisticType::NumRewardsStone: return get_num_rewards(TierType::Stone);
	case StatisticType::NumRewardsBronze: return get_num_rewards(TierType::Bronze);
	case StatisticType::NumRewardsSilver: return get_num_rewards(TierType::Silver);
	case StatisticType::NumRewardsGold: return get_num_rewards(TierType::Gold);
	case StatisticType::NumRewardsPlatinum: return get_num_rewards(TierType::Platinum);
	// Video is a group here, so the completions of the video types are added up.
	case StatisticType::NumVideosCompleted: return get_num_incent_type(IncentType::Video);
	case StatisticType::SecondsInGame: return Main::SecondsInGame();
	case StatisticType::SecondsSinceInstall: return Main::SecondsSinceInstall();
	case StatisticType::Session: return Main::Session();
	default: return 0;
	}
}

double Statistics::get_statistic(LineageType lineage, StatisticType type)
{
	// One row ties a function to the five statistic types it can answer, one for each kind of
	// currency. The loop below then needs no separate case for the twenty combinations.
	struct Figure {
		// get_num_acquired is overloaded for currencies, animals and definitions. This pointer
		// type selects the version that takes a CurrencyType.
		double (*get)(CurrencyType type);
		StatisticType premium, iap, tapjoy, video, soft;
	};
	using enum StatisticType;
	// The order of the types within a row must follow the fields of Figure. They share one type,
	// so the compiler would accept a swapped pair and the wrong currency would be read.
	static constexpr Figure FIGURES[] = {
	    {&get_num_acquired, AcquiredCurrencyPremium, AcquiredCurrencyPremiumIAP,
	     AcquiredCurrencyPremiumTapjoy, AcquiredCurrencyPremiumVideo, AcquiredCurrencySoft},
	    {&get_num_spent, SpentCurrencyPremium, SpentCurrencyPremiumIAP, SpentCurrencyPremiumTapjoy,
	     SpentCurrencyPremiumVideo, SpentCurrencySoft},
	    {&CurrencyManager::get_amount, CurrentCurrencyPremium, CurrentCurrencyPremiumIAP,
	     CurrentCurrencyPremiumTapjoy, CurrentCurrencyPremiumVideo, CurrentCurrencySoft},
	    {&get_max_amount, MaxCurrencyPremium, MaxCurrencyPremiumIAP, MaxCurrencyPremiumTapjoy,
	     MaxCurrencyPremiumVideo, MaxCurrencySoft},
	};
	// SpentCurrencyPremiumVideo matches nothing in the first row, then the video field of the
	// second, and so returns get_num_spent(CurrencyType::PremiumVideo).
	for (const Figure& figure : FIGURES) {
		if (type == figure.premium) return figure.get(CurrencyType::Premium);
		if (type == figure.iap) return figure.get(CurrencyType::PremiumIAP);
		if (type == figure.tapjoy) return figure.get(CurrencyType::PremiumTapjoy);
		if (type == figure.video) return figure.get(CurrencyType::PremiumVideo);
		// The one place in the table lookup that uses the lineage: it decides which soft currency
		// is read.
		if (type == figure.soft) return figure.get(LineageManager::get_currency_soft(lineage));
	}
	// These figures depend on a lineage instead of a currency, so they do not fit the function
	// type of the table and are handled one by one.
	if (type == CollectedLuckyEvents) return get_num_lucky_events_collected(lineage);
	if (type == AcquiredAnimals) return get_num_animals_acquired(lineage);
	if (type == CurrentProfitSoft) return get_current_profit_per_second(lineage);
	// The maximum is kept by ProfitManager, like the current profit, and also leaves out timed
	// bonuses.
	if (type == MaxProfitSoft) return ProfitManager::get_max_profit_per_second_no_timed_bonus(lineage);
	return 0;
}

} // namespace game
