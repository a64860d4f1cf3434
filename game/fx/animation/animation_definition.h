// How a world object starts each of its animations, and which voice goes with it.
#pragma once

#include "game/base/definition_base.h"
#include "game/enums/animation_type.h"
#include "game/enums/sound_type_animal.h"
#include "game/enums/state_machine_param_type.h"
#include "game/util/weighted_object.h"

#include <string>

namespace engine {
class AnimationClip;
}

namespace game {

class AnimationDefinition : public DefinitionBase, public IWeightedObject {
	RECORD(AnimationDefinition, DefinitionBase)
	FIELDS(m_param, m_param_type, m_state_name, m_animation_type, m_animation_clip, m_duration_min,
	       m_duration_max, m_weight_default)

	AnimationDefinition() = default;
	AnimationDefinition(game::AnimationType animation_type, engine::AnimationClip* clip, float duration_min,
	                    float duration_max, int32_t weight);

	const std::string& Param() const { return m_param; } // the state machine parameter that starts it
	// Derived from the animation type unless authored. Sleep has no default and must be authored.
	StateMachineParamType ParamType() const;
	const std::string& Name() const { return m_state_name; }
	game::AnimationType AnimationType() const { return m_animation_type; }
	engine::AnimationClip* Clip() const;
	float get_random_duration(); // seconds; 0 without a clip

	bool IsIdle() const;
	bool IsIdleVariation() const;
	bool IsIdleOrVariation() const;
	bool IsWalk() const;

	int32_t SortOrder() const override { return int32_t(m_animation_type); }
	bool IsUnique() const override { return false; }
	int32_t Weight() const override { return m_weight; } // 0 until it is cached
	void set_Weight(int32_t weight) { m_weight = weight; }
	void cache_weight() override { m_weight = m_weight_default; }

private:
	std::string m_param;
	mutable StateMachineParamType m_param_type = StateMachineParamType::Invalid;
	std::string m_state_name;
	game::AnimationType m_animation_type = game::AnimationType::Invalid;
	engine::Ref<engine::AnimationClip> m_animation_clip;
	float m_duration_min = 0; // seconds; 0 selects the clip's length
	float m_duration_max = 0;
	int32_t m_weight_default = 0; // among the idle variations
	int32_t m_weight = 0;
};

class AnimationSoundDefinition : public DefinitionBase {
	RECORD(AnimationSoundDefinition, DefinitionBase)
	FIELDS(m_animation_type, m_sound_type)

	AnimationSoundDefinition() = default;
	AnimationSoundDefinition(game::AnimationType animation_type, game::SoundTypeAnimal sound_type)
	    : m_animation_type(animation_type), m_sound_type(sound_type)
	{}

	game::AnimationType AnimationType() const { return m_animation_type; }
	game::SoundTypeAnimal SoundTypeAnimal() const { return m_sound_type; }
	int32_t SortOrder() const override { return int32_t(m_animation_type); }
	bool IsUnique() const override { return false; }

private:
	game::AnimationType m_animation_type = game::AnimationType::Invalid;
	game::SoundTypeAnimal m_sound_type = game::SoundTypeAnimal::Invalid;
};

} // namespace game
