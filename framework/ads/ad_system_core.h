// The ad system behind its facade: adapters, profiles, and the state of the current requests.
#pragma once

#include "engine/objects/component.h"
#include "framework/ads/ad_interfaces.h"
#include "framework/ads/ad_system_profile.h"
#include "framework/ads/ad_wrapper_base.h"
#include "framework/runtime/collections/circular_buffer.h"
#include "framework/runtime/diagnostics/status_report.h"
#include "framework/services/metrics/metrics.h"

#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace hadrix {

// Hands each request to the providers of its placement, one after another until one succeeds (the
// "waterfall"), and turns what the adapters report into events and metrics. The game calls AdSystem instead.
class AdSystemCore : public engine::Component {
	COMPONENT(AdSystemCore, engine::Component)
	using ServiceType = AdMediation::ServiceType;
	using Text = const std::string&;

	// Reported in place of a provider's name when a request fails before it reaches an adapter.
	static constexpr const char* PROVIDER_NOT_INITIALIZED = "NotInitialized";
	static constexpr const char* PROVIDER_IS_BUSY = "SystemBusy";
	static constexpr const char* PROVIDER_DISABLED = "Disabled";
	static constexpr const char* PROVIDER_NOT_CONNECTED = "NotConnected";
	static constexpr const char* PROVIDER_NO_PROFILE = "NoProfile";
	static constexpr const char* PROVIDER_NO_MEDIATION = "NoMediation";
	static constexpr const char* PROVIDER_NO_PROVIDER = "NoProvider";
	static constexpr const char* PROVIDER_NO_AD_WRAPPER = "NoAdWrapper";

	static constexpr const char* ERROR_QV_SYSTEM_NOT_INITIALIZED = "QV_ERROR_SYSTEM_NOT_INITIALIZED";
	static constexpr const char* ERROR_QV_SYSTEM_IS_BUSY = "ERROR_QV_SYSTEM_IS_BUSY";
	static constexpr const char* ERROR_QV_DEBUG_MODE = "ERROR_QV_DEBUG_MODE";
	static constexpr const char* ERROR_QV_NOT_CONNECTED = "ERROR_QV_NOT_CONNECTED";
	static constexpr const char* ERROR_QV_NO_PROFILE = "ERROR_QV_NO_PROFILE";
	static constexpr const char* ERROR_QV_NO_MEDIATION = "ERROR_QV_NO_MEDIATION";
	static constexpr const char* ERROR_QV_NO_PROVIDER = "ERROR_QV_NO_PROVIDER";
	static constexpr const char* ERROR_QV_COULD_NOT_FIND_AD_WRAPPER = "ERROR_QV_COULD_NOT_FIND_AD_WRAPPER";
	static constexpr const char* ERROR_QV_SDK_REPORTED_ERROR = "ERROR_QV_SDK_REPORTED_ERROR";
	static constexpr const char* ERROR_QV_TIMEOUT = "ERROR_QV_TIMEOUT";

	// The members of an adapter's event details. All are optional. All are texts, the amount too, except a
	// video's SDK error code, which is a number.
	static constexpr const char* JSON_KEY_PROVIDER_NAME = "QV_PROVIDER_NAME";
	static constexpr const char* JSON_KEY_PLACEMENT_ALIAS = "QV_PLACEMENT_ALIAS";
	static constexpr const char* JSON_KEY_PLACEMENT_ID = "QV_PLACEMENT_ID";
	static constexpr const char* JSON_KEY_PROVIDER_ID = "QV_PROVIDER_ID";
	static constexpr const char* JSON_KEY_REWARD_AMOUNT = "REWARD_AMOUNT";
	static constexpr const char* JSON_KEY_REWARD_FAILED_MESSAGE = "REWARD_FAILED_MESSAGE";
	static constexpr const char* JSON_KEY_EVENT_NAME = "EVENT_NAME";
	static constexpr const char* JSON_KEY_ADDITIONAL_DATA = "ADDITIONAL_DATA";
	static constexpr const char* JSON_KEY_ERROR_CODE_QV = "ERROR_CODE_QV";
	static constexpr const char* JSON_KEY_ERROR_CODE_SDK = "ERROR_CODE_SDK";
	static constexpr const char* JSON_KEY_SDK_ERROR_MESSAGE = "SDK_ERROR_MESSAGE";
	// Always returns a map with a provider name and a placement alias; they are empty if the text lacks them.
	static engine::ValueMap parse_event_details_json(Text text);

	static constexpr std::array<std::string_view, 5> BASE_METRIC_PARAMETER_KEYS{
	    "Provider", "Placement", "AdditionalData", "RewardData", "Error"};
	static void add_generic_metric_parameter_key(Text key);

	// ---- Adapters (ad_system_core.cpp)
	std::vector<std::string> AdapterNames() const;
	bool is_sdk_initialized(Text identity) const;
	// Returns null if there is no such adapter or it does not serve the interface.
	template<class Interface> Interface* get_sdk_as(Text identity) const
	{
		return dynamic_cast<Interface*>(find_sdk(identity));
	}
	void enable_test_mode(bool is_on) { m_test_mode = is_on; } // must come before the core wakes
	static inline engine::Event<> on_initialization_complete_event;
	bool ImplementsInterstitials = false;
	bool ImplementsIncentVideos = false;
	bool ImplementsOfferwalls = false;
	bool ImplementsBanners = false;

