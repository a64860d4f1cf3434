// Components that the timed calls of clips address, and markers for authoring clips.
#pragma once

#include "engine/objects/callback_list.h"
#include "game/base/validation_behavior.h"
#include "game/enums/sound_type.h"
#include "game/enums/visual_effect_type.h"

#include <string>
#include <vector>

namespace engine {
class AnimationClip;
class ParticleSystem;
} // namespace engine

namespace game {

class AnimEventHandheldVibrate : public engine::Component {
	COMPONENT(AnimEventHandheldVibrate, engine::Component)
	ACTIONS(handheld_vibrate)

	void handheld_vibrate(); // unless the player has switched vibration off
};

class AnimEventVisualEffect : public engine::Component {
	COMPONENT(AnimEventVisualEffect, engine::Component)
	FIELDS(m_visual_effect_definition)
	ACTIONS(play_anim_event_visual_effect)

	class AnimEventDefinitionVisualEffect : public engine::Record {
		RECORD(AnimEventDefinitionVisualEffect, engine::Record)
		FIELDS(m_visual_effect_type, m_transform_spawn_origin)

		game::VisualEffectType VisualEffectType() const { return m_visual_effect_type; }
		engine::SceneObject* SpawnOrigin() const;
		void set_SpawnOrigin(engine::SceneObject* origin);

	private:
		game::VisualEffectType m_visual_effect_type = game::VisualEffectType::Invalid;
		engine::Ref<engine::SceneObject> m_transform_spawn_origin; // null selects the receiver's object
	};

	void play_anim_event_visual_effect(int32_t index); // ignores an index outside the list

private:
	std::vector<AnimEventDefinitionVisualEffect> m_visual_effect_definition;
};

// Starts a particle system together with a sound.
class AnimationListener : public engine::Component {
	COMPONENT(AnimationListener, engine::Component)
	FIELDS(m_particle_system, m_sound_type)
	ACTIONS(play_particle_system)

	void play_particle_system();

private:
	engine::Ref<engine::ParticleSystem> m_particle_system;
	SoundType m_sound_type = SoundType::Invalid;
};

// Forwards a named event to those of its authored calls whose action has that name.
class AnimationEventHandler : public ValidationBehavior {
	COMPONENT(AnimationEventHandler, ValidationBehavior)
	FIELDS(m_events)
	ACTIONS(trigger_event)

	void trigger_event(const std::string& event_name);

private:
	engine::CallbackList m_events;
};

// Marks the root of an animated hierarchy. It removes itself when it wakes.
class AnimationRoot : public ValidationBehavior {
	COMPONENT(AnimationRoot, ValidationBehavior)
	FIELDS(m_animation_clips)

protected:
	void on_wake() override;

private:
	std::vector<engine::Ref<engine::AnimationClip>> m_animation_clips;
};

// Marks an animated part. It removes itself when it wakes.
class AnimationNode : public ValidationBehavior {
	COMPONENT(AnimationNode, ValidationBehavior)
	FIELDS(m_animation_root, m_id)

	const std::string& AnimationID() const { return m_id; }
	bool IsCustomNamed() const override { return !m_id.empty(); }

protected:
	void on_wake() override;

private:
	engine::Ref<AnimationRoot> m_animation_root;
	std::string m_id;
};

} // namespace game
