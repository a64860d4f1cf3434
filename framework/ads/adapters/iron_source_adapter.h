// The adapter of the ad network that serves all four ad types.
#pragma once

#include "engine/core/routine.h"
#include "framework/accounts/user_ids.h"
#include "framework/ads/ad_interfaces.h"
#include "framework/ads/ad_mediation.h"
#include "framework/ads/ad_wrapper_base.h"
#include "framework/ads/adapters/heartbeat.h"

#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

namespace hadrix {

// The three full-screen interfaces have the same operations. This base tells an adapter with several of them
// through which one it was called.
template<class Interface, AdMediation::ServiceType TYPE> class ServiceOfType : public Interface {
public:
	using Text = const std::string&;
	void show(Text alias, Text id) final { request(TYPE, alias, id, /*cache=*/false); }
	void cache(Text alias, Text id) final { request(TYPE, alias, id, /*cache=*/true); }
	bool has_cached(Text) final { return is_cached(TYPE); }

private:
	virtual void request(AdMediation::ServiceType type, Text alias, Text id, bool cache) = 0;
	virtual bool is_cached(AdMediation::ServiceType type) = 0;
};

// Sets the plugin up once the device is online, passes requests to it and relays its events unchanged. A
// request before the set-up fails inside the call.
class IronSourceAdapter : public AdWrapperBase,
                          public ServiceOfType<IIncentVideo, AdMediation::ServiceType::IncentVideo>,
                          public ServiceOfType<IOfferwall, AdMediation::ServiceType::Offerwall>,
                          public ServiceOfType<IInterstitial, AdMediation::ServiceType::Interstitial>,
                          public IBanner {
	RECORD(IronSourceAdapter, AdWrapperBase)
	using ServiceType = AdMediation::ServiceType;
	using Text = const std::string&;
	static constexpr const char* ADAPTER_IDENTIFIER = "IronSource";
	static constexpr double CACHED_CHECK_INTERVAL = 5; // seconds between two queries of the plugin's cache

	std::string get_identity() const override { return ADAPTER_IDENTIFIER; }
	void initialize() override;

	void start() override;
	static bool HasStarted() { return s_has_started; } // the points heartbeat is running

	bool enable(int32_t refresh_seconds, AdSystemBannerPosition position, Text params_in) override;
	void disable() override;
	using ServiceOfType<IInterstitial, ServiceType::Interstitial>::show;
	void show() override;
	void hide() override;
	void next() override;

	std::vector<float> m_get_points_heartbeat_seconds = DEFAULT_HEARTBEAT_SECONDS;
	bool m_offer_wall_enabled = true;
	bool m_incent_video_enabled = true;
	bool m_interstitial_enabled = true;
	bool m_banner_enabled = true;
	UserIDType m_user_id_type = UserIDType::AdvertiserID;
	bool m_client_side_rewarding_enabled = true;

	FIELDS(m_get_points_heartbeat_seconds, m_offer_wall_enabled, m_incent_video_enabled,
	       m_interstitial_enabled, m_banner_enabled, m_user_id_type, m_client_side_rewarding_enabled)

private:
	void request(ServiceType type, Text alias, Text id, bool cache) override;
	bool is_cached(ServiceType type) override;

	void on_connected_listener(bool is_connected);
	void on_user_id_changed_listener(UserIDType type);
	void internal_setup();
	void add_relays(ServiceType type);
	engine::Routine points_heartbeat_routine();

#define AD_EVENT(Type, name, Event) \
	void name##_listener(Text details) { Event(details); }
#include "platform/ad_events.inc"

	size_t m_heartbeat_index = 5;
	bool m_start_called = false;

	static inline bool s_offerwall_initialized = false;
	static inline bool s_incent_video_initialized = false;
	static inline bool s_interstitial_initialized = false;
	static inline bool s_banner_initialized = false;
	static inline bool s_has_started = false;
	// The plugin's last answers, and when it gave them.
	static inline bool s_has_cached_video = false;
	static inline bool s_has_cached_interstitial = false;
	static inline engine::Date s_last_video_cached_check_time;
	static inline engine::Date s_last_interstitial_cached_check_time;
};

} // namespace hadrix
