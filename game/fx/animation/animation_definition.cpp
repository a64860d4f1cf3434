/*
 * Fills in what an animation entry leaves open: the parameter type comes from the animation type,
 * and the duration limits from the clip. Both are worked out on request and kept in the object.
 * The idle and walk queries pass the animation type to EnumHelper.
 */
#include "game/fx/animation/animation_definition.h"

#include "engine/motion/clip.h"
#include "framework/runtime/numbers/random_helper.h"
#include "game/rules/event_rules.h"

namespace game {

AnimationDefinition::AnimationDefinition(game::AnimationType animation_type, engine::AnimationClip* clip,
                                         float duration_min, float duration_max, int32_t weight)
    : m_animation_type(animation_type),
      m_animation_clip(clip),
      m_duration_min(duration_min),
      m_duration_max(duration_max),
      m_weight_default(weight)
{}

StateMachineParamType AnimationDefinition::ParamType() const
{
	// Both Invalid and the enum's zero value count as unset. If the helper returns one of them,
	// the next call asks again.
	if (m_param_type == StateMachineParamType::Invalid || m_param_type == StateMachineParamType{})
		m_param_type = EnumHelper::get_param_type(m_animation_type);
	return m_param_type;
}

engine::AnimationClip* AnimationDefinition::Clip() const { return m_animation_clip.get(); }

float AnimationDefinition::get_random_duration()
{
	if (!m_animation_clip) return 0;
	// Each limit is filled separately and stays filled: for a 3 s clip, a minimum of 1 and a
	// maximum of 0 give a range of 1 to 3 s.
	if (m_duration_min <= 0) m_duration_min = m_animation_clip->length();
	if (m_duration_max <= 0) m_duration_max = m_animation_clip->length();
	return hadrix::RandomHelper::random(m_duration_min, m_duration_max);
}

bool AnimationDefinition::IsIdle() const { return EnumHelper::is_idle(m_animation_type); }
bool AnimationDefinition::IsIdleVariation() const { return EnumHelper::is_idle_variation(m_animation_type); }
bool AnimationDefinition::IsIdleOrVariation() const
{
	return EnumHelper::is_idle_or_variation(m_animation_type);
}
bool AnimationDefinition::IsWalk() const { return EnumHelper::is_walk(m_animation_type); }

} // namespace game
