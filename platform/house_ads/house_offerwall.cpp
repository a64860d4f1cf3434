#include "platform/house_ads/house_offerwall.h"

#include "platform/house_ads/offer_account.h"

#include <algorithm>
#include <utility>

namespace platform {

void HouseOffer::set_done(bool is_done)
{
	m_display_open->set_active(!is_done);
	m_display_done->set_active(is_done);
}

void HouseOffer::on_offer_click()
{
	if (object().in_parents<HouseOfferwall>()->complete(*this)) m_display_thanks->set_active(true);
}

std::optional<bool> HouseOfferwall::has_open_offers(const OfferAccount& account)
{
	HouseOfferwall* const wall = make<HouseOfferwall>();
	if (!wall) return {};
	const bool has_open = std::ranges::any_of(wall->m_offers, [&](const engine::Ref<HouseOffer>& offer) {
		return !account.is_done(offer->OfferId());
	});
	wall->close();
	return has_open;
}

void HouseOfferwall::open(std::shared_ptr<OfferAccount> account, std::function<void(int32_t)> on_earned,
                          std::function<void()> on_closed)
{
	m_account = std::move(account);
	m_on_earned = std::move(on_earned);
	m_on_closed = std::move(on_closed);
	refresh();
	show();
}

bool HouseOfferwall::complete(const HouseOffer& offer)
{
	if (!m_account || !m_account->complete(offer.OfferId(), offer.Points())) return false;
	refresh();
	m_on_earned(offer.Points());
	return true;
}

void HouseOfferwall::refresh()
{
	bool are_all_done = true;
	for (const engine::Ref<HouseOffer>& offer : m_offers) {
		const bool is_done = m_account->is_done(offer->OfferId());
		offer->set_done(is_done);
		if (!is_done) are_all_done = false;
	}
	m_display_hint->set_active(!are_all_done);
	m_display_all_done->set_active(are_all_done);
}

void HouseOfferwall::on_close_click()
{
	close();
	if (const auto on_closed = std::exchange(m_on_closed, nullptr)) on_closed();
}

} // namespace platform
