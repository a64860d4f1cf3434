// Screenshot samples of quests and achievements. The game has none of its own, so these make some up.
#include "app/samples.h"
#include "engine/content/value_text.h"
#include "framework/services/variables/ab_variable.h"
#include "framework/services/variables/ab_variables.h"
#include "game/app/main.h"
#include "game/quests/achievements/achievement.h"
#include "game/quests/achievements/achievement_manager.h"
#include "game/quests/achievements/screen_achievements.h"
#include "game/quests/achievements/toast_achievement.h"
#include "game/quests/quest_manager.h"
#include "game/quests/ui/popup_quest_info.h"

#include <map>
#include <string>
#include <vector>

namespace game {

template<class T> static Ptr<T> author(const std::map<std::string, std::string>& fields)
{
	const auto record = std::make_shared<T>();
	for (const auto& [name, text] : fields) engine::read_value(engine::find_field(*record, name), text);
	return record;
}

static Arguments merge_quest()
{
	hadrix::ABVariables::QUESTS_PLAYER_LEVEL_REQUIREMENT->var_value_changed_listener(std::string("1|20|30"));
	QuestManager::setup();
	const auto definition =
	    author<QuestDefinition>({{"unique_id", "Sample"},
	                             {"quest_type", "MergeCandy"},
	                             {"value", "20"},
	                             {"difficulty", "Hard"},
	                             {"xp", "40"},
	                             {"reward_tier_type", "Silver"},
	                             {"sprite_name", "candy"},
	                             {"localization_key", "DESCRIPTION_QUEST_MERGE_CANDY_LEVEL"}});
	QuestManager::activate_quest(definition, /*is_cooldown_relevant=*/false, QuestSource::Debug)
	    ->update_progress(13);
	return {0};
}
static const Sample s_quest{PopupQuestInfo::CLASS_NAME, &merge_quest};

static Arguments achievements()
{
	const struct {
		const char* name;
		const char* sprite;
		const char* statistic;
		const char* key;
		int32_t goal; // of the first tier
		int32_t num_claimed;
		int32_t num_reached;
	} rows[] = {
	    {"Friend of all", "SpriteAnimal_Tiger", "AcquiredAnimals", "DESCRIPTION_ACHIEVEMENT_ANIMALS", 1, 1,
	     2},
	    {"Tycoon", "coin", "AcquiredCurrencySoft", "DESCRIPTION_ACHIEVEMENT_CASH", 2'500'000, 3, 3},
	    {"Unboxer", "gift", "NumRewards", "DESCRIPTION_ACHIEVEMENT_REWARDS", 25, 0, 0},
	    {"Zoo keeper", "trophy", "AcquiredAnimals", "DESCRIPTION_ACHIEVEMENT_ANIMALS", 1, 5, 5},
	};
	std::vector<Ptr<AchievementDefinition>> definitions;
	for (const auto& row : rows) {
		definitions.push_back(author<AchievementDefinition>({{"unique_id", row.name},
		                                                     {"display_name", row.name},
		                                                     {"sprite", row.sprite},
		                                                     {"difficulty", "Medium"}}));
		auto& tiers = engine::find_field(*definitions.back(), "tiers")
		                  .as<std::vector<Ptr<AchievementTierDefinition>>>();
		for (int32_t tier = 1; tier <= AchievementDefinition::NUM_TIERS; ++tier)
			tiers.push_back(
			    author<AchievementTierDefinition>({{"statistic_type", row.statistic},
			                                       {"lineage_type", "Earth"},
			                                       {"goal_value", std::to_string(row.goal * tier)},
			                                       {"localization_key", row.key}}));
	}
	AchievementManager::install(definitions);
	// Keeps the toast, which would cover the first row, on its cooldown.
	SaveSystem::set_double(ToastAchievement::SAVE_KEY_TIME_DISMISSED, Main::CurrentTime() + 86400);
	for (size_t i = 0; i < definitions.size(); ++i) {
		AchievementManager::Achievements()[i]->set_TierCurrent(rows[i].num_claimed);
		AchievementManager::Achievements()[i]->set_TiersCompleted(rows[i].num_reached);
	}
	return {};
}
static const Sample s_achievements{ScreenAchievements::CLASS_NAME, &achievements};

} // namespace game
