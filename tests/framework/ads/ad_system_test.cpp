// Requests, the order of providers, the quit interstitial and banners, with scripted adapters.
#include "framework/runtime/device/qa_toolkit.h"
#include "framework/runtime/diagnostics/error_display_drawer.h"
#include "platform/qa_toolkit/qa_toolkit_bridge.h"
#include "tests/framework/ads/ad_fixture.h"

#include <cstdlib>

#include <algorithm>

using namespace ad_test;
using namespace hadrix;

namespace {

// One row ties an ad type to the AdSystem functions that serve it, so one script runs unchanged on
// interstitials, videos and offerwalls.
struct FullScreen {
	Type type;
	void (*show)(Text, const AdRequestData&);
	bool (*cache)(Text);
	bool (*has_cached)(Text);
	bool (*is_active)();
};
constexpr FullScreen FULL_SCREEN[] = {
    {Type::Interstitial, &AdSystem::show_interstitial, &AdSystem::cache_interstitial,
     &AdSystem::has_cached_interstitial, &AdSystem::is_interstitial_active},
    {Type::IncentVideo, &AdSystem::show_incent_video, &AdSystem::cache_incent_video,
     &AdSystem::has_cached_incent_video, &AdSystem::is_incent_video_active},
    {Type::Offerwall, &AdSystem::show_offerwall, &AdSystem::cache_offerwall, &AdSystem::has_cached_offerwall,
     &AdSystem::is_offerwall_active}};

// Runs the script once for each row, with networks of its own. The script is a plain function
// pointer, so a lambda passed here cannot capture anything.
void for_each_type(void (*script)(const Networks&, const FullScreen&))
{
	for (const FullScreen& ad : FULL_SCREEN) {
		CAPTURE(engine::name_of(ad.type));
		with_networks([&](const Networks& networks) { script(networks, ad); });
	}
}

// Used as a failure handler: it runs while the event is being raised, and so checks that the busy
// state ends before listeners are told.
void check_not_busy(Text, Text) { CHECK_FALSE(AdSystem::IsBusy()); }

} // namespace

TEST_CASE("ads: a request asks one provider after another, raises one event, and hides the banner meanwhile")
{
	for_each_type([](const Networks& n, const FullScreen& ad) {
		AdSystem::enable_banner("menu");
		AdSystem::show_banner();
		// The banner leaves calls and metrics behind, which are dropped because the comparisons
		// below are exact.
		take_calls();
		take_metrics();
		n.a->answer = ScriptedAdapter::Fails;
		ad.show("menu", {});
		CHECK(take_calls() == Lines{"A show a", "B show b"});
		CHECK(take_events() == Lines{"displayed B menu"});
		// A's failure shows up as a metric only; no failed event is raised, because B could still
		// be asked.
		CHECK(take_metric_names() == Lines{"Requested", "FailedToLoad", "Displayed"});
		CHECK((ad.is_active() && !AdSystem::IsBusy() && !n.a->is_banner_visible));
		// Pausing and resuming give one call in all, to B alone, which is showing the ad.
		engine::Loop::current().pause(true);
		engine::Loop::current().pause(false);
		CHECK(take_calls() == Lines{"B pause"});
		n.b->report_dismissal(ad.type);
		CHECK(take_events() == Lines{"dismissed B menu"});
		CHECK((!ad.is_active() && n.a->is_banner_visible));

		CHECK(ad.cache("menu"));
		CHECK(take_calls() == Lines{"A cache a", "B cache b"});
		CHECK(take_events() == Lines{"loaded B menu"});

		// A still fails from above, so the request runs through A, B and C and ends with C's
		// failure. C then reports that failure once more, which must not raise a second event.
		n.b->answer = n.c->answer = ScriptedAdapter::Fails;
		for (AdEvent* const event : {&AdSystem::OnInterstitialFailedEvent,
		                             &AdSystem::OnIncentVideoFailedEvent, &AdSystem::OnOfferwallFailedEvent})
			event->add<&check_not_busy>();
		ad.show("menu", {});
		n.c->report_failure(ad.type);
		CHECK(take_events() == Lines{"failed C menu"});
		CHECK((!ad.is_active() && n.a->is_banner_visible));
	});
}

TEST_CASE("ads: a running request ignores questions about cached ads and failures of other providers")
{
	for_each_type([](const Networks& n, const FullScreen& ad) {
		n.a->answer = ScriptedAdapter::Silent;
		ad.show("menu", {});
		// The answer changes from false to true as soon as C has an ad. Meanwhile A still owes its
		// reply, and neither question ends the request or moves it on.
		CHECK_FALSE(ad.has_cached("menu"));
		n.c->has_ad = true;
		CHECK(ad.has_cached("menu"));
		n.c->report_failure(ad.type);
		CHECK(take_calls() == Lines{"A show a"});
		n.a->report_failure(ad.type);
		CHECK(take_events() == Lines{"displayed B menu"});
	});
}