	// ---- Profiles (ad_system_core.cpp)
	bool request_profile(Text name);
	void load_profile(Text name, Text text); // does nothing if `name` is the current profile's
	void remove_profile(Text name) { m_profiles.erase(name); }
	void uninit_profile(); // keeps the current profile's name
	Text CurrentProfileName() const { return m_curr_profile_name; }
	const AdSystemProfile* CurrentProfile() const { return m_curr_profile.get(); }

	// ---- Interstitials (ad_system_core_interstitials.cpp). Each load_ function returns false after it has
	// reported a failure of its own, and true once an adapter has the request.
	static constexpr const char* DEFAULT_QUIT_GAME_INTERSTITIAL_PLACEMENT = "game_quit";
	static constexpr double MIN_TIME_SPAN_IN_SECONDS_TO_CANCEL_QUIT = 20;
	static constexpr int32_t SECONDS_TO_WAIT_FOR_QUIT_INTERSTITIAL = 5;
	bool load_interstitial(Text alias, bool show_immediately, const AdRequestData& data);
	bool has_cached_interstitial(Text alias) const { return has_cached(ServiceType::Interstitial, alias); }
	bool is_interstitial_active() const { return m_interstitial.is_active; }
	void quit_game();
	Text QuitInterstitialPlacement() const { return m_quit_game_interstitial_placement; }
	void set_QuitInterstitialPlacement(Text alias);
	void on_user_avoided_quit_interstitial();
	static inline bool QuitOnInterstitial = false;
	static inline bool QuitInterstitialDisplayed = false;
	static inline bool QuitInterstitialLoadPending = false; // it is shown as soon as it has loaded
	static inline engine::Date QuitTime;
	static inline AdEvent on_interstitial_failed_event;
	static inline AdEvent on_interstitial_loaded_event;
	static inline AdEvent on_interstitial_displayed_event;
	static inline AdEvent on_interstitial_dismissed_event;
	static inline engine::Event<> on_interstitial_quit_cancelled_event;

	// ---- Rewarded videos (ad_system_core_rewards.cpp)
	static constexpr const char* VIDEO_DISPLAY_ATTEMPT_SAVE_KEY = "AdSystemCoreIncentVideo:display_attempted";
	static constexpr int32_t VIDEO_DISPLAY_ATTEMPT_ACTIVE_VALUE = 1;
	static constexpr int32_t VIDEO_DISPLAY_ATTEMPT_INACTIVE_VALUE = 0;
	bool load_incent_video(Text alias, bool show_immediately, const AdRequestData& data);
	bool has_cached_incent_video(Text alias) const { return has_cached(ServiceType::IncentVideo, alias); }
	bool is_incent_video_active() const { return m_incent_video.is_active; }
	RewardInfo parse_incent_video_reward_info(Text text) const { return parse_reward(m_incent_video, text); }
	static inline AdEvent on_incent_video_failed_event;
	static inline AdEvent on_incent_video_loaded_event;
	static inline AdEvent on_incent_video_displayed_event;
	static inline AdEvent on_incent_video_dismissed_event;
	static inline AdRewardEvent on_incent_video_reward_granted_event;
	static inline AdRewardEvent on_incent_video_reward_failed_event;

	// ---- Offerwalls (ad_system_core_rewards.cpp)
	static constexpr const char* OFFERWALL_SYSTEM_IDENTIFIER = "AdSystem.Offerwall";
	static constexpr const char* ENTRY_OFFERWALL_DISPLAY_HISTORY_SAVE_KEY =
	    "AdSystemCoreOfferwall::OfferwallDisplayHistory";
	static constexpr const char* ENTRY_OFFERWALL_REWARDED_HISTORY_SAVE_KEY =
	    "AdSystemCoreOfferwall::OfferwallRewardedHistory";
	static constexpr int32_t MAX_NUM_OFFERWALL_HISTORY = 50;
	using History = CircularBuffer<std::string>;
	void start_offerwall(); // later calls do nothing
	bool HasStarted() const { return m_has_started; }
	bool load_offerwall(Text alias, bool show_immediately, const AdRequestData& data);
	bool has_cached_offerwall(Text alias) const { return has_cached(ServiceType::Offerwall, alias); }
	bool is_offerwall_active() const { return m_offerwall.is_active; }
	RewardInfo parse_offerwall_reward_info(Text text) const { return parse_reward(m_offerwall, text); }
	History& OfferwallDisplayHistory();
	History& OfferwallRewardedHistory();
	static inline AdEvent on_offerwall_failed_event;
	static inline AdEvent on_offerwall_loaded_event;
	static inline AdEvent on_offerwall_displayed_event;
	static inline AdEvent on_offerwall_dismissed_event;
	static inline AdRewardEvent on_offerwall_reward_granted_event;
	static inline AdRewardEvent on_offerwall_reward_failed_event;

