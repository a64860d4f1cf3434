// An e-mail message and its MIME form.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct MailAttachment {
	std::string name; // the file name that the recipient sees
	std::string content = {};
	// If not empty, the content is read from this file when the mail is composed. The attachment is left out
	// if the file cannot be read.
	std::string path = {};
};

// Texts are UTF-8. Addresses are bare, as in "name@example.com".
struct Mail {
	std::string sender;
	std::vector<std::string> recipients;
	std::string reply_to = {}; // optional
	std::string subject = {};
	std::string body = {};
	std::vector<MailAttachment> attachments = {};

	// Returns why the mail must not be sent, or an empty string: a missing or malformed address, or a control
	// character, such as a line break, in a header.
	std::string fault() const;
	// Returns the whole message with CRLF line ends. Reads the attached files, so call it on a worker thread,
	// and only if there is no fault().
	std::string compose() const;

	// True if the text is one address that is safe in a header and in an SMTP command.
	static bool is_address(std::string_view text);
	// Splits a comma-separated list of addresses, dropping the blanks around them and empty entries.
	static std::vector<std::string> split_addresses(std::string_view list);
};

} // namespace engine
