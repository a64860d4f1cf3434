// Plugin interface of the ad network for interstitials, rewarded videos, an offerwall and banners.
#pragma once

#include "platform/plugin.h"

#include <cstdint>
#include <memory>
#include <string>

namespace platform {

// Called on the plugin's threads: interstitial_loaded_callback() and so on.
class QVIronSourceAndroidCallback {
public:
	virtual ~QVIronSourceAndroidCallback() = default;
#define AD_EVENT(Type, name, Event) virtual void name##_callback(const std::string& details_json) = 0;
#include "platform/ad_events.inc"
};

class QVIronSourceAndroid : public Plugin<QVIronSourceAndroid> {
public:
	static std::unique_ptr<QVIronSourceAndroid> make_desktop();

	virtual void init(const std::string& app_key, const std::string& user_id,
	                  std::shared_ptr<QVIronSourceAndroidCallback> callback) = 0;
	virtual void specify_gdpr_consent(bool is_given) = 0;
	virtual void set_user_id(const std::string& user_id) = 0;
	virtual void enable_sdk_logging() = 0;

	// With client-side rewarding the game pays the rewards; without, the network's server does.
	virtual void init_offerwall(bool is_client_side_rewarding) = 0;
	virtual void init_incent_video(bool is_client_side_rewarding) = 0;
	virtual void init_interstitial() = 0;

	virtual void show_offerwall(const std::string& placement_alias) = 0;
	virtual void check_offerwall_account() = 0; // new credits arrive through the reward callbacks

	// With `cache` the ad is only loaded; without, it is shown once it has loaded.
	virtual void request_interstitial(const std::string& placement_alias, const std::string& placement_id,
	                                  bool cache) = 0;
	virtual void request_incent_video(const std::string& placement_alias, const std::string& placement_id,
	                                  bool cache) = 0;
	virtual bool has_cached_interstitial() = 0;
	virtual bool has_cached_incent_video() = 0;

	virtual void create_banner(int32_t position, const std::string& placement_alias) = 0; // 0 bottom, 1 top
	virtual void show_banner() = 0;
	virtual void hide_banner() = 0;
	virtual void refresh_banner() = 0;
	virtual void destroy_banner() = 0;
};

} // namespace platform
