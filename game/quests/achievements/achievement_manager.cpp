/*
 * Drives both kinds of achievement from static state, with one endless coroutine for each. The
 * local poll raises tiers and counts the achievements with a waiting reward; the social poll
 * watches that count and looks at its own goals when it has changed. A claim triggers both checks
 * at once, without waiting for the polls. Social goals have to be registered by
 * init_social_achievements() before any check of them has an effect.
 */
#include "game/quests/achievements/achievement_manager.h"

#include "framework/social/achievements_manager.h"
#include "game/economy/statistics/statistics.h"
#include "game/quests/achievements/achievement.h"
#include "game/social/game_social_manager.h"
#include "game/util/collection_helper.h"

#include <algorithm>

namespace game {

using hadrix::AchievementsManager;

static constexpr float DELAY_START = 5; // seconds

void AchievementManager::setup()
{
	add_listeners();
	install(AchievementDefinition::EMPTY_ARRAY);
	AchievementsManager::Instance().initialize();
	start_coroutine(poll_local(), s_coroutine_poll_local);
	start_coroutine(poll_social(), s_coroutine_poll_social);
}

void AchievementManager::add_listeners()
{
	// Lets setup() run again without listening twice to the same event.
	remove_listeners();
	listen<&on_achievement_claimed_listener>(Achievement::on_achievement_claimed_event);
	// Login and the social poll may both ask for the registration; a flag lets only the first one
	// through.
	listen<&init_social_achievements>(GameSocialManager::on_game_social_login_complete_event);
}

void AchievementManager::on_achievement_claimed_listener()
{
	// Brings the unclaimed count up to date right after a claim, instead of up to 2 seconds later.
	check_achievements();
	check_achievements_social(/*is_first_check=*/false);
}

void AchievementManager::localize_strings()
{
	for (const Ptr<AchievementDefinition>& definition : s_definitions)
		if (definition) definition->localize_strings();
}

// ---- Local achievements

void AchievementManager::install(const std::vector<Ptr<AchievementDefinition>>& definitions)
{
	s_definitions = definitions;
	s_achievements.clear();
	// A null definition gets an achievement too, so both lists keep the same length and order.
	for (const Ptr<AchievementDefinition>& definition : s_definitions)
		s_achievements.push_back(Achievement::create(definition));
}

Ptr<Achievement> AchievementManager::get_first_ready()
{
	return CollectionHelper::find(s_achievements,
	                              [](const Ptr<Achievement>& each) { return each->IsReady(); });
}

// Counts anew at each call, unlike NumUnclaimedAchievements(), which keeps the result of the last
// check.
int32_t AchievementManager::get_num_ready()
{
	return int32_t(std::ranges::count_if(s_achievements, &Achievement::IsReady));
}

void AchievementManager::check_achievements()
{
	s_num_unclaimed_achievements = 0;
	for (const Ptr<Achievement>& achievement : s_achievements) {
		if (achievement->IsComplete()) continue;
		// Comes before the test for a waiting reward, so a tier reached now is counted in the same
		// round. An achievement that has passed three goals at once needs three rounds to reach
		// them all. It still adds 1 to the count, however many of its tiers wait.
		achievement->check_tier_progress();
		if (achievement->IsReady()) ++s_num_unclaimed_achievements;
	}
}

engine::Routine AchievementManager::poll_local()
{
	co_await engine::after(DELAY_START);
	while (true) {
		check_achievements();
		co_await engine::after(POLL_RATE_LOCAL);
	}
}

// ---- Social achievements

static bool is_reached(const AchievementManager::AchievementSocial& entry)
{
	// The total over all lineages is read only if the goal names no lineage and the statistic
	// supports it; otherwise the value comes from the lookup by lineage.
	const bool is_global = entry.LineageType == LineageType::Invalid &&
	                       Statistics::is_statistic_supported_globaly(entry.StatisticType);
	const double value = is_global ? Statistics::get_statistic(entry.StatisticType)
	                               : Statistics::get_statistic(entry.LineageType, entry.StatisticType);
	return value >= entry.GoalValue;
}

static void add_social(const std::string& id, bool is_complete)
{
	// The registry sees a goal as 0 of 1 or 1 of 1, so partial progress is not shown there.
	AchievementsManager::Instance().add_achievement(id, /*target_amount=*/1.0f, is_complete ? 1.0f : 0.0f, "",
	                                                "",
	                                                /*is_hidden=*/false, /*has_claimed=*/false);
}

static void complete_social(const std::string& id, bool is_first_check)
{
	AchievementsManager& registry = AchievementsManager::Instance();
	// Later checks leave out what is already completed; otherwise each of them would report every
	// reached goal again.
	if (is_first_check || !registry.is_achievement_completed(id)) registry.complete_achievement(id);
}

void AchievementManager::init_social_achievements()
{
	if (s_social_achievments_added) return;
	// Goals already met are registered as completed, so a later check would pass over them. That
	// is why the first check reports them regardless.
	for (const AchievementSocial& entry : ACHIEVEMENTS_SOCIAL) add_social(entry.Id, is_reached(entry));
	add_social(ACHIEVEMENT_MASTER_OF_THE_UNIVERSE, /*is_complete=*/false);
	s_social_achievments_added = true;
}

void AchievementManager::check_achievements_social(bool is_first_check)
{
	if (!s_social_achievments_added || !GameSocialManager::IsLoggedIn()) return;
	size_t num_reached = 0;
	for (const AchievementSocial& entry : ACHIEVEMENTS_SOCIAL) {
		if (!is_reached(entry)) continue;
		// Counts goals reached, not goals reported, because the comparison after the loop needs
		// those from earlier checks too.
		++num_reached;
		complete_social(entry.Id, is_first_check);
	}
	if (num_reached == ACHIEVEMENTS_SOCIAL.size())
		complete_social(ACHIEVEMENT_MASTER_OF_THE_UNIVERSE, is_first_check);
}

engine::Routine AchievementManager::poll_social()
{
	co_await engine::after(DELAY_START);
	init_social_achievements();
	// Registration takes place 5 seconds after the start and the first check after 10.
	co_await engine::after(DELAY_START);
	check_achievements_social(/*is_first_check=*/true);
	while (true) {
		// Taken before the wait and compared after it. If one reward was reached and another
		// claimed in those 120 seconds, the count is the same and the round is skipped, but the
		// claim has already run the social check through its listener.
		const int32_t num_unclaimed = NumUnclaimedAchievements();
		co_await engine::after(POLL_RATE_SOCIAL);
		if (NumUnclaimedAchievements() == num_unclaimed) continue;
		init_social_achievements();
		check_achievements_social(/*is_first_check=*/false);
	}
}

} // namespace game
