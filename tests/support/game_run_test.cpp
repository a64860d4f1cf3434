#include "tests/support/game_run.h"

#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/system/files.h"
#include "tests/support/child_process.h"

#include <doctest/doctest.h>
#include <poll.h>
#include <sys/wait.h>

TEST_CASE("a second launch of the game finds the files of the first, and its static variables are new")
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

TEST_CASE("a check that fails in the game's process fails the test" * doctest::should_fail())
{
	GameFolder().play([] { CHECK(1 == 2); });
}

TEST_CASE("an error that the game logs fails the test" * doctest::should_fail())
{
	GameFolder().play([] { engine::log_error("this is wrong"); });
}

TEST_CASE("a game that hangs is killed when its test is killed")
{
	GameFolder folder;
	int alive[2]; // The pipe reaches its end once no process holds the writing side.
	REQUIRE(pipe(alive) == 0);
	const pid_t test = fork_child();
	if (test == 0) {
		folder.play([&] {
			const pid_t game = getpid();
			(void)!write(alive[1], &game, sizeof game);
			while (true) pause();
		});
		_exit(0);
	}
	close(alive[1]);
	pid_t game = 0;
	REQUIRE(read(alive[0], &game, sizeof game) == sizeof game);
	kill(test, SIGKILL);
	waitpid(test, nullptr, 0);
	pollfd end{alive[0], POLLIN, 0};
	const bool has_died = poll(&end, 1, /*timeout=*/20'000) == 1;
	CHECK(has_died);
	if (!has_died) kill(game, SIGKILL);
	close(alive[0]);
}
