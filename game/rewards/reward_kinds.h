// The kinds of reward record, one for each kind of definition.
#pragma once

#include "game/economy/wallet/currency_delta.h"
#include "game/rewards/reward_base.h"
#include "game/rewards/reward_definition_kinds.h"

#include <optional>

namespace game {

class Animal;
class CandyDefinition;
class Egg;
class EggDefinition;
class SaveObjectBase;

class RewardCurrency : public RewardBase {
	RECORD(RewardCurrency, RewardBase)

	RewardCurrency(const Ptr<RewardDefinitionCurrency>& definition, game::RewardSource source);
	RewardCurrency(game::CurrencyType currency_type, double amount, game::RewardSource source);
	RewardCurrency(const game::CurrencyDelta& delta, game::RewardSource source);

	// Invalid without a definition.
	const game::CurrencyDelta& CurrencyDelta() const { return m_currency_delta; }
	game::CurrencyType CurrencyType() const { return m_currency_delta.CurrencyType(); }
	bool IsAffectedByPerk() const { return m_is_affected_by_perk; }
	double Amount() const override { return m_currency_delta.Amount(); }
	std::string DisplayName() const override;
	bool is_compatible(const RewardBase& reward) const override;
	bool merge(const RewardBase& reward) override;

	// Draws the amount, applies the perks and rounds up. The source Tutorial gets the maximum, without perks.
	static game::CurrencyDelta build_currency(const Ptr<RewardDefinitionCurrency>& definition,
	                                          bool& is_affected_by_perk, game::RewardSource source);
	static game::CurrencyDelta build_currency(const Ptr<RewardDefinitionCurrency>& definition,
	                                          game::RewardSource source = game::RewardSource::Invalid);
	static double apply_perk(game::TierType tier_type, double amount, bool& is_affected_by_perk,
	                         game::RewardSource source);

private:
	bool grant() override;
	int32_t default_sort_order() const override { return 0; }

	bool m_is_affected_by_perk = false;
	game::CurrencyDelta m_currency_delta;
};

// The base of the two kinds that name a candy level.
class RewardCandyBase : public RewardBase {
	RECORD(RewardCandyBase, RewardBase)

	const Ptr<game::CandyDefinition>& CandyDefinition() const { return m_candy_definition; }
	bool is_claimable() const override;
	bool is_compatible(const RewardBase& reward) const override;

protected:
	RewardCandyBase(Ptr<RewardDefinition> definition, int32_t level, double amount,
	                game::RewardSource source);

private:
	Ptr<game::CandyDefinition> m_candy_definition;
};

// Puts candies into the board's queue, as many as fit. The claim fails if none does.
class RewardCandy : public RewardCandyBase {
	RECORD(RewardCandy, RewardCandyBase)

	RewardCandy(const Ptr<RewardDefinitionCandy>& definition, game::RewardSource source);
	static int32_t get_level(const RewardDefinitionCandy* definition); // 0 for null

private:
	bool grant() override;
	int32_t default_sort_order() const override { return 10; }
};

// Announces a candy level and grants nothing.
class RewardCandyLevel : public RewardCandyBase {
	RECORD(RewardCandyLevel, RewardCandyBase)

	RewardCandyLevel(const Ptr<RewardDefinitionCandyLevel>& definition, game::RewardSource source);
	static int32_t get_level(const RewardDefinitionCandyLevel* definition)
	{
		return definition ? definition->Amount() : 0;
	}
};

class RewardBoardSocket : public RewardBase {
	RECORD(RewardBoardSocket, RewardBase)

	RewardBoardSocket(const Ptr<RewardDefinitionBoardSocket>& definition, game::RewardSource source);
	bool is_claimable() const override { return Amount() > 0 && RewardBase::is_claimable(); }
	bool is_compatible(const RewardBase& reward) const override;

private:
	bool grant() override;
};

// A reward that keeps the saved object it created, until that is destroyed.
class RewardSaveObject : public RewardBase, public engine::Living {
	RECORD(RewardSaveObject, RewardBase)

protected:
	using RewardBase::RewardBase;
	void watch_save_object();
	virtual bool clear_save_object(const SaveObjectBase& object) = 0; // Returns true if it was this reward's.

private:
	void on_save_object_destroy_listener(SaveObjectBase& object);
};

// Creates an animal, or pays treats if the player owns the species when the reward is claimed.
class RewardAnimal : public RewardSaveObject {
	RECORD(RewardAnimal, RewardSaveObject)

	RewardAnimal(const Ptr<RewardDefinitionAnimal>& definition, game::RewardSource source);
	RewardAnimal(const Ptr<game::AnimalDefinition>& definition, game::RewardSource source);
	// The amount is only shown: a claim creates one animal.
	RewardAnimal(const Ptr<RewardDefinitionAnimal>& definition, double amount, game::RewardSource source);
	RewardAnimal(const Ptr<game::AnimalDefinition>& definition, double amount, game::RewardSource source);

	// Null before the claim, or if treats were paid.
	const Ptr<game::Animal>& Animal() const { return m_animal; }
	// The treats that the claim paid in place of the animal; else invalid. Screens show them, not the
	// species.
	const CurrencyDelta& DuplicatePay() const { return m_duplicate_pay; }
	std::string DisplayName() const override;
	const Ptr<game::AnimalDefinition>& AnimalDefinition() const { return m_animal_definition; }
	game::AnimalType AnimalType() const;
	bool is_claimable() const override { return m_animal_definition && RewardBase::is_claimable(); }
	bool is_compatible(const RewardBase& reward) const override;

private:
	bool grant() override;
	bool clear_save_object(const SaveObjectBase& object) override;
	int32_t default_sort_order() const override { return 20; }

	Ptr<game::AnimalDefinition> m_animal_definition;
	Ptr<game::Animal> m_animal;
	CurrencyDelta m_duplicate_pay;
};

// Puts an egg or an egg box on the board, or into the queue if the board has no room.
class RewardEgg : public RewardSaveObject {
	RECORD(RewardEgg, RewardSaveObject)

	RewardEgg(const Ptr<RewardDefinitionEgg>& definition, game::RewardSource source);

	const Ptr<game::Egg>& Egg() const { return m_egg; } // Null before the claim, for a box, and when queued.
	const Ptr<game::EggDefinition>& EggDefinition() const { return m_egg_definition; }
	game::EggType EggType() const;
	bool IsEggBox() const { return m_is_egg_box; }
	bool is_claimable() const override { return m_egg_definition && RewardBase::is_claimable(); }
	bool is_compatible(const RewardBase&) const override { return false; } // A claim places only one egg.

private:
	bool grant() override;
	bool clear_save_object(const SaveObjectBase& object) override;
	int32_t default_sort_order() const override { return 30; }

	Ptr<game::EggDefinition> m_egg_definition;
	Ptr<game::Egg> m_egg;
	bool m_is_egg_box = false;
};

} // namespace game
