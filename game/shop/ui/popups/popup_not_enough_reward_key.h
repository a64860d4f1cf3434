// Tells a player without a reward key how to get one from friends or an offerwall.
#pragma once

#include "game/enums/ui_source.h"
#include "game/ui/base/popup_base.h"

namespace game {

// Dormant: nothing in the game opens it.
class PopupNotEnoughRewardKey : public PopupBase {
	COMPONENT(PopupNotEnoughRewardKey, PopupBase)
	FIELDS(m_displays_facebook_connect, m_displays_facebook_inbox, m_displays_facebook_request)
	ACTIONS(on_facebook_request_click)

	game::IncentType IncentTypeOfferwall() const override { return game::IncentType::Offerwall; }
	UISource UISourceOfferwall() const override { return UISource::PopupNotEnoughRewardKeyButtonOfferwall; }
	void on_offerwall_click() override;
	void on_facebook_request_click() { show_facebook_request(CurrencyType::RewardKey); }

protected:
	void on_show_start() override;

private:
	List<engine::SceneObject> m_displays_facebook_connect;
	List<engine::SceneObject> m_displays_facebook_inbox;
	List<engine::SceneObject> m_displays_facebook_request;
};

} // namespace game