TEST_CASE("ads: a request that reaches no adapter fails with its reason")
{
	// The system is started by hand rather than through with_networks, since the first check needs
	// it uninitialized.
	for (const FullScreen& ad : FULL_SCREEN)
		AdFolder().start([&] {
			// The event names the reason where a provider's name would stand. The second metric
			// carries the error text, and REQUIRE keeps metrics[1] from being read past the end.
			const auto check_failure = [&](Text alias, Text provider, Text error) {
				ad.show(alias, {});
				CHECK(take_events() == Lines{"failed " + provider + " " + alias});
				const std::vector<MetricEventData> metrics = take_metrics();
				REQUIRE(metrics.size() == 2);
				CHECK(metrics[1].AdditionalData.find("Error")->text() == error);
			};
			check_failure("menu", "NotInitialized", "QV_ERROR_SYSTEM_NOT_INITIALIZED");
			CHECK_FALSE(AdSystem::IsBusy());
			CHECK_FALSE(ad.cache("menu"));
			CHECK(take_metric_names() == Lines{"FailedToLoad"});

			const Networks networks;
			networks.initialize();
			take_events();
			check_failure("absent", "NoMediation", "ERROR_QV_NO_MEDIATION");
			check_failure("nobody", "NoProvider", "ERROR_QV_NO_PROVIDER");
			check_failure("stranger", "NoAdWrapper", "ERROR_QV_COULD_NOT_FIND_AD_WRAPPER");
			// This comes after the three aliases, which need the fixture's profile to reach their
			// own reasons.
			use_ad_profile("{}");
			check_failure("menu", "NoProfile", "ERROR_QV_NO_PROFILE");

			// The conditions pile up to show which reason wins: the profile is still empty, yet
			// NotConnected is reported, and later the device is still offline, yet SystemBusy is.
			set_online(false);
			AdSystem::set_AdSystemBusyTimeout(-1);
			check_failure("menu", "NotConnected", "ERROR_QV_NOT_CONNECTED");
			// The failed request keeps the system busy for more than 3.5 seconds but less than 3.5
			// + 0.6 = 4.1, so the request refused in between does not prolong the wait.
			run_for(3.5);
			check_failure("menu", "SystemBusy", "ERROR_QV_SYSTEM_IS_BUSY");
			run_for(0.6);
			CHECK_FALSE(AdSystem::IsBusy());
		});
}

TEST_CASE("ads: interstitials stay disabled until each disabling is undone")
{
	with_networks([](const Networks&) {
		// A surplus enabling must not be saved up. The disablings in force go 0, 2, 1, 0, so the
		// first round fails and the second shows the ad; a saved enabling would let the first
		// round show it.
		AdSystem::enable_interstitials();
		AdSystem::disable_interstitials();
		AdSystem::disable_interstitials();
		for (const char* const result : {"failed Disabled menu", "displayed A menu"}) {
			AdSystem::enable_interstitials();
			AdSystem::show_interstitial("menu");
			CHECK(take_events() == Lines{result});
			run_for(4.1);
		}
	});
}

TEST_CASE("ads: a failure forced by testers is reported after a second, and can be exported as an option")
{
	for_each_type([](const Networks&, const FullScreen& ad) {
		setenv("TALLOWICK_QA", engine::data_folder().c_str(), 1);
		platform::QAToolkitBridge::set_instance(nullptr);
		QAToolkit::Instance().initialize();
		AdSystem::debug_set_force_fail_ads(ad.type, /*is_enabled=*/true, /*is_exported=*/true);
		const std::string option = "\"AdSystem.Disable" + std::string(engine::name_of(ad.type)) + "\":true";
		CHECK(engine::read_file(engine::data_folder() + "/GameOptions.json") == "{" + option + "}");
		// The call returns true although the request is bound to fail: the failure arrives between
		// 0.9 and 1.1 seconds later, without an adapter being asked.
		CHECK(ad.cache("menu"));
		run_for(0.9);
		CHECK(take_events().empty());
		run_for(0.2);
		CHECK(take_events() == Lines{"failed AutoFail menu"});
		CHECK(take_calls().empty());
	});
}

TEST_CASE("ads: the ad system is ready once all adapters are initialized, in any order")
{
	AdFolder().start([] {
		const Networks n;
		n.a->finishes_at_once = n.c->finishes_at_once = false;
		n.initialize();
		CHECK(AdSystem::AdapterNames() == Lines{"A", "B", "C"});
		CHECK((AdSystem::is_adapter_initialized("B") && !AdSystem::is_adapter_initialized("A")));
		// C finishes before A, and A reports twice: the event waits for the last adapter, and the
		// repeated report does not raise it again.
		n.c->finish_initialize();
		CHECK(take_events().empty());
		n.a->finish_initialize();
		n.a->finish_initialize();
		CHECK(take_events() == Lines{"ready"});
		CHECK_FALSE(AdSystem::is_adapter_initialized("Z"));
		AdSystem::start_offerwall();
		AdSystem::start_offerwall();
		CHECK(take_calls() == Lines{"A start", "B start", "C start"});
	});
}

