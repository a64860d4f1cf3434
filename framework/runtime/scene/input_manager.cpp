/*
 * Gathers the real touch and a simulated one, if present, lets the input layers filter them, drops
 * those in blocked areas, hit-tests the rest and raises on_touch_result_event. This happens once
 * per late frame, and again at once for each simulate_touch. The static functions reach the layers
 * and listeners through Instance(), while the time of the last touch is a static of its own.
 */
#include "framework/runtime/scene/input_manager.h"

#include "engine/core/log.h"
#include "engine/ui/touch/hit_test.h"
#include "engine/ui/ui_camera.h"
#include "framework/runtime/scene/persistent_object.h"

#include <algorithm>
#include <stdexcept>

namespace hadrix {

using engine::Input;

InputManager& InputManager::Instance() { return persistent_component(s_instance, INPUT_MANAGER_NAME); }

float InputManager::TimeSinceLastTouch()
{
	// Until the first touch this counts from game time 0.
	return float(engine::Loop::current().time().now - s_time_of_last_touch);
}

void InputManager::on_wake()
{
	IgnoredLayerMask = 1u << IGNORE_RAYCAST_LAYER;
	// The mask of 31 keeps the shift in range for whatever number was authored: layer 33 sets bit
	// 1.
	for (const int32_t layer : m_layers_to_ignore) IgnoredLayerMask |= 1u << (layer & 31);
}

// ---- Layers

int32_t InputManager::get_touch_count() { return engine::Input::current().touch() ? 1 : 0; }

static const engine::Touch& touch_at(int32_t index)
{
	// Without this check the dereference below could hit an empty touch.
	if (index < 0 || index >= InputManager::get_touch_count()) throw std::out_of_range("no such touch");
	return *engine::Input::current().touch();
}

engine::TouchPhase InputManager::get_touch_phase(int32_t touch_index) { return touch_at(touch_index).phase; }
engine::Vec2 InputManager::get_touch_position(int32_t touch_index) { return touch_at(touch_index).position; }

void InputManager::add_input_layer(IInputLayer* layer)
{
	// Only the pointer is kept, so a layer must be removed before it is destroyed.
	if (!contains_input_layer(layer)) Instance().m_input_layers.push_back(layer);
}

void InputManager::remove_input_layer(IInputLayer* layer) { std::erase(Instance().m_input_layers, layer); }

bool InputManager::contains_input_layer(const IInputLayer* layer)
{
	return std::ranges::count(Instance().m_input_layers, layer) > 0;
}

// ---- Blocked areas: the engine keeps them, so that its own hit tests respect them too

void InputManager::set_invalid_bounds(const std::string& key, const engine::Rect& rect)
{
	Input::current().block(key, rect);
}

void InputManager::set_invalid_bounds(const std::string& key, engine::Vec2 top_left,
                                      engine::Vec2 bottom_right)
{
	// The rectangle starts at its bottom left corner, with y growing upwards: corners (10, 50) and
	// (30, 20) give x 10, y 20, width 20 and height 30.
	set_invalid_bounds(
	    key, {top_left.x, bottom_right.y, bottom_right.x - top_left.x, top_left.y - bottom_right.y});
}

void InputManager::remove_invalid_rect(const std::string& key) { Input::current().unblock(key); }

bool InputManager::is_input_valid(engine::Vec2 touch_position) const
{
	return !Input::current().is_blocked(touch_position);
}

void InputManager::remove_blocked_results(TouchResults& results) const
{
	std::erase_if(results, [&](const TouchResult& r) { return !is_input_valid(r.ScreenTouchPosition); });
}

// ---- The touches of a frame

void InputManager::simulate_touch(engine::Vec2 position, engine::TouchPhase phase)
{
	TouchResult touch;
	touch.ScreenTouchPosition = position;
	touch.Phase = phase;
	Instance().process_input(&touch);
}

void InputManager::process_input(const TouchResult* simulated_touch)
{
	TouchResults touches;
	if (const auto& touch = Input::current().touch()) {
		touches.emplace_back().ScreenTouchPosition = touch->position;
		touches.back().Phase = touch->phase;
	}
	if (simulated_touch) touches.push_back(*simulated_touch);
	if (touches.empty()) return;
	// The real touch was added first, so it gets index 0 and a simulated one beside it gets 1.
	for (size_t i = 0; i < touches.size(); ++i) touches[i].TouchIndex = int32_t(i);
	// Noted before any filtering, so blocked touches and those without a listener count too.
	s_time_of_last_touch = engine::Loop::current().time().now;
	if (!on_touch_result_event.has_listeners()) return;

	const std::vector<IInputLayer*> layers = m_input_layers; // copied: a layer may remove itself
	// Layers run in the order they were added and share one list, so each sees the changes of
	// those before it.
	for (IInputLayer* const layer : layers)
		if (!layer->should_continue_processing(touches)) return;
	// Blocking is tested after the layers, because they may have moved touches. The list can be
	// empty from here on, and front() below needs an entry.
	remove_blocked_results(touches);
	if (touches.empty()) return;

	for (TouchResult& touch : touches) find_touched_object(touch);
	if (const auto& first = touches.front().TouchedObject; m_output_debug_info && first)
		engine::log_warning("InputManager: process_input: touch event for " + first->name);
	on_touch_result_event(touches);
}

void InputManager::find_touched_object(TouchResult& touch) const
{
	// hit_test expects the layers to include, hence the inversion. A touch that hits nothing is
	// still published, with a null TouchedObject.
	const engine::Hit hit = engine::hit_test(touch.ScreenTouchPosition, ~IgnoredLayerMask);
	if (!hit) return;
	touch.TouchedObject = hit.object;
	touch.RaycastIntersectionPosition = hit.point;
	touch.RaycastCamera = engine::UICamera::of(hit.object->layer);
}

} // namespace hadrix
