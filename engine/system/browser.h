// Opens addresses in the desktop's default browser.
#pragma once

#include <string>

namespace engine {

void open_in_browser(const std::string& address); // logs a warning on failure

} // namespace engine
