/*
 * Moves one achievement through its tiers with two counts, which also serve as indices.
 * check_tier_progress() raises the reached count when the next goal is met, and claim() pays a
 * tier and raises the claimed count, which cannot overtake the other that way. With 3 reached and
 * 1 claimed, tiers 1 and 2 (counted from 0) still wait for a claim. Each step sends its event
 * after the count has changed.
 */
#include "game/quests/achievements/achievement.h"

#include "framework/runtime/collections/list_extensions.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/quests/achievements/achievement_tier.h"

#include <algorithm>
#include <cmath>

namespace game {

Ptr<Achievement> Achievement::create(Ptr<AchievementDefinition> definition)
{
	auto achievement = std::make_shared<Achievement>();
	achievement->m_defintion = definition;
	achievement->assign_definition(definition);
	// Creates all the tiers even if the definition is null or lists fewer; those get a null
	// definition.
	for (int32_t i = 0; i < AchievementDefinition::NUM_TIERS; ++i) {
		// Needs the namespace, since inside this class the plain name means the method
		// AchievementTier().
		auto tier = std::make_shared<game::AchievementTier>(definition ? definition->get_tier(i) : nullptr);
		tier->setup(achievement->LineageType());
		achievement->m_tiers.push_back(std::move(tier));
	}
	return achievement;
}

// ---- From the definition

std::string Achievement::DisplayName() const { return m_defintion ? m_defintion->DisplayName() : ""; }
std::string Achievement::Sprite() const { return m_defintion ? m_defintion->Sprite() : ""; }
std::string Achievement::UniqueID() const { return m_defintion ? m_defintion->UniqueID() : ""; }
int32_t Achievement::SortOrder() const { return m_defintion ? m_defintion->SortOrder() : INT32_MAX; }

Difficulty Achievement::Difficulty() const
{
	return m_defintion ? m_defintion->Difficulty() : Difficulty::Invalid;
}

LineageType Achievement::LineageType() const
{
	return m_defintion ? m_defintion->LineageType() : LineageType::Invalid;
}

void Achievement::localize_strings()
{
	if (m_defintion) m_defintion->localize_strings();
}

// ---- Tiers

Ptr<AchievementTier> Achievement::get_tier(int32_t index) const
{
	return hadrix::ListExtensions::value_or_default(m_tiers, index);
}

std::string Achievement::Description() const
{
	return AchievementTier() ? AchievementTier()->Description() : "";
}
double Achievement::TierGoal() const { return AchievementTier() ? AchievementTier()->GoalValue() : 0; }
double Achievement::TierProgress() const { return AchievementTier() ? AchievementTier()->Progress() : 0; }

double Achievement::NextRewardAmount() const
{
	// Also guards the table access below: once all 5 tiers are claimed, TierCurrent() is 5 and
	// would lie past the end.
	if (!AchievementTier()) return 0;
	// Achievements of other lineages pay nothing, though their tiers can still be reached and
	// claimed.
	if (LineageType() != LineageType::Invalid && LineageType() != LineageType::Earth) return 0;
	const auto amount_in = [this](const AchievementDefinition::TierRewards& rewards) {
		// Rounds up and pays at least 1. The present tables hold whole numbers, so Medium with two
		// tiers claimed pays its third entry, 12.
		return std::max(1.0, std::ceil(rewards[size_t(TierCurrent())]));
	};
	switch (Difficulty()) {
	case Difficulty::Easy: return amount_in(AchievementDefinition::REWARDS_EASY);
	case Difficulty::Medium: return amount_in(AchievementDefinition::REWARDS_MEDIUM);
	case Difficulty::Hard: return amount_in(AchievementDefinition::REWARDS_HARD);
	default: return 1;
	}
}

void Achievement::check_tier_progress()
{
	// The number of tiers reached is the index of the next one: with 2 reached, index 2 is tested,
	// the third tier. After the last, get_tier() gives null and nothing happens.
	const int32_t index = TiersCompleted();
	const Ptr<game::AchievementTier> tier = get_tier(index);
	if (!tier || !tier->IsGoalReached()) return;
	set_TiersCompleted(index + 1);
	// shared_from_this() needs an object owned by a shared pointer, as create() makes it.
	on_achievement_tier_complete_event(shared_from_this(), index);
}

void Achievement::claim()
{
	if (!IsReady() || IsComplete()) return;
	const int32_t index = TierCurrent();
	// Must come before the count is raised, because NextRewardAmount() reads the tier from it;
	// afterwards it would pay the amount of the following tier.
	CurrencyManager::add_amount(CurrencyType::Premium, NextRewardAmount(), CurrencySource::Achievement);
	set_TierCurrent(index + 1);
	on_achievement_claimed_event(shared_from_this(), index);
}

} // namespace game
