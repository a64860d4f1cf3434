/*
 * Builds small objects from markup inside a running game, lets time pass, and compares positions,
 * colours and callbacks with values worked out from the clip lengths. Many cases share
 * build_mover(), whose mover acts as a clock: x tells how many seconds of "right" have been played
 * and y how many of "up". Components and their fields are named by strings in the markup, so they
 * are bound when the object is built. Several cases also pause the game to find out what stands
 * still and what runs on.
 */
#include "engine/render/camera.h"
#include "engine/render/view.h"
#include "engine/ui/particle_system.h"
#include "engine/ui/renderer.h"
#include "engine/ui/sprite.h"
#include "engine/ui/ui_camera.h"
#include "game/fx/animation/anim_clip_group.h"
#include "game/fx/animation/animation_controller_simple.h"
#include "game/fx/animation/animation_definition.h"
#include "game/fx/animation/animation_helper.h"
#include "game/fx/animation/swap_animation_controller.h"
#include "game/fx/effects/field_of_view.h"
#include "game/fx/effects/material_effects.h"
#include "game/fx/effects/visual_effects.h"
#include "game/fx/sound/sound_manager.h"
#include "platform/recorder.h"
#include "tests/game/fx/fx_fixture.h"

using namespace game;
using engine::Animation;
using engine::SceneObject;

namespace {

// An object with two clips that move it by one unit a second: "right" for 2 s and "up" for 1 s.
SceneObject& build_mover(const std::string& attributes, const std::string& inside = {})
{
	// The attributes go to the outer box, which carries the component under test. Whatever is
	// passed as `inside` follows the mover as further children or records.
	return build(R"(<box position="0 0 0" )" + attributes + R"(>
		<box name="mover" class="Animation" position="0 0 0">
			<clip name="right" length="2"><track x="0:0:1 2:2:1"/></clip>
			<clip name="up" length="1"><track y="0:0:1 1:1:1"/></clip>
		</box>)" +
	             inside + "</box>");
}

engine::Vec3 place(SceneObject& root) { return root.find("mover")->position(); }

} // namespace

TEST_CASE("AnimationHelper plays, resets and skips clips, and sets parameters of state machines")
{
	play_game([] {
		SceneObject& root = build_mover("");
		const engine::Ref<Animation> animation = root.in_children<Animation>();
		AnimationHelper::skip(animation);
		// Skipping puts the clip at its end, which is x = 2 for the 2 s of "right".
		CHECK(place(root).x == 2);
		AnimationHelper::reset(animation);
		// A clip name that does not exist must change nothing, so the mover stays at the start
		// where reset() has put it.
		AnimationHelper::skip(animation, "missing");
		CHECK(place(root).x == 0);
		CHECK_FALSE(AnimationHelper::is_playing(animation));
		animation->object().set_active(false);
		// The list may contain null entries. play() returns the length of the clip, 2 s, and has
		// to switch the inactive object on again, or the mover would not reach x = 1.
		CHECK(AnimationHelper::play(AnimationHelper::Animations{nullptr, animation}) == 2);
		run_for(1);
		CHECK(place(root).x == about(1));

		AnimationDefinition walk(AnimationType::Walk, animation->clip(), 0, 0, 1);
		// With 0 for both limits the definition falls back on the length of its clip.
		CHECK(walk.get_random_duration() == 2);
		CHECK(walk.ParamType() == StateMachineParamType::Bool);

		const auto machine = build(R"(<box class="AnimationStateMachine">
			<clip name="stand" loop="true"/><clip name="jump" length="0.5"/>
			<record field="parameters" name="Skip" type="Trigger"/><record field="parameters" name="Walk"/>
			<record field="states" name="Stand" clip="stand"/><record field="states" name="Jump" clip="jump"/>
			<record field="transitions" to="Jump" when="Skip" fade="0.1"/></box>)")
		                         .get<engine::AnimationStateMachine>();
		// For a state machine, skipping means firing the trigger "Skip", which leads to Jump here.
		AnimationHelper::skip(machine);
		run_for(0.3);
		CHECK(AnimationHelper::is_playing(machine, "Jump"));
		// Jump lasts 0.5 s and has no transition out of it, so 0.8 s after the skip nothing counts
		// as playing any more.
		run_for(0.5);
		CHECK_FALSE(AnimationHelper::is_playing(machine));
		machine->object().set_active(false);
		// A parameter that is set on an inactive machine is ignored, so "Walk" keeps its value of
		// false.
		AnimationHelper::set_bool(machine, "Walk", true);
		CHECK_FALSE(machine->get_bool("Walk"));
	});
}

