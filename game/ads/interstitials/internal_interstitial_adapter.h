// Lets the ad system show the game's own promotions like an ad network's interstitials.
#pragma once

#include "framework/ads/ad_interfaces.h"
#include "framework/ads/ad_wrapper_base.h"

namespace game {

class PopupBase;

// Shows the first available promotion of AdManager's active placement, and reports it as dismissed when its
// popup has closed.
class InternalInterstitialAdapter : public hadrix::AdWrapperBase, public hadrix::IInterstitial {
	RECORD(InternalInterstitialAdapter, hadrix::AdWrapperBase)

	std::string get_identity() const override { return "InternalInterstitial"; }
	void initialize() override;
	void show(const std::string& placement_alias, const std::string& placement_id) override;
	void cache(const std::string& placement_alias, const std::string& placement_id) override;
	bool has_cached(const std::string& placement_id) override;

private:
	std::string build_details(const std::string& placement_alias) const;
	void on_popup_dismiss_listener(PopupBase* popup);

	std::string m_popup_name; // of the promotion that is open; empty if there is none
	std::string m_placement_alias;
};

} // namespace game
