// All that is counted, for Statistics alone.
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
	explicit Counters(const char* name, T otherwise = {}) : m_name(name), m_otherwise(otherwise) {}

	Saved<T>& operator()(Keys... keys)
	{
		const std::tuple<Keys...> place(keys...);
		const auto at = m_counters.find(place);
		if (at != m_counters.end()) return at->second;
		return m_counters.try_emplace(place, prefix() + (text(keys) + ...), m_otherwise).first->second;
	}
	void reset() { SaveSystem::delete_matching_keys(prefix()); }

private:
	std::string prefix() const { return std::string("Statistics::") + m_name; }
	static std::string text(int32_t number) { return StringHelper::to_metric(number); }
	template<engine::NamedEnum E> static std::string text(E member) { return EnumHelper::get_string(member); }

	const char* m_name;
	T m_otherwise;
	std::map<std::tuple<Keys...>, Saved<T>> m_counters;
};

// Saves hold these names, so misspelt ones stay, and so does what shares a counter: all animals that hatched
// in a lineage, all that evolved in a line.
namespace counters {

inline Counters<double, CurrencyType> acquired{"Acquired"}, acquired_reward{"AcquiredReward"},
    max_amount{"MaxAmount"}, spent{"Spent"};
inline Counters<double, CurrencySource> xp{"XPSource"};
inline Saved<double> premium_gacha{"Statistics::NumPremiumGachEarth"},
    premium_refund{"Statistics::NumPremiumRefund"};

inline Counters<int32_t, LineageType> animals_acquired{"NumAnimalsAcquired"},
    animals_hatched{"NumAnimalsHatched"};
inline Counters<int32_t, LineageType, AnimalCategory> animals_of_category{"NumAnimalsAcquiredByCategory"};
inline Counters<int32_t, LineageType, AnimalType> animals_of_type{"NumAnimalsAcquiredByType"};
inline Counters<int32_t, AnimalEvolutionLine> animals_evolved{"Evolved"};

inline Counters<int32_t, EggType> eggs_skipped{"NumEggTypeSkipped", 999}, eggs_hatched{"NumEggsHatched"},
    eggs_incubated{"NumEggsIncubated"};
inline Counters<int32_t, int32_t, EggType> eggs_hatched_on_level{"NumEggsHatched"};
inline Saved<int32_t> random_candy_boxes{"Statistics::NumRandomCandyBox"},
    random_egg_boxes{"Statistics::NumRandomEggBox"};

inline Counters<int32_t, IncentType> incents{"NumIncentType"}, incent_points{"NumIncentTypePoints"};

inline Counters<int32_t, LineageType> gacha_spins{"NumGachaSpins"}, lucky_events{"NumLuckyEventsCollected"},
    profit_boosts{"NumProfitBoost"}, profit_boost_bonuses{"NumProfitBoostBonus"};
inline Counters<int32_t, LineageType, TierType> gacha_spins_of_tier{"NumGachaSpins"};

inline Counters<int32_t, QuestCategory> quests_of_category{"NumQuestsCompleteCategory"};
inline Counters<int32_t, QuestType> quests_of_type{"NumQuestsCompleteType"};
inline Saved<int32_t> quests{"Statistics::NumQuestsComplete"},
    quests_level{"Statistics::NumQuestsCompleteCurrentLevel"}; // never begins anew

inline Counters<int32_t, RewardSource> rewards_of_source{"NumRewardsSource"};
inline Counters<int32_t, TierType> rewards_of_tier{"NumRewardsTierType"};
inline Counters<int32_t, Percentile> percentiles{"Percentile"};
inline Saved<int32_t> rewards{"Statistics::NumRewards"};

inline Saved<int32_t> candies_bought{"Statistics::NumPurchaseCandy"},
    reward_key_requests{"Statistics::NumSentRequestsRewardKey"};
inline Counters<int32_t, int32_t> candies_bought_of_level{"NumPurchaseCandy"};

// These begin anew on each player level.
inline Counters<double, CurrencyType> acquired_level{"AcquiredLevel"}, spent_level{"SpentLevel"};
inline Counters<double, CurrencySource> xp_level{"XPSourceCurrenLevel"};
inline Counters<int32_t, IncentType> incents_level{"NumIncentTypeCurrentLevel"},
    incent_points_level{"NumIncentTypePointsCurrentLevel"};
inline Saved<double> seconds_level_start{"Statistics::SecondsLevelStart"}; // of the time played

} // namespace counters
} // namespace game
