/*
 * Builds choreographies and their Bezier paths from one template and measures where the target is
 * and when each phase ends. Without options a run takes 0.3 s to show, 1 s to fly and 0.25 s to
 * land, 1.55 s in all, and the times in the tests are sums of these numbers. make() hooks up a
 * listener that counts how often each choreography finishes, which is how the tests notice a
 * finish that is missing or comes twice.
 */
#include "engine/ui/label.h"
#include "game/fx/animation/choreography.h"
#include "game/fx/animation/ellipse_path.h"
#include "game/fx/sound/sound_manager.h"
#include "tests/game/fx/fx_fixture.h"

#include <map>

using namespace game;
using engine::SceneObject;
using engine::Vec3;

namespace {

// Returns the template of a choreography that shows for 0.3 s, flies for 1 s from the origin over x=4 y=8 to
// x=8 y=0, and lands for 0.25 s.
std::string flight(const std::string& attributes, const std::string& inside = {})
{
	return R"(<box class="Choreography" position="0 0 0" )" + attributes + R"(>
		<box name="flying" position="0 0 0">
			<label field="label" text="old">
				<tween field="tweens_show" scale="0 1" time="0.3"/>
				<tween field="tweens_land" scale="1 0" time="0.25"/>
			</label>
		</box>
		<box class="BezierPath" field="bezier" position="0 0 0" target="flying" duration="1">
			<box field="transforms" position="0 0 0"/>
			<box name="middle" field="transforms" position="4 8 0"/>
			<box field="transforms" position="8 0 0"/>
		</box>)" +
	       inside + "</box>";
}

// A choreography that has not finished yet reads as 0, because operator[] adds a zero for a new
// key.
std::map<const Choreography*, int> s_finishes;
void count_finish(Choreography* finished) { ++s_finishes[finished]; }

Choreography& make(const std::string& text)
{
	// make() runs many times, so the listener is removed before it is added. Otherwise one finish
	// would be counted several times.
	Choreography::on_finished_event.remove<&count_finish>();
	Choreography::on_finished_event.add<&count_finish>();
	return *build(text).get<Choreography>();
}

bool is_near(Vec3 a, Vec3 b) { return (a - b).length() < 0.001f; }

} // namespace

TEST_CASE("a Bezier path is straight to its first midpoint, curved to its last and straight to its end")
{
	play_game([] {
		BezierPath& path = *make(flight("")).BezierPath();
		// The midpoints are (2, 4) and (6, 4), reached after one and two thirds of t. At 0.5 the
		// curve between them gives x = 2/4 + 4/2 + 6/4 = 4 and y = 4/4 + 8/2 + 4/4 = 6. Values of
		// t outside 0 to 1 are held at the ends.
		const std::pair<float, Vec3> POINTS[] = {{-1, {0, 0}},   {1 / 6.f, {1, 2}}, {1 / 3.f, {2, 4}},
		                                         {0.5f, {4, 6}}, {1, {8, 0}},       {1.75f, {8, 0}}};
		for (const auto& [t, expected] : POINTS) CHECK_MESSAGE(is_near(path.get_position(t), expected), t);
		CHECK(path.get_position(path.get_t_for_x(3, 0.05f)).x == about(3));
		// The path ends at x = 8, so no t belongs to 8.1, and -1 says so.
		CHECK(path.get_t_for_x(8.1f, 1) == -1);

		path.set_points({{1, 1}, {2, 2}}); // one point too few: the path stays the same
		CHECK(path.CachedPoints()[1] == Vec3{4, 8});
		path.set_points({{1, 1}, {2, 2}, {3, 3}});
		CHECK(is_near(path.get_position(0.5f), {2, 2}));

		// From (5, 5) the path runs down to (2, 2) and then up to (3, 3). At its end, where
		// T_Start = 1 puts the target, it therefore points along (1, 1).
		path.play({.Start = Vec3{5, 5}, .T_Start = 1.f, .LookAtPath = true});
		CHECK(is_near(path.Target()->world().rotation * Vec3{0, 0, 1}, Vec3{1, 1}.normalized()));
		CHECK(path.get_start({}) == Vec3{5, 5});

		const EllipsePath ellipse{path.Target(), 2, 1};
		// The target is now at (3, 3). A quarter of the way round, the ellipse is directly above
		// it by its second radius, 1.
		CHECK(is_near(ellipse.evaluate(0.25f), {3, 4}));
	});
}

TEST_CASE("a path shifts its midpoints at random within the given range, and ends at a moving target")
{
	play_game([] {
		Choreography& owner = make(flight(""));
		BezierPath& path = *owner.BezierPath();
		for (int run = 0; run < 20; ++run) {
			path.play({.JitterWaypoints = {1, 0}});
			// The offset is measured from the original (4, 8) in every run, so shifts that added
			// up from one play to the next would leave the range.
			const Vec3 offset = owner.object().find("middle")->position() - Vec3{4, 8};
			CHECK((offset.x != 0 && std::abs(offset.x) <= 1 && offset.y == 0));
		}
		SceneObject& end = build(R"(<box position="8 0 0"/>)");
		path.play({.End = &end, .IsEndMoving = true});
		run_for(0.2);
		// The end moves after the flight has begun, so the path has to follow it and not the place
		// it had at the start.
		end.set_position({20, 0});
		run_until([&] { return !path.IsPlaying(); });
		CHECK(is_near(path.Target()->position(), {20, 0}));
		CHECK_FALSE(path.object().active_self());
	});
}

