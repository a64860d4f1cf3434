/*
 * Runs the feedback form as a small state machine: Writing, Sending, then Sent, or back to Writing
 * with an error. Each change of state goes through set_state(), which stores the state together
 * with its error key and redraws, so the labels and the button always follow these two values.
 * Opening the screen gathers the attachments, a tap on send checks the fields and hands the mail
 * to UserFeedback, and the callback brings the result back, perhaps after the screen was closed.
 */
#include "game/qa/screen_user_feedback.h"

#include "engine/content/texts.h"
#include "engine/ui/label.h"
#include "engine/ui/touch/text_input.h"
#include "engine/values/utf8.h"
#include "framework/runtime/text/string_extensions.h"
#include "game/app/main.h"
#include "game/cloud/cloud_patch_handler.h"
#include "game/save/saved.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/widgets/widget_button.h"

namespace game {

using hadrix::StringExtensions;

// The key does not match the class name. It has to stay as it is, or counts already saved would
// not be found again.
static Saved<int32_t> s_num_email_sent{ScreenUserFeedback::SAVE_KEY_NUM_EMAIL_SENT, 0, {.min = 0}};

int32_t ScreenUserFeedback::NumEmailSent() { return s_num_email_sent; }

// ---- Life cycle

void ScreenUserFeedback::on_show_start()
{
	ScreenBase::on_show_start();
	// A mail is still on its way. Collecting again would clear the status report whose files that
	// mail may still have to read, so the screen only redraws.
	if (m_state == State::Sending) return refresh();
	m_attachments = UserFeedback::collect_attachments();
	// A screen left in Sent starts with the form again. The key is passed by reference to its own
	// field, and assigning a string to itself leaves it unchanged.
	set_state(State::Writing, m_error_key); // set if a mail failed while the screen was closed
}

void ScreenUserFeedback::on_dismiss_start()
{
	ScreenBase::on_dismiss_start();
	// An error the player has seen is gone at the next opening. One that arrives after this point,
	// from a mail still on its way, is kept for it.
	m_error_key.clear();
	// The count is saved, so this request is also made in later runs, long after the mail was
	// sent.
	if (NumEmailSent() > 0) CloudPatchHandler::get_new_cloud_data();
}

void ScreenUserFeedback::set_state(State state, const std::string& error_key)
{
	m_state = state;
	m_error_key = error_key;
	refresh();
}

void ScreenUserFeedback::refresh()
{
	const bool is_sending = m_state == State::Sending;
	UIHelper::set_displayed(m_display_form, m_state != State::Sent);
	UIHelper::set_displayed(m_display_sent, m_state == State::Sent);
	if (m_widget_button_send) m_widget_button_send->set_IsAvailable(!is_sending);

	UIHelper::set_loc(m_label_status, is_sending ? "LABEL_FEEDBACK_SENDING" : "PHRASE_FEEDBACK_ATTACHED");
	UIHelper::set_loc(m_label_error, m_error_key);
	// The status and the error are never displayed together: the error key alone decides between
	// them.
	UIHelper::set_displayed(m_label_status, m_error_key.empty());
	UIHelper::set_displayed(m_label_error, !m_error_key.empty());
	if (m_outbox_file.empty())
		UIHelper::set_loc(m_label_result, "PHRASE_FEEDBACK_SENT");
	else
		UIHelper::set_loc(m_label_result, "PHRASE_FEEDBACK_SAVED", {"\n" + m_outbox_file});
}

// ---- Sending

static std::string text_of(const engine::Ref<engine::UIInput>& input)
{
	// A missing field reads as empty, and so does one that holds nothing but spaces;
	// on_send_click() then refuses either.
	return input ? std::string(engine::trimmed(input->text())) : std::string();
}

void ScreenUserFeedback::on_input_changed()
{
	// The first edit after an error removes it. Outside Writing an edit changes nothing, so
	// emptying the message field in on_send_complete() cannot disturb the state.
	if (m_state == State::Writing && !m_error_key.empty()) set_state(State::Writing);
}

// The example in the empty field is no address, in any language.
static bool is_valid_address(const std::string& address)
{
	return StringExtensions::is_email_address_format_valid(address) && engine::Mail::is_address(address) &&
	       address != engine::Texts::get("LABEL_FEEDBACK_ADDRESS_HINT");
}

void ScreenUserFeedback::on_send_click()
{
	// A second tap finds the state Sending and ends here, so one message gives one mail.
	if (m_state != State::Writing || IsDismissInProgress()) return;
	const std::string address = text_of(m_input_address);
	const std::string message = text_of(m_input_message);
	// The address is tested first: if both fields are wrong, the player sees the address error,
	// and the other one after correcting it.
	if (!is_valid_address(address)) return set_state(State::Writing, "ERROR_FEEDBACK_ADDRESS");
	if (message.empty()) return set_state(State::Writing, "ERROR_FEEDBACK_EMPTY");

	set_state(State::Sending);
	const engine::Ref<ScreenUserFeedback> screen = this;
	// The attachments are copied into the call, so they are still here for another try after a
	// failure.
	UserFeedback::send(address, message, m_attachments, [screen](const UserFeedback::Result& result) {
		if (result.error.empty()) {
			// Counted before the screen is looked at, so a mail also counts if the screen no
			// longer exists.
			s_num_email_sent += 1;
			Main::accelerate_auto_save(); // without the count, the player would never get support's patch
		}
		if (screen) screen->on_send_complete(result);
	});
}

// Also runs while the screen is hidden.
void ScreenUserFeedback::on_send_complete(const UserFeedback::Result& result)
{
	// Returns before the message field is emptied, so the player can send the same text again.
	if (!result.error.empty()) return set_state(State::Writing, "ERROR_FEEDBACK_FAILED");
	m_outbox_file = result.outbox_file;
	if (m_input_message) m_input_message->set_text({});
	set_state(State::Sent);
}

} // namespace game
