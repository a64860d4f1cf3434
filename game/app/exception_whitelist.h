// Recognizes error messages that are known to be harmless.
#pragma once

#include <string>

namespace game {

class ExceptionWhitelist {
public:
	static bool is_whitelisted(const std::string& message);
};

} // namespace game
