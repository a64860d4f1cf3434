#include "game/economy/player/player_manager.h"

#include "game/board/board_manager.h"

#include <algorithm>

namespace game {

// The sockets of the current level itself came with its rewards.
void PlayerManager::refresh()
{
	int32_t count = BoardManager::NUM_SOCKETS_MIN;
	for (int32_t level = 0; level < Level(); ++level) count += get_definition(level).get_num_sockets();
	BoardManager::add_sockets(count - BoardManager::NumSockets());
}

void PlayerManager::set_Level(int32_t level)
{
	if (level > Level()) s_level = level;
}

const PlayerLevelDefinition& PlayerManager::get_definition(int32_t level)
{
	static const PlayerLevelDefinition s_none;
	if (!Data() || Data()->m_definitions.empty()) return s_none;
	const auto& rows = Data()->m_definitions;
	return rows[size_t(std::clamp(level, 0, int32_t(rows.size()) - 1))];
}

int32_t PlayerManager::get_candy_level_min() { return get_definition(Level()).CandyLevelMin(); }
int32_t PlayerManager::get_candy_level_max() { return get_definition(Level()).CandyLevelMax(); }
int32_t PlayerManager::get_merge_level_max() { return get_definition(Level()).MergeLevelMax(); }

} // namespace game
