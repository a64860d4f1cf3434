// Hit-tests each frame's touches and publishes the results.
#pragma once

#include "engine/core/event.h"
#include "engine/objects/component.h"
#include "engine/objects/field.h"
#include "framework/runtime/scene/touch_result.h"

#include <string>
#include <vector>

namespace hadrix {

// A filter that sees a frame's touches before the listeners. It may modify them, or return false to stop
// further processing.
class IInputLayer {
public:
	virtual ~IInputLayer() = default;
	virtual bool should_continue_processing(TouchResults& touches) = 0;
};

class InputManager : public engine::Component {
	COMPONENT(InputManager, engine::Component)
	FIELDS(m_output_debug_info, m_layers_to_ignore)
	static constexpr const char* INPUT_MANAGER_NAME = "InputManager";
	static constexpr int IGNORE_RAYCAST_LAYER = 2;

	static InputManager& Instance(); // created on first use; survives scene changes
	static engine::Event<TouchResults&>& OnTouchResultEvent() { return Instance().on_touch_result_event; }
	static float TimeSinceLastTouch(); // in seconds of game time
	// There is one finger at most. Phase and position throw std::out_of_range for a touch that does not
	// exist.
	static int32_t get_touch_count();
	static engine::TouchPhase get_touch_phase(int32_t touch_index = 0);
	static engine::Vec2 get_touch_position(int32_t touch_index = 0);

	static void add_input_layer(IInputLayer* layer); // ignores duplicates
	static void remove_input_layer(IInputLayer* layer);
	static bool contains_input_layer(const IInputLayer* layer);
	// Injects a touch. Listeners are called before this returns.
	static void simulate_touch(engine::Vec2 position, engine::TouchPhase phase);

	// ---- Screen areas, identified by key, that block touches. Their edges count as inside.
	void set_invalid_bounds(const std::string& key, const engine::Rect& rect);
	void set_invalid_bounds(const std::string& key, engine::Vec2 top_left, engine::Vec2 bottom_right);
	void remove_invalid_rect(const std::string& key);
	bool is_input_valid(engine::Vec2 touch_position) const;
	void remove_blocked_results(TouchResults& results) const;

	engine::Event<TouchResults&> on_touch_result_event;
	uint32_t IgnoredLayerMask = 0; // a bit for each drawing layer that is never hit

protected:
	void on_wake() override;
	void on_late_frame(float) override { process_input(); }

private:
	void process_input(const TouchResult* simulated_touch = nullptr);
	void find_touched_object(TouchResult& touch) const;

	static inline engine::Ref<InputManager> s_instance;
	static inline double s_time_of_last_touch = 0;
	std::vector<IInputLayer*> m_input_layers;
	bool m_output_debug_info = false;
	std::vector<int32_t> m_layers_to_ignore;
};

} // namespace hadrix
