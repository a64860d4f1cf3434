// The adapters of the two ad networks, with the networks' stand-ins.
#include "engine/core/main_thread.h"
#include "engine/system/preferences.h"
#include "framework/ads/ad_system_config.h"
#include "framework/ads/adapters/qv_iron_source.h"
#include "framework/ads/adapters/tapjoy_adapter.h"
#include "platform/house_ads/offer_account.h"
#include "platform/tapjoy/tapjoy_client.h"
#include "tests/framework/ads/ad_fixture.h"

#include <algorithm>
#include <chrono>
#include <cstdint>
#include <thread>

using namespace ad_test;
using namespace hadrix;

// Reading these records does not empty them, unlike take_calls, so the tests compare totals that
// grow while a test runs.
static Lines mediation_calls(const char* method) { return calls_of("QVIronSourceAndroid", method); }
static Lines offerwall_calls(const char* method) { return calls_of("TapjoyClient", method); }

// Has to run before initialize_ads, so that the system finds this adapter alone. The configured
// list keeps the adapter alive after the local pointer is gone, and the returned reference holds
// as long as it does.
template<class Adapter> static Adapter& use_only()
{
	const auto adapter = std::make_shared<Adapter>();
	AdSystemConfig::Instance().m_ad_sdks = {adapter};
	return *adapter;
}

// The two frames let the results of both calls arrive. The ready event may be among them, so tests
// that compare events exactly drop it first.
static void initialize_ads()
{
	AdSystem::initialize();
	AdSystem::request_profile("GooglePlay");
	Player::step(2);
}

TEST_CASE("ads: the mediation network is set up once, when the device first connects")
{
	AdFolder().start([] {
		use_only<IronSourceAdapter>().m_interstitial_enabled = false;
		initialize_ads();
		// Everything up to the first connection comes too early: the video request fails with an
		// empty placement, and the direct offerwall call does not reach the plugin.
		AdSystem::start_offerwall();
		AdSystem::cache_incent_video("incent_video");
		CHECK(take_events() == Lines{"failed IronSource "});
		QVIronSource::show_offerwall("early");
		CHECK((mediation_calls("init").empty() && mediation_calls("show_offerwall").empty()));

		// Connecting, losing the connection and connecting again must still give one ready event
		// and one init call.
		for (const bool is_online : {true, false, true}) set_online(is_online);
		CHECK(take_events() == Lines{"ready"});
		CHECK(mediation_calls("init") == Lines{"tallowick-adverts " + *UserIDs::AdvertiserID()});
		CHECK(mediation_calls("specify_gdpr_consent") == Lines{"True"});
		CHECK(mediation_calls("init_interstitial").empty());
		CHECK(IronSourceAdapter::HasStarted());

		AdSystem::cache_incent_video("incent_video");
		Player::step(2);
		CHECK(take_events() == Lines{"loaded IronSource incent_video"});
	});
}

TEST_CASE("ads: the mediation network is not asked too often for cached videos and for points")
{
	AdFolder().start([] {
		IOfferwall& wall = use_only<IronSourceAdapter>();
		set_online(true);
		initialize_ads();
		// The three questions in this test cost the plugin one call in all, and the two asked in a
		// row get the same answer.
		CHECK_FALSE(AdSystem::has_cached_incent_video("incent_video"));
		run_for(5.1);
		CHECK((AdSystem::has_cached_incent_video("incent_video") &&
		       AdSystem::has_cached_incent_video("incent_video")));
		CHECK(mediation_calls("has_cached_incent_video").size() == 1);

		wall.start();
		// A second start must not add a second series of account checks, which would upset the
		// counts below.
		wall.start();
		set_ad_outcome(AdStep::LoadOfferwall, AdOutcome::Hangs);
		wall.show("wall", "");
		// Moves the clock half a second past the start, so that each expected check falls inside
		// the last 0.9 seconds of a step and not on its border.
		run_for(0.5);
		size_t checks = 0;
		// These are the gaps between account checks, which puts the checks at about 15, 16, 18,
		// 22, 30, 40, 55 and 70 seconds. Each step first shows that no check comes early, then
		// that exactly one comes on time.
		for (const double seconds : {15, 1, 2, 4, 8, 10, 15, 15}) {
			run_for(seconds - 0.9);
			CHECK(mediation_calls("check_offerwall_account").size() == checks);
			run_for(0.9);
			CHECK(mediation_calls("check_offerwall_account").size() == ++checks);
		}
	});
}

