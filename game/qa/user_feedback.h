// Sends the player's feedback by e-mail, with what support needs to know about the game.
#pragma once

#include "engine/core/function.h"
#include "engine/system/mail.h"
#include "framework/device/mail_service.h"

#include <cstdint>
#include <string>
#include <vector>

namespace game {

class UserFeedback {
public:
	using Result = hadrix::MailService::Result;
	using Attachments = std::vector<engine::MailAttachment>;

	static constexpr const char* SUBJECT_FORMAT = "{0}{1}::{2} || {3}"; // product, flavour, topic, player id
	static constexpr const char* SAVE_FILE_NAME_SHARE = "QuibShare";

	// True if mail can be sent and fewer than "Feedback.FailLimit" mails have failed in this run.
	static bool IsAvailable();
	// Gathers the game's state, the logs and a fresh copy of the save. The files among them are written in
	// the background, and a mail waits for them.
	static Attachments collect_attachments();
	// Does not block. `done` runs exactly once, in a later frame.
	static void send(const std::string& reply_address, const std::string& message, Attachments attachments,
	                 std::function<void(const Result&)> done);

private:
	static inline int32_t s_num_failures = 0;
};

} // namespace game