	// ---- Banners (ad_system_core_banners.cpp)
	bool enable_banner(Text alias, AdSystemBannerPosition position, const AdRequestData& data);
	void disable_banner();
	void show_banner();
	void hide_banner();
	void next_banner();
	void reset_banner_priority_cycle(); // starts again with the first provider
	bool BannerEnabled() const { return m_banner_enabled; }
	bool BannerActive() const { return m_banner_shown; }
	bool BannerVisible() const { return m_banner_shown && m_banner_shown_internal; }
	std::string CurrentBanner() const;

protected:
	void on_wake() override;

private:
	// The latest request of one ad type.
	struct Request {
		ServiceType type;
		std::shared_ptr<AdMediation> mediation = {};
		AdMediation::Provider provider = {}; // the one that is being asked; null once all have failed
		bool is_active = false; // a full-screen ad is on screen, or an adapter is about to show one
		engine::ValueMap additional_event_data = {}; // parameters that are added to each metric
		std::string additional_event_json_data = {}; // the rest of the request's data
	};
	// What the waterfall needs to know of a full-screen ad type.
	struct FullScreenType {
		const bool& is_forced_to_fail;
		const char* metric_failed_to_load;
		AdEvent& failed_event;
		AdEvent& dismissed_event;
	};

	// What the adapters report: interstitial_loaded_listener() and so on.
#define AD_EVENT(Type, name, Event) void name##_listener(Text text);
#include "platform/ad_events.inc"

	void add_profiles();
	void init_sdks();
	void add_adapter_listeners(AdWrapperBase& adapter);
	void on_sdk_initialize_complete_listener(AdWrapperBase& adapter);
	AdWrapperBase* find_sdk(Text identity) const;

	// The waterfall of all full-screen types (ad_system_core_waterfall.cpp).
	static const FullScreenType& type_of(const Request& request);
	IFullScreenAd* get_full_screen_sdk(ServiceType type, const AdMediation::Provider& provider) const;
	bool load(Request& request, Text alias, bool show_immediately, const AdRequestData& data);
	bool has_cached(ServiceType type, Text alias) const;
	bool show_or_cache(Request& request, bool show_immediately);
	bool try_next(Request& request);
	void set_active(Request& request, bool is_active);
	void on_failed_to_load(Request& request, Text text);
	void on_dismissed(Request& request, Text text);
	static void raise(const AdEvent& event, Text text);
	void on_application_pause(bool is_new_session);
	void on_application_resume(bool is_new_session);

	// Metrics (ad_system_core_metrics.cpp).
	static void split_additional_data(Request& request, const AdRequestData& data);
	static void add_request_data(const Request& request, engine::ValueMap& parameters);
	void track_metrics(const Request& request, Text text, Text event_name, MetricsLevel level,
	                   Text placement_id = {});
	static void track_reward_metrics(const Request& request, const RewardInfo& reward, const char* event_name,
	                                 bool is_failure = false);

	engine::Routine quitting_timeout_routine();

	void init_incent_video();
	void init_offerwall();
	static void save_video_display_attempt(bool is_active);
	static RewardInfo parse_reward(const Request& request, Text text);
	void fail_incent_video_reward(const RewardInfo& reward);
	void fail_offerwall_reward(const RewardInfo& reward);
	void add_offerwall_display(Text provider, Text alias);
	StatusReport::Status on_request_status_listener();

	void show_banner_internal();
	void hide_banner_internal();
	void resolve_banner_visibility();
	bool enable_current_banner_adapter();
	bool try_next_banner();
	void on_connected_event_listener(bool is_connected);
	engine::Routine reload_banner_routine();

	std::vector<std::shared_ptr<AdWrapperBase>> m_ad_sdk_wrappers; // each with a different identity
	std::vector<std::string> m_pending_initialization_sdks;
	bool m_test_mode = false;

	std::map<std::string, std::string> m_profiles; // JSON texts by name
	std::shared_ptr<AdSystemProfile> m_curr_profile;
	std::string m_curr_profile_name;

	Request m_interstitial{ServiceType::Interstitial};
	Request m_incent_video{ServiceType::IncentVideo};
	Request m_offerwall{ServiceType::Offerwall};
	Request m_banner{ServiceType::Banner};

	std::string m_quit_game_interstitial_placement = DEFAULT_QUIT_GAME_INTERSTITIAL_PLACEMENT;
	bool m_quitting_timer_running = false;

	bool m_has_started = false;
	std::optional<History> m_offerwall_display_history; // loaded on first use
	std::optional<History> m_offerwall_rewarded_history;

	IBanner* m_banner_interface = nullptr; // one of m_ad_sdk_wrappers
	AdSystemBannerPosition m_curr_position = AdSystemBannerPosition::Bottom;
	bool m_banner_enabled = false;
	bool m_banner_shown = false;         // the game wants the banner visible
	bool m_banner_shown_internal = true; // no full-screen ad covers it
	bool m_banner_has_loaded = false;
	bool m_fail_reload_pending = false;

	static inline std::vector<std::string> m_generic_metric_parameters{"Type", "Source"};
};

} // namespace hadrix
