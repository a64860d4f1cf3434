// Publishes the engine's update, pause and quit events to objects that are not components.
#pragma once

#include "engine/core/event.h"
#include "engine/objects/component.h"

namespace hadrix {

class EngineEventManager : public engine::Component {
	COMPONENT(EngineEventManager, engine::Component)
	static constexpr const char* EVENT_OBJECT_NAME = "EngineEventManager";

	static EngineEventManager& Instance(); // created on first use; survives scene changes

	engine::Event<bool> on_engine_pause_event; // true: paused
	engine::Event<> on_engine_quit_event;
	engine::Event<float> on_engine_update_event; // the update events pass the delta in seconds
	engine::Event<float> on_engine_late_update_event;
	engine::Event<float> on_engine_fixed_update_event;

protected:
	void on_wake() override;
	void on_frame(float delta) override { on_engine_update_event(delta); }
	void on_late_frame(float delta) override { on_engine_late_update_event(delta); }
	void on_fixed_step(float delta) override { on_engine_fixed_update_event(delta); }

private:
	void pause(bool is_paused) { on_engine_pause_event(is_paused); }
	void quit() { on_engine_quit_event(); }
	static inline engine::Ref<EngineEventManager> s_instance;
};

} // namespace hadrix