TEST_CASE("ads: the game quits if the quit interstitial is dismissed within 20 seconds, else it continues")
{
	for (const bool is_cached : {true, false})
		for (const double seconds : {10, 25})
			with_networks([&](const Networks& n) {
				n.a->has_ad = is_cached;
				AdSystem::quit_game();
				// The second call changes nothing while the first is under way: the lists below
				// hold one show call, preceded by a cache call if A had no ad.
				AdSystem::quit_game();
				CHECK(take_calls() ==
				      (is_cached ? Lines{"A show quit"} : Lines{"A cache quit", "A show quit"}));
				CHECK(take_events() == Lines{"displayed A game_quit"});
				run_for(seconds);
				CHECK_FALSE(is_quitting());
				n.a->report_dismissal(Type::Interstitial);
				CHECK(is_quitting() == (seconds < 20));
				// After 25 seconds the quit is off, and its cancellation is raised ahead of the
				// dismissal that the test has just reported.
				if (seconds > 20) CHECK(take_events() == Lines{"quit cancelled", "dismissed A game_quit"});
			});
}

TEST_CASE("ads: quitting waits at most five seconds for an interstitial")
{
	// In these cases there is no interstitial to wait for, so the game must be quitting when
	// quit_game returns, before another frame runs.
	void (*const at_once[])(const Networks&) = {
	    [](const Networks&) { set_online(false); },
	    [](const Networks& n) { n.a->answer = ScriptedAdapter::Fails; },
	    [](const Networks&) { AdSystem::set_quit_interstitial_placement("absent"); }};
	for (const auto prepare : at_once)
		with_networks([&](const Networks& n) {
			prepare(n);
			AdSystem::quit_game();
			CHECK(is_quitting());
		});
	with_networks([](const Networks& n) {
		n.a->answer = ScriptedAdapter::Silent;
		AdSystem::quit_game();
		// A never answers. The checks lie on both sides of the limit, at 4.8 and at 4.8 + 0.4 =
		// 5.2 seconds.
		run_for(4.8);
		CHECK_FALSE(is_quitting());
		run_for(0.4);
		CHECK(is_quitting());
	});
}

TEST_CASE("ads: a banner is shown only on request, and returns to its first provider after all have failed")
{
	with_networks([](const Networks& n) {
		CHECK_FALSE(AdSystem::enable_banner("absent"));
		// Enabling the same placement again succeeds, but asks A for its next banner instead of
		// enabling A twice.
		CHECK((AdSystem::enable_banner("menu") && AdSystem::enable_banner("menu")));
		CHECK(take_calls() == Lines{"A enable 90 Bottom", "A next"});
		n.a->BannerLoadedEvent(n.a->details());
		CHECK((take_metrics().empty() && !n.a->is_banner_visible));
		AdSystem::show_banner();
		n.a->BannerLoadedEvent(n.a->details());
		CHECK(take_metric_names() == Lines{"Requested", "Displayed"});
		CHECK((n.a->is_banner_visible && ErrorDisplayDrawer::s_is_banner_at_bottom()));

		n.a->BannerFailedToLoadEvent(n.a->details());
		n.b->BannerFailedToLoadEvent(n.b->details());
		CHECK(take_calls() == Lines{"A disable", "B enable 90 Bottom", "B disable"});
		// The second failure of B must not restart the ten-second wait. A is enabled again within
		// 5 + 5.1 = 10.1 seconds of the first failure, where a restarted wait would last until 15.
		run_for(5);
		n.b->BannerFailedToLoadEvent(n.b->details());
		take_calls();
		run_for(5.1);
		CHECK(take_calls() == Lines{"A enable 90 Bottom"});
		run_for(11);
		CHECK(take_calls().empty());

		n.a->answer = ScriptedAdapter::Fails;
		// A change of connection takes the banner down and starts again from the first provider. A
		// now fails, so B takes over in the same call.
		set_online(false);
		CHECK(take_calls() == Lines{"A disable", "A enable 90 Bottom", "B enable 90 Bottom"});
		CHECK((n.b->is_banner_visible && !AdSystem::BannerEnabled()));
		use_ad_profile("{}");
		CHECK(take_calls() == Lines{"B disable"});
		CHECK(AdSystem::CurrentBanner().empty());
	});
}

TEST_CASE("ads: a banner that never loads is retried every ten seconds, and stays off once it is disabled")
{
	with_networks([](const Networks& n) {
		n.a->banner_fails_to_load = n.b->banner_fails_to_load = n.c->banner_fails_to_load = true;
		AdSystem::enable_banner("menu");
		// Rounds start at about 0, 10, 20 and 30 seconds, each with A first, which makes four
		// calls within 35 seconds.
		run_for(35);
		CHECK(std::ranges::count(take_calls(), "A enable 90 Bottom") == 4);

		AdSystem::disable_banner();
		// Neither a change of connection nor the time of two retries may bring the disabled banner
		// back.
		for (const bool is_online : {false, true}) set_online(is_online);
		run_for(20);
		CHECK(take_calls().empty());
		CHECK((!AdSystem::BannerEnabled() && AdSystem::CurrentBanner().empty()));
	});
}
