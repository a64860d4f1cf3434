// Lets tests make a step of the ad networks' stand-ins fail or hang.
#pragma once

#include <map>

namespace platform {

enum class AdStep {
	LoadInterstitial,
	LoadVideo,
	RewardVideo, // when the clip has played to its end
	LoadBanner,
	LoadOfferwall,
	Connect, // this and the following ones belong to the offerwall's own network
	GetBalance,
	Spend
};
enum class AdOutcome { Works, Fails, Hangs }; // a step that hangs is never answered

inline std::map<AdStep, AdOutcome> s_ad_outcomes; // a step that is not listed works

inline AdOutcome outcome_of(AdStep step)
{
	const auto found = s_ad_outcomes.find(step);
	return found == s_ad_outcomes.end() ? AdOutcome::Works : found->second;
}

} // namespace platform
