#include "platform/house_ads/house_card.h"

#include <utility>

namespace platform {

void HouseCard::open(std::function<void()> on_clicked, std::function<void()> on_closed)
{
	m_on_clicked = std::move(on_clicked);
	m_on_closed = std::move(on_closed);
	show();
}

void HouseCard::on_picture_click()
{
	if (m_on_clicked) m_on_clicked();
}

void HouseCard::on_close_click()
{
	close();
	if (const auto on_closed = std::exchange(m_on_closed, nullptr)) on_closed();
}

} // namespace platform
