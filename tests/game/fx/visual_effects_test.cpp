#include "engine/ui/panel.h"
#include "engine/ui/particle_system.h"
#include "game/enums/ui_source.h"
#include "game/fx/effects/visual_effects.h"
#include "game/fx/effects/visual_effects_manager.h"
#include "game/resources/resource_manager.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/popups/popup_quit_game.h"
#include "tests/game/fx/fx_fixture.h"

using namespace game;
using engine::ParticleSystem;
using engine::SceneObject;
using engine::Vec3;
using enum VisualEffectType;

static double seconds_until_pooled(const VisualEffects* effect)
{
	const double start = now();
	run_until([&] { return ResourceManager::is_in_pool(effect); });
	return now() - start;
}

TEST_CASE("every visual effect type shows particles, and ends only after they are gone")
{
	play_game([] {
		for (const VisualEffectType type : values_of<VisualEffectType>()) {
			CAPTURE(engine::name_of(type));
			VisualEffects* const effect = VisualEffectsManager::spawn(type, Vec3{});
			REQUIRE(bool(effect) == (type != Invalid));
			if (!effect) continue;
			CHECK(effect->VisualEffectType() == type);
			const bool ends_by_itself = !effect->is_a(VisualEffectsLooping::CLASS_NAME);
			for (ParticleSystem* const layer : effect->object().all_in_children<ParticleSystem>()) {
				layer->set_time(layer->start_delay() + 0.1f);
				CHECK(layer->count() > 0);
				layer->set_time(effect->LifeSpan() + 0.01f);
				if (ends_by_itself) CHECK(layer->count() == 0);
			}
		}
		VisualEffectsManager::pool_all_visual_effects();
		CHECK_FALSE(Main::TempObjContainer()->in_children<VisualEffects>(/*with_inactive=*/false));
	});
}

TEST_CASE("a tap shows an effect under the finger, above an open popup")
{
	play_game([] {
		PopupManager::show<PopupQuitGame>({UISource::DebugMenu});
		run_for(1);
		Player::click(engine::Vec2{100, 50});
		const auto effect = Main::TempObjContainer()->in_children<VisualEffects>(/*with_inactive=*/false);
		REQUIRE(effect);
		CHECK(effect->VisualEffectType() == TapInterface);
		CHECK((Player::place_of(effect->object()) - engine::Vec2{100, 50}).length() < 1);
		// The interface is 1280 units high, the world 2.
		CHECK(effect->object().world().scale.x == doctest::Approx(1 / 640.0));
		CHECK(effect->object().in_parents<engine::UIPanel>()->depth() >
		      PopupManager::get<PopupQuitGame>()->object().in_parents<engine::UIPanel>()->depth());
	});
}

TEST_CASE("an effect whose node is deactivated returns to its pool exactly once")
{
	play_game([] {
		SceneObject &node = build(R"(<box position="1 2 0"/>)"), &other = build(R"(<box position="3 4 0"/>)");
		VisualEffects* const effect = VisualEffectsManager::spawn(Upgrade, &node);
		node.set_position({5, 5});
		CHECK(effect->Position() == Vec3{5, 5});
		node.set_active(false);
		CHECK(ResourceManager::is_in_pool(effect));
		VisualEffectsManager::return_to_pool(effect);
		CHECK_FALSE(effect->object().is_doomed());
		run_for(0.05);
		CHECK(effect->Parent() == Main::TempObjContainer());

		CHECK(VisualEffectsManager::spawn(Upgrade, &other) == effect);
		CHECK(VisualEffectsManager::spawn(Upgrade, &other) != effect);

		// An effect that is reused in the frame of its return stays with its new node.
		VisualEffectsManager::return_to_pool(effect);
		CHECK(VisualEffectsManager::spawn(Upgrade, &other, 3) == effect);
		run_for(0.5);
		CHECK(effect->Parent() == &other);
		CHECK(seconds_until_pooled(effect) == about(2.5));

		other.destroy();
		VisualEffectsManager::spawn(Upgrade, &other);
		run_for(0.1);
		CHECK(VisualEffectsManager::spawn(Upgrade, Vec3{}));
	});
}

TEST_CASE("spawning an effect without a life span returns null and puts the effect back into its pool")
{
	play_game([] {
		VisualEffects* const effect = VisualEffectsManager::spawn(EggLandHybrid, Vec3{});
		VisualEffectsManager::return_to_pool(effect);
		for (const auto& layer : effect->object().children()) layer->set_active(false);
		CHECK_FALSE(VisualEffectsManager::spawn(EggLandHybrid, Vec3{}));
		CHECK(ResourceManager::is_in_pool(effect));
		CHECK_FALSE(effect->object().active_self());
	});
}

TEST_CASE("the maturation effect depends on the duration; it loops until stopped or fits the duration")
{
	play_game([] {
		SceneObject& node = build(R"(<box position="0 0 0"/>)");
		const std::pair<double, VisualEffectType> CHOICES[] = {
		    {0, MaturationConstant}, {1, MaturationShort}, {3, MaturationMedium}, {1e6, MaturationLong}};
		for (const auto& [seconds, type] : CHOICES)
			CHECK(VisualEffectsManager::spawn_maturation(LineageType::Earth, seconds, &node)
			          ->VisualEffectType() == type);
		CHECK_FALSE(VisualEffectsManager::spawn_maturation(LineageType::Invalid, 5, &node));

		auto& looping = dynamic_cast<VisualEffectsLooping&>(
		    *VisualEffectsManager::spawn_maturation(MaturationLuckyEvent, &node));
		looping.stop();
		run_for(0.5);
		CHECK(looping.resume());
		run_for(5);
		CHECK(looping.object().in_children<ParticleSystem>()->count() > 0);
		looping.stop();
		CHECK(seconds_until_pooled(&looping) == about(looping.LifeSpan()));
		CHECK_FALSE(looping.resume());

		VisualEffects* const scaled = VisualEffectsManager::spawn_maturation(MaturationLong, &node, 4);
		run_for(2);
		Main::pause_game();
		run_for(3);
		CHECK(scaled->object().in_children<ParticleSystem>()->time() == about(scaled->LifeSpan() / 2));
		Main::unpause_game();
		CHECK(seconds_until_pooled(scaled) == about(2));
	});
}
