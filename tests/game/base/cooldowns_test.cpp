#include "engine/values/date.h"
#include "game/app/main.h"
#include "game/base/cooldown.h"
#include "game/base/timed_effect.h"
#include "tests/engine/system/scratch.h"

#include <doctest/doctest.h>

using namespace game;

namespace {

// An empty save and a game clock that starts at `base` + 1000 seconds. Each instance has a much later `base`,
// because the game clock never goes back while the tests run.
struct Clock {
	static inline int s_starts = 0;
	const double base = ++s_starts * 1e8;
	ScratchFolder folder;
	Clock()
	{
		engine::set_data_folder(folder.path);
		SaveSystem::load_game_state();
		engine::Date::set_utc_now(Main::BASE_DATE.add_seconds(base + 1000));
		Main::set_time();
	}
	~Clock() { engine::Date::set_utc_now({}); }
	void set(double seconds) const
	{
		engine::Date::set_utc_now(Main::BASE_DATE.add_seconds(base + seconds));
		Main::update_times();
	}
};

} // namespace

TEST_CASE("a running cooldown ignores start() until its end, and restart() begins it anew")
{
	const Clock clock;
	Cooldown cooldown("Test::Cooldown", within(100));
	cooldown.restart();
	cooldown.add(60);
	CHECK_FALSE(cooldown.IsActive());
	cooldown.start(30);
	clock.set(1020);
	cooldown.start(50);
	CHECK(cooldown.SecondsRemaining() == doctest::Approx(10));
	cooldown.add(5);
	CHECK(Cooldown("Test::Cooldown", within(100)).SecondsRemaining() == doctest::Approx(15));
	cooldown.restart();
	CHECK(cooldown.SecondsRemaining() == doctest::Approx(30));
	clock.set(1051);
	CHECK(cooldown.SecondsRemaining() == 0);

	CooldownRandom random("Test::Random", 5, 6);
	random.start(500);
	random.start();
	CHECK(random.SecondsRemaining() >= 4.999);
	CHECK(random.SecondsRemaining() <= 6.001);
	CHECK(random.Duration == 500);
}

TEST_CASE("a timed effect multiplies while it runs, and a pause does not use up its time")
{
	const Clock clock;
	TimedEffect effect("Test::Effect", 2);
	effect.pause();
	clock.set(1010);
	effect.unpause(); // does not start an effect that was never started
	CHECK(effect.SecondsRemaining() == 0);
	effect.add_time(100);
	CHECK(effect.TimeStart() - clock.base == doctest::Approx(1010));
	CHECK(effect.apply_coefficient(3, effect.TimeStart()) == 6);
	CHECK(effect.apply_coefficient(3, effect.TimeEnd()) == 6);
	CHECK(effect.apply_coefficient(3, effect.TimeEnd() + 1) == 3);

	clock.set(1090);
	effect.pause();
	clock.set(1140);
	CHECK(effect.SecondsRemaining() == doctest::Approx(20));
	CHECK(effect.SecondsPaused() == doctest::Approx(50));
	CHECK(effect.apply_coefficient(3, clock.base + 1100) == 3);
	effect.unpause();
	CHECK(effect.TimeEnd() - clock.base == doctest::Approx(1160));

	effect.start(60);
	CHECK(effect.TimeStart() - clock.base == doctest::Approx(1010));
	CHECK(TimedEffect("Test::Effect").SecondsRemaining() == doctest::Approx(60));
	clock.set(1300);
	effect.update_coefficient(9);
	CHECK(effect.Coefficient() == 2);
	effect.start(10);
	CHECK(effect.TimeStart() - clock.base == doctest::Approx(1300));
	effect.clear();
	CHECK(effect.TimeEnd() == 0);
}
