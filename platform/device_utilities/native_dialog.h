// The device's own dialog of one or two buttons.
#pragma once

#include "engine/objects/action.h"
#include "engine/objects/component.h"
#include "engine/objects/field.h"

#include <cstdint>
#include <string>

namespace engine {
class UILabel;
}

namespace platform {

struct NativeDialog {
	int32_t request_id = 0;
	std::string title;
	std::string message;
	std::string button_positive;
	std::string button_negative; // empty for a single button
	bool should_negative_be_bold = false;
};

// Shows the dialog in the window. Headless runs answer with s_dialog_answer instead; a single-button dialog
// always answers positive.
void show_native_dialog(const NativeDialog& dialog);
inline bool s_dialog_answer = true;

// Receiver and actions of the native message that reports the result. It carries the request id and arrives
// in the next frame.
inline constexpr const char* DIALOG_RECEIVER = "NativeUtilitiesCallbackManager";
inline constexpr const char* DIALOG_POSITIVE_ACTION = "on_dialog_positive_button";
inline constexpr const char* DIALOG_NEGATIVE_ACTION = "on_dialog_negative_button";

class NativeDialogView : public engine::Component {
	COMPONENT(NativeDialogView, engine::Component)
	static NativeDialogView& open(const NativeDialog& dialog, engine::SceneObject& ui_root);

	void on_positive_click() { answer(true); }
	void on_negative_click() { answer(false); }
	ACTIONS(on_positive_click, on_negative_click)

private:
	void answer(bool is_positive);

	int32_t m_request_id = 0;
	engine::Ref<engine::UILabel> m_label_title;
	engine::Ref<engine::UILabel> m_label_message;
	engine::Ref<engine::UILabel> m_label_positive;
	engine::Ref<engine::UILabel> m_label_negative;
	engine::Ref<engine::SceneObject> m_button_negative;

	FIELDS(m_label_title, m_label_message, m_label_positive, m_label_negative, m_button_negative)
};

} // namespace platform