TEST_CASE("a choreography shows, flies and lands in the time that calculate_duration() returns")
{
	play_game([] {
		Choreography& run = make(flight(R"(on_bezier_finish_sound="FlyoffEggBoxEnd" random_rotation="-30")"));
		SceneObject& target = *run.BezierPath()->Target();
		run.play({.BezierOptions = {.End = Vec3{9, 9}},
		          .Text = "+5",
		          .ShowDelay = 0.5f,
		          .HideTargetAfterLand = true,
		          .DestroyOnFinish = true});
		const double start = now();
		// 0.5 s of delay + 0.3 s + 1 s + 0.25 s = 2.05 s.
		CHECK(run.calculate_duration() == about(2.05));
		CHECK_FALSE(target.active_self());
		CHECK(target.in_children<engine::UILabel>()->text() == "+5");
		// At 0.7 s the delay is over but the show phase lasts until 0.8 s, so the target is
		// visible and has not moved.
		run_for(0.7);
		CHECK(target.active_self());
		CHECK(target.position() == Vec3{});
		run_for(0.6);
		CHECK(target.euler().z > 330); // turns from -30 degrees to 0, not the long way round

		run_until([&] { return !run.IsPlaying(); });
		CHECK(now() - start == about(2.07));
		CHECK(is_near(target.position(), {9, 9}));
		CHECK_FALSE(target.active_self());
		CHECK(SoundManager::get_audio_player(SoundType::FlyoffEggBoxEnd, /*looping=*/false));
		CHECK(s_finishes[&run] == 1);

		const engine::Ref<Choreography> doomed = &run;
		const double finished = now();
		// The object must be destroyed 1 s after the finish even though it is inactive by then.
		run.object().set_active(false);
		run_until([&] { return !doomed; });
		CHECK(now() - finished == about(1));
	});
}

TEST_CASE("a choreography that is skipped in any phase finishes once")
{
	play_game([] {
		// At these times the choreography waits, shows, flies, lands, and waits for its sub-choreographies.
		for (const double seconds : {0.1, 0.6, 1.2, 1.9, 2.3}) {
			CAPTURE(seconds);
			Choreography& parent = make(flight(R"(show_delay="0.5")"));
			auto& subs =
			    engine::find_field(parent, "sub_choreography").as<std::vector<engine::Ref<Choreography>>>();
			// Each of these takes 1 + 1.55 = 2.55 s, longer than the parent's own phases, so at
			// 2.3 s the parent is still waiting for them.
			subs = {&make(flight(R"(show_delay="1")")), &make(flight(R"(show_delay="1")"))};
			int flight_ends = 0;
			parent.play([&] { ++flight_ends; });
			run_for(seconds);
			CHECK(s_finishes[&parent] == 0);
			parent.skip();
			CHECK_FALSE(parent.IsPlaying());
			CHECK(s_finishes[&parent] == 1);
			parent.skip();
			run_for(3.5);
			CHECK(s_finishes[&parent] == 1);
			// The sub-choreographies start when the parent's delay of 0.5 s is over. A skip at 0.1
			// s comes before that, so they are not played at all.
			CHECK(s_finishes[subs[0].get()] == (seconds > 0.5));
			// The callback for the end of the flight runs once, whether the skip comes before,
			// during or after the flight.
			CHECK(flight_ends == 1);
			CHECK(is_near(parent.BezierPath()->Target()->position(), {8, 0}));
		}
	});
}

TEST_CASE("a choreography waits for its sub-choreographies and survives callbacks that skip or replay it")
{
	play_game([] {
		Choreography &parent = make(flight("")), &sub = make(flight(""));
		engine::find_field(parent, "sub_choreography").append().as<engine::Ref<Choreography>>() = &sub;
		const double start = now();
		parent.play({.SubOptions = {{.ShowDelay = 1}}});
		run_until([&] { return s_finishes[&parent] == 1; });
		// The sub-choreography needs 1 + 1.55 = 2.55 s and the parent itself 1.55 s, so the longer
		// one decides when the parent finishes.
		CHECK(now() - start == about(2.6));

		// The skip comes from inside the callback at the end of the flight. It adds one finish to
		// the one from the run with the parent.
		sub.play([&] { sub.skip(); });
		run_for(2);
		CHECK(s_finishes[&sub] == 2);

		// A choreography that is restarted while it lands plays again from its beginning.
		sub.play();
		// Landing lasts from 1.3 s to 1.55 s, so the restart falls into it. The interrupted run
		// must not finish, and the new one is still playing after 1 s and done after 2 s.
		run_for(1.45);
		sub.play();
		run_for(1);
		CHECK(sub.IsPlaying());
		run_for(1);
		CHECK(s_finishes[&sub] == 3);

		Choreography& replayed = make(flight("", R"(<box name="replayer" position="0 0 0"/>)"));
		engine::Component* const replayer = replayed.object().find("replayer")->add("AnimBase");
		engine::find_field(*replayer, "choreography").as<engine::Ref<Choreography>>() = &replayed;
		// The third flight ends at 3 * 2.3 = 6.9 s and its landing at 7.15 s, while the fourth
		// round would not start before 7.9 s.
		run_for(7.5); // three rounds: a pause of 1 s, then 1.3 s until the flight ends
		CHECK(s_finishes[&replayed] == 3);
	});
}
