// Tests start without festivals, so that no perk or popup depends on the day they run. This header lets one
// start with them. A new save then has the initial festival, active from that moment on any date.
#pragma once

#include "game/economy/player/player_manager.h"
#include "game/events/festival/festival_manager.h"
#include "game/events/festival/ui/popup_festival_state.h"
#include "platform/leanplum/festival_rotation.h"

// Call first in each play() that should have festivals, before any frame is stepped.
inline void start_with_festivals() { platform::FestivalRotation::IsServed = true; }

// Raises the player to the level that unlocks festivals, without the popup that announces them.
inline void unlock_festivals()
{
	game::PlayerManager::set_Level(game::FestivalManager::PlayerLevelRequirement());
	game::FestivalManager::refresh();
	game::PopupFestivalState::set_IsPending(false);
}
