#include "benchmarks/pace_duplicates.h"

#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"
#include "game/animals/eggs/egg.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/app/main.h"
#include "game/economy/wallet/currency_delta.h"
#include "game/events/gacha/animal_gacha_manager.h"
#include "game/rewards/reward_bundle.h"
#include "game/rewards/reward_kinds.h"
#include "game/shop/products/animals/product_animal_gacha.h"
#include "game/util/time_helper.h"

#include <algorithm>

using namespace game;

static void count(Share& share, bool is_duplicate)
{
	share.part += is_duplicate;
	++share.whole;
}

static bool could_hold_new_species(const Egg& egg)
{
	const auto& types = HabitatManager::get_animal_types(HabitatManager::FurthestAcquired());
	return std::ranges::any_of(types, [&](AnimalType type) {
		const Ptr<AnimalDefinition> species = AnimalManager::get_definition(type);
		return egg.RarityMin() <= species->Rarity() && species->Rarity() <= egg.RarityMax() &&
		       (!egg.IsHybrid() || species->IsHybrid()) && !AnimalManager::is_acquired(type);
	});
}

DuplicateCounter::DuplicateCounter(Duplicates& result) : m_result(result)
{
	Egg::on_egg_hatched_event.add<&DuplicateCounter::on_egg_hatched>(this);
	ProductAnimalGacha::on_product_animal_gacha_purchased_event.add<&DuplicateCounter::on_animal_drawn>(this);
	RewardBundle::on_reward_bundle_claimed_event.add<&DuplicateCounter::on_bundle_claimed>(this);
}

void DuplicateCounter::on_egg_hatched(const Ptr<Egg>& egg, const Ptr<Animal>&, bool is_duplicate)
{
	count(m_result.eggs, is_duplicate);
	if (Main::SecondsSinceInstall() >= TimeHelper::SECONDS_IN_DAYS_07)
		count(m_result.late_eggs, is_duplicate);
	if (!is_duplicate)
		m_row = 0;
	else if (could_hold_new_species(*egg))
		m_longest_row = std::max(m_longest_row, ++m_row);
	const auto is_from = [&](const Prize& prize) {
		return prize.has_egg && prize.egg_type == egg->EggType();
	};
	settle(std::ranges::find_if(m_prizes, is_from), &Prize::has_egg, is_duplicate);
}

void DuplicateCounter::on_animal_drawn(ProductAnimalGacha& spin, const CurrencyDelta& price, PurchaseType,
                                       ValidationBehavior*)
{
	if (price.IsFree()) return;
	const bool is_duplicate = !AnimalGachaManager::AwardedAnimal;
	count(m_result.draws, is_duplicate);
	if (spin.TierType() == TierType::Silver && price.IsToken())
		settle(std::ranges::find(m_prizes, true, &Prize::has_ticket), &Prize::has_ticket, is_duplicate);
}

void DuplicateCounter::on_bundle_claimed(const Ptr<RewardBundle>& bundle)
{
	const auto egg = bundle->get_reward<RewardEgg>();
	if (bundle->RewardSource() != RewardSource::Festival || !egg) return;
	const auto host = bundle->get_reward<RewardAnimal>();
	if (host && host->Animal()) return count(m_result.prizes, false);
	m_prizes.push_back(
	    {.egg_type = egg->EggType(), .has_ticket = bundle->contains(CurrencyType::TokenGachaSilver)});
}

// Ignores an egg or ticket that is from no prize.
void DuplicateCounter::settle(std::vector<Prize>::iterator prize, bool Prize::* item, bool is_duplicate)
{
	if (prize == m_prizes.end()) return;
	(*prize).*item = false;
	if (is_duplicate && (prize->has_egg || prize->has_ticket)) return;
	count(m_result.prizes, is_duplicate);
	m_prizes.erase(prize);
}
