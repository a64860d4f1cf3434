#include "engine/core/loop.h"
#include "framework/runtime/device/app_info.h"
#include "framework/services/variables/ab_variables.h"
#include "game/app/main.h"
#include "game/base/saved_time.h"
#include "game/util/time_helper.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace game {

using engine::TimeSpan;
using hadrix::ABVariables;

// A time cheater's logout date is not saved while the device clock is this many seconds behind the last one.
static constexpr double SECONDS_DEVICE_MAY_LAG = 3600;
// A time cheater earns nothing until the device's clock has caught up with the last logout. A logout that
// lies more days ahead than the longest penalty was saved by a broken clock, and waiting for it could take
// years. The player then waits for the shorter penalty, or setting the clock far ahead would go unpunished.
static constexpr double LONGEST_PENALTY = 30;     // days
static constexpr double BROKEN_CLOCK_PENALTY = 1; // days
static constexpr double MAX_PLAY_TIME = 1e10;     // seconds; about 300 years

static Saved<engine::Date> s_log_out{"Main::LogOut"}; // never corrected: time cheating is found by it
static Saved<int32_t> s_time_cheat_count{"Main::TimeCheatCount", 0, {0, 1'000'000}};
static SavedTime s_install_time{"Main::InstallTime", in_past};
static Saved<float> s_install_version{"Main::InstallVersion"};
static Saved<double> s_play_time{"Main::PlayTimeSeconds", 0, {0, MAX_PLAY_TIME}};

static int64_t ticks_since_base(engine::Date date) { return date.ticks() - Main::BASE_DATE.ticks(); }

double Main::InstallTime() { return s_install_time; }
engine::Date Main::InstallDate() { return BASE_DATE.add_seconds(s_install_time); }
float Main::InstallVersion() { return s_install_version; }
int32_t Main::TimeCheatCounter() { return s_time_cheat_count; }

void Main::set_TimeCheatCounter(int32_t count)
{
	if (count <= s_time_cheat_count) return;
	s_time_cheat_count = count;
	s_clock.is_cheat_session = true;
	accelerate_auto_save();
}

engine::Date Main::get_date(double current_time)
{
	const double ahead = current_time - CurrentTime();
	if (ahead > 0) return Date().add_seconds(ahead);
	if (current_time < InstallTime()) return InstallDate();
	return Date().add_seconds(-std::min(std::floor(-ahead), double(std::numeric_limits<int32_t>::max())));
}

// ---- Following the device

// Returns the later of the device's date and the last logout. Counts a time cheat if the device is too far
// behind the logout.
engine::Date Main::find_login_date(engine::Date device)
{
	if (ABVariables::DEBUG_IS_TIME_CHEATING_ALLOWED) {
		s_clock.is_cheat_session = false;
		s_time_cheat_count = 0;
		return device;
	}
	const engine::Date log_out = s_log_out;
	if (device > log_out) return device;
	const bool is_cheating = float((log_out - device).total_days()) >= ABVariables::TIME_CHEAT_DAYS;
	if (is_cheating && !IsTimeCheater()) set_TimeCheatCounter(TimeCheatCounter() + 1);
	return log_out;
}

void Main::set_time()
{
	GameClock& clock = s_clock;
	const engine::Date device = engine::Date::utc_now();
	clock.login_date_device = device;
	clock.login_date = find_login_date(device);
	const engine::Date log_out = s_log_out.is_stored() ? s_log_out.get() : device;
	// Positive even if the device's clock was before 2018, because 0 and less mean "never" to some features.
	clock.last_logout = std::max(1.0, double(ticks_since_base(log_out)) * SECONDS_PER_TICK);
	clock.login_ticks_device = ticks_since_base(device);
	if (clock.is_cheat_session) { // The game clock follows the device clock, even backwards.
		clock.login_ticks = ticks_since_base(std::min(device, clock.login_date));
		clock.ticks = device.ticks();
	} else { // The game clock never goes back while the program runs.
		clock.login_ticks = std::max(clock.login_ticks + clock.elapsed, ticks_since_base(clock.login_date));
		clock.ticks = std::max(clock.ticks + clock.elapsed, device.ticks());
	}
	clock.elapsed = 0;
	if (!s_install_time.is_stored()) {
		s_install_time = double(clock.login_ticks) * SECONDS_PER_TICK;
		s_install_version = hadrix::AppInfo::Instance()->Version();
	}
	update_times();
}

