// The app requests that the player has received: gifts to accept, and asks to answer with a gift.
#pragma once

#include "game/economy/wallet/currency_delta.h"
#include "game/social/ui/screen_facebook_scrollable.h"

#include <utility>
#include <vector>

namespace hadrix {
class QVFacebookRequest;
}

namespace game {

class WidgetCurrency;

class ScreenFacebookInbox : public ScreenFacebookScrollable {
	COMPONENT(ScreenFacebookInbox, ScreenFacebookScrollable)
	FIELDS(m_widget_reward_key)
	ACTIONS(on_accept_click)

	static inline engine::Event<int32_t /*num_requests*/> on_facebook_requests_accepted_event;

	WidgetCurrency* WidgetRewardKey() const; // where keys fly to while the inbox is shown
	void on_accept_click() { accept_requests(); }

protected:
	Entries build_data() override;

private:
	using Agreements =
	    std::vector<std::pair<CurrencyType, Chunks>>; // who gets a gift, in the order first met
	using Requests = std::vector<Ptr<hadrix::QVFacebookRequest>>;

	void accept_requests();
	void append_currency(const std::vector<CurrencyDelta>& currencys);
	engine::Routine accept_routine(std::vector<CurrencyDelta> currencies, Agreements agreements,
	                               Requests requests);

	engine::Ref<WidgetCurrency> m_widget_reward_key;
	std::vector<CurrencyDelta> m_currency_delta; // the gifts being accepted: one sum for each currency
	engine::RoutineSlot m_coroutine_accept;
};

} // namespace game
