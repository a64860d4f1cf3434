/*
 * Runs one text entry at a time by polling it. start_input opens the entry and subscribes
 * follow_keyboard to the engine's update event; when the entry is no longer visible,
 * invoke_input_finished unsubscribes, closes it and reports the text.
 */
#include "framework/runtime/scene/simple_text_input.h"

#include "framework/runtime/lifecycle/engine_event_manager.h"

namespace hadrix {

using Status = engine::TextEntry::Status;

void SimpleTextInput::start_input(const std::string& original_value)
{
	if (s_active) return;
	s_active = true;
	s_original_text = original_value;
	EngineEventManager::Instance().on_engine_update_event.add<&SimpleTextInput::follow_keyboard>();
	s_input_keyboard.emplace(original_value);
}

void SimpleTextInput::follow_keyboard(float)
{
	if (!s_input_keyboard) return; // the entry was already finished in this frame
	const Status status = s_input_keyboard->status();
	if (status == Status::Visible) return;
	// The text is copied because the entry is destroyed before the listeners are called.
	invoke_input_finished(status == Status::Done ? std::string(s_input_keyboard->text()) : s_original_text);
}

void SimpleTextInput::invoke_input_finished(const std::string& new_value)
{
	EngineEventManager::Instance().on_engine_update_event.remove<&SimpleTextInput::follow_keyboard>();
	s_input_keyboard.reset();
	// s_active is still set here, so a start_input call from a listener is ignored.
	on_input_finished_event(new_value);
	s_active = false;
	on_input_finished_event.clear();
}

} // namespace hadrix