TEST_CASE(
    "ads: the offerwall network is retried every ten seconds, and gets the queued actions once connected")
{
	AdFolder().start([] {
		use_only<TapjoyAdapter>();
		set_online(true);
		set_ad_outcome(AdStep::Connect, AdOutcome::Fails);
		initialize_ads();
		AdSystem::start_offerwall();
		// The key "Unknown" has no action of the network and is dropped. The other two are kept in
		// the preferences in order, each after a bar, until the connection stands.
		for (const char* const key : {"PlayerLevel_10", "Unknown", "OfferwallCompleted"})
			TapjoyAdapter::action_complete(key);
		CHECK(engine::Preferences::get_string("TapjoyAdapter::QueuedPPEEvents") ==
		      "|tallowick-level-10|tallowick-offer-completed");
		AdSystem::show_offerwall("offerwall");
		CHECK(take_events() == Lines{"failed Tapjoy offerwall"});
		CHECK(take_metric_names() ==
		      Lines{"Requested", "TapjoyNotConnected", "FailedToLoad", "FailedToLoad"});

		// The attempts at about 0 and 10 seconds fail and the one at 20 succeeds. That makes
		// three, and no more follow although the test runs on to 41 seconds.
		run_for(11);
		set_ad_outcome(AdStep::Connect, AdOutcome::Works);
		CHECK_FALSE(TapjoyAdapter::HasStarted());
		run_for(30);
		CHECK(offerwall_calls("connect").size() == 3);
		CHECK(take_events() == Lines{"ready"});
		CHECK(TapjoyAdapter::HasStarted());
		CHECK(offerwall_calls("report_action") == Lines{"tallowick-level-10", "tallowick-offer-completed"});
		CHECK(engine::Preferences::get_string("TapjoyAdapter::QueuedPPEEvents").empty());
	});
}

TEST_CASE("ads: an offerwall whose content fails or never arrives reports one failure")
{
	for (const AdOutcome outcome : {AdOutcome::Fails, AdOutcome::Hangs})
		AdFolder().start([&] {
			use_only<TapjoyAdapter>();
			set_online(true);
			initialize_ads();
			take_events();
			set_ad_outcome(AdStep::LoadOfferwall, outcome);
			AdSystem::show_offerwall("offerwall");
			// After 19.5 seconds a failed offerwall is long over, while a hanging one is still
			// awaited. By 29.5 seconds that one has been given up too, with the same single event
			// and metric.
			run_for(19.5);
			CHECK(AdSystem::is_offerwall_active() == (outcome == AdOutcome::Hangs));
			run_for(10);
			CHECK(take_events() == Lines{"failed Tapjoy offerwall"});
			CHECK((!AdSystem::IsBusy() && !AdSystem::is_offerwall_active()));
			CHECK(std::ranges::count(take_metric_names(), "TapjoyContentNotReady") == 1);
		});
}

// Runs the script when the network has 50 points for the player, and the request to spend them has been sent.
// That request has the outcome `spend`.
static void with_50_points(AdOutcome spend, const std::function<void(TapjoyAdapter&)>& script)
{
	AdFolder().start([&] {
		platform::OfferAccount("tapjoy").complete("test", 50);
		TapjoyAdapter& adapter = use_only<TapjoyAdapter>();
		initialize_ads();
		take_events();
		// Has to be set before start_offerwall: the balance arrives and the spend goes out within
		// the second that follows.
		set_ad_outcome(AdStep::Spend, spend);
		AdSystem::start_offerwall();
		run_for(1);
		script(adapter);
	});
}

