/*
 * Puts together the mail to support and hands it to the mail service. collect_attachments()
 * gathers texts made on the spot and paths of files, and send() later adds the player's message,
 * the player id and the app version. Failed mails are counted in a static that both send() and
 * IsAvailable() use, so repeated failures switch the feature off until the next start.
 */
#include "game/qa/user_feedback.h"

#include "engine/core/log.h"
#include "engine/values/format.h"
#include "framework/accounts/user_ids.h"
#include "framework/net/calls/qv_server_call.h"
#include "framework/runtime/device/app_info.h"
#include "framework/runtime/device/device_utilities.h"
#include "framework/runtime/diagnostics/file_logger.h"
#include "framework/runtime/diagnostics/status_report.h"
#include "framework/runtime/numbers/qv_date_time.h"
#include "framework/services/variables/ab_test_manager.h"
#include "framework/services/variables/ab_variables.h"
#include "game/analytics/metrics_manager.h"
#include "game/save/save_state_exporter.h"
#include "game/save/save_system.h"

#include <algorithm>
#include <utility>

namespace game {

using hadrix::ABVariables;
using hadrix::AppInfo;
using hadrix::StatusReport;

// The count is not saved, and a mail that succeeds does not lower it. With a limit of 3, the third
// failure makes 3 < 3 false; a limit of 0 makes feedback unavailable from the start.
bool UserFeedback::IsAvailable()
{
	return hadrix::MailService::IsConfigured() && !ABVariables::FEEDBACK_RECIPIENT_EMAIL.Value().empty() &&
	       s_num_failures < ABVariables::FEEDBACK_FAIL_LIMIT;
}

// ---- Attachments

static std::string game_info()
{
	using hadrix::DeviceUtilities;
	// Both sizes below are those of the volume that holds the internal storage.
	const std::string storage = DeviceUtilities::get_internal_storage_path();
	std::string text = MetricsManager::get_game_info();
	text += "\nDevice Time: " + hadrix::QVDateTime::Now().text();
	text += "\nFree Space: " + std::to_string(DeviceUtilities::get_available_space(storage)) + " bytes";
	text += "\nTotal Space: " + std::to_string(DeviceUtilities::get_total_space(storage)) + " bytes\n";
	return text;
}

static std::string status_reports()
{
	std::string text;
	// Writes one block for each subsystem, under a heading with the names of the system and the
	// subsystem.
	for (const auto& [system, subsystems] : StatusReport::StoredReports())
		for (const auto& [subsystem, status] : subsystems)
			text += engine::format("==== {0}: {1}\n{2}\n\n", system, subsystem, status);
	return text;
}

UserFeedback::Attachments UserFeedback::collect_attachments()
{
	// The order matters: clear, request, then read in status_reports(). Clearing after the request
	// would throw away the new report.
	StatusReport::clear(); // deletes the files of the previous report
	StatusReport::send_system_status_request();
	// These three carry their text in memory and have no path. The entries added further down have
	// a path instead.
	Attachments attachments = {
	    {"GameInfo.txt", game_info()},
	    {"StatusReport.txt", status_reports()},
	    {"Variables.json", hadrix::ABTestManager::get_variable_state_json(hadrix::VariableValueType::Local,
	                                                                      /*include_data_type=*/false)}};

	// Skips an empty path and one that is already in the list, so callers need not check either.
	// The name is what follows the last slash: "logs/net.txt" gives "net.txt". Without a slash,
	// npos + 1 wraps to 0 and the whole path is the name.
	const auto attach_file = [&](const std::string& path) {
		if (!path.empty() && std::ranges::count(attachments, path, &engine::MailAttachment::path) == 0)
			attachments.push_back({.name = path.substr(path.rfind('/') + 1), .path = path});
	};
	// If no copy can be made, the mail goes without the save.
	if (SaveSystem::save_copy(SAVE_FILE_NAME_SHARE))
		attach_file(SaveStateExporter::get_save_file_path(SAVE_FILE_NAME_SHARE));
	// The log of the current run comes first, then the previous one.
	for (const bool is_previous : {false, true})
		attach_file(hadrix::FileLogger::get_log(hadrix::QVServerCall::NETWORK_FILE_LOG_NAME, is_previous));
	for (const std::string& path : StatusReport::AdditionalFiles()) attach_file(path);
	return attachments;
}

// ---- Sending

void UserFeedback::send(const std::string& reply_address, const std::string& message, Attachments attachments,
                        std::function<void(const Result&)> done)
{
	// Stands in while there is no AppInfo instance. It is static, so the reference below stays
	// valid.
	static const AppInfo s_unknown_app;
	const AppInfo& app = AppInfo::Instance() ? *AppInfo::Instance() : s_unknown_app;
	const std::string player_id = hadrix::UserIDs::get_user_id(hadrix::UserIDType::PlayerID);
	// The game's own address is the sender and the player's address is set as reply_to, so an
	// answer from support goes to the player. The body repeats the address, the player id and the
	// version as text.
	engine::Mail mail = {
	    .sender = ABVariables::FEEDBACK_SENDER_EMAIL,
	    .recipients = engine::Mail::split_addresses(ABVariables::FEEDBACK_RECIPIENT_EMAIL.Value()),
	    .reply_to = reply_address,
	    .subject =
	        engine::format(SUBJECT_FORMAT, app.ProductName(), app.ProductFlavorName(), "Feedback", player_id),
	    .body = engine::format("{0}\n\nReply To: {1}\nPlayer ID: {2}\nApp Version: {3}\nApp Revision: {4}\n",
	                           message, reply_address, player_id, app.VersionString(), app.RevisionString()),
	    .attachments = std::move(attachments)};

	// The failure is counted before `done` runs, so a callback that asks IsAvailable() gets the
	// answer that includes this mail.
	hadrix::MailService::send(std::move(mail), [done = std::move(done)](const Result& result) {
		if (!result.error.empty()) {
			++s_num_failures;
			engine::log_warning("The feedback mail was not sent: " + result.error);
		}
		done(result);
	});
}

} // namespace game