TEST_CASE("random and delayed animations start by themselves, and a spin takes its duration")
{
	play_game([] {
		// The weights make "up" the first branch. No branch runs twice in a row, so the two alternate.
		SceneObject& random = build_mover(R"(class="AnimationRandom" animation="mover")", R"(
			<record field="branches" clip="up" weight="99999999" loops_min="1" delay_min="0.25"/>
			<record field="branches" clip="right" weight="1"/>)");
		SceneObject& delayed = build_mover(
		    R"(class="AnimationDelayed" animation="mover" delay_min="0.5" delay_max="0.5" random_repeat="true")");
		SceneObject& spinning = build(
		    R"(<box class="TweenSpin" style="Loop" curve="0:1 1:1" duration="8" plays_by_itself="true" clockwise="true"/>)");
		run_for(2);
		CHECK(place(random) == engine::Vec3{0, 1});
		// The clip starts after a delay of 0.5 s, so at 2 s it has been playing for 1.5 s.
		CHECK(place(delayed).x == about(1.5));
		// In 2 of 8 seconds the box makes a quarter turn. Clockwise this is -90 degrees, read as
		// 270.
		CHECK(spinning.euler().z == doctest::Approx(270).epsilon(0.01));
		run_for(1.5);
		CHECK(place(random).x == about(1));
		// The first run ends at 0.5 + 2 = 2.5 s. After another delay of 0.5 s the next one starts
		// at 3 s, and at 3.5 s it has reached x = 0.5.
		CHECK(place(delayed).x == about(0.5));
		Main::pause_game();
		run_for(0.5);
		CHECK(place(random).x == about(1));
	});
}

TEST_CASE("an animation controller plays its clip in the given duration, stops in a pause and calls back")
{
	play_game([] {
		for (const std::string use_queue : {"false", "true"}) {
			CAPTURE(use_queue);
			SceneObject& root = build_mover(
			    R"(class="AnimationControllerSimple" clip_animation="right" use_queue=")" + use_queue + '"');
			Animation& animation = *root.in_children<Animation>();
			AnimationControllerSimple& controller = *root.get<AnimationControllerSimple>();
			// A looping clip does not end by itself. The controller has to start its own clip at
			// once all the same, with the queue and without it.
			animation.state("up")->wrap = engine::AnimationState::Wrap::Loop;
			animation.play("up");
			int calls = 0;
			// Stretching the 2 s clip to 4 s halves its speed, so after 2 s the mover is at x = 1.
			controller.play_animation(&animation, 4, 0, [&] { ++calls; });
			run_for(2);
			Main::pause_game();
			run_for(1);
			CHECK(place(root).x == about(1));
			Main::unpause_game();
			// Since the start 2 + 1 + 1.1 = 4.1 s have passed, but without the pause 3.1 s. The
			// callback thus comes by the clock, while the clip itself is not finished and still
			// has to be stopped.
			run_for(1.1);
			CHECK(calls == 1);
			controller.stop_animation(&animation);
			CHECK_FALSE(animation.is_playing());
		}

		// This controller must also work without a call of init().
		SceneObject& random = build_mover(
		    R"(class="AnimationControllerRandomSpeed" clip_animation="right" max_speed_adjustment_factor="0.2")");
		AnimationControllerSimple& controller = *random.get<AnimationControllerSimple>();
		controller.play_animation(random.in_children<Animation>().get());
		// A factor of 0.2 allows 20 percent either way: 2 s * 0.8 = 1.6 s up to 2 s * 1.2 = 2.4 s.
		CHECK((controller.Duration() >= 1.6f && controller.Duration() <= 2.4f));

		SceneObject& root =
		    build_mover(R"(class="SwapAnimationController" swap_out_clip="up" animations="mover")");
		SwapAnimationController& swap = *root.get<SwapAnimationController>();
		std::string calls;
		swap.play_swap_out_animation([&] { calls += "out "; });
		swap.play_swap_in_animation([&] { calls += "in "; }); // has no clip, so it ends at once
		// The swap in has already ended, but the swap out runs on for the 1 s of "up", so the
		// controller is still busy. This also gives the order "in out ".
		CHECK(swap.IsPlaying());
		run_for(1.1);
		CHECK(calls == "in out ");
	});
}

