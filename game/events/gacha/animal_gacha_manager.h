// Runs the animal gacha, a random draw of animals.
#pragma once

#include "game/base/manager_singleton.h"
#include "game/enums/rarity.h"
#include "game/enums/tier_type.h"
#include "game/save/saved.h"
#include "game/util/ptr.h"

#include <array>
#include <string>
#include <vector>

namespace game {

class Animal;
class AnimalDefinition;
class AnimalGachaEntry;
class AnimalGachaPuddle;
enum class AnimalSource : int32_t;
enum class CurrencyType : int32_t;
enum class LineageType : int32_t;

// A spin is Bronze, Silver or Gold; its tier weighs the rarities. ProductAnimalGacha pays for a spin and
// calls award_animal(), and ScreenAnimalGacha then presents the result. Cooldowns and decay work against
// streaks; their rules are in AnimalGachaPuddle and AnimalGachaEntry.
class AnimalGachaManager : public ManagerSingleton<AnimalGachaManager> {
	COMPONENT(AnimalGachaManager, ManagerSingleton<AnimalGachaManager>)
	FIELDS(m_weight_silver_rarity_01, m_weight_silver_rarity_02, m_cooldown_spins_rarity_05_bronze,
	       m_cooldown_spins_rarity_05_silver, m_cooldown_spins_rarity_05_gold,
	       m_first_valid_lifetime_spins_rarity_05_bronze, m_first_valid_lifetime_spins_rarity_05_silver,
	       m_first_valid_lifetime_spins_rarity_05_gold, m_weight_bronze_rarity_01, m_weight_bronze_rarity_02,
	       m_weight_bronze_rarity_03, m_weight_bronze_rarity_04, m_weight_bronze_rarity_05,
	       m_weight_silver_rarity_03, m_weight_silver_rarity_04, m_weight_silver_rarity_05,
	       m_weight_gold_rarity_01, m_weight_gold_rarity_02, m_weight_gold_rarity_03, m_weight_gold_rarity_04,
	       m_weight_gold_rarity_05, m_decay_consecutive_rarity_01, m_decay_consecutive_rarity_03,
	       m_near_miss_chance, m_threshold_percent_acquired_non_duplicate)

	using Entry = Ptr<AnimalGachaEntry>;
	using Entries = std::vector<Entry>;
	using Puddles = std::vector<Ptr<AnimalGachaPuddle>>;

	static void setup(); // reads the remote rarity windows; later changes wait for the next start
	static void refresh() { check_asset_bundles(); }
	static void add_listeners();
	static void remove_listeners() { stop_listening(); }

	static bool IsUnlocked(); // by the level, by owning a token, or by an earlier spin
	static int32_t PlayerLevelRequirement();
	static void check_asset_bundles();
	static inline bool IsWaitingForAssetBundle = false;

	// ---- The draw, always among the species of the active lineage
	// Returns false if nothing can be drawn. Drawing a species that is owned already is a success.
	static bool award_animal(LineageType lineage_type, TierType tier_type);
	static bool can_award_new(TierType tier_type); // whether a spin can bring a species that the player lacks
	static int32_t get_num_new(TierType tier_type);           // how many such species spins can bring
	static bool is_in_draws(const AnimalDefinition& species); // whether bronze or silver spins can bring it
	static Entry get_inital_animal(TierType tier_type);       // a new player's next fixed species, or null
	// Draws SelectedEntry for ActiveTierType by weight, among the rarities with a new species if there are
	// any. If all new species are barred for some spins, draws one of their lowest rarity nevertheless.
	static void select_animal();
	static AnimalSource get_animal_source(TierType tier_type);
	static TierType get_tier_type(CurrencyType token); // of the spins that it pays for; Invalid if none

	// ---- The last spin
	static inline TierType ActiveTierType = TierType::Invalid;
	static inline Entry SelectedEntry;
	static inline Ptr<Animal> AwardedAnimal; // null if the species was owned already
	static Ptr<AnimalDefinition> SelectedDefinition();

	// ---- Weights, limited to the tier's rarity window. Other tiers and rarities give 0.
	static Rarity get_rarity_min(TierType tier_type);
	static int32_t get_weight_base(TierType tier_type, Rarity rarity);
	static int32_t get_weight_base_bronze(Rarity rarity) { return get_weight_base(TierType::Bronze, rarity); }
	static int32_t get_weight_base_silver(Rarity rarity) { return get_weight_base(TierType::Silver, rarity); }
	static int32_t get_weight_base_gold(Rarity rarity) { return get_weight_base(TierType::Gold, rarity); }
	static int32_t get_weight_base_total(TierType tier_type);
	static float DecayConsecutiveRarity_01() { return Data()->m_decay_consecutive_rarity_01; }
	static float DecayConsecutiveRarity_03() { return Data()->m_decay_consecutive_rarity_03; }
	static float NearMissChance() { return Data()->m_near_miss_chance; }
	static float ThresholdPercentAcquiredNonDuplicate();

