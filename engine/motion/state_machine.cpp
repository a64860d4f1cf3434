#include "engine/motion/state_machine.h"

#include "engine/content/value_text.h"
#include "engine/core/log.h"
#include "engine/motion/clip.h"
#include "engine/objects/scene_object.h"
#include "engine/values/number_text.h"

#include <algorithm>

namespace engine {

// ---- Parameters

static auto find(auto& parameters, std::string_view name)
{
	return std::ranges::find(parameters, name, [](const auto& p) { return std::string_view(p.name); });
}

bool AnimationStateMachine::has_parameter(std::string_view name, Type type) const
{
	const auto at = find(m_parameters, name);
	return at != m_parameters.end() && at->type == type;
}

float AnimationStateMachine::get(std::string_view name) const
{
	const auto at = find(m_parameters, name);
	return at != m_parameters.end() ? at->value : 0;
}

void AnimationStateMachine::set(std::string_view name, float value)
{
	const auto at = find(m_parameters, name);
	if (at != m_parameters.end()) at->value = value;
}

// ---- Conditions

bool AnimationStateMachine::holds(std::string_view condition) const
{
	if (condition.starts_with('!')) return get(condition.substr(1)) == 0;
	const size_t sign = condition.find_first_of("<>=");
	if (sign == condition.npos) return get(condition) != 0;
	const float value = get(condition.substr(0, sign));
	const float limit = parse_float(condition.substr(sign + 1)).value_or(0);
	return condition[sign] == '<' ? value < limit : condition[sign] == '>' ? value > limit : value == limit;
}

bool AnimationStateMachine::holds(const StateMachineTransition& transition, const Layer& layer) const
{
	const bool is_from_any = transition.from.empty() && transition.to != layer.current->name;
	if (!is_from_any && transition.from != layer.current->name) return false;
	if (layer.current->normalized_time() < transition.after) return false;
	return std::ranges::all_of(split_words(transition.when),
	                           [this](std::string_view condition) { return holds(condition); });
}

void AnimationStateMachine::use_triggers(std::string_view when)
{
	for (const std::string_view word : split_words(when))
		if (has_parameter(word, Type::Trigger)) reset_trigger(word);
}

// ---- States

void AnimationStateMachine::on_wake()
{
	for (const StateMachineState& authored : m_states) {
		if (!authored.clip) {
			log_error(describe() + ": the state " + authored.name + " has no clip");
			continue;
		}
		if (authored.layer >= layer_count()) m_layers.resize(size_t(authored.layer) + 1);
		auto& states = m_layers[size_t(authored.layer)].states;
		AnimationState& state = *states.emplace_back(std::make_unique<AnimationState>(*authored.clip));
		state.name = authored.name;
		state.speed = authored.speed;
		state.layer = authored.layer;
		state.is_additive = authored.is_additive;
	}
}

void AnimationStateMachine::on_enable()
{
	std::vector<AnimationState*> all;
	for (Layer& layer : m_layers) {
		for (const auto& state : layer.states) {
			state->time = state->weight = 0;
			all.push_back(state.get());
		}
		layer.next = nullptr;
		layer.current = layer.states.empty() ? nullptr : layer.states[0].get();
		if (layer.current) layer.current->fade(1, 0);
	}
	m_mixer.apply(all); // puts back what a clip had moved when it was cut short
}

const AnimationState* AnimationStateMachine::current_state(int layer) const
{
	return layer >= 0 && layer < layer_count() ? m_layers[size_t(layer)].current : nullptr;
}

bool AnimationStateMachine::is_in_transition(int layer) const
{
	return layer >= 0 && layer < layer_count() && m_layers[size_t(layer)].next;
}

void AnimationStateMachine::choose(Layer& layer)
{
	for (const StateMachineTransition& transition : m_transitions) {
		const auto to = std::ranges::find(layer.states, transition.to, [](const auto& s) { return s->name; });
		if (to == layer.states.end() || !holds(transition, layer)) continue;
		use_triggers(transition.when);
		AnimationState& next = **to;
		next.time = 0;
		if (&next == layer.current) return; // a transition to the same state only restarts its clip
		layer.next = &next;
		next.fade(1, transition.fade);
		layer.current->fade(0, transition.fade);
		return;
	}
}

void AnimationStateMachine::on_frame(float delta)
{
	std::vector<AnimationState*> shown;
	for (Layer& layer : m_layers) {
		if (!layer.current) continue;
		if (!layer.next) choose(layer);
		for (AnimationState* state : {layer.current, layer.next}) {
			if (!state) continue;
			state->advance(delta);
			shown.push_back(state);
		}
		if (layer.next && !layer.next->is_fading()) layer.current = std::exchange(layer.next, nullptr);
	}
	m_mixer.apply(shown);
}

} // namespace engine
