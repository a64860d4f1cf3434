// Corrects times that were saved while the device's clock was ahead. After the clock has been put right, what
// waits for them would stay away for as long as the clock was ahead. The times of a time cheater are left
// alone.
#pragma once

#include "game/save/saved.h"

namespace game {

class CooldownBase;

// Times are seconds of the game clock.
void correct_daily_reset(Saved<double>& time);        // more than a day ahead: becomes the next reset
void limit_wait(Saved<double>& time, double longest); // further ahead than `longest` seconds: moves to there
void limit_wait(CooldownBase& cooldown, double longest);

} // namespace game