void Main::update_times()
{
	GameClock& clock = s_clock;
	const double delta = engine::Loop::current().time().unscaled_delta;
	const int64_t elapsed_device = engine::Date::utc_now().ticks() - clock.ticks;
	// After the device's clock was set back, the game clock goes on by the length of each frame. Once the
	// device has caught up, the game clock follows it again, so time that is set forward a second time counts
	// once.
	const int64_t elapsed_frames = clock.elapsed + TimeSpan::from_seconds(delta).ticks;
	clock.elapsed = elapsed_device < clock.elapsed ? elapsed_frames : elapsed_device;
	clock.date = clock.login_date + TimeSpan{clock.elapsed};
	clock.date_device = clock.login_date_device + TimeSpan{clock.elapsed};
	clock.current_time = double(clock.elapsed + clock.login_ticks) * SECONDS_PER_TICK;
	clock.current_time_device = double(clock.elapsed + clock.login_ticks_device) * SECONDS_PER_TICK;
	clock.is_time_cheater =
	    clock.is_cheat_session || TimeCheatCounter() >= ABVariables::TIME_CHEAT_COUNT.Value();
	update_midnight();
	clock.seconds_current_session += delta;
	clock.seconds_in_game += delta;
	clock.seconds_out_of_sync = get_seconds_out_of_sync();
	clock.seconds_since_install = clock.current_time - InstallTime();
}

void Main::update_midnight()
{
	GameClock& clock = s_clock;
	const double left = clock.midnight - clock.current_time;
	if (left >= 0 && left < TimeHelper::SECONDS_IN_DAYS_01) return;
	const TimeSpan reset = TimeSpan::from_seconds(TimeHelper::SECONDS_IN_HOURS_04);
	engine::Date next = clock.date.midnight() + reset;
	if (next < clock.date) next = next.add_days(1);
	const engine::Date now = engine::Date::utc_now();
	const TimeSpan utc_offset = now.to_local() - now;
	clock.midnight = clock.current_time + (next - clock.date).total_seconds();
	clock.midnight_local = clock.midnight - (reset + utc_offset).total_seconds();
	on_main_midnight_updated_event();
}

double Main::get_seconds_out_of_sync()
{
	if (ABVariables::DEBUG_IS_TIME_CHEATING_ALLOWED) return 0;
	if (s_clock.is_cheat_session) return TimeHelper::SECONDS_IN_YEAR;
	return std::abs((s_clock.login_date_device - s_clock.login_date).total_seconds());
}

// ---- In the save

void Main::load_play_time()
{
	const float by_older_versions = SaveSystem::get_float(s_play_time.key());
	s_clock.seconds_in_game = s_play_time.is_stored() ? s_play_time : by_older_versions;
}

// Returns whether the last logout was saved by a clock that was far ahead. If the device's clock shows a time
// before the install date, it is itself the broken one.
static bool is_log_out_wrong(engine::Date device)
{
	return (s_log_out.get() - device).total_days() > LONGEST_PENALTY && device > Main::InstallDate();
}

void Main::save_logout_date()
{
	s_play_time = SecondsInGame();
	const engine::Date device = engine::Date::utc_now();
	if (TimeCheatCounter() < ABVariables::TIME_CHEAT_COUNT.Value())
		s_log_out = std::min(Date(), device);
	else if (is_log_out_wrong(device))
		s_log_out = device.add_days(BROKEN_CLOCK_PENALTY);
	else if (SecondsOutOfSync() < SECONDS_DEVICE_MAY_LAG)
		s_log_out = Date();
}

} // namespace game
