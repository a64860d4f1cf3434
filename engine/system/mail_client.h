// Delivers mail on a worker thread: by SMTP over TLS, or into a file.
#pragma once

#include "engine/core/function.h"
#include "engine/system/mail.h"

#include <string>

namespace engine {

struct MailServer {
	std::string host;
	int port = 587; // 465 speaks TLS from the start; any other port must offer STARTTLS
	std::string user_name = {};
	std::string password = {};
	int timeout_seconds = 30; // for connecting, for each reply, and for a stalled upload
};

// Each call runs `done` exactly once, on the main thread and in a later frame. A mail with a fault() fails
// without being delivered.
class MailClient {
public:
	using Done = std::function<void(const std::string& error)>; // empty on success; never holds a credential

	// Sends neither the credentials nor the mail unless the connection is encrypted and the server's
	// certificate is trusted and names the host. Closing the program abandons the transfer.
	static void send(MailServer server, Mail mail, Done done);
	// Writes the message to a file that mail programs can open.
	static void save(std::string path, Mail mail, Done done);

	// For tests: if not empty, this PEM certificate is trusted instead of the system's authorities.
	static inline std::string TrustedCertificate;
};

} // namespace engine
