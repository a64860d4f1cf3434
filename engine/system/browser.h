// The desktop's own browser.
#pragma once

#include <string>

namespace engine {

void open_in_browser(const std::string& address); // one that does not open is a warning

} // namespace engine
