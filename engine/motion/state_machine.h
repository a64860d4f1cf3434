// An animation state machine: named parameters select which clips play.
#pragma once

#include "engine/motion/clip_playback.h"
#include "engine/objects/class.h"
#include "engine/objects/component.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class StateMachineParameter : public Record {
	RECORD(StateMachineParameter, Record)
	FIELDS(name, type, value)

	CLASS_ENUM(Type, Float = 1, Int = 3, Bool = 4, Trigger = 9)
	std::string name;
	Type type = Type::Bool;
	float value = 0; // 1 or 0 for Bool and Trigger
};

class StateMachineState : public Record {
	RECORD(StateMachineState, Record)
	FIELDS(name, clip, speed, layer, is_additive)

	std::string name;
	Ref<AnimationClip> clip;
	float speed = 1;
	int32_t layer = 0;
	bool is_additive = false;
};

class StateMachineTransition : public Record {
	RECORD(StateMachineTransition, Record)
	FIELDS(from, to, when, after, fade)

	std::string from; // empty means any other state of the layer
	std::string to;
	std::string when;  // conditions that must all hold: "Walk !Sleep Speed>0.5 Mood=2"; consumes triggers
	float after = 0;   // earliest time to leave the state, in clip lengths
	float fade = 0.2f; // seconds
};

// Each layer plays one state, starting with its first, and cross-fades to another when a transition's
// conditions hold. The machine restarts whenever it is enabled.
//	<box class="AnimationStateMachine">
//		<clip name="stand" .../><clip name="walk" .../>
//		<record field="parameters" name="Walk"/>
//		<record field="states" name="Stand" clip="stand"/><record field="states" name="Walk" clip="walk"/>
//		<record field="transitions" to="Walk" when="Walk"/>
//		<record field="transitions" to="Stand" when="!Walk"/>
//	</box>
class AnimationStateMachine : public Component {
	COMPONENT(AnimationStateMachine, Component)
	FIELDS(m_parameters, m_states, m_transitions)

public:
	using Type = StateMachineParameter::Type;
	std::vector<StateMachineParameter>& parameters() { return m_parameters; }
	std::vector<StateMachineState>& authored_states() { return m_states; } // read when it wakes
	std::vector<StateMachineTransition>& transitions() { return m_transitions; }

	// Setters ignore unknown names; getters return 0 or false for them.
	bool has_parameter(std::string_view name, Type type) const;
	bool get_bool(std::string_view name) const { return get(name) != 0; }
	float get(std::string_view name) const;
	void set_bool(std::string_view name, bool value) { set(name, value); }
	void set_float(std::string_view name, float value) { set(name, value); }
	void set_int(std::string_view name, int value) { set(name, float(value)); }
	void set_trigger(std::string_view name) { set(name, 1); }
	void reset_trigger(std::string_view name) { set(name, 0); }

	int layer_count() const { return int(m_layers.size()); }
	const AnimationState* current_state(int layer = 0) const; // during a transition, the state being left
	bool is_in_transition(int layer = 0) const;

protected:
	void on_wake() override;
	void on_enable() override;
	void on_frame(float delta) override;

private:
	struct Layer {
		std::vector<std::unique_ptr<AnimationState>> states;
		AnimationState* current = nullptr;
		AnimationState* next = nullptr;
	};
	void set(std::string_view name, float value);
	bool holds(const StateMachineTransition& transition, const Layer& layer) const;
	bool holds(std::string_view condition) const;
	void use_triggers(std::string_view when);
	void choose(Layer& layer);

	std::vector<StateMachineParameter> m_parameters;
	std::vector<StateMachineState> m_states;
	std::vector<StateMachineTransition> m_transitions;
	std::vector<Layer> m_layers;
	ClipMixer m_mixer;
};

} // namespace engine
