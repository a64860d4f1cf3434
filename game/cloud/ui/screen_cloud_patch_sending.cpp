// The support tool's post and receipt.
#include "engine/core/loop.h"
#include "engine/ui/label.h"
#include "engine/values/format.h"
#include "engine/values/utf8.h"
#include "framework/accounts/qv_cloud_data_handler.h"
#include "framework/device/mail_service.h"
#include "framework/runtime/diagnostics/error_display.h"
#include "framework/services/variables/ab_variables.h"
#include "game/cloud/cloud_patch_handler.h"
#include "game/cloud/ui/screen_cloud_patch.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"

#include <stdexcept>

namespace game {

using hadrix::MailService;
using hadrix::QVCloudDataHandler;
using UIHelper::set_displayed;

static double now() { return engine::Loop::current().time().unscaled_now; }

void ScreenCloudPatch::on_send_click() { start_coroutine(send_routine(), m_coroutine_send); }

engine::Routine ScreenCloudPatch::send_routine()
{
	const ScopedLock lock = disable_input_scoped();
	set_displayed(m_display_complete, false);
	set_displayed(m_display_form, false);
	set_displayed(m_display_sending, true);

	const double deadline = now() + POST_TIMEOUT;
	post();
	co_await engine::after(1);
	start_coroutine(send_email_routine(), m_coroutine_send_email);
	co_await m_coroutine_send_email;
	// Posts end in the order in which they were made, so the last outcome is that of this patch.
	while (QVCloudDataHandler::IsPostProcessBusy() && now() < deadline) co_await engine::next_frame;

	show_outcome();
	set_displayed(m_display_complete, true);
	set_displayed(m_display_sending, false);
}

void ScreenCloudPatch::post()
{
	m_post_error = "the patch file could not be written";
	if (!m_is_logged_in) return;
	const std::optional<std::string> body = SaveStateExporter::save_to_file(SAVE_FILE_NAME_PATCH, s_patch);
	if (!body) return;
	listen<&ScreenCloudPatch::on_post_succeeded_listener>(QVCloudDataHandler::OnDataPostSucceededEvent);
	listen<&ScreenCloudPatch::on_post_failed_listener>(QVCloudDataHandler::OnDataPostFailedEvent);
	CloudPatchHandler::post(m_user_id, *body);
}

void ScreenCloudPatch::show_outcome()
{
	const bool is_waiting = QVCloudDataHandler::IsPostProcessBusy();
	std::string patch = "The patch was posted.";
	if (is_waiting)
		patch = "The patch is NOT posted yet. It waits for the server while this tool stays open.";
	else if (!m_post_error.empty())
		patch = "The patch was NOT posted: " + m_post_error;

	std::string receipt = "The receipt was mailed.";
	if (s_num_mail_failures > 0)
		receipt = "The receipt was NOT mailed. " + s_mail_error;
	else if (MailService::IsUsingOutbox())
		receipt = "No mail server is set: the receipt is in the outbox folder.";

	UIHelper::set_value(m_label_outcome_patch, patch);
	UIHelper::set_value(m_label_outcome_receipt, receipt);
	const bool is_success = !is_waiting && m_post_error.empty() && s_num_mail_failures == 0;
	set_displayed(m_display_success, is_success);
	set_displayed(m_display_failure, !is_success);
}

// ---- The receipt

engine::Routine ScreenCloudPatch::send_email_routine()
{
	s_is_sending_mail = true;
	engine::Mail mail;
	mail.sender = hadrix::ABVariables::FEEDBACK_SENDER_EMAIL.Value();
	mail.recipients =
	    engine::Mail::split_addresses(CloudPatchHandler::IsAdminTool() ? ADMIN_EMAIL() : DEVELOPER_EMAIL());
	mail.subject = engine::format("Quib::CloudSavePatch || {0}", m_user_id);
	mail.body = get_body_text();
	MailService::send(std::move(mail),
	                  [](const MailService::Result& result) { callback("send_message", result.error); });
	while (s_is_sending_mail) co_await engine::next_frame;
	co_await engine::after(2);
	co_await engine::next_frame;
}

void ScreenCloudPatch::callback(const std::string& token, const std::string& error)
{
	s_is_sending_mail = false;
	if (error.empty()) {
		s_num_mail_failures = 0;
		return;
	}
	++s_num_mail_failures;
	s_mail_error = engine::format("ScreenCloudPatch: [{0}] {1}", token, error);
	hadrix::ErrorDisplay::Instance().log_exception(std::make_exception_ptr(std::runtime_error(s_mail_error)));
}

std::string ScreenCloudPatch::get_body_text() const
{
	SaveData entries = s_patch;
	const auto message = entries.strings.extract(CloudPatchHandler::SAVE_KEY_MESSAGE_TO_USER);

	std::string body;
	const auto add_line = [&body](const std::string& line) { body += line + '\n'; };
	add_line("Receipt of Customer Support Transaction\n");
	add_line(engine::format("Admin: {0}", m_admin_address));
	add_line(engine::format("Target User ID: {0}", m_user_id));
	add_line(SEPARATOR);
	add_line(message ? message.mapped() : std::string());
	add_line(SEPARATOR);
	entries.each([&](const auto& table) {
		for (const auto& [key, value] : table) add_line(engine::format("{0}: {1}", key, value));
	});
	return std::string(engine::trimmed(body));
}

} // namespace game
