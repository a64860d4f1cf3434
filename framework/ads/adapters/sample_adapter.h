// An empty adapter to copy when adding an ad network.
#pragma once

#include "framework/ads/ad_interfaces.h"
#include "framework/ads/ad_wrapper_base.h"

#include <cstdint>
#include <string>

namespace hadrix {

// Never list it in the configuration: it does not finish initializing, so the ad system would not either.
class SampleAdapter : public AdWrapperBase, public IInterstitial, public IBanner {
	RECORD(SampleAdapter, AdWrapperBase)

	std::string get_identity() const override;

	void show(const std::string& /*placement_alias*/, const std::string& /*placement_id*/) override {}
	void cache(const std::string& /*placement_alias*/, const std::string& /*placement_id*/) override {}
	bool has_cached(const std::string& /*placement_id*/) override { return false; }

	bool enable(int32_t, AdSystemBannerPosition, const std::string&) override { return true; }
	void disable() override {}
	void show() override {}
	void hide() override {}
	void next() override {}
};

} // namespace hadrix
