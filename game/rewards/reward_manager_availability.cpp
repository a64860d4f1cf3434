// Which rewards may be drawn now, and whether their content is on the device.
#include "game/rewards/reward_manager.h"

#include "framework/runtime/collections/list_extensions.h"
#include "game/animals/animal_definition.h"
#include "game/animals/animal_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/board/board_manager.h"
#include "game/economy/player/vip_manager.h"
#include "game/economy/statistics/statistics.h"
#include "game/events/festival/festival_manager.h"
#include "game/events/gacha/animal_gacha_manager.h"
#include "game/rewards/reward_bundle.h"
#include "game/rewards/reward_pool.h"
#include "game/rewards/wheel/fortune_wheel_manager.h"
#include "game/rules/currency_rules.h"
#include "game/rules/definition_queries.h"

namespace game {

// ---- Available to draw

bool RewardManager::is_available(AnimalType animal_type) { return HabitatManager::is_unlocked(animal_type); }

bool RewardManager::is_available(CurrencyType currency_type)
{
	if (EnumHelper::is_token_gacha(currency_type)) return AnimalGachaManager::IsUnlocked();
	switch (currency_type) {
	case CurrencyType::Invalid: return false;
	case CurrencyType::TokenFortuneWheel: return FortuneWheelManager::IsUnlocked();
	case CurrencyType::TokenQuestRefresh:
	case CurrencyType::TokenQuestSkip: return Statistics::get_num_rewards(RewardSource::Quest) > 0;
	case CurrencyType::VIP: return !VIPManager::IsMaxLevel();
	case CurrencyType::VIPTime:
		return VIPManager::Level() > 0 && !VIPManager::IsMaxLevel() && VIPManager::SecondsRemaining() <= 0;
	case CurrencyType::Festival: return FestivalManager::FeatureState() == FeatureState::Active;
	default: break;
	}
	const LineageType lineage = LineageManager::get_lineage_type(currency_type);
	return lineage == LineageType::Invalid || lineage == LineageManager::ActiveLineageType();
}

bool RewardManager::is_available(const RewardDefinition* definition)
{
	if (!definition) return false;
	if (const auto* animal = dynamic_cast<const RewardDefinitionAnimal*>(definition)) {
		if (!animal->IsRandom()) return is_available(animal->AnimalType());
		return QuibHelper::get_rarity_max(
		           AnimalManager::get_definitions(HabitatManager::FurthestAcquired())) >= animal->Rarity();
	}
	if (const auto* sockets = dynamic_cast<const RewardDefinitionBoardSocket*>(definition))
		return sockets->Amount() <= BoardManager::NUM_SOCKETS_MAX - BoardManager::NumSockets();
	if (const auto* currency = dynamic_cast<const RewardDefinitionCurrency*>(definition))
		return is_available(currency->CurrencyType());
	if (const auto* egg = dynamic_cast<const RewardDefinitionEgg*>(definition))
		return egg->EggType() != EggType::Hybrid || Statistics::get_num_eggs_hatched(EggType::Hybrid) > 0;
	return definition->is_a(RewardDefinitionCandy::CLASS_NAME) ||
	       definition->is_a(RewardDefinitionCandyLevel::CLASS_NAME) ||
	       definition->TierType() != TierType::Invalid;
}

bool RewardManager::is_available(const RewardDefinitions& definitions)
{
	return !definitions.empty() &&
	       std::ranges::all_of(definitions, [](const auto& each) { return is_available(each.get()); });
}

double RewardManager::get_amount_initial(CurrencyType currency_type, TierType tier_type)
{
	if (currency_type != CurrencyType::Festival || !is_available(currency_type)) return 0;
	return FestivalManager::get_currency_festival_per_reward_bundle(tier_type);
}

// ---- Content bundles

template<class List> static bool is_all_on_disk(const List& list)
{
	return !list.empty() && std::ranges::all_of(list, [](const auto& each) {
		return RewardManager::is_available_on_disk(each);
	});
}

template<class List> static std::vector<AssetBundleType> get_bundles_of(const List& list)
{
	std::vector<AssetBundleType> bundles;
	for (const auto& each : list)
		hadrix::ListExtensions::add_unique_enum(bundles, RewardManager::get_asset_bundle_type(each));
	return bundles;
}

bool RewardManager::is_available_on_disk(const Ptr<RewardDefinition>& definition)
{
	const auto* const animal = dynamic_cast<const RewardDefinitionAnimal*>(definition.get());
	return animal && !animal->IsRandom() ? AnimalManager::is_available_on_disk(animal->AnimalType())
	                                     : bool(definition);
}

bool RewardManager::is_available_on_disk(const RewardDefinitions& definitions)
{
	return is_all_on_disk(definitions);
}
bool RewardManager::is_available_on_disk(const Ptr<RewardBase>& reward)
{
	return reward && is_available_on_disk(reward->Definition());
}
bool RewardManager::is_available_on_disk(const Rewards& rewards) { return is_all_on_disk(rewards); }
bool RewardManager::is_available_on_disk(const Ptr<RewardBundle>& bundle)
{
	return bundle && is_all_on_disk(bundle->Rewards());
}
bool RewardManager::is_available_on_disk(const Ptr<RewardPool>& pool)
{
	return pool && is_all_on_disk(pool->Definitions());
}

AssetBundleType RewardManager::get_asset_bundle_type(const Ptr<RewardDefinition>& definition)
{
	const auto* const animal = dynamic_cast<const RewardDefinitionAnimal*>(definition.get());
	return animal ? AnimalManager::get_asset_bundle_type(animal->AnimalType()) : AssetBundleType::Invalid;
}

AssetBundleType RewardManager::get_asset_bundle_type(const Ptr<RewardBase>& reward)
{
	return reward ? get_asset_bundle_type(reward->Definition()) : AssetBundleType::Invalid;
}

std::vector<AssetBundleType> RewardManager::get_asset_bundle_types(const RewardDefinitions& definitions)
{
	return get_bundles_of(definitions);
}
std::vector<AssetBundleType> RewardManager::get_asset_bundle_types(const Rewards& rewards)
{
	return get_bundles_of(rewards);
}

std::vector<AssetBundleType> RewardManager::get_asset_bundle_types(const Ptr<RewardBundle>& bundle)
{
	return get_bundles_of(bundle ? bundle->Rewards() : Rewards());
}

std::vector<AssetBundleType> RewardManager::get_asset_bundle_types(const Ptr<RewardPool>& pool)
{
	return get_bundles_of(pool ? pool->Definitions() : RewardDefinitions());
}

} // namespace game
