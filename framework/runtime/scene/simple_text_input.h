// Asks the player for one line of text.
#pragma once

#include "engine/core/event.h"
#include "engine/input/text_entry.h"

#include <optional>
#include <string>

namespace hadrix {

class SimpleTextInput {
public:
	// Raised with the entered text, or the original text if the player cancelled. All listeners are removed
	// afterwards.
	static inline engine::Event<const std::string&> on_input_finished_event;

	static void start_input(const std::string& original_value); // ignored while an entry is open
	static void invoke_input_finished(const std::string& new_value);

private:
	static void follow_keyboard(float delta);

	static inline std::optional<engine::TextEntry> s_input_keyboard;
	static inline std::string s_original_text;
	static inline bool s_active = false;
};

} // namespace hadrix
