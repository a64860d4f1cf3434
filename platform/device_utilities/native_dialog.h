// The device's own dialog of one or two buttons, and the rest that its plugin needs a window for.
#pragma once

#include <cstdint>
#include <functional>
#include <string>

namespace platform {

struct NativeDialog {
	int32_t request_id = 0;
	std::string title, message, button_positive, button_negative; // an empty negative one: a single button
	bool should_negative_be_bold = false;
};

// Filled while there is a window.
struct DeviceWindow {
	std::function<void(const NativeDialog&)> show_dialog; // and calls answer_native_dialog() later
	std::function<void()> press_back_button;
};
inline DeviceWindow s_device_window;
inline bool s_dialog_answer = true; // what dialogs with two buttons are answered without a window

// The message to the game. It arrives in the next frame.
inline constexpr const char* DIALOG_RECEIVER = "NativeUtilitiesCallbackManager";
inline constexpr const char* DIALOG_POSITIVE_ACTION = "on_dialog_positive_button";
inline constexpr const char* DIALOG_NEGATIVE_ACTION = "on_dialog_negative_button";
void answer_native_dialog(int32_t request_id, bool is_positive);

} // namespace platform
