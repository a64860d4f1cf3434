#include "game/rewards/reward_kinds.h"

#include "game/animals/animal.h"
#include "game/animals/animal_definition.h"
#include "game/animals/animal_manager.h"
#include "game/animals/eggs/egg.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/board/board_manager.h"
#include "game/board/candy_manager.h"
#include "game/board/queue_manager.h"
#include "game/economy/player/perk_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/economy/wallet/currency_texts.h"
#include "game/enums/acceleration_type.h"
#include "game/enums/candy_source.h"
#include "game/rules/source_rules.h"
#include "game/util/math_helper_quib.h"

#include <cmath>

namespace game {

// ---- Currency

RewardCurrency::RewardCurrency(const Ptr<RewardDefinitionCurrency>& definition, game::RewardSource source)
    : RewardBase(definition, source),
      m_currency_delta(build_currency(definition, m_is_affected_by_perk, source))
{}

RewardCurrency::RewardCurrency(game::CurrencyType currency_type, double amount, game::RewardSource source)
    : RewardCurrency(std::make_shared<RewardDefinitionCurrency>(currency_type, amount), source)
{}

RewardCurrency::RewardCurrency(const game::CurrencyDelta& delta, game::RewardSource source)
    : RewardCurrency(delta.CurrencyType(), delta.Amount(), source)
{}

CurrencyDelta RewardCurrency::build_currency(const Ptr<RewardDefinitionCurrency>& definition,
                                             bool& is_affected_by_perk, game::RewardSource source)
{
	is_affected_by_perk = false;
	if (!definition) return CurrencyDelta::INVALID;

	double amount = definition->MaxValue();
	if (source != RewardSource::Tutorial) {
		amount = apply_perk(TierType::Global, definition->get_value(), is_affected_by_perk, source);
		amount = apply_perk(definition->TierType(), amount, is_affected_by_perk, source);
	}
	const game::CurrencyType type = definition->CurrencyType();
	return {type == CurrencyType::Soft ? LineageManager::ActiveCurrencySoft() : type, std::ceil(amount),
	        EnumHelper::get_currency_source(source)};
}

CurrencyDelta RewardCurrency::build_currency(const Ptr<RewardDefinitionCurrency>& definition,
                                             game::RewardSource source)
{
	bool is_affected_by_perk = false;
	return build_currency(definition, is_affected_by_perk, source);
}

// A perk total above 1 is a factor; one below 1 is a share to add.
double RewardCurrency::apply_perk(game::TierType tier_type, double amount, bool& is_affected_by_perk,
                                  game::RewardSource source)
{
	const double total = PerkManager::get_total_value(PerkType::RewardCurrency, tier_type, source);
	if (total <= 0 || total == 1) return amount;
	is_affected_by_perk = true;
	return amount * (total > 1 ? total : 1 + total);
}

std::string RewardCurrency::DisplayName() const
{
	return StringHelper::build_string(m_currency_delta, /*sign=*/0);
}

bool RewardCurrency::is_compatible(const RewardBase& reward) const
{
	const auto* const other = dynamic_cast<const RewardCurrency*>(&reward);
	return other && RewardBase::is_compatible(reward) &&
	       m_currency_delta.is_compatible(other->m_currency_delta);
}

bool RewardCurrency::merge(const RewardBase& reward)
{
	if (!is_compatible(reward)) return false;
	m_currency_delta = m_currency_delta + static_cast<const RewardCurrency&>(reward).m_currency_delta;
	return true;
}

bool RewardCurrency::grant()
{
	CurrencyManager::add_amount(m_currency_delta);
	return true;
}

// ---- Candies

RewardCandyBase::RewardCandyBase(Ptr<RewardDefinition> definition, int32_t level, double amount,
                                 game::RewardSource source)
    : RewardBase(std::move(definition), amount, source),
      m_candy_definition(CandyManager::get_definition(level))
{}

bool RewardCandyBase::is_claimable() const
{
	return Amount() > 0 && m_candy_definition && RewardBase::is_claimable();
}

bool RewardCandyBase::is_compatible(const RewardBase& reward) const
{
	return reward.class_name() == class_name() && RewardBase::is_compatible(reward) && m_candy_definition &&
	       m_candy_definition == static_cast<const RewardCandyBase&>(reward).m_candy_definition;
}

RewardCandy::RewardCandy(const Ptr<RewardDefinitionCandy>& definition, game::RewardSource source)
    : RewardCandyBase(definition, get_level(definition.get()), definition ? definition->get_value() : 1,
                      source)
{}

int32_t RewardCandy::get_level(const RewardDefinitionCandy* definition)
{
	if (!definition) return 0;
	const int64_t level = int64_t(PlayerManager::get_candy_level_max()) + definition->LevelDelta();
	return int32_t(std::max<int64_t>(1, std::min<int64_t>(level, CandyManager::NumCandyDefinitions())));
}

bool RewardCandy::grant()
{
	// One at a time, because the queue refuses a whole batch that would fill it.
	const int32_t amount = MathHelperQuib::to_int(Amount());
	int32_t num_queued = 0;
	while (num_queued < amount && QueueManager::enqueue(CandyDefinition(), CandySource::Reward)) ++num_queued;
	return num_queued > 0;
}

RewardCandyLevel::RewardCandyLevel(const Ptr<RewardDefinitionCandyLevel>& definition,
                                   game::RewardSource source)
    : RewardCandyBase(definition, get_level(definition.get()), definition ? definition->Amount() : 1, source)
{}

// ---- Board sockets

RewardBoardSocket::RewardBoardSocket(const Ptr<RewardDefinitionBoardSocket>& definition,
                                     game::RewardSource source)
    : RewardBase(definition, definition ? definition->Amount() : 1, source)
{}

bool RewardBoardSocket::is_compatible(const RewardBase& reward) const
{
	return dynamic_cast<const RewardBoardSocket*>(&reward) && RewardBase::is_compatible(reward);
}

bool RewardBoardSocket::grant()
{
	BoardManager::add_sockets(MathHelperQuib::to_int(Amount()));
	return true;
}

// ---- Saved objects

void RewardSaveObject::watch_save_object()
{
	SaveObjectBase::on_save_object_destroy_event.add<&RewardSaveObject::on_save_object_destroy_listener>(
	    this);
}

void RewardSaveObject::on_save_object_destroy_listener(SaveObjectBase& object)
{
	if (clear_save_object(object))
		SaveObjectBase::on_save_object_destroy_event
		    .remove<&RewardSaveObject::on_save_object_destroy_listener>(this);
}

// ---- Animal

static Ptr<AnimalDefinition> choose_species(const Ptr<RewardDefinitionAnimal>& reward)
{
	if (!reward) return nullptr;
	if (!reward->IsRandom()) return AnimalManager::get_definition(reward->AnimalType());
	return AnimalManager::get_definition_random(
	    [&](const AnimalDefinition& species) { return species.Rarity() == reward->Rarity(); });
}

RewardAnimal::RewardAnimal(const Ptr<RewardDefinitionAnimal>& definition, game::RewardSource source)
    : RewardAnimal(definition, 1, source)
{}

RewardAnimal::RewardAnimal(const Ptr<RewardDefinitionAnimal>& definition, double amount,
                           game::RewardSource source)
    : RewardSaveObject(definition, amount, source), m_animal_definition(choose_species(definition))
{}

RewardAnimal::RewardAnimal(const Ptr<game::AnimalDefinition>& definition, double amount,
                           game::RewardSource source)
    : RewardAnimal(std::make_shared<RewardDefinitionAnimal>(definition), amount, source)
{}

RewardAnimal::RewardAnimal(const Ptr<game::AnimalDefinition>& definition, game::RewardSource source)
    : RewardAnimal(definition, 1, source)
{}

AnimalType RewardAnimal::AnimalType() const
{
	if (m_animal) return m_animal->AnimalType();
	return m_animal_definition ? m_animal_definition->AnimalType() : AnimalType::Invalid;
}

std::string RewardAnimal::DisplayName() const
{
	if (!m_duplicate_pay.IsValid()) return RewardSaveObject::DisplayName();
	return StringHelper::build_string(m_duplicate_pay, /*sign=*/0);
}

bool RewardAnimal::is_compatible(const RewardBase& reward) const
{
	const auto* const other = dynamic_cast<const RewardAnimal*>(&reward);
	return other && RewardBase::is_compatible(reward) && other->AnimalType() == AnimalType();
}

bool RewardAnimal::grant()
{
	m_duplicate_pay = AnimalManager::get_duplicate_pay(m_animal_definition,
	                                                   EnumHelper::get_currency_source(RewardSource()));
	if (m_duplicate_pay.IsValid()) {
		CurrencyManager::add_amount(m_duplicate_pay);
		return true;
	}
	m_animal =
	    AnimalManager::create_animal(m_animal_definition, EnumHelper::get_animal_source(RewardSource()));
	if (!m_animal) return false;
	HabitatManager::assign_socket(m_animal);
	watch_save_object();
	return true;
}

bool RewardAnimal::clear_save_object(const SaveObjectBase& object)
{
	if (&object != m_animal.get()) return false;
	m_animal.reset();
	return true;
}

// ---- Egg

RewardEgg::RewardEgg(const Ptr<RewardDefinitionEgg>& definition, game::RewardSource source)
    : RewardSaveObject(definition, source)
{
	if (!definition) return;
	m_egg_definition = definition->IsRandom()
	                       ? EggManager::get_definition_random(AnimalCategory::Invalid)
	                       : EggManager::get_definition(definition->EggType(), definition->AnimalCategory());
	m_is_egg_box = definition->IsEggBox();
}

EggType RewardEgg::EggType() const
{
	if (m_egg) return m_egg->EggType();
	return m_egg_definition ? m_egg_definition->EggType() : EggType::Invalid;
}

bool RewardEgg::grant()
{
	const EggSource source = EnumHelper::get_egg_source(RewardSource());
	if (m_is_egg_box) {
		BoardManager::create_egg_box(m_egg_definition, source);
		return true;
	}
	m_egg = BoardManager::create_egg(m_egg_definition, source);
	if (m_egg) {
		m_egg->accelerate_hatch(AccelerationType::Reward);
		watch_save_object();
	}
	return true;
}

bool RewardEgg::clear_save_object(const SaveObjectBase& object)
{
	if (&object != m_egg.get()) return false;
	m_egg.reset();
	return true;
}

} // namespace game
