// The desktop's own browser.
#pragma once

#include <string>

namespace platform {

// Opens an address of the web in the player's browser; other kinds of addresses are refused with a warning.
// Runs without a window only remember the last one.
void open_web_page(const std::string& address);
inline std::string s_last_web_page;

} // namespace platform
