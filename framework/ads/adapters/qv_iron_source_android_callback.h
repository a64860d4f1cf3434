// Receives the ad plugin's callbacks on its threads and raises them as events on the main thread.
#pragma once

#include "framework/ads/ad_types.h"
#include "platform/iron_source/qv_iron_source_android.h"

#include <string>

namespace hadrix {

// For example, interstitial_loaded_callback() raises InterstitialLoadedEvent with the same text.
class QVIronSourceAndroidCallback final : public platform::QVIronSourceAndroidCallback {
public:
#define AD_EVENT(Type, name, Event)     \
	static inline AdDetailsEvent Event; \
	void name##_callback(const std::string& details_json) override { raise_on_main(Event, details_json); }
#include "platform/ad_events.inc"

private:
	static void raise_on_main(const AdDetailsEvent& event, const std::string& details_json);
};

} // namespace hadrix
