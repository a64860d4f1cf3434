#include "game/social/facebook_exchange_data.h"

#include "engine/content/texts.h"
#include "framework/social/facebook/qv_facebook_friend.h"
#include "framework/social/facebook/qv_facebook_request.h"
#include "game/app/main.h"
#include "game/economy/player/vip_manager.h"
#include "game/economy/wallet/currency_texts.h"
#include "game/enums/currency_source.h"
#include "game/social/facebook_reward_manager.h"
#include "game/util/math_helper_quib.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace game {

FacebookExchangeData::FacebookExchangeData(Ptr<hadrix::QVFacebookRequest> request)
    : Friend(request ? request->Friend : nullptr), Request(std::move(request))
{
	compute_sort_weight();
	build_currencys(CurrencyType::Invalid);
}

FacebookExchangeData::FacebookExchangeData(Ptr<hadrix::QVFacebookFriend> user, CurrencyType currency_type)
    : Friend(std::move(user))
{
	compute_sort_weight();
	build_currencys(currency_type);
	IsSelected = m_sort_order > SOCIAL_SCORE_PRESELECTION;
}

std::string FacebookExchangeData::DisplayName() const { return Friend ? Friend->FullName : std::string(); }

int32_t FacebookExchangeData::get_sort_int(SortType type) const
{
	return type == SortType::SortOrder ? m_sort_order : 0;
}

std::string FacebookExchangeData::get_sort_string(SortType type) const
{
	return type == SortType::DisplayName ? DisplayName() : std::string();
}

// The tallies count by their number of entries, not by their values. The term for the last play is 7.2 today,
// 0 after 16.8 days, and 3.2 from 28 days on.
void FacebookExchangeData::compute_sort_weight()
{
	if (!Friend) return;
	const auto accepted = float(Friend->TotalAppRequestsAccepted.size());
	const auto recently_accepted = float(Friend->RecentAppRequestsAccepted.size());
	const auto recently_sent = float(Friend->RecentAppRequestsSent.size());
	const auto days = float((Main::Date() - Friend->LastPlayedTime).total_days());
	const float absence = std::min(1.f, days / 28) - 0.6f;
	const float weight = std::pow(std::max(accepted - recently_accepted, 0.f), 0.32f) + recently_accepted +
	                     std::pow(recently_sent, 0.4f) + 20 * (absence * absence);
	m_sort_order = MathHelperQuib::to_int(std::nearbyint(weight));
}

void FacebookExchangeData::build_currencys(CurrencyType currency_type)
{
	IsVIP = false;
	State = FacebookExchangeState::Request;
	const char* key = KEY_REQUEST;
	if (Request && !Request->RequestType.empty()) {
		const bool is_gift = FacebookRewardManager::is_agreement(Request->RequestType);
		State = is_gift ? FacebookExchangeState::Accept : FacebookExchangeState::Send;
		key = is_gift ? KEY_ACCEPT : KEY_SEND;
		currency_type = FacebookRewardManager::parse_currency_type(Request->RequestType);
	}
	if (currency_type == CurrencyType::Invalid) return;

	double amount = 0;
	if (currency_type == CurrencyType::RewardKey) {
		IsVIP = State == FacebookExchangeState::Accept && VIPManager::NumRewardKey() >= 1;
		amount = FacebookRewardManager::REWARD_KEY_REQUEST_AMOUNT + (IsVIP ? VIPManager::NumRewardKey() : 0);
	}
	CurrencyDelta = {{currency_type, amount, CurrencySource::Facebook}};
	m_message =
	    engine::Texts::format(key, {DisplayName(), StringHelper::build_name_within_text(currency_type)});
}

} // namespace game
