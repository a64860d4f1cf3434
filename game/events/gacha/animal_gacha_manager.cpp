#include "game/events/gacha/animal_gacha_manager.h"

#include "framework/net/downloads/download_manager.h"
#include "framework/runtime/collections/list_extensions.h"
#include "framework/services/variables/ab_variables.h"
#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/statistics/statistics.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/events/gacha/animal_gacha_puddle.h"
#include "game/resources/asset_bundle_manager.h"
#include "game/rules/shop_rules.h"
#include "game/text/list_texts.h"
#include "game/util/enum_helper.h"
#include "game/util/enum_list.h"
#include "game/util/quib_helper.h"

#include <algorithm>
#include <numeric>

namespace game {

using hadrix::ABVariables;

static constexpr Rarity RARITIES[] = {Rarity::Common, Rarity::Uncommon, Rarity::Rare, Rarity::Epic,
                                      Rarity::Legendary};

static Saved<int32_t> s_next_legendary_bronze{
    "AnimalGachaManager::NextValidLifetimeSpinsRarity_05_Bronze", 0, {.min = 0}};
static Saved<int32_t> s_next_legendary_silver{
    "AnimalGachaManager::NextValidLifetimeSpinsRarity_05_Silver", 0, {.min = 0}};
static Saved<int32_t> s_next_legendary_gold{
    "AnimalGachaManager::NextValidLifetimeSpinsRarity_05_Gold", 0, {.min = 0}};

static Rarity rarity_of(const Ptr<AnimalGachaEntry>& entry)
{
	return entry && entry->Definition() ? entry->Definition()->Rarity() : Rarity::Invalid;
}

static Ptr<AnimalGachaEntry> get_random_entry(AnimalGachaManager::Entries entries, Rarity rarity)
{
	std::erase_if(entries, [&](const auto& entry) { return rarity_of(entry) != rarity; });
	return entries.empty() ? nullptr : hadrix::ListExtensions::get_random_entry(entries);
}

// ---- Set-up

static AnimalGachaManager::Entries build_showcase(AnimalGachaManager::Entries entries,
                                                  bool (AnimalDefinition::*is_in_pool)() const,
                                                  int32_t (AnimalDefinition::*sort_weight)() const)
{
	std::erase_if(entries, [&](const auto& entry) { return !(*entry->Definition().*is_in_pool)(); });
	std::ranges::stable_sort(entries, {},
	                         [&](const auto& entry) { return (*entry->Definition().*sort_weight)(); });
	return entries;
}

void AnimalGachaManager::setup()
{
	add_listeners();
	AssetBundleManager::s_users[AssetBundleManager::AnimalGacha] = {[] { return IsWaitingForAssetBundle; },
	                                                                &check_asset_bundles};
	setup_tiers();
	s_pool.clear();
	s_entries.clear();
	for (const auto& definition : AnimalManager::get_definitions())
		s_entries.push_back(std::make_shared<AnimalGachaEntry>(definition));
	s_showcase_bronze = build_showcase(s_entries, &AnimalDefinition::IsInGachaPoolBronze,
	                                   &AnimalDefinition::GachaShowcaseSortWeightBronze);
	s_showcase_silver = build_showcase(s_entries, &AnimalDefinition::IsInGachaPoolSilver,
	                                   &AnimalDefinition::GachaShowcaseSortWeightSilver);
}

void AnimalGachaManager::setup_tiers()
{
	const AnimalGachaManager& data = *Data();
	s_bronze.weights = {data.m_weight_bronze_rarity_01, data.m_weight_bronze_rarity_02,
	                    data.m_weight_bronze_rarity_03, data.m_weight_bronze_rarity_04,
	                    data.m_weight_bronze_rarity_05};
	s_silver.weights = {data.m_weight_silver_rarity_01, data.m_weight_silver_rarity_02,
	                    data.m_weight_silver_rarity_03, data.m_weight_silver_rarity_04,
	                    data.m_weight_silver_rarity_05};
	s_gold.weights = {data.m_weight_gold_rarity_01, data.m_weight_gold_rarity_02,
	                  data.m_weight_gold_rarity_03, data.m_weight_gold_rarity_04,
	                  data.m_weight_gold_rarity_05};

	const auto apply_window = [](Tier& tier, const std::string& min, const std::string& max) {
		tier.rarity_min = EnumHelper::parse_enum<Rarity>(min);
		tier.rarity_max = EnumHelper::parse_enum<Rarity>(max);
		if (tier.rarity_min >= tier.rarity_max) return;
		for (size_t i = 0; i < tier.weights.size(); ++i)
			if (RARITIES[i] < tier.rarity_min || RARITIES[i] > tier.rarity_max) tier.weights[i] = 0;
	};
	apply_window(s_bronze, ABVariables::GACHA_BRONZE_RARITY_MIN.Value(),
	             ABVariables::GACHA_BRONZE_RARITY_MAX.Value());
	apply_window(s_silver, ABVariables::GACHA_SILVER_RARITY_MIN.Value(),
	             ABVariables::GACHA_SILVER_RARITY_MAX.Value());
}

void AnimalGachaManager::add_listeners()
{
	listen<&check_asset_bundles>(hadrix::DownloadManager::on_bundle_deleted_event);
	listen<&check_asset_bundles>(hadrix::DownloadManager::on_bundle_download_succeeded_event);
	listen<&check_asset_bundles>(PlayerManager::on_player_level_changed_event);
}

std::vector<std::string> AnimalGachaManager::parse_entries(const std::string& text)
{
	std::vector<std::string> items = StringHelper::split_list(text);
	std::erase_if(items, [](const std::string& item) {
		return EnumHelper::parse_enum<AnimalType>(item) == AnimalType::Invalid &&
		       EnumHelper::parse_enum<Rarity>(item) == Rarity::Invalid;
	});
	return items;
}

// ---- Availability

int32_t AnimalGachaManager::PlayerLevelRequirement() { return ABVariables::GACHA_PLAYER_LEVEL_REQUIREMENT; }

bool AnimalGachaManager::IsUnlocked()
{
	using enum CurrencyType;
	if (PlayerManager::Level() >= PlayerLevelRequirement()) return true;
	for (const CurrencyType token : {TokenGachaBronze, TokenGachaSilver, TokenGachaGold})
		if (CurrencyManager::has_amount(token, 1)) return true;
	return Statistics::get_num_gacha_spins() > 0;
}

void AnimalGachaManager::check_asset_bundles()
{
	IsWaitingForAssetBundle = false;
	const auto is_on_disk = [](AssetBundleType type) {
		return AssetBundleManager::is_available_on_disk(type);
	};
	if (!IsUnlocked() || std::ranges::all_of(EnumList::ASSET_BUNDLE_TYPE_ANIMAL, is_on_disk)) return;
	for (const AssetBundleType type : AssetBundleManager::get_missing_asset_bundles()) {
		if (!EnumHelper::is_animal(type) || is_on_disk(type)) continue; // an outdated one is still usable
		AssetBundleManager::set_player_level_requirement(type, 0);
		IsWaitingForAssetBundle = true;
	}
}

// ---- Weights

const AnimalGachaManager::Tier* AnimalGachaManager::get_tier(TierType tier_type)
{
	switch (tier_type) {
	case TierType::Bronze: return &s_bronze;
	case TierType::Silver: return &s_silver;
	case TierType::Gold: return &s_gold;
	default: return nullptr;
	}
}

Rarity AnimalGachaManager::get_rarity_min(TierType tier_type)
{
	const Tier* const tier = get_tier(tier_type);
	return tier ? tier->rarity_min : Rarity::Invalid;
}

int32_t AnimalGachaManager::get_weight_base(TierType tier_type, Rarity rarity)
{
	const Tier* const tier = get_tier(tier_type);
	const Rarity* const at = std::ranges::find(RARITIES, rarity);
	return tier && at != std::end(RARITIES) ? tier->weights[size_t(at - RARITIES)] : 0;
}

int32_t AnimalGachaManager::get_weight_base_total(TierType tier_type)
{
	const Tier* const tier = get_tier(tier_type);
	return tier ? std::accumulate(tier->weights.begin(), tier->weights.end(), 0) : 0;
}

float AnimalGachaManager::ThresholdPercentAcquiredNonDuplicate()
{
	return Data()->m_threshold_percent_acquired_non_duplicate;
}

static int32_t stored_or(const Saved<int32_t>& saved, int32_t otherwise)
{
	return saved.is_stored() ? saved.get() : otherwise;
}

int32_t AnimalGachaManager::NextValidLifetimeSpinsRarity_05_Bronze()
{
	return stored_or(s_next_legendary_bronze, Data()->m_first_valid_lifetime_spins_rarity_05_bronze);
}

int32_t AnimalGachaManager::NextValidLifetimeSpinsRarity_05_Silver()
{
	return stored_or(s_next_legendary_silver, Data()->m_first_valid_lifetime_spins_rarity_05_silver);
}

int32_t AnimalGachaManager::NextValidLifetimeSpinsRarity_05_Gold()
{
	return stored_or(s_next_legendary_gold, Data()->m_first_valid_lifetime_spins_rarity_05_gold);
}

// ---- The draw

bool AnimalGachaManager::award_animal(LineageType lineage_type, TierType tier_type)
{
	if (tier_type < TierType::Bronze || tier_type > TierType::Gold || lineage_type == LineageType::Invalid)
		return false;
	ActiveTierType = tier_type;
	SelectedEntry = get_inital_animal(tier_type);
	if (!SelectedEntry) select_animal();
	const Entry entry = SelectedEntry;
	if (!entry) return false;

	AwardedAnimal = AnimalManager::create_animal(entry->Definition(), get_animal_source(tier_type));
	if (AwardedAnimal) HabitatManager::assign_socket(AwardedAnimal);
	count_streak(tier_type, rarity_of(entry));
	set_cooldowns(rarity_of(entry), *entry);
	return true;
}

bool AnimalGachaManager::can_award_new(TierType tier_type)
{
	return get_inital_animal(tier_type) || get_num_new(tier_type) > 0;
}

// Whether the player lacks a species that this tier's spins can bring, now or once its cooldown has ended.
static bool is_missing(const Ptr<AnimalGachaEntry>& entry, TierType tier_type)
{
	const Ptr<AnimalDefinition> species = entry->Definition();
	return species && species->IsGacha() &&
	       AnimalGachaManager::get_weight_base(tier_type, species->Rarity()) > 0 &&
	       HabitatManager::is_unlocked(species) && !AnimalManager::is_acquired(species) &&
	       LineageManager::get_lineage_type(species) == LineageManager::ActiveLineageType() &&
	       AnimalManager::is_available_on_disk(species);
}

int32_t AnimalGachaManager::get_num_new(TierType tier_type)
{
	return int32_t(
	    std::ranges::count_if(s_entries, [=](const Entry& entry) { return is_missing(entry, tier_type); }));
}

bool AnimalGachaManager::is_in_draws(const AnimalDefinition& species)
{
	return species.IsGacha() && (get_weight_base(TierType::Bronze, species.Rarity()) > 0 ||
	                             get_weight_base(TierType::Silver, species.Rarity()) > 0);
}

AnimalGachaManager::Entry AnimalGachaManager::get_inital_animal(TierType tier_type)
{
	const Rarity rarity_min = tier_type == TierType::Silver ? Rarity::Rare : Rarity::Common;
	const AnimalType type = AnimalManager::get_next_initial_animal_type(rarity_min, Rarity::Legendary);
	if (type == AnimalType::Invalid) return nullptr;
	const auto at = std::ranges::find(s_entries, type, &AnimalGachaEntry::AnimalType);
	return at == s_entries.end() ? nullptr : *at;
}

// Returns one of the missing species of the lowest rarity, regardless of cooldowns. Null if none is missing.
AnimalGachaManager::Entry AnimalGachaManager::get_random_missing(TierType tier_type)
{
	Entries missing = s_entries;
	std::erase_if(missing, [=](const Entry& entry) { return !is_missing(entry, tier_type); });
	if (missing.empty()) return nullptr;
	return get_random_entry(missing, rarity_of(std::ranges::min(missing, {}, &rarity_of)));
}

void AnimalGachaManager::build_pool()
{
	for (const Rarity rarity : RARITIES)
		s_pool.push_back(std::make_shared<AnimalGachaPuddle>(rarity, s_entries));
}

void AnimalGachaManager::select_animal()
{
	if (s_pool.empty()) build_pool();
	Puddles with_new = s_pool;
	std::erase_if(with_new, [](const auto& puddle) { return puddle->get_num_new() == 0; });
	Ptr<AnimalGachaPuddle> puddle = WeightedObjectHelper::get_random_weighted_entry(with_new);
	if (!puddle && (SelectedEntry = get_random_missing(ActiveTierType))) return;
	if (!puddle) puddle = WeightedObjectHelper::get_random_weighted_entry(s_pool);
	SelectedEntry = puddle ? puddle->get_random_weighted_entry() : nullptr;
}

Ptr<AnimalDefinition> AnimalGachaManager::SelectedDefinition()
{
	return SelectedEntry ? SelectedEntry->Definition() : nullptr;
}

AnimalSource AnimalGachaManager::get_animal_source(TierType tier_type)
{
	switch (tier_type) {
	case TierType::Bronze: return AnimalSource::GachaBronze;
	case TierType::Silver: return AnimalSource::GachaSilver;
	case TierType::Gold: return AnimalSource::GachaGold;
	default: return AnimalSource::Invalid;
	}
}

TierType AnimalGachaManager::get_tier_type(CurrencyType token)
{
	switch (token) {
	case CurrencyType::TokenGachaBronze: return TierType::Bronze;
	case CurrencyType::TokenGachaSilver: return TierType::Silver;
	case CurrencyType::TokenGachaGold: return TierType::Gold;
	default: return TierType::Invalid;
	}
}

void AnimalGachaManager::count_streak(TierType tier_type, Rarity rarity)
{
	const auto count = [](Saved<int32_t>& streak, bool goes_on) { goes_on ? streak += 1 : streak = 0; };
	if (tier_type == TierType::Silver) count(NumConsecutiveRarity_03, rarity == Rarity::Rare);
	if (tier_type == TierType::Bronze) count(NumConsecutiveRarity_01, rarity == Rarity::Common);
}

void AnimalGachaManager::set_cooldowns(Rarity rarity, AnimalGachaEntry& entry)
{
	// Statistics counts this spin only after the draw, when the purchase event is raised.
	const int32_t counted = Statistics::get_num_gacha_spins(LineageManager::ActiveLineageType());
	const int32_t num_spins = std::min(counted, INT32_MAX - 1) + 1;
	if (rarity == Rarity::Legendary) {
		(s_next_legendary_bronze = num_spins) += Data()->m_cooldown_spins_rarity_05_bronze;
		(s_next_legendary_silver = num_spins) += Data()->m_cooldown_spins_rarity_05_silver;
		(s_next_legendary_gold = num_spins) += Data()->m_cooldown_spins_rarity_05_gold;
	}
	entry.set_cooldowns(num_spins);
}

// ---- The showcase

const AnimalGachaManager::Entries* AnimalGachaManager::get_showcase(TierType tier_type)
{
	if (tier_type == TierType::Bronze) return &s_showcase_bronze;
	return tier_type == TierType::Silver ? &s_showcase_silver : nullptr;
}

float AnimalGachaManager::calculate_percent_acquired(TierType tier_type)
{
	const Entries* const showcase = get_showcase(tier_type);
	if (!showcase || showcase->empty()) return 0;
	const auto num_acquired = std::ranges::count_if(
	    *showcase, [](const Entry& entry) { return Statistics::is_acquired(entry->AnimalType()); });
	return float(num_acquired) / float(showcase->size());
}

int32_t AnimalGachaManager::get_random_showcase_index(TierType tier_type, Rarity rarity,
                                                      const Entries*& showcase)
{
	showcase = get_showcase(tier_type);
	const Entry entry = showcase ? get_random_entry(*showcase, rarity) : nullptr;
	return entry ? int32_t(std::ranges::find(*showcase, entry) - showcase->begin()) : -1;
}

int32_t AnimalGachaManager::get_random_showcase_index(TierType tier_type, const Entry& center, Entry& left,
                                                      Entry& right)
{
	left = right = nullptr;
	const Entries* showcase = nullptr;
	const int32_t index = get_random_showcase_index(tier_type, rarity_of(center), showcase);
	if (index < 0) return -1;
	const auto rarity_at = [&](int32_t place) {
		return rarity_of((*showcase)[size_t(QuibHelper::mod(place, int32_t(showcase->size())))]);
	};
	Entries others = *showcase;
	std::erase(others, center);
	left = get_random_entry(others, rarity_at(index - 1));
	std::erase(others, left);
	right = get_random_entry(others, rarity_at(index + 1));
	return index;
}

} // namespace game
