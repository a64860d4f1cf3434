// The bridge between IronSourceAdapter and its plugin.
#pragma once

#include "framework/ads/ad_types.h"

#include <string>

namespace hadrix {

// Each initialization reaches the plugin once. A request for an ad type that was not initialized is dropped
// without an answer. The answers arrive as events of QVIronSourceAndroidCallback.
class QVIronSource {
public:
	using Text = const std::string&;

	// The plugin learns the consent in init(); a later change has no effect.
	static void set_is_gdpr_consent_given(bool does_consent) { s_is_gdpr_consent_given = does_consent; }
	static void init(Text app_key, Text user_id);
	static void set_user_id(Text user_id);
	static void enable_logging();

	static void init_offerwall(bool client_side_rewarding_enabled);
	static void init_incent_video(bool client_side_rewarding_enabled);
	static void init_interstitial();
	static void init_banner() { s_banner_initialized = true; } // the plugin needs no preparation

	static void show_offerwall(Text placement_alias);
	static void check_offerwall_account();
	static void request_interstitial(Text placement_alias, Text placement_id, bool cache);
	static bool has_cached_interstitial();
	static void request_incent_video(Text placement_alias, Text placement_id, bool cache);
	static bool has_cached_incent_video();

	static void create_banner(AdSystemBannerPosition position, Text placement_alias);
	static void show_banner();
	static void hide_banner();
	static void refresh_banner();
	static void destroy_banner();

private:
	static inline bool s_initialized = false;
	static inline bool s_interstitial_initialized = false;
	static inline bool s_offerwall_initialized = false;
	static inline bool s_banner_initialized = false;
	static inline bool s_incent_video_initialized = false;
	static inline bool s_is_gdpr_consent_given = true;
};

} // namespace hadrix
