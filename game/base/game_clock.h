// The readings of the game clock. Main updates them once a frame. Features read them through Main; code that
// may not include Main reads s_game_clock.
#pragma once

#include "engine/values/date.h"

namespace game {

// Times are seconds since the start of 2018, UTC. Ticks are 100 nanoseconds.
struct GameClock {
	double current_time = 0;
	double current_time_device = 0;
	double last_logout = 0; // the end of the last session or, after a pause, the begin of that pause
	double midnight = 0;
	double midnight_local = 0;
	double seconds_current_session = 0;
	double seconds_in_game = 0;
	double seconds_out_of_sync = 0;
	double seconds_since_install = 0;
	engine::Date date;
	engine::Date date_device;
	engine::Date login_date;
	engine::Date login_date_device;
	int64_t login_ticks = 0;        // since the start of 2018
	int64_t login_ticks_device = 0; // since the start of 2018
	int64_t ticks = 0;              // the device clock's reading from which `elapsed` counts
	int64_t elapsed = 0;            // ticks
	bool is_cheat_session = false;
	bool is_time_cheater = false;
};

inline GameClock s_game_clock;

} // namespace game
