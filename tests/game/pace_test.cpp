// The pace of the shipped content for one seed. `./bench pace` measures more seeds, and the weeks.
#include "tests/support/game_run.h"
#include "tests/support/simulated_player.h"

#include <doctest/doctest.h>

static constexpr double MINUTE = 60;

TEST_CASE("pace: the first hour keeps bringing something new, and a move is never far")
{
	GameFolder().play([] {
		SimulatedPlayer player(/*seed=*/1);
		player.play(60 * MINUTE);
		CHECK(player.time_of_animal(1) <= 1 * MINUTE);
		CHECK(player.first_feeding() <= 2 * MINUTE);
		CHECK(player.time_of_level(2) <= 4 * MINUTE);
		CHECK(player.time_of_level(5) <= 25 * MINUTE);
		CHECK(player.time_of_habitat(2) <= 30 * MINUTE);
		CHECK(player.longest_lull() <= 7 * MINUTE);
		CHECK(player.longest_wait() <= 40);

		// Too fast is a drift as well: the content has to last for weeks.
		CHECK(player.progress().level <= 10);
		CHECK(player.progress().habitats <= 5);
	});
}
