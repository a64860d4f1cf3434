// The offerwall of the desktop: a few small favours for the animals, each of which pays once.
#pragma once

#include "engine/core/function.h"
#include "platform/overlay.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace platform {

class OfferAccount;

// One line of the wall. Its id is stored in the account and must not change.
class HouseOffer : public engine::Component {
	COMPONENT(HouseOffer, engine::Component)
	FIELDS(m_offer_id, m_points, m_display_open, m_display_done, m_display_thanks)
	ACTIONS(on_offer_click)

	const std::string& OfferId() const { return m_offer_id; }
	int32_t Points() const { return m_points; }
	void set_done(bool is_done);
	void on_offer_click();

private:
	std::string m_offer_id;
	int32_t m_points = 0;
	engine::Ref<engine::SceneObject> m_display_open;
	engine::Ref<engine::SceneObject> m_display_done;
	engine::Ref<engine::SceneObject> m_display_thanks; // shown when the offer has just been completed
};

class HouseOfferwall : public Overlay {
	COMPONENT(HouseOfferwall, Overlay)
	FIELDS(m_offers, m_display_hint, m_display_all_done)
	ACTIONS(on_close_click)

	// Whether the account can still complete an offer. Instantiates the wall without showing it. Returns
	// nullopt when there is no interface to instantiate it in.
	static std::optional<bool> has_open_offers(const OfferAccount& account);
	void open(std::shared_ptr<OfferAccount> account, std::function<void(int32_t points)> on_earned,
	          std::function<void()> on_closed);
	const std::vector<engine::Ref<HouseOffer>>& Offers() const { return m_offers; }
	bool complete(const HouseOffer& offer); // returns whether the points were credited
	void on_close_click();

protected:
	void on_back_key() override { on_close_click(); }

private:
	void refresh();

	std::vector<engine::Ref<HouseOffer>> m_offers;
	engine::Ref<engine::SceneObject> m_display_hint;
	engine::Ref<engine::SceneObject> m_display_all_done;
	std::shared_ptr<OfferAccount> m_account;
	std::function<void(int32_t)> m_on_earned;
	std::function<void()> m_on_closed;
};

} // namespace platform
