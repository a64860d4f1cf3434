// Opens web pages in the desktop's browser.
#pragma once

#include <string>

namespace platform {

// Opens a web URL in the player's browser, or a "mailto:" link in the mail program; other schemes are refused
// with a warning. Headless runs only store the URL in s_last_web_page.
void open_web_page(const std::string& address);
inline std::string s_last_web_page;

} // namespace platform
