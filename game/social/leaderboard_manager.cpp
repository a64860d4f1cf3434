#include "game/social/leaderboard_manager.h"

#include "game/animals/animal.h"
#include "game/app/main.h"
#include "game/economy/statistics/statistics.h"

namespace game {

void LeaderboardManager::setup()
{
	add_listeners();
	post_scores();
}

void LeaderboardManager::add_listeners()
{
	remove_listeners();
	listen<&on_animal_acquired_listener>(Animal::on_animal_acquired_event);
}

void LeaderboardManager::post_scores()
{
	if (!s_is_dirty) return;
	if (!Main::IsTimeCheater())
		s_leaderboards[LEADERBOARD_LIFETIME_ANIMALS_ACQUIRED] = Statistics::get_num_animals_acquired();
	s_is_dirty = false;
}

} // namespace game
