/*
 * Forwards static calls to a single plugin instance and keeps flags that decide which of them get
 * through. init() hands over the callback object through which the plugin's answers come back. The
 * init functions of the ad types then set the flags that the offerwall, interstitial and incent
 * video requests test. Those init functions do not test s_initialized, so the order is up to the
 * caller. Banner calls, cache queries, the user id and logging are passed on without a test.
 */
#include "framework/ads/adapters/qv_iron_source.h"

#include "framework/ads/adapters/qv_iron_source_android_callback.h"

#include <memory>

namespace hadrix {

static platform::QVIronSourceAndroid& plugin_instance() { return platform::QVIronSourceAndroid::instance(); }

// Each flag is set after its call, so that an initialization that throws can be tried again.
void QVIronSource::init(Text app_key, Text user_id)
{
	// A second call ends here and its arguments are ignored, so a later change of user goes
	// through set_user_id().
	if (s_initialized) return;
	plugin_instance().init(app_key, user_id, std::make_shared<QVIronSourceAndroidCallback>());
	s_initialized = true;
	// Passes on what set_is_gdpr_consent_given() has stored by now, or true if it was not called.
	plugin_instance().specify_gdpr_consent(s_is_gdpr_consent_given);
}

void QVIronSource::init_offerwall(bool client_side_rewarding_enabled)
{
	// The first successful call decides about client-side rewarding; a different value in a later
	// call is ignored.
	if (s_offerwall_initialized) return;
	plugin_instance().init_offerwall(client_side_rewarding_enabled);
	s_offerwall_initialized = true;
}

void QVIronSource::init_incent_video(bool client_side_rewarding_enabled)
{
	if (s_incent_video_initialized) return;
	plugin_instance().init_incent_video(client_side_rewarding_enabled);
	s_incent_video_initialized = true;
}

void QVIronSource::init_interstitial()
{
	if (s_interstitial_initialized) return;
	plugin_instance().init_interstitial();
	s_interstitial_initialized = true;
}

void QVIronSource::set_user_id(Text user_id) { plugin_instance().set_user_id(user_id); }
void QVIronSource::enable_logging() { plugin_instance().enable_sdk_logging(); }

void QVIronSource::show_offerwall(Text placement_alias)
{
	if (s_offerwall_initialized) plugin_instance().show_offerwall(placement_alias);
}

void QVIronSource::check_offerwall_account()
{
	if (s_offerwall_initialized) plugin_instance().check_offerwall_account();
}

void QVIronSource::request_interstitial(Text placement_alias, Text placement_id, bool cache)
{
	if (s_interstitial_initialized)
		plugin_instance().request_interstitial(placement_alias, placement_id, cache);
}

void QVIronSource::request_incent_video(Text placement_alias, Text placement_id, bool cache)
{
	if (s_incent_video_initialized)
		plugin_instance().request_incent_video(placement_alias, placement_id, cache);
}

bool QVIronSource::has_cached_interstitial() { return plugin_instance().has_cached_interstitial(); }
bool QVIronSource::has_cached_incent_video() { return plugin_instance().has_cached_incent_video(); }

void QVIronSource::create_banner(AdSystemBannerPosition position, Text placement_alias)
{
	// The position crosses to the plugin as a plain number, so renumbering the enumerators would
	// change where banners appear.
	plugin_instance().create_banner(int32_t(position), placement_alias);
}

void QVIronSource::show_banner() { plugin_instance().show_banner(); }
void QVIronSource::hide_banner() { plugin_instance().hide_banner(); }
void QVIronSource::refresh_banner() { plugin_instance().refresh_banner(); }
void QVIronSource::destroy_banner() { plugin_instance().destroy_banner(); }

} // namespace hadrix
