/*
 * Wraps clip players and state machines in calls that tolerate null, and keeps no state of its
 * own. For clip players, the overloads for lists and default clips pass the work on to those for a
 * single player, and a pose is shown by starting a clip, sampling it once and stopping it. For
 * state machines, parameter access goes through one shared check, while reset and skip only raise
 * parameters, to which the machine's own transitions have to react.
 */
#include "game/fx/animation/animation_helper.h"

#include "engine/objects/scene_object.h"
#include "game/fx/animation/animation_definition.h"

#include <algorithm>
#include <ranges>

namespace game {

using ParameterType = engine::AnimationStateMachine::Type;

template<class T> static Ptr<T> find_definition(const std::vector<Ptr<T>>& definitions, AnimationType type)
{
	// Null entries are skipped, and of several definitions with the same type the first in the
	// list wins.
	for (const Ptr<T>& definition : definitions)
		if (definition && definition->AnimationType() == type) return definition;
	return nullptr;
}

Ptr<AnimationDefinition> AnimationHelper::get(const std::vector<Ptr<AnimationDefinition>>& definitions,
                                              AnimationType type)
{
	return find_definition(definitions, type);
}

Ptr<AnimationSoundDefinition>
AnimationHelper::get(const std::vector<Ptr<AnimationSoundDefinition>>& definitions, AnimationType type)
{
	return find_definition(definitions, type);
}

// ---- Clip players

float AnimationHelper::play(Animation animation)
{
	return animation ? play(animation, animation->clip()) : 0;
}

float AnimationHelper::play(Animation animation, Clip clip)
{
	// A missing clip returns before the activation below, so the object then stays as it was.
	if (!animation || !clip) return 0;
	animation->object().set_active(true);
	animation->set_enabled(true);
	animation->play(clip->name());
	return clip->length();
}

float AnimationHelper::play(const Animations& animations)
{
	// The players all start in this call, so clips of 0.5, 2 and 1.2 s return 2. An empty list
	// returns 0.
	float longest = 0;
	for (const Animation& animation : animations) longest = std::max(longest, play(animation));
	return longest;
}

void AnimationHelper::reset(Animation animation)
{
	if (!animation) return;
	// The clip has to be playing for the sample to apply its pose, so it is started at time 0 and
	// stopped again at once.
	animation->rewind();
	animation->play();
	animation->sample();
	animation->stop();
}

void AnimationHelper::reset(Animation animation, std::string_view clip_name)
{
	if (!animation) return;
	animation->rewind(clip_name);
	animation->play(clip_name);
	animation->sample();
	animation->stop();
}

void AnimationHelper::reset(const Animations& animations)
{
	for (const Animation& animation : animations) reset(animation);
}

void AnimationHelper::skip(Animation animation)
{
	if (animation) skip(animation, animation->clip());
}

void AnimationHelper::skip(Animation animation, Clip clip)
{
	// Only the clip is tested here, because its name is read; the overload for names tests the
	// player.
	if (clip) skip(animation, clip->name());
}

void AnimationHelper::skip(Animation animation, std::string_view clip_name)
{
	engine::AnimationState* const state =
	    animation && !clip_name.empty() ? animation->state(clip_name) : nullptr;
	// Also reached when the player has no state of that name, so an unknown clip leaves the
	// current pose alone.
	if (!state) return;
	animation->play(clip_name); // only playing clips are sampled
	// Normalized time counts in clip lengths, so 1 is the end of a clip of any duration.
	state->set_normalized_time(1);
	animation->sample();
	animation->stop();
}

void AnimationHelper::skip(const Animations& animations)
{
	// Going from last to first means that where two players pose the same property, the earlier
	// one in the list is sampled last and its value stays.
	for (const Animation& animation : std::views::reverse(animations)) skip(animation);
}

bool AnimationHelper::is_playing(Animation animation) { return animation && animation->is_playing(); }

bool AnimationHelper::is_any_playing(const Animations& animations)
{
	return std::ranges::any_of(animations, [](const Animation& animation) { return is_playing(animation); });
}

// ---- State machines

static bool is_reachable(AnimationHelper::Machine machine, std::string_view name)
{
	// An inactive parent blocks access too. Whether the parameter exists is not checked here.
	return machine && machine->object().active_in_hierarchy() && !name.empty();
}

bool AnimationHelper::get_bool(Machine machine, std::string_view name)
{
	// False can mean that the parameter is false or that the machine cannot be reached.
	return is_reachable(machine, name) && machine->get_bool(name);
}

void AnimationHelper::set_bool(Machine machine, std::string_view name, bool value)
{
	if (is_reachable(machine, name)) machine->set_bool(name, value);
}

void AnimationHelper::set_trigger(Machine machine, std::string_view name)
{
	if (is_reachable(machine, name)) machine->set_trigger(name);
}

void AnimationHelper::reset_trigger(Machine machine, std::string_view name)
{
	if (is_reachable(machine, name)) machine->reset_trigger(name);
}

void AnimationHelper::set_float(Machine machine, std::string_view name, float value)
{
	if (is_reachable(machine, name)) machine->set_float(name, value);
}

void AnimationHelper::set_int(Machine machine, std::string_view name, int32_t value)
{
	if (is_reachable(machine, name)) machine->set_int(name, value);
}

bool AnimationHelper::has_parameter(Machine machine, std::string_view name, ParameterType type)
{
	// Unlike the setters, this also answers for a machine whose object is inactive.
	return machine && !name.empty() && machine->has_parameter(name, type);
}

bool AnimationHelper::has_parameter(Machine machine, std::string_view name, StateMachineParamType type)
{
	return has_parameter(machine, name, ParameterType(type)); // both enumerations use the same numbers
}

static void raise(AnimationHelper::Machine machine, std::string_view name)
{
	// The type is checked first, so a machine without such a parameter is left alone. On an
	// inactive object the check can succeed, but the setter then does nothing.
	if (AnimationHelper::has_parameter(machine, name, ParameterType::Bool))
		AnimationHelper::set_bool(machine, name, true);
	if (AnimationHelper::has_parameter(machine, name, ParameterType::Trigger))
		AnimationHelper::set_trigger(machine, name);
}

void AnimationHelper::reset(Machine machine) { raise(machine, RESET); }
void AnimationHelper::skip(Machine machine) { raise(machine, SKIP); }

bool AnimationHelper::is_playing(Machine machine)
{
	for (int32_t layer = 0; machine && layer < machine->layer_count(); ++layer)
		if (is_playing(machine, layer)) return true;
	return false;
}

bool AnimationHelper::is_playing(Machine machine, int32_t layer)
{
	if (!machine) return false;
	// A layer in transition counts as playing, whatever its current state says.
	if (machine->is_in_transition(layer)) return true;
	const engine::AnimationState* const state = machine->current_state(layer);
	// A state without length never counts as playing. Otherwise a looping state does at any time,
	// and one that does not loop does at normalized time 0.4 but no longer at 1.3.
	return state && state->length() > 0 && (state->is_looping() || state->normalized_time() < 1);
}

bool AnimationHelper::is_playing(Machine machine, std::string_view state_name)
{
	for (int32_t layer = 0; machine && layer < machine->layer_count(); ++layer) {
		const engine::AnimationState* const state = machine->current_state(layer);
		// Looping is not considered: at normalized time 1.2 a looping state is finished here,
		// though the query by layer reports it as playing.
		if (state && state->name == state_name && state->normalized_time() < 1) return true;
	}
	return false;
}

} // namespace game
