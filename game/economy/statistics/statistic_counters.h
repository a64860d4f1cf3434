// The saved counters behind Statistics. Private to that class.
#pragma once

#include "game/enums/animal_category.h"
#include "game/enums/animal_evolution_line.h"
#include "game/enums/animal_type.h"
#include "game/enums/currency_source.h"
#include "game/enums/egg_type.h"
#include "game/enums/incent_type.h"
#include "game/enums/lineage_type.h"
#include "game/enums/percentile.h"
#include "game/enums/quest_category.h"
#include "game/enums/quest_type.h"
#include "game/enums/reward_source.h"
#include "game/enums/tier_type.h"
#include "game/save/saved.h"
#include "game/text/number_texts.h"
#include "game/util/enum_helper.h"
#include "game/util/enum_list.h"

#include <map>
#include <tuple>

namespace game {

// A counter for each member of an enumeration, or for each pair of members. Counters<int32_t, LineageType,
// TierType> spins{"NumGachaSpins"} keeps spins(Earth, Gold) under "Statistics::NumGachaSpinsEarthGold".
// Numbers have at least three digits.
template<class T, class... Keys> class Counters {
public:
	// The name is kept as a pointer, so its text must outlive the counter, as the string literals
	// below do. The second argument is handed to each Saved as its default.
	explicit Counters(const char* name, T otherwise = {}) : m_name(name), m_default_value(otherwise) {}

	// Returns the saved value for these keys and creates it on first use, so a plain read adds an
	// entry too. Looking it up first means that the key string is built once per entry and not on
	// each call. The fold over the key texts needs at least one key to compile.
	Saved<T>& operator()(Keys... keys)
	{
		const std::tuple<Keys...> place(keys...);
		const auto at = m_counters.find(place);
		if (at != m_counters.end()) return at->second;
		return m_counters.try_emplace(place, prefix() + (text(keys) + ...), m_default_value).first->second;
	}
	// Passes the prefix without key texts, so one call covers the whole family of keys. Counters
	// with the same name, such as eggs_hatched and eggs_hatched_on_level, share that prefix, and a
	// reset of one would reach the keys of the other.
	void reset() { SaveSystem::delete_matching_keys(prefix()); }

private:
	std::string prefix() const { return std::string("Statistics::") + m_name; }
	static std::string text(int32_t number) { return StringHelper::to_metric(number); }
	// Scoped enumerations do not convert to int32_t, so they come here, while a player level or
	// candy level takes the overload above.
	template<engine::NamedEnum E> static std::string text(E member) { return EnumHelper::get_string(member); }

	const char* m_name;
	T m_default_value;
	// A std::map keeps its references valid when entries are added, and nothing here erases one.
	// That is why operator() can hand out a reference.
	std::map<std::tuple<Keys...>, Saved<T>> m_counters;
};

// These names are save keys: do not correct the misspelled ones or split a shared counter (animals hatched
// are counted per lineage, animals evolved per evolution line).
namespace counters {

// Not a pure sum of gains: match_acquired() may overwrite it with a value worked out from the
// balance.
inline Counters<double, CurrencyType> acquired{"Acquired"};
inline Counters<double, CurrencyType> acquired_reward{"AcquiredReward"};
inline Counters<double, CurrencyType> max_amount{"MaxAmount"};
// Holds positive amounts, although the changes that feed it are negative.
inline Counters<double, CurrencyType> spent{"Spent"};
inline Counters<double, CurrencySource> xp{"XPSource"};
// A signed sum, so gains raise it and payments lower it.
inline Saved<double> premium_gacha{"Statistics::NumPremiumGachEarth"};
inline Saved<double> premium_refund{"Statistics::NumPremiumRefund"};

// Filed under the lineage that is active at the event, whereas animals_hatched uses the animal's
// own lineage. The two can differ for one animal.
inline Counters<int32_t, LineageType> animals_acquired{"NumAnimalsAcquired"};
inline Counters<int32_t, LineageType> animals_hatched{"NumAnimalsHatched"};
inline Counters<int32_t, LineageType, AnimalCategory> animals_of_category{"NumAnimalsAcquiredByCategory"};
inline Counters<int32_t, LineageType, AnimalType> animals_of_type{"NumAnimalsAcquiredByType"};
inline Counters<int32_t, AnimalEvolutionLine> animals_evolved{"Evolved"};

// The high default makes a type that has had no box look long overdue. After three boxes of other
// types it reads 1002, while a type that had its box just before those three reads 3.
inline Counters<int32_t, EggType> eggs_skipped{"NumEggTypeSkipped", 999};
inline Counters<int32_t, EggType> eggs_hatched{"NumEggsHatched"};
inline Counters<int32_t, EggType> eggs_incubated{"NumEggsIncubated"};
// The level stands between the name and the egg type: level 7 gives
// "Statistics::NumEggsHatched007" and then the type. This keeps the keys apart from those of
// eggs_hatched, where the type follows directly.
inline Counters<int32_t, int32_t, EggType> eggs_hatched_on_level{"NumEggsHatched"};
inline Saved<int32_t> random_candy_boxes{"Statistics::NumRandomCandyBox"};
inline Saved<int32_t> random_egg_boxes{"Statistics::NumRandomEggBox"};

inline Counters<int32_t, IncentType> incents{"NumIncentType"};
inline Counters<int32_t, IncentType> incent_points{"NumIncentTypePoints"};

inline Counters<int32_t, LineageType> gacha_spins{"NumGachaSpins"};
inline Counters<int32_t, LineageType> lucky_events{"NumLuckyEventsCollected"};
inline Counters<int32_t, LineageType> profit_boosts{"NumProfitBoost"};
inline Counters<int32_t, LineageType> profit_boost_bonuses{"NumProfitBoostBonus"};
inline Counters<int32_t, LineageType, TierType> gacha_spins_of_tier{"NumGachaSpins"};

inline Counters<int32_t, QuestCategory> quests_of_category{"NumQuestsCompleteCategory"};
inline Counters<int32_t, QuestType> quests_of_type{"NumQuestsCompleteType"};
inline Saved<int32_t> quests{"Statistics::NumQuestsComplete"};
inline Saved<int32_t> quests_level{
    "Statistics::NumQuestsCompleteCurrentLevel"}; // never reset, despite its key

inline Counters<int32_t, RewardSource> rewards_of_source{"NumRewardsSource"};
inline Counters<int32_t, TierType> rewards_of_tier{"NumRewardsTierType"};
inline Counters<int32_t, Percentile> percentiles{"Percentile"};
inline Saved<int32_t> rewards{"Statistics::NumRewards"};

inline Saved<int32_t> candies_bought{"Statistics::NumPurchaseCandy"};
inline Saved<int32_t> reward_key_requests{"Statistics::NumSentRequestsRewardKey"};
// Shares its name with candies_bought, whose key has no number at the end. Level 5 is kept under
// "Statistics::NumPurchaseCandy005".
inline Counters<int32_t, int32_t> candies_bought_of_level{"NumPurchaseCandy"};

// These counters are reset at each new player level.
inline Counters<double, CurrencyType> acquired_level{"AcquiredLevel"};
inline Counters<double, CurrencyType> spent_level{"SpentLevel"};
inline Counters<double, CurrencySource> xp_level{"XPSourceCurrenLevel"};
inline Counters<int32_t, IncentType> incents_level{"NumIncentTypeCurrentLevel"};
inline Counters<int32_t, IncentType> incent_points_level{"NumIncentTypePointsCurrentLevel"};
inline Saved<double> seconds_level_start{"Statistics::SecondsLevelStart"}; // play time when the level began

} // namespace counters
} // namespace game
