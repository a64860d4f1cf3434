// One achievement of the player and its five tiers.
#pragma once

#include "game/quests/achievements/achievement_definition.h"
#include "game/save/save_object_base.h"

#include <memory>
#include <string>
#include <vector>

namespace game {

class AchievementTier;

// Two saved counts are its whole state: the tiers reached and the tiers claimed. They are keyed by the
// definition's unique id; an achievement without one reads 0 for both and stores nothing.
class Achievement : public SaveObjectBase, public std::enable_shared_from_this<Achievement> {
public:
	static constexpr const char* SAVE_KEY_PREFIX = "Achievement::";
	static inline const std::vector<Ptr<Achievement>> EMPTY_ARRAY;

	static inline engine::Event<const Ptr<Achievement>&, int32_t /*tier*/> on_achievement_tier_complete_event;
	static inline engine::Event<const Ptr<Achievement>&, int32_t /*tier*/> on_achievement_claimed_event;

	static Ptr<Achievement> create(Ptr<AchievementDefinition> definition);
	std::string_view SaveKeyBase() const override { return SAVE_KEY_PREFIX; }
	const std::string& SaveKeyTierCurrent() const { return m_tier_current.key(); }
	const std::string& SaveKeyTiersCompleted() const { return m_tiers_completed.key(); }

	// ---- From the definition; empty or Invalid without one
	const Ptr<AchievementDefinition>& Definition() const { return m_defintion; }
	std::string DisplayName() const;
	std::string Sprite() const;
	std::string UniqueID() const;
	game::Difficulty Difficulty() const;
	game::LineageType LineageType() const;
	int32_t SortOrder() const; // last without a definition
	void localize_strings();

	// ---- State
	int32_t TierCurrent() const { return m_tier_current; } // tiers claimed, and so the next one to claim
	void set_TierCurrent(int32_t count) { m_tier_current = count; }
	int32_t TiersCompleted() const { return m_tiers_completed; } // tiers reached
	void set_TiersCompleted(int32_t count) { m_tiers_completed = count; }
	bool IsReady() const { return TierCurrent() < TiersCompleted(); } // a reward is waiting
	bool IsComplete() const { return TierCurrent() >= AchievementDefinition::NUM_TIERS; }

	// ---- The next tier to claim; null, empty or 0 after the last
	Ptr<game::AchievementTier> AchievementTier() const { return get_tier(TierCurrent()); }
	std::string Description() const;
	double TierGoal() const;
	double TierProgress() const;
	double NextRewardAmount() const; // premium currency

	Ptr<game::AchievementTier> get_tier(int32_t index) const; // null if there is no such tier
	void check_tier_progress();                               // reaches at most one more tier
	void claim();                                             // pays the next tier if it has been reached

private:
	Ptr<AchievementDefinition> m_defintion;
	std::vector<Ptr<game::AchievementTier>> m_tiers;
	Saved<int32_t> m_tier_current{this, "TierCurrent", 0, {0, AchievementDefinition::NUM_TIERS}};
	Saved<int32_t> m_tiers_completed{this, "TiersCompleted", 0, {0, AchievementDefinition::NUM_TIERS}};
};

} // namespace game
