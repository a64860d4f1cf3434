// Tweens, clips and state machines, frame by frame.
#include "engine/core/loop.h"
#include "engine/motion/animation.h"
#include "engine/motion/clip.h"
#include "engine/motion/state_machine.h"
#include "engine/motion/tween_scale_per_axis.h"
#include "engine/motion/tween_values.h"
#include "engine/ui/layout/layout.h"
#include "engine/ui/root.h"

#include <doctest/doctest.h>

using namespace engine;
using doctest::Approx;

namespace {

SceneObject& add_object(const char* name = "object") { return Loop::current().root().add_child(name); }
void step(int tenths = 1)
{
	while (tenths--) Loop::current().step(0.1f);
}
// Adds a tween that moves the object 100 units upwards.
TweenValues& rise(SceneObject& object, float seconds, float delay = 0)
{
	TweenValues& tween = object.add<TweenValues>();
	tween.set_position({0, 0}, {0, 100});
	tween.set_duration(seconds);
	tween.set_delay(delay);
	return tween;
}

} // namespace

TEST_CASE("a tween plays forwards, backwards and from its current position, and finishes once")
{
	SceneObject& object = add_object();
	TweenValues& tween = rise(object, 0.5f, 0.2f);
	int ends = 0;
	tween.on_finished().add([&] { ++ends; });
	const auto y = [&] { return object.position().y; };
	object.set_position(Vec2{0, 7});
	step(3);
	CHECK(y() == 7); // not played yet

	CHECK(tween.play() == Approx(0.7));
	CHECK(y() == 0);
	step(2);
	CHECK(y() == Approx(0));
	step(2);
	CHECK(y() == Approx(40));
	tween.set_delay(0);
	CHECK(tween.play(false, true) == Approx(0.5));
	step();
	CHECK(y() == Approx(20));
	tween.play(true, false);
	step(4);
	CHECK(y() == Approx(100));
	CHECK(ends == 1);
	CHECK_FALSE(tween.is_enabled_self());

	tween.play();
	tween.skip();
	CHECK(y() == 100);
	tween.sample(0.25f, false);
	CHECK(y() == 25);
	tween.set_curve(Curve::parse("0:0 0.5:2 1:1"));
	tween.sample(0.5f, false);
	CHECK(y() == Approx(200)); // curves may overshoot
}

TEST_CASE("playing several tweens returns the longest duration among those that do not loop")
{
	SceneObject& object = add_object();
	Tween &swing = rise(object, 0.4f), &wheel = rise(add_object(), 0.4f);
	swing.set_style(Tween::Style::PingPong);
	wheel.set_style(Tween::Style::Loop);
	Tween &late = rise(add_object(), 0.5f, 0.2f), &even = rise(add_object(), 0.7f),
	      &odd = rise(add_object(), -3);
	Ref<Tween> last;
	CHECK(play({nullptr, &swing, &wheel, &late, &even, &odd}, true, true, &last) == Approx(0.7));
	CHECK(last.get() == &late);
	CHECK(play({&odd}) == 0);
	swing.skip(); // has no end to skip to
	step(5);
	CHECK(swing.factor() == Approx(0.75));
	CHECK(wheel.factor() == Approx(0.25));
	step(5);
	CHECK(swing.factor() == Approx(0.5));
	CHECK(swing.is_playing());
}

TEST_CASE("a tween that plays by itself starts again whenever its object is activated")
{
	SceneObject& object = add_object();
	TweenValues& tween = rise(object, 0.2f);
	object.set_active(false);
	tween.set_plays_by_itself(true);
	for (int i = 0; i < 2; ++i) {
		object.set_active(true);
		CHECK(object.position().y == 0);
		step(4);
		CHECK(object.position().y == Approx(100));
		CHECK_FALSE(tween.is_playing());
		object.set_active(false);
	}
}

TEST_CASE("tweens move, scale and fade a widget without changing its layout")
{
	UIRoot& root = UIRoot::make(Loop::current().root());
	UIWidget& widget = root.object().add_child("w").add<UIWidget>();
	widget.set_size({200, 50});
	widget.left().is_held = true;
	widget.left().absolute = 10;
	step();
	const Vec2 place = widget.place();
	CHECK(place.x == Approx(-250));
	TweenValues& tween = widget.object().add<TweenValues>();
	tween.set_position({0, 40}, {0, 0});
	tween.set_size({100, 50}, {400, 50});
	tween.set_alpha(0, 2);
	tween.set_duration(1);
	tween.play();
	CHECK(widget.object().position().xy() == place + Vec2{0, 40});
	tween.sample(1, true);
	CHECK(widget.object().position().xy() == place);
	CHECK(widget.object().scale().x == 2);
	CHECK(widget.size().x == 200);
	CHECK(widget.alpha() == 1);

	TweenScalePerAxis& axes = widget.object().add<TweenScalePerAxis>();
	axes.set_to({2, 3, 1});
	axes.OnUpdate(0.5f, false);
	CHECK(axes.Value() == Vec3{1.5f, 2, 1});
}

namespace {

AnimationClip& clip(SceneObject& on, const char* name, float length, const char* turn, const char* scale = "")
{
	AnimationClip& made = on.add<AnimationClip>();
	made.set_name(name);
	made.set_length(length);
	AnimationTrack& track = made.tracks().emplace_back();
	track.of = &on;
	track.turn = Curve::parse(turn);
	track.scale = Curve::parse(scale);
	return made;
}
float turn_of(SceneObject& object) { return object.euler().z; }

} // namespace

