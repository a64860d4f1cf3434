// Pooled particle effects. VisualEffectsManager spawns them and takes them back.
#pragma once

#include "engine/core/event.h"
#include "engine/values/math.h"
#include "game/base/scene_node.h"
#include "game/enums/sound_type.h"
#include "game/enums/visual_effect_type.h"
#include "game/resources/resource_base.h"

#include <vector>

namespace engine {
class ParticleSystem;
}

namespace game {

// Plays once and completes after its life span, or earlier when its object is deactivated.
class VisualEffects : public ResourceBase {
	COMPONENT(VisualEffects, ResourceBase)
	FIELDS(m_particle_systems, m_visual_effect_type, m_life_span, m_sound_type_spawn)

	static inline engine::Event<VisualEffects*> on_visual_effects_complete_event;

	// Starts the effect. Returns false if it has no life span. An override of 0 seconds keeps its own.
	virtual bool on_spawned(float duration_override);

	game::VisualEffectType VisualEffectType() const { return m_visual_effect_type; }
	float LifeSpan() const { return m_current_life_span; } // seconds, of the current play
	void set_LifeSpan(float seconds) { m_current_life_span = seconds; }
	engine::Vec3 Position() const { return object().world_position(); }
	void set_Position(engine::Vec3 position) { object().set_world_position(position); }
	engine::SceneObject* Parent() const { return object().parent(); }
	void set_Parent(SceneNode parent); // keeps the world position

protected:
	void on_disable() override { on_complete(); }
	void start_particles(float duration_override); // and chooses the life span
	void wait_to_complete();
	void on_complete();

	std::vector<engine::Ref<engine::ParticleSystem>> m_particle_systems;
	bool m_is_playing = false;

private:
	game::VisualEffectType m_visual_effect_type = game::VisualEffectType::Invalid;
	float m_life_span = 0; // seconds; 0 selects the longest delay plus lifetime of the particles
	SoundType m_sound_type_spawn = SoundType::Invalid;
	float m_current_life_span = 0;
	engine::RoutineSlot m_wait_to_complete;
};

// Plays until it is stopped.
class VisualEffectsLooping : public VisualEffects {
	COMPONENT(VisualEffectsLooping, VisualEffects)
	ACTIONS(stop, resume)

	bool on_spawned(float duration_override) override;
	void stop();   // ends the emission; the effect completes one life span later
	bool resume(); // returns false if the effect has completed
};

// Drives the time of its particles itself, so that the whole effect fits the requested duration. It stands
// still while the game is paused.
class VisualEffectsTimeScaled : public VisualEffects {
	COMPONENT(VisualEffectsTimeScaled, VisualEffects)
	FIELDS(m_time_scale)

	bool on_spawned(float duration_override) override;

protected:
	void on_frame(float delta) override;

private:
	float m_time_scale = 1;
	float m_current_time = 0; // seconds of particle time
};

} // namespace game
