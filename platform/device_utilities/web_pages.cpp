#include "platform/device_utilities/web_pages.h"

#include "engine/core/log.h"
#include "engine/system/browser.h"
#include "platform/window.h"

#include <string_view>

namespace platform {

// True for a "mailto:" link that sets nothing but the subject and the body. Other fields could make the mail
// program attach a local file or add a hidden recipient.
static bool is_plain_mail_link(std::string_view link)
{
	if (!link.starts_with("mailto:")) return false;
	for (size_t at; (at = link.find_first_of("?&")) != link.npos;) {
		link.remove_prefix(at + 1);
		if (!link.starts_with("subject=") && !link.starts_with("body=")) return false;
	}
	return true;
}

void open_web_page(const std::string& address)
{
	if (!address.starts_with("https://") && !address.starts_with("http://") && !is_plain_mail_link(address))
		return engine::log_warning("This is no address of a web page: " + address);
	s_last_web_page = address;
	if (root_in_window()) engine::open_in_browser(address);
}

} // namespace platform