TEST_CASE("animation clips cross-fade, run their callbacks on time and leave the object in their last pose")
{
	SceneObject& object = add_object();
	AnimationClip& nod = clip(object, "nod", 1, "0:0:40 1:40:40", "0:2 1:2");
	AnimationClip& spin = clip(object, "spin", 0.5f, "0:90 0.5:90");
	spin.set_looping(true);
	std::string log;
	for (const auto& [time, word] : {std::pair{0.f, "begin "}, {0.45f, "middle "}, {1.f, "end "}}) {
		AnimationMoment& moment = nod.moments().emplace_back();
		moment.time = time;
		moment.calls.add([&log, word = std::string(word)] { log += word; });
	}
	spin.moments().emplace_back().calls.add([&] { log += "round "; });
	Animation& animation = object.add<Animation>();
	CHECK_FALSE(animation.play("nothing"));

	CHECK(animation.play());
	step(5);
	CHECK(turn_of(object) == Approx(20));
	CHECK(object.scale().x == Approx(2));
	CHECK(log == "begin middle ");
	animation.cross_fade("spin", 0.4f);
	step(2);
	CHECK(turn_of(object) == Approx(0.5 * 28 + 0.5 * 90)); // half of each
	step(3);
	CHECK(turn_of(object) == Approx(90));
	CHECK(object.scale().x == Approx(1)); // only the first clip changes the scale
	CHECK_FALSE(animation.is_playing("nod"));
	CHECK(log == "begin middle round end round ");

	log.clear();
	animation.play("nod");
	animation.state("nod")->speed = 2;
	const Ref<AnimationState> queued = animation.cross_fade_queued("nod", 0);
	step(6);
	CHECK(log == "begin middle end begin ");
	REQUIRE(queued);
	CHECK(animation.is_playing());
	step(10);
	CHECK_FALSE(animation.is_playing());
	CHECK(turn_of(object) == Approx(40));
	CHECK_FALSE(queued); // a queued state is removed after it has played
}

TEST_CASE("animation clips on a higher layer take precedence, and additive clips are added to the result")
{
	SceneObject& object = add_object();
	clip(object, "low", 1, "0:10 1:10");
	clip(object, "high", 1, "0:50 1:50");
	clip(object, "more", 1, "0:5 1:5");
	Animation& animation = object.add<Animation>();
	animation.state("high")->layer = 1;
	animation.state("more")->is_additive = true;
	animation.state("more")->layer = 2;
	animation.play("low");
	animation.play("more");
	animation.blend("high", 0.5f, 0);
	step();
	CHECK(turn_of(object) == Approx(0.5 * 50 + 0.5 * 10 + 5));
}

TEST_CASE("a state machine changes its state when its parameters allow a transition")
{
	SceneObject& object = add_object();
	const AnimationStateMachine& without_states = object.add<AnimationStateMachine>();
	object.set_active(false);
	// Inactive, because a state machine reads its states when it wakes.
	SceneObject& cat = Loop::current().root().add_child("cat", false);
	AnimationStateMachine& m = cat.add<AnimationStateMachine>();
	using Type = StateMachineParameter::Type;
	for (const auto& [name, type] :
	     {std::pair{"Walk", Type::Bool}, {"Hop", Type::Trigger}, {"Speed", Type::Float}}) {
		StateMachineParameter& parameter = m.parameters().emplace_back();
		parameter.name = name;
		parameter.type = type;
	}
	for (const auto& [name, turn] :
	     {std::pair{"Stand", "0:0 1:0"}, {"Walk", "0:10 1:10"}, {"Hop", "0:20 1:20"}}) {
		StateMachineState& state = m.authored_states().emplace_back();
		state.name = name;
		state.clip = &clip(cat, name, 1, turn);
	}
	const auto transition = [&](const char* from, const char* to, const char* when, float after) {
		StateMachineTransition& made = m.transitions().emplace_back();
		made.from = from;
		made.to = to;
		made.when = when;
		made.after = after;
	};
	transition("", "Hop", "Hop", 0);
	transition("", "Walk", "Walk Speed>0.5", 0);
	transition("Hop", "Stand", "", 1);
	transition("Walk", "Stand", "!Walk", 0);
	cat.set_active(true);
	const auto state = [&] {
		return std::string(m.current_state()->name) + (m.is_in_transition() ? ">" : "");
	};

	step();
	CHECK(state() == "Stand");
	m.set_bool("Walk", true);
	step();
	CHECK(state() == "Stand");
	m.set_float("Speed", 1);
	step();
	CHECK(state() == "Stand>");
	CHECK(turn_of(cat) == Approx(5));
	step(2);
	CHECK(state() == "Walk");
	CHECK(turn_of(cat) == Approx(10));
	m.set_bool("Walk", false);
	m.set_trigger("Hop");
	step(3);
	CHECK(state() == "Hop");
	CHECK_FALSE(m.get_bool("Hop"));
	step(12);
	CHECK(state() == "Stand");
	CHECK(m.has_parameter("Hop", Type::Trigger));
	CHECK_FALSE(m.has_parameter("Hop", Type::Bool));
	CHECK(without_states.layer_count() == 0);
}

TEST_CASE("a looping clip keeps its speed for days, also on a fast display")
{
	const auto clip = std::make_unique<AnimationClip>();
	AnimationState state(*clip);
	state.wrap = AnimationState::Wrap::Loop;
	state.time = 200'000; // seconds
	for (int frame = 0; frame < 240; ++frame) state.advance(1 / 240.f);
	CHECK(state.time == Approx(200'001).epsilon(1e-8));
}