TEST_CASE(
    "ads: offerwall points are granted exactly once, also after a spend that failed or was not answered")
{
	// With Works the points come from the first spend. With Fails a refusal is reported before a
	// later attempt grants them, and with Hangs the lost reply leaves no event at all.
	const std::pair<AdOutcome, Lines> cases[] = {
	    {AdOutcome::Works, {"granted 50 "}},
	    {AdOutcome::Fails, {"refused Tapjoy failed to spend points", "granted 50 "}},
	    {AdOutcome::Hangs, {"granted 50 "}}};
	for (const auto& [outcome, events] : cases)
		with_50_points(outcome, [&](TapjoyAdapter& adapter) {
			set_ad_outcome(AdStep::Spend, AdOutcome::Works);
			run_for(60);
			CHECK(take_events() == events);
			// The first counter is back at zero because nothing is left to spend, while the total
			// awarded stays at 50, stored under the advertiser ID.
			CHECK(adapter.LifeTimeTapjoyPoints() == 0);
			CHECK(engine::Preferences::get_int("TapjoyAdapter::LifeTimeTapjoyPointsAwarded::" +
			                                   *UserIDs::AdvertiserID()) == 50);
			adapter.shutdown();
			const size_t requests = offerwall_calls("request_balance").size();
			// Twice the 15 seconds or less that a poll would need: after shutdown no further
			// balance request may go out.
			run_for(30);
			CHECK(offerwall_calls("request_balance").size() == requests);
		});
}

TEST_CASE(
    "ads: no second spend is sent while one awaits its reply, and a partial spend leaves the rest for later")
{
	with_50_points(AdOutcome::Hangs, [](TapjoyAdapter& adapter) {
		platform::TapjoyClient& client = platform::TapjoyClient::instance();
		client.on_balance_event("Points", 50);
		CHECK(offerwall_calls("spend") == Lines{"50"});
		// The number is the balance that remains, not the amount spent: 50 - 10 = 40 points are
		// granted, and the other 10 stay recorded for a later spend.
		client.on_spent_event("Points", 10);
		CHECK(take_events() == Lines{"granted 40 "});
		CHECK(take_metric_names() == Lines{"TapjoyErrorPartialSpend", "RewardGranted", "TapjoyTimeToReward"});
		CHECK(adapter.LifeTimeTapjoyPoints() == 10);
	});
}

TEST_CASE("ads: offerwall points are granted although an earlier balance request was never answered")
{
	AdFolder().start([] {
		platform::OfferAccount("tapjoy").complete("test", 50);
		use_only<TapjoyAdapter>();
		initialize_ads();
		take_events();
		set_ad_outcome(AdStep::GetBalance, AdOutcome::Hangs);
		AdSystem::start_offerwall();
		run_for(1);
		set_ad_outcome(AdStep::GetBalance, AdOutcome::Works);
		// The unanswered request must not block later ones: the points can come only from a
		// request sent after replies work again.
		run_for(20);
		CHECK(take_events() == Lines{"granted 50 "});
	});
}

TEST_CASE("ads: a late failure of one spend does not lose the points of the next")
{
	with_50_points(AdOutcome::Hangs, [](TapjoyAdapter&) {
		set_ad_outcome(AdStep::GetBalance, AdOutcome::Hangs); // the test sends the replies itself
		run_for(30);
		platform::TapjoyClient& client = platform::TapjoyClient::instance();
		// The spend of 50 was never answered, but a balance of 0 shows that the network carried it
		// out, so 50 - 0 = 50 points are granted.
		client.on_balance_event("Points", 0);
		CHECK(take_events() == Lines{"granted 50 "});
		client.on_balance_event("Points", 50); // the late answer to an earlier request
		run_for(15);
		client.on_balance_event("Points", 30);
		// The failure belongs to an earlier spend. It is reported as a refusal, but the 30 points
		// must stay pending, so that the success that follows grants 30 - 0 = 30.
		client.on_spend_failed_event("too late");
		client.on_spent_event("Points", 0);
		CHECK(take_events() == Lines{"refused Tapjoy failed to spend points", "granted 30 "});
	});
}

