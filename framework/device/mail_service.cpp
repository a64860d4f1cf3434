#include "framework/device/mail_service.h"

#include "engine/system/mail_client.h"
#include "framework/services/variables/ab_variables.h"
#include "platform/mail_outbox/mail_outbox.h"

#include <utility>

namespace hadrix {

static engine::MailServer configured_server()
{
	return {ABVariables::FEEDBACK_SENDER_HOST, ABVariables::FEEDBACK_SENDER_PORT,
	        ABVariables::FEEDBACK_SENDER_USER_NAME, ABVariables::FEEDBACK_SENDER_PASSWORD};
}

bool MailService::IsUsingOutbox() { return ABVariables::FEEDBACK_SENDER_HOST.Value().empty(); }

bool MailService::IsConfigured()
{
	if (IsUsingOutbox()) return true;
	const engine::MailServer server = configured_server();
	return !ABVariables::FEEDBACK_SENDER_EMAIL.Value().empty() && server.port >= 1 &&
	       !server.user_name.empty() && !server.password.empty();
}

void MailService::send(engine::Mail mail, std::function<void(const Result&)> done)
{
	const std::string file = IsUsingOutbox() ? platform::MailOutbox::new_file_path() : std::string();
	const auto report = [file, done = std::move(done)](const std::string& error) {
		done({error, error.empty() ? file : std::string()});
	};
	if (file.empty())
		engine::MailClient::send(configured_server(), std::move(mail), report);
	else
		engine::MailClient::save(file, std::move(mail), report);
}

} // namespace hadrix
