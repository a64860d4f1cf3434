#include "engine/core/main_thread.h"
#include "engine/system/job_queue.h"
#include "platform/house_ads/ad_faults.h"
#include "platform/house_ads/house_banner.h"
#include "platform/house_ads/house_card.h"
#include "platform/house_ads/house_clip.h"
#include "platform/house_ads/house_offerwall.h"
#include "platform/house_ads/offer_account.h"
#include "platform/iron_source/qv_iron_source_android.h"
#include "platform/recorder.h"

#include <nlohmann/json.hpp>
#include <utility>

namespace platform {

namespace {

using Callback = QVIronSourceAndroidCallback;
using Json = nlohmann::json;
using Report = void (Callback::*)(const std::string&);
using Text = const std::string&;

constexpr const char* PLUGIN = "QVIronSourceAndroid";
constexpr int NO_AD_ERROR = 1;

Json details_of(Text alias, Text id = {})
{
	return {{"QV_PROVIDER_NAME", "IronSource"}, {"QV_PLACEMENT_ALIAS", alias}, {"QV_PLACEMENT_ID", id}};
}

Json with(Json details, const char* key, Json value)
{
	details[key] = std::move(value);
	return details;
}

// Shows the house adverts. The set-up and each request take one frame and keep their order.
class DesktopIronSource final : public QVIronSourceAndroid, public engine::Living {
public:
	void init(Text app_key, Text user_id, std::shared_ptr<Callback> callback) override
	{
		record(PLUGIN, "init", {app_key, user_id});
		later([this, callback] { m_callback = callback; });
	}
	void specify_gdpr_consent(bool is_given) override { record(PLUGIN, "specify_gdpr_consent", {is_given}); }
	void set_user_id(Text user_id) override { record(PLUGIN, "set_user_id", {user_id}); }
	void enable_sdk_logging() override { record(PLUGIN, "enable_sdk_logging"); }
	void init_interstitial() override { record(PLUGIN, "init_interstitial"); }

	void init_offerwall(bool is_client_side_rewarding) override
	{
		record(PLUGIN, "init_offerwall", {is_client_side_rewarding});
		m_account = std::make_shared<OfferAccount>("iron_source");
		m_offerwall_reward = is_client_side_rewarding ? &Callback::offerwall_reward_granted_callback
		                                              : &Callback::track_offerwall_reward_earned_callback;
	}
	void init_incent_video(bool is_client_side_rewarding) override
	{
		record(PLUGIN, "init_incent_video", {is_client_side_rewarding});
		if (!is_client_side_rewarding) m_video_reward = &Callback::track_incent_video_reward_earned_callback;
	}

	void show_offerwall(Text alias) override
	{
		record(PLUGIN, "show_offerwall", {alias});
		m_offerwall_alias = alias;
		later([this, alias] { open_offerwall(details_of(alias)); });
	}
	void check_offerwall_account() override
	{
		record(PLUGIN, "check_offerwall_account");
		const int32_t points = m_account && m_callback ? m_account->balance() : 0;
		if (points == 0 || !m_account->spend(points)) return;
		report(m_offerwall_reward,
		       with(details_of(m_offerwall_alias), "REWARD_AMOUNT", std::to_string(points)));
	}

	void request_interstitial(Text alias, Text id, bool cache) override
	{
		record(PLUGIN, "request_interstitial", {alias, id, cache});
		later([this, alias, id, cache] { load_interstitial(details_of(alias, id), cache); });
	}
	void request_incent_video(Text alias, Text id, bool cache) override
	{
		record(PLUGIN, "request_incent_video", {alias, id, cache});
		later([this, alias, id, cache] { load_video(details_of(alias, id), cache); });
	}
	// The house adverts need no download.
	bool has_cached_interstitial() override
	{
		record(PLUGIN, "has_cached_interstitial");
		return m_callback && outcome_of(AdStep::LoadInterstitial) == AdOutcome::Works;
	}
	bool has_cached_incent_video() override
	{
		record(PLUGIN, "has_cached_incent_video");
		return m_callback && outcome_of(AdStep::LoadVideo) == AdOutcome::Works;
	}

	void create_banner(int32_t position, Text alias) override
	{
		record(PLUGIN, "create_banner", {position, alias});
		remove_banner();
		m_banner_alias = alias;
		m_banner = HouseBanner::make(/*is_at_top=*/position == 1, [this, alias] {
			report(&Callback::banner_clicked_callback, details_of(alias));
		});
		later([this] { load_banner(); });
	}
	void show_banner() override
	{
		record(PLUGIN, "show_banner");
		if (m_banner) m_banner->object().set_active(true);
	}
	void hide_banner() override
	{
		record(PLUGIN, "hide_banner");
		if (m_banner) m_banner->object().set_active(false);
	}
	void refresh_banner() override
	{
		record(PLUGIN, "refresh_banner");
		later([this] { load_banner(); });
	}
	void destroy_banner() override
	{
		record(PLUGIN, "destroy_banner");
		remove_banner();
	}

private:
	void later(std::function<void()> step)
	{
		engine::call_on_main_thread([self = engine::AnyRef(this), step = std::move(step)] {
			if (self) step();
		});
	}

