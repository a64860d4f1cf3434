// What an adapter implements for each ad type that it serves.
#pragma once

#include "framework/ads/ad_types.h"

#include <cstdint>
#include <string>

namespace hadrix {

// The operations that interstitials, videos and offerwalls have in common. show() and cache() may report
// their failure before they return.
class IFullScreenAd {
public:
	virtual ~IFullScreenAd() = default;
	virtual void show(const std::string& placement_alias, const std::string& placement_id) = 0;
	virtual void cache(const std::string& placement_alias, const std::string& placement_id) = 0;
	virtual bool has_cached(const std::string& placement_id) = 0;
	virtual void on_pause() {}
	virtual void on_unpause() {}
	virtual void on_quit() {}
};

class IInterstitial : public IFullScreenAd {
public:
	AdDetailsEvent InterstitialFailedToLoadEvent;
	AdDetailsEvent InterstitialLoadedEvent;
	AdDetailsEvent InterstitialDisplayedEvent;
	AdDetailsEvent InterstitialClickedEvent;
	AdDetailsEvent InterstitialDismissedEvent;
};

class IIncentVideo : public IFullScreenAd {
public:
	AdDetailsEvent IncentVideoFailedToLoadEvent;
	AdDetailsEvent IncentVideoLoadedEvent;
	AdDetailsEvent IncentVideoDisplayedEvent;
	AdDetailsEvent IncentVideoClickedEvent;
	AdDetailsEvent IncentVideoDismissedEvent;
	AdDetailsEvent IncentVideoRewardGrantedEvent;
	AdDetailsEvent IncentVideoRewardFailedEvent;
	AdDetailsEvent TrackIncentVideoRewardEarnedEvent; // only for the metrics; the network's server pays
};

class IOfferwall : public IFullScreenAd {
public:
	AdDetailsEvent OfferwallFailedToLoadEvent;
	AdDetailsEvent OfferwallLoadedEvent;
	AdDetailsEvent OfferwallDisplayedEvent;
	AdDetailsEvent OfferwallClickedEvent;
	AdDetailsEvent OfferwallDismissedEvent;
	AdDetailsEvent OfferwallRewardGrantedEvent;
	AdDetailsEvent OfferwallRewardFailedEvent;
	AdDetailsEvent TrackOfferwallRewardEarnedEvent; // only for the metrics; the network's server pays
	AdDetailsEvent TrackOfferwallActionEvent;       // names a metric to send

	virtual void start() = 0; // the game is ready to receive rewards
};

class IBanner {
public:
	AdDetailsEvent BannerFailedToLoadEvent;
	AdDetailsEvent BannerLoadedEvent;
	AdDetailsEvent BannerClickedEvent;

	virtual ~IBanner() = default;
	// Returns false if the adapter cannot serve a banner now.
	virtual bool enable(int32_t refresh_seconds, AdSystemBannerPosition position,
	                    const std::string& params) = 0;
	virtual void disable() = 0;
	virtual void show() = 0;
	virtual void hide() = 0;
	virtual void next() = 0;
};

} // namespace hadrix