	// ---- Streaks: bronze Commons and silver Rares in a row
	static inline Saved<int32_t> NumConsecutiveRarity_01{
	    "AnimalGachaManager::ConsecutiveRarity_01", 0, {.min = 0}};
	static inline Saved<int32_t> NumConsecutiveRarity_03{
	    "AnimalGachaManager::ConsecutiveRarity_03", 0, {.min = 0}};
	// The lineage's spin count from which a tier may give a Legendary.
	static int32_t NextValidLifetimeSpinsRarity_05_Bronze();
	static int32_t NextValidLifetimeSpinsRarity_05_Silver();
	static int32_t NextValidLifetimeSpinsRarity_05_Gold();

	// ---- The lists that the screen's ring shows. Gold has none.
	static const Entries& ShowcaseBronze() { return s_showcase_bronze; }
	static const Entries& ShowcaseSilver() { return s_showcase_silver; }
	static float calculate_percent_acquired(TierType tier_type); // of the tier's list, from 0 to 1
	// Returns a random place of that rarity in the tier's list, or -1. `showcase` receives the list, or null.
	static int32_t get_random_showcase_index(TierType tier_type, Rarity rarity, const Entries*& showcase);
	// The same for the rarity of `center`. Also picks two other entries with the rarities of that place's
	// neighbours; each is null if none is left.
	static int32_t get_random_showcase_index(TierType tier_type, const Entry& center, Entry& left,
	                                         Entry& right);

	// Returns the items of a "|" list that name a species or a rarity.
	static std::vector<std::string> parse_entries(const std::string& text);

private:
	struct Tier {
		std::array<int32_t, 5> weights; // Common to Legendary
		Rarity rarity_min;
		Rarity rarity_max;
	};
	static const Tier* get_tier(TierType tier_type);
	static void setup_tiers();
	static const Entries* get_showcase(TierType tier_type);
	static void build_pool();
	static Entry get_random_missing(TierType tier_type);
	static void count_streak(TierType tier_type, Rarity rarity);
	static void set_cooldowns(Rarity rarity, AnimalGachaEntry& entry);

	static inline Tier s_bronze{{}, Rarity::Invalid, Rarity::Invalid};
	static inline Tier s_silver{{}, Rarity::Invalid, Rarity::Invalid};
	static inline Tier s_gold{{}, Rarity::Rare, Rarity::Legendary};
	static inline Entries s_entries;
	static inline Entries s_showcase_bronze;
	static inline Entries s_showcase_silver;
	static inline Puddles s_pool; // built by the first weighted draw

	int32_t m_weight_silver_rarity_01 = 0;
	int32_t m_weight_silver_rarity_02 = 0;
	int32_t m_cooldown_spins_rarity_05_bronze = 0;
	int32_t m_cooldown_spins_rarity_05_silver = 0;
	int32_t m_cooldown_spins_rarity_05_gold = 0;
	int32_t m_first_valid_lifetime_spins_rarity_05_bronze = 0;
	int32_t m_first_valid_lifetime_spins_rarity_05_silver = 0;
	int32_t m_first_valid_lifetime_spins_rarity_05_gold = 0;
	int32_t m_weight_bronze_rarity_01 = 0;
	int32_t m_weight_bronze_rarity_02 = 0;
	int32_t m_weight_bronze_rarity_03 = 0;
	int32_t m_weight_bronze_rarity_04 = 0;
	int32_t m_weight_bronze_rarity_05 = 0;
	int32_t m_weight_silver_rarity_03 = 0;
	int32_t m_weight_silver_rarity_04 = 0;
	int32_t m_weight_silver_rarity_05 = 0;
	int32_t m_weight_gold_rarity_01 = 0;
	int32_t m_weight_gold_rarity_02 = 0;
	int32_t m_weight_gold_rarity_03 = 0;
	int32_t m_weight_gold_rarity_04 = 0;
	int32_t m_weight_gold_rarity_05 = 0;
	float m_decay_consecutive_rarity_01 = 0; // share of the tier's total weight, for each spin of the streak
	float m_decay_consecutive_rarity_03 = 0;
	float m_near_miss_chance = 0; // only moves where the ring stops
	float m_threshold_percent_acquired_non_duplicate = 0;
};

} // namespace game
