// One entry of the Facebook inbox (a received request) or of the request screen (a friend who can be asked).
#pragma once

#include "game/economy/wallet/currency_delta.h"
#include "game/enums/facebook_exchange_state.h"
#include "game/util/ptr.h"
#include "game/util/sortable.h"

#include <string>
#include <vector>

namespace hadrix {
class QVFacebookFriend;
class QVFacebookRequest;
} // namespace hadrix

namespace game {

class FacebookExchangeData : public ISortable {
public:
	static constexpr const char* KEY_ACCEPT = "PHRASE_ACCEPT";
	static constexpr const char* KEY_REQUEST = "PHRASE_REQUEST";
	static constexpr const char* KEY_SEND = "PHRASE_SEND";
	static constexpr int32_t SOCIAL_SCORE_PRESELECTION =
	    4; // friends with a higher SortOrder() start selected

	explicit FacebookExchangeData(Ptr<hadrix::QVFacebookRequest> request);
	FacebookExchangeData(Ptr<hadrix::QVFacebookFriend> user, CurrencyType currency_type);

	std::string DisplayName() const; // the friend's full name
	std::string UniqueID() const { return DisplayName(); }
	const std::string& ToString() const { return m_message; }

	int32_t SortOrder() const override { return m_sort_order; } // higher for friends more likely to answer
	int32_t get_sort_int(SortType type) const override;
	std::string get_sort_string(SortType type) const override;

	Ptr<hadrix::QVFacebookFriend> Friend;
	Ptr<hadrix::QVFacebookRequest> Request; // null on the request screen
	FacebookExchangeState State = FacebookExchangeState::Invalid;
	std::vector<game::CurrencyDelta> CurrencyDelta; // empty if the currency is unknown
	bool IsSelected = false;
	bool IsVIP = false; // the amount includes the extra keys of the player's VIP level

private:
	void compute_sort_weight();
	void build_currencys(CurrencyType currency_type);

	int32_t m_sort_order = 0;
	std::string m_message;
};

} // namespace game