TEST_CASE("ads: offerwall points are granted once after a crash, whether or not the network had spent them")
{
	// The three starts share one folder: the first is cut off while its spend is unanswered, the
	// second grants the points, and the third must find nothing more to grant, although it
	// completes the same offer again.
	const std::pair<AdOutcome, Lines> starts[] = {
	    {AdOutcome::Hangs, {}}, {AdOutcome::Works, {"granted 50 "}}, {AdOutcome::Works, {}}};
	for (const bool is_spent : {false, true}) {
		CAPTURE(is_spent);
		const AdFolder folder;
		for (const auto& [outcome, events] : starts)
			folder.start([&] {
				platform::OfferAccount("tapjoy").complete("test", 50);
				use_only<TapjoyAdapter>();
				initialize_ads();
				take_events();
				set_ad_outcome(AdStep::Spend, outcome);
				AdSystem::start_offerwall();
				run_for(1);
				CHECK(take_events() == events);
				if (outcome == AdOutcome::Works)
					engine::Preferences::flush();
				else if (is_spent)
					CHECK(platform::OfferAccount("tapjoy").spend(50));
			});
	}
}

TEST_CASE("ads: offerwall points are granted despite damaged counters and an early dismissal event")
{
	AdFolder().start([] {
		platform::OfferAccount("tapjoy").complete("test", 50);
		// The counters are stored under the advertiser ID, so it has to be known before they can
		// be damaged, and both are written before the adapter exists.
		UserIDs::add_OnAdvertiserIDObtained([](Text) {}, {});
		run_until(&UserIDs::IsAdvertiserIDObtained);
		const std::string id = *UserIDs::AdvertiserID();
		engine::Preferences::set_int("TapjoyAdapter::LifeTimeTapjoyPoints::" + id, -20);
		engine::Preferences::set_int("TapjoyAdapter::LifeTimeTapjoyPointsAwarded::" + id, INT32_MAX);
		const TapjoyAdapter& adapter = use_only<TapjoyAdapter>();
		initialize_ads();
		platform::TapjoyClient::instance().on_content_dismissed_event(nullptr);
		run_for(1);
		take_events();
		AdSystem::start_offerwall();
		run_for(1);
		// The negative counter must not distort the grant, which is 50 and not 30 or 70. The total
		// awarded is already at the largest int32_t and stays there instead of overflowing.
		CHECK(take_events() == Lines{"granted 50 "});
		CHECK(adapter.LifeTimeTapjoyPointsAwarded() == INT32_MAX);
	});
}

TEST_CASE("ads: the mediation plugin's events reach the main thread in order when it runs on its own thread")
{
	AdFolder().start([] {
		static Lines s_loaded;
		use_only<IronSourceAdapter>();
		set_online(true);
		initialize_ads();
		// The handler is a template argument and cannot capture, hence the static list. A call on
		// the wrong thread records a text that matches no alias, so the final comparison fails.
		AdSystem::OnIncentVideoLoadedEvent.add<+[](Text, Text alias) {
			s_loaded.push_back(engine::is_main_thread() ? alias : "on another thread");
		}>();
		engine::set_lockstep(false);
		Lines requested;
		for (int i = 0; i < 20; ++i)
			QVIronSource::request_incent_video(requested.emplace_back(std::to_string(i)), "", /*cache=*/true);
		// Waits in real time, as the plugin no longer runs in step with the frames. The limit of
		// 2000 frames of at least 5 ms ends the wait after some ten seconds if an event is lost.
		for (int frame = 0; frame < 2000 && s_loaded.size() < requested.size(); ++frame) {
			Player::step(1);
			std::this_thread::sleep_for(std::chrono::milliseconds(5));
		}
		CHECK(s_loaded == requested);
	});
}
