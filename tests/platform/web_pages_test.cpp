#include "engine/core/loop.h"
#include "engine/render/screen.h"
#include "engine/ui/root.h"
#include "platform/device_utilities/web_pages.h"
#include "platform/window.h"

#include <doctest/doctest.h>

using namespace platform;

TEST_CASE("Only web pages and plain mail links are opened, and no browser is started without a window")
{
	engine::Screen picture(720, 1280);
	engine::UIRoot::make(engine::Loop::current().root()).set_screen(&picture);
	CHECK_FALSE(root_in_window());
	open_web_page("file:///etc/passwd");
	open_web_page("mailto:a@example.org?subject=Hello&attach=/etc/passwd");
	CHECK(s_last_web_page.empty());
	open_web_page("https://example.org");
	CHECK(s_last_web_page == "https://example.org");
	engine::Loop::current().close();
}