TEST_CASE("a clip group plays forwards or backwards to a given progress, and switches objects on and off")
{
	play_game([] {
		SceneObject& root =
		    build_mover(R"(class="AnimClipGroup AnimClipGroupManager" animation_clip="right")", R"(
			<box name="lamp" class="AnimClipSettings" active="false">
				<record field="settings" animation_clip="right" activate_on_start="true" deactivate_on_stop="true"/>
			</box>)");
		const AnimClipGroupManager& manager = *root.get<AnimClipGroupManager>();
		AnimClipGroup& group = *manager.get_group("right");
		// From its current place the group has to go forwards to 0.5, back to 0.25, forwards to 1
		// and back to 0. The last is the longest way, 2 s, which fits into the 2.2 s below.
		for (const float progress : {0.5f, 0.25f, 1.f, 0.f}) {
			group.blend_partial(progress);
			run_for(2.2);
			CHECK(group.CurrentProgress == progress);
			CHECK(place(root).x == about(2 * progress));
		}
		// The lamp began inactive and was switched on when the clip started. Arriving at a
		// progress does not count as a stop, so it stays on until stop() is called.
		CHECK(root.find("lamp")->active_self());
		group.stop(/*reset_time_to_max=*/true);
		CHECK_FALSE(root.find("lamp")->active_self());

		manager.get_group("up")->blend_backwards();
		// Played backwards, "up" begins at y = 1 and has come down to 1 - 0.6 = 0.4.
		run_for(0.6);
		CHECK(place(root).y == about(0.4));
	});
}

TEST_CASE("calls on a clip's timeline vibrate, spawn effects, swap sprites and forward events")
{
	play_game([] {
		// The recorder has to exist before the clip runs, because the vibrations are counted from
		// what it has recorded.
		const platform::Recorder recorder;
		Main::set_VibrationOn(true);
		SceneObject& root = build(R"xml(
			<box class="Animation AnimEventHandheldVibrate AnimEventVisualEffect SpriteSwapper AnimationListener AnimationEventHandler AnimationNode"
			     plays_by_itself="true" sound_type="UIQuestNew" events="play_particle_system handheld_vibrate">
				<record field="visual_effect_definition" visual_effect_type="Upgrade"/>
				<record field="swaps" type="EyesClosed" replacements="heart star"><image field="sprite_renderers" sprite="coin"/></record>
				<particles field="particle_system" effect="fx_sparks" play="false"/>
				<clip name="act">
					<at time="0.1" call="handheld_vibrate perform_swap(EyesClosed) perform_swap(Tail) trigger_event(play_particle_system)"/>
					<at time="0.1" call="play_anim_event_visual_effect(0) play_anim_event_visual_effect(1)"/>
				</clip>
			</box>)xml");
		// This passes the calls at 0.1 s once. Two of them have no target: there is no swap for
		// Tail and no second visual effect at index 1. They must not disturb the others.
		run_for(0.2);
		CHECK(recorder.of("vibrate").size() == 1);
		CHECK(root.in_children<engine::UISprite>()->sprite_name() == "heart");
		CHECK(root.in_children<engine::ParticleSystem>()->is_playing());
		CHECK(SoundManager::get_audio_player(SoundType::UIQuestNew, /*looping=*/false));
		CHECK(Main::TempObjContainer()->find("Upgrade"));
		// AnimationNode is the last name in the class list, so it would be the last component if
		// it were still on the object.
		CHECK_FALSE(root.components().back()->is_a("AnimationNode"));

		Main::set_VibrationOn(false);
		// The clip runs twice more with vibration switched off, and the count must stay at the 1
		// from before.
		root.get<Animation>()->play();
		run_for(1.2);
		root.get<Animation>()->play();
		run_for(0.2);
		CHECK(recorder.of("vibrate").size() == 1);
	});
}

TEST_CASE("random particle effects repeat each branch for its loops, with its delay between them")
{
	play_game([] {
		SceneObject& root = build(R"(<box class="ParticleEffectRandom">
			<record field="branches" weight="99999999" loops_min="1" delay_override="0.5">
				<particles name="a" field="node" effect="fx_leaves" play="false"/></record>
			<record field="branches" weight="1" delay_override="0.5">
				<particles name="b" field="node" effect="fx_leaves" play="false"/></record></box>)");
		std::string order;
		// The first look comes 0.2 s into an effect, and the later ones follow at the same
		// distance of 0.5 s as the effects.
		run_for(0.2);
		for (int i = 0; i < 5; ++i, run_for(0.5))
			for (const auto* const system : root.all_in_children<engine::ParticleSystem>())
				if (system->is_playing() && system->time() < 0.4f) order += system->object().name;
		// One loop means one repeat after the first play, so "a" comes twice. Then it is the turn
		// of "b", which has no repeat, and after it "a" comes twice again. Effects older than 0.4
		// s are left out above, or one that is still running would be counted again.
		CHECK(order == "aabaa");
	});
}

