#include "app/narrator.h"
#include "tests/game/tutorials/tutorial_fixture.h"

using namespace tutorial_test;

TEST_CASE("narrator: printing the tutorial hand's position does not stop the hand's drag animation")
{
	GameFolder().play([] {
		start_with_tutorials();
		play_intro(0, 4);
		const engine::SceneObject* const hand =
		    find_shown(wait_for_step(intro_step(4)).object(), "drag_hand");
		REQUIRE(hand);
		Narrator::start();
		float lowest = Player::place_of(*hand).y, highest = lowest;
		for (int frame = 0; frame < 100; ++frame) { // longer than one cycle of the animation
			Player::step();
			lowest = std::min(lowest, Player::place_of(*hand).y);
			highest = std::max(highest, Player::place_of(*hand).y);
		}
		CHECK(highest - lowest > 200);
	});
}
