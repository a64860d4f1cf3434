#include "platform/device_utilities/web_pages.h"

#include "engine/core/log.h"
#include "engine/system/browser.h"
#include "platform/window.h"

namespace platform {

void open_web_page(const std::string& address)
{
	if (!address.starts_with("https://") && !address.starts_with("http://"))
		return engine::log_warning("This is no address of a web page: " + address);
	s_last_web_page = address;
	if (root_in_window()) engine::open_in_browser(address);
}

} // namespace platform
