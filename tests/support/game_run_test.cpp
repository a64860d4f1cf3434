#include "tests/support/game_run.h"

#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/system/files.h"

#include <doctest/doctest.h>

TEST_CASE("the game starts, keeps what it wrote, and starts again with clean statics")
{
	static int s_starts = 0;
	GameFolder folder;
	folder.play([] {
		CHECK(++s_starts == 1);
		run_until([] { return engine::Loop::current().scene_name() == "Loading"; });
		CHECK(engine::replace_file(engine::data_folder() + "/kept", "here"));
	});
	folder.play_and_kill([] {
		CHECK(++s_starts == 1);
		CHECK(engine::read_file(engine::data_folder() + "/kept") == "here");
	});
}

// Failures in the forked game must reach the parent test.
TEST_CASE("a failure in the game's process is a failure here" * doctest::should_fail())
{
	GameFolder().play([] { CHECK(1 == 2); });
}

TEST_CASE("what the game reports is a failure here" * doctest::should_fail())
{
	GameFolder().play([] { engine::log_error("this is wrong"); });
}
