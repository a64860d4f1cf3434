// The game's single entry point for interstitials, rewarded videos, offerwalls and banners.
#pragma once

#include "engine/objects/component.h"
#include "framework/ads/ad_mediation.h"
#include "framework/ads/ad_types.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace hadrix {

class AdSystemCore;

// The game asks for ads by placement alias; the profile in content/AdProfiles/ says which networks serve each
// alias. A show request ends in its type's displayed or failed event, and the failed event may be raised
// before the request returns. Before initialize(), requests fail and queries return false or nothing.
class AdSystem : public engine::Component {
	COMPONENT(AdSystem, engine::Component)
	static constexpr const char* AD_SYSTEM_MANAGER_NAME = "AdSystem";
	static constexpr const char* OPTIONS_KEY_DISABLE_ADS_FORMAT = "AdSystem.Disable{0}";

	static AdSystem& Instance(); // created on first use; survives scene changes
	static AdSystemCore& Core(); // throws before initialize()
	static void initialize();    // later calls do nothing
	static bool IsInitialized() { return s_initialized; }
	static bool is_adapter_initialized(const std::string& identity);
	static std::vector<std::string> AdapterNames();
	static engine::Event<>& OnInitializationCompleteEvent; // every adapter has finished initializing

	// ---- Profiles
	static bool request_profile(const std::string& name); // returns whether there is such a profile
	static std::string CurrentProfile();
	static std::optional<std::vector<std::shared_ptr<AdMediation>>>
	get_placements_for_service_type(AdMediation::ServiceType type);

	// ---- The busy flag refuses a show request while another is under way. The next displayed or failed
	// event of the core clears it, or else the time-out.
	static bool IsBusy() { return s_is_busy; }
	static void set_IsBusy(bool is_busy) { s_is_busy = is_busy; }
	static float AdSystemBusyTimeout() { return Instance().m_ad_system_busy_timeout; }
	static void set_AdSystemBusyTimeout(float seconds); // ignores a negative value

	// ---- Interstitials
	static bool has_cached_interstitial(const std::string& placement_alias);
	static bool cache_interstitial(const std::string& placement_alias);
	static void show_interstitial(const std::string& placement_alias, const AdRequestData& data = {});
	static bool is_interstitial_active();
	static void disable_interstitials(); // each call needs its own enable_interstitials()
	static void enable_interstitials();
	static AdEvent& OnInterstitialFailedEvent;
	static AdEvent& OnInterstitialLoadedEvent;
	static AdEvent& OnInterstitialDisplayedEvent;
	static AdEvent& OnInterstitialDismissedEvent;

	// Quits after one last interstitial, or within 5 seconds if none appears. If the player dismisses it more
	// than 20 seconds after this call, the quit is cancelled.
	static void quit_game();
	static std::string QuitInterstitialPlacement();
	static void set_quit_interstitial_placement(const std::string& placement_alias); // empty: the default
	static engine::Event<>& OnInterstitialQuitCancelledEvent;

	// ---- Rewarded videos. A video that is closed early is dismissed without a reward event.
	static bool has_cached_incent_video(const std::string& placement_alias);
	static bool cache_incent_video(const std::string& placement_alias);
	static void show_incent_video(const std::string& placement_alias, const AdRequestData& data = {});
	static bool is_incent_video_active();
	static AdEvent& OnIncentVideoFailedEvent;
	static AdEvent& OnIncentVideoLoadedEvent;
	static AdEvent& OnIncentVideoDisplayedEvent;
	static AdEvent& OnIncentVideoDismissedEvent;
	static AdRewardEvent& OnIncentVideoRewardGrantedEvent;
	static AdRewardEvent& OnIncentVideoRewardFailedEvent;

	// ---- Offerwalls. Once started, rewards may arrive at any time, also for offers of an earlier run.
	static void start_offerwall();
	static bool has_cached_offerwall(const std::string& placement_alias);
	static bool cache_offerwall(const std::string& placement_alias);
	static void show_offerwall(const std::string& placement_alias, const AdRequestData& data = {});
	static bool is_offerwall_active();
	static AdEvent& OnOfferwallFailedEvent;
	static AdEvent& OnOfferwallLoadedEvent;
	static AdEvent& OnOfferwallDisplayedEvent;
	static AdEvent& OnOfferwallDismissedEvent;
	static AdRewardEvent& OnOfferwallRewardGrantedEvent;
	static AdRewardEvent& OnOfferwallRewardFailedEvent;

	// ---- Banners
	static bool enable_banner(const std::string& placement_alias, const AdRequestData& data = {});
	static void disable_banner();
	static void show_banner();
	static void hide_banner();
	static void next_banner();
	static void reset_banner_priority_cycle();
	static void set_banner_position(AdSystemBannerPosition position); // for the next enable_banner()
	static AdSystemBannerPosition BannerPosition();
	static bool BannerEnabled();
	static bool BannerActive();  // the game wants it visible
	static bool BannerVisible(); // and no full-screen ad hides it
	static std::string CurrentBanner();

	// Entries of a request's data with these keys become metric parameters of their own. All others are sent
	// together as one JSON text.
	static void add_generic_metric_parameter_keys(const std::vector<std::string>& keys);

	// Makes every load of that type fail. `is_exported` also stores the choice as a QA option.
	static void debug_set_force_fail_ads(AdMediation::ServiceType type, bool is_enabled, bool is_exported);
	static inline bool DebugFailInterstitials = false;
	static inline bool DebugFailIncentVideo = false;
	static inline bool DebugFailOfferwall = false;

	// Whether any configured adapter serves the type.
	static inline bool ImplementsInterstitials = false;
	static inline bool ImplementsIncentVideos = false;
	static inline bool ImplementsOfferwalls = false;
	static inline bool ImplementsBanners = false;

	static inline bool s_initialized = false;

private:
	struct Type;
	static const Type INTERSTITIAL, INCENT_VIDEO, OFFERWALL;

	static void show(const Type& type, const std::string& alias, const AdRequestData& data);
	static bool cache(const Type& type, const std::string& alias);
	static void fail(const Type& type, const char* provider, const char* error, const std::string& alias,
	                 const AdRequestData& data = {});
	static void clear_ad_system_busy(const std::string& provider, const std::string& alias);
	template<AdEvent& Event> static void forward(const std::string& provider, const std::string& alias);
	engine::Routine ad_system_busy_waiter();

	engine::Ref<AdSystemCore> m_core;
	AdSystemBannerPosition m_banner_position = AdSystemBannerPosition::Bottom;
	float m_ad_system_busy_timeout = 4; // seconds
	int32_t m_interstitials_disabled_ref_count = 0;
	engine::RoutineSlot m_timeout_routine;

	static inline engine::Ref<AdSystem> s_instance;
	static inline bool s_is_busy = false;
	// These carry the core's failures and those of the checks made here.
	static inline AdEvent on_interstitial_failed_event;
	static inline AdEvent on_incent_video_failed_event;
	static inline AdEvent on_offerwall_failed_event;
};

} // namespace hadrix
