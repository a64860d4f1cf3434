// The screen from which the player sends feedback.
#pragma once

#include "game/enums/ui_source.h"
#include "game/qa/user_feedback.h"
#include "game/ui/base/screen_base.h"

#include <cstdint>
#include <string>

namespace engine {
class UIInput;
}

namespace game {

// The player may close it while a mail is on its way. The message stays in its field until it has been sent.
class ScreenUserFeedback : public ScreenBase {
	COMPONENT(ScreenUserFeedback, ScreenBase)
	FIELDS(m_input_address, m_input_message, m_widget_button_send, m_label_status, m_label_error,
	       m_label_result, m_display_form, m_display_sent)
	ACTIONS(on_send_click, on_input_changed)

	static constexpr const char* SAVE_KEY_NUM_EMAIL_SENT = "ScreenSendFeedback::NumEmailSent";
	static int32_t NumEmailSent();

	UISource UISourceDismiss() const override { return UISource::ScreenUserFeedbackButtonDismiss; }
	void refresh() override;
	void on_send_click();
	void on_input_changed();

protected:
	void on_show_start() override;
	void on_dismiss_start() override;

private:
	enum class State { Writing, Sending, Sent };

	void set_state(State state, const std::string& error_key = {});
	void on_send_complete(const UserFeedback::Result& result);

	engine::Ref<engine::UIInput> m_input_address;
	engine::Ref<engine::UIInput> m_input_message;
	engine::Ref<WidgetButton> m_widget_button_send;
	Label m_label_status; // shown while there is no error
	Label m_label_error;
	Label m_label_result;
	engine::Ref<engine::SceneObject> m_display_form;
	engine::Ref<engine::SceneObject> m_display_sent;

	State m_state = State::Writing;
	std::string m_error_key;
	std::string m_outbox_file; // of the latest mail; empty if a server took it
	UserFeedback::Attachments m_attachments;
};

} // namespace game
