// Sends mail through the account that the "Feedback.Sender..." remote variables describe.
#pragma once

#include "engine/core/function.h"
#include "engine/system/mail.h"

#include <string>

namespace hadrix {

class MailService {
public:
	struct Result {
		std::string error;       // empty on success
		std::string outbox_file; // the path of the message, if it went to the outbox instead of a server
	};

	static bool IsUsingOutbox(); // true while no mail host is set
	// True if the sender, host, port, user name and password are set, or the outbox takes the server's place.
	static bool IsConfigured();
	// Does not block. `done` runs exactly once, on the main thread and in a later frame.
	static void send(engine::Mail mail, std::function<void(const Result&)> done);
};

} // namespace hadrix