TEST_CASE("material effects stay within their range, and a camera keeps its horizontal field of view")
{
	play_game([] {
		const auto flame =
		    build(R"(<box class="MeshEffectFlicker" field="material" color="#808080" base_color="#808080"
			delta_r="0.2" delta_g="0.2" delta_b="0.2" dt_min="0.1" dt_max="0.3"/>)")
		        .get<engine::UIWidget>();
		float widest = 0;
		for (int i = 0; i < 300; ++i, Player::step())
			widest = std::max(widest, std::abs(flame->color().r - 0.5f));
		// The lower limit proves that the colour moves at all. The upper one is a little above 0.2
		// because #808080 is 128 / 255 = 0.502 and not exactly 0.5.
		CHECK((widest > 0.05f && widest < 0.21f));

		// Starts from black and measures how far the colour has returned to its base after 0.1 s.
		// With 6 frames of 1/60 s or 24 frames of 1/240 s the result must be nearly the same, so
		// the speed may not depend on the frame rate.
		const auto red_after_a_tenth_of_a_second = [](int frames) {
			const auto dark = build(R"(<box class="MeshEffectFlicker" field="material" color="#000000"
				base_color="#808080" dt_min="0.2" dt_max="0.2"/>)")
			                      .get<engine::UIWidget>();
			Player::step(frames, 0.1f / float(frames));
			return dark->color().r;
		};
		const float usual = red_after_a_tenth_of_a_second(6);
		CHECK(red_after_a_tenth_of_a_second(24) == doctest::Approx(usual).epsilon(0.05));

		SceneObject& faded = build(
		    R"(<box class="MaterialPropertyFloatAnimationHelper" field="renderers" property_name="alpha" value="0.25"/>)");
		Player::step();
		CHECK(faded.get<engine::UIWidget>()->alpha() == 0.25f);

		// Both cutouts use the material "test", but just the first is listed as a renderer. With
		// an instance the second keeps its brightness of 1, and without one both change. The
		// instance case comes first, since the other changes the shared material itself.
		for (const std::string use_instance : {"true", "false"}) {
			SceneObject& pair =
			    build(R"(<box class="MaterialPropertyFloatAnimationHelper" property_name="brightness"
				value="0.5" use_instance_material=")" +
			          use_instance + R"(">
				<cutout field="renderers" sprite="coin" material="test"/><cutout sprite="coin" material="test"/></box>)");
			Player::step();
			const auto renderers = pair.all_in_children<engine::Renderer>();
			CHECK(renderers[0]->shared_material().values().brightness == 0.5f);
			CHECK(renderers[1]->shared_material().values().brightness == (use_instance == "true" ? 1 : 0.5f));
		}

		MaterialPropertyFloatInterpolationData fade;
		engine::find_field(fade, "property_name").as<std::string>() = "alpha";
		engine::find_field(fade, "end_value").as<float>() = engine::find_field(fade, "duration").as<float>() =
		    1;
		const auto widget = build("<box/>").get<engine::UIWidget>();
		const engine::RoutineHandle routine = widget->start_routine(fade.interpolate(widget));
		// Half of the 1 s has passed, so alpha is 0.5, and the pause must hold it there.
		run_for(0.5);
		Main::pause_game();
		run_for(1);
		CHECK(widget->alpha() == about(0.5));
		Main::unpause_game();
		run_for(0.6);
		// After 0.5 + 0.6 = 1.1 s of unpaused time the fade is over, and the handle of an ended
		// routine is false.
		CHECK_FALSE(routine);

		SceneObject& camera = build(
		    R"(<box class="UICamera FieldOfView" m_layer="9" is_horzontal="true" default_fov_horizontal="90"/>)");
		CHECK(engine::UICamera::of(9).field_of_view == doctest::Approx(90));
		engine::View::main() = engine::View({900, 1200});
		camera.get<FieldOfView>()->update_fov();
		// The view has the ratio 900 / 1200 = 0.75, and 2 * atan(0.75 * tan(45 degrees)) gives
		// 73.74 degrees.
		CHECK(engine::UICamera::of(9).field_of_view == doctest::Approx(73.74).epsilon(0.001));
	});
}