	// Calls back on another thread, or on this one if no other can be started.
	void report(Report callback, const Json& details)
	{
		if (!m_callback) return;
		engine::JobQueue& queue = engine::JobQueue::of<DesktopIronSource>();
		queue.add([to = m_callback, callback, text = details.dump()] { ((*to).*callback)(text); });
		if (engine::is_lockstep()) queue.finish();
	}

	void report_no_ad(Report failed, Json details)
	{
		const bool is_video = failed == &Callback::incent_video_failed_to_load_callback;
		details["ERROR_CODE_QV"] = "ERROR_QV_SDK_REPORTED_ERROR";
		details["ERROR_CODE_SDK"] = is_video ? Json(NO_AD_ERROR) : Json(std::to_string(NO_AD_ERROR));
		details["SDK_ERROR_MESSAGE"] = "No ad is available";
		report(failed, details);
	}

	// Returns whether the step works, and reports if it fails.
	bool passes(AdStep step, Report failed, const Json& details)
	{
		if (outcome_of(step) == AdOutcome::Fails) report_no_ad(failed, details);
		return outcome_of(step) == AdOutcome::Works;
	}

	void load_interstitial(const Json& details, bool cache)
	{
		const Report failed = &Callback::interstitial_failed_to_load_callback;
		if (!passes(AdStep::LoadInterstitial, failed, details)) return;
		if (cache) return report(&Callback::interstitial_loaded_callback, details);
		HouseCard* const card = Overlay::make<HouseCard>();
		if (!card) return report_no_ad(failed, details);
		card->open([this, details] { report(&Callback::interstitial_clicked_callback, details); },
		           [this, details] { report(&Callback::interstitial_dismissed_callback, details); });
		report(&Callback::interstitial_displayed_callback, details);
	}

	void load_video(const Json& details, bool cache)
	{
		const Report failed = &Callback::incent_video_failed_to_load_callback;
		if (!passes(AdStep::LoadVideo, failed, details)) return;
		if (cache) return report(&Callback::incent_video_loaded_callback, details);
		HouseClip* const clip = Overlay::make<HouseClip>();
		if (!clip) return report_no_ad(failed, details);
		clip->play([this, details](bool is_watched) {
			if (is_watched) reward_video(details);
			report(&Callback::incent_video_dismissed_callback, details);
		});
		report(&Callback::incent_video_displayed_callback, details);
	}

	void reward_video(const Json& details)
	{
		if (outcome_of(AdStep::RewardVideo) == AdOutcome::Works)
			report(m_video_reward, with(details, "REWARD_AMOUNT", "1"));
		else if (outcome_of(AdStep::RewardVideo) == AdOutcome::Fails)
			report(&Callback::incent_video_reward_failed_callback,
			       with(details, "REWARD_FAILED_MESSAGE", "The view could not be confirmed"));
	}

	void open_offerwall(const Json& details)
	{
		const Report failed = &Callback::offerwall_failed_to_load_callback;
		if (!passes(AdStep::LoadOfferwall, failed, details)) return;
		HouseOfferwall* const wall = m_account ? Overlay::make<HouseOfferwall>() : nullptr;
		if (!wall) return report_no_ad(failed, details);
		wall->open(
		    m_account, [this, details](int32_t) { report(&Callback::offerwall_clicked_callback, details); },
		    [this, details] { report(&Callback::offerwall_dismissed_callback, details); });
		report(&Callback::offerwall_displayed_callback, details);
	}

	void load_banner()
	{
		const Json details = details_of(m_banner_alias);
		if (m_banner && passes(AdStep::LoadBanner, &Callback::banner_failed_to_load_callback, details))
			report(&Callback::banner_loaded_callback, details);
	}

	void remove_banner()
	{
		if (m_banner) m_banner->object().destroy();
		m_banner = nullptr;
	}

	std::shared_ptr<Callback> m_callback; // null until the set-up has finished
	Report m_video_reward = &Callback::incent_video_reward_granted_callback;
	Report m_offerwall_reward = &Callback::offerwall_reward_granted_callback;
	std::shared_ptr<OfferAccount> m_account;
	std::string m_offerwall_alias;
	engine::Ref<HouseBanner> m_banner;
	std::string m_banner_alias;
};

} // namespace

std::unique_ptr<QVIronSourceAndroid> QVIronSourceAndroid::make_desktop()
{
	return std::make_unique<DesktopIronSource>();
}

} // namespace platform
