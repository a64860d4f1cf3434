// Stands in for a mail server: a folder in which each message is kept as a file.
#pragma once

#include <string>

namespace platform {

class MailOutbox {
public:
	static std::string folder();
	static std::string new_file_path(); // an unused ".eml" path in folder(), named after the current time
};

} // namespace platform
