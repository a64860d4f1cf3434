/*
 * Instantiates the desktop's banner, activates just the strip at the requested edge, and passes
 * clicks on to the caller's callback.
 */
#include "platform/house_ads/house_banner.h"

#include "platform/overlay.h"

#include <utility>

namespace platform {

HouseBanner* HouseBanner::make(bool is_at_top, std::function<void()> on_clicked)
{
	HouseBanner* const banner = Overlay::make<HouseBanner>(); // only instantiates; it covers nothing
	if (!banner) return nullptr;
	banner->m_strip_top->set_active(is_at_top);
	banner->m_strip_bottom->set_active(!is_at_top);
	banner->m_on_clicked = std::move(on_clicked);
	return banner;
}

void HouseBanner::on_click()
{
	// Calling an empty std::function would throw, so a banner without a callback ignores clicks.
	if (m_on_clicked) m_on_clicked();
}

} // namespace platform
