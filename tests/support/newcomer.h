// Tests start with every tutorial step complete. This header lets one start as a new player does.
#pragma once

#include "game/tutorials/tutorial_manager.h"

// Call first in each play() that should have tutorials, before any frame is stepped.
inline void start_with_tutorials() { game::TutorialManager::IsCompletedAtSetup = false; }
