// The rewards, metrics and histories of the ad system.
#include "engine/system/preferences.h"
#include "framework/ads/advertiser_id_change_tracker.h"
#include "tests/framework/ads/ad_fixture.h"

using namespace ad_test;
using namespace hadrix;
using engine::Preferences;
using engine::ValueMap;

static std::string parameter(const MetricEventData& metric, const char* key)
{
	// "(none)" tells a missing parameter from one that is present but empty, a difference the
	// metric tests rely on.
	const engine::Value* const value = metric.AdditionalData.find(key);
	return value ? value->text() : "(none)";
}

TEST_CASE("ads: a reward is granted only if its amount can be read")
{
	with_networks([](const Networks& n) {
		const std::string unreadable = "refused Reward string failed to parse into an integer. String: ";
		// The amount must be a string holding an int32_t: the number 25 is refused with nothing to
		// quote, and 3000000000 is above 2147483647. Without amount or failure message the reward
		// is granted as 0. An amount outweighs a failure message beside it, and a failure message
		// that is empty still refuses.
		const std::pair<const char*, std::string> cases[] = {
		    {R"({"REWARD_AMOUNT": "25"})", "granted 25 unknown"},
		    {R"({"REWARD_AMOUNT": "25", "QV_PLACEMENT_ID": "x", "REWARD_FAILED_MESSAGE": "no"})",
		     "granted 25 x"},
		    {"{}", "granted 0 unknown"},
		    {R"({"REWARD_AMOUNT": 25})", unreadable},
		    {R"({"REWARD_AMOUNT": "many"})", unreadable + "many"},
		    {R"({"REWARD_AMOUNT": "3000000000"})", unreadable + "3000000000"},
		    {R"({"REWARD_FAILED_MESSAGE": ""})",
		     "refused Unknown reward error; failure message was not provided"},
		    {"[1]", "refused Reward details are not a JSON object: [1]"}};
		// Videos and offerwalls must treat the same details alike, so both events go through every
		// case.
		for (const AdDetailsEvent* event :
		     {&n.a->IncentVideoRewardGrantedEvent, &n.a->OfferwallRewardGrantedEvent})
			for (const auto& [text, result] : cases) {
				(*event)(text);
				CHECK(take_events() == Lines{result});
				CHECK(take_metric_names() == Lines{result[0] == 'g' ? "RewardGranted" : "RewardFailed"});
			}

		n.a->IncentVideoClickedEvent("{}");
		CHECK(take_metric_names() == Lines{"Pressed"});

		// Caching first ties the alias "menu" to adapter A's placement id, which is why the reward
		// below is reported for "a" and not for "unknown".
		AdSystem::cache_incent_video("menu");
		n.a->IncentVideoRewardGrantedEvent(R"({"REWARD_AMOUNT": "7", "QV_PLACEMENT_ALIAS": "menu"})");
		// Adds a metric but grants nothing, so only the 7 appears among the events.
		n.a->TrackIncentVideoRewardEarnedEvent(R"({"REWARD_AMOUNT": "8"})");
		CHECK(take_events() == Lines{"loaded A menu", "granted 7 a"});
		const std::vector<MetricEventData> metrics = take_metrics();
		CHECK((metrics.at(0).ValueInt == 7 && metrics.at(1).ValueInt == 8));
		CHECK(calls_of("QVAppsFlyer", "track_event").back() ==
		      R"(VideoCompleted {"af_adrev_placement_id":"menu"})");
	});
}

TEST_CASE("ads: metrics contain the request's data and the ad network's error")
{
	with_networks([](const Networks& n) {
		// Level gets a parameter of its own. Provider is already taken by the metric itself, so
		// the caller's "me" moves into AdditionalData.
		AdSystem::add_generic_metric_parameter_keys({"Provider", "Level"});
		const ValueMap data{{"Type", "big"}, {"Source", "shop"}, {"Level", 3}, {"Provider", "me"}};
		const std::string failure = R"({"QV_PROVIDER_NAME": "C", "ERROR_CODE_QV": "ERROR_QV_TIMEOUT",
			"ERROR_CODE_SDK": 508, "SDK_ERROR_MESSAGE": "slow"})";
		// Reads only the newest metric, as showing the ad may have sent others before the failure.
		const auto last_metric = [] {
			const MetricEventData metric = take_metrics().back();
			Lines values;
			for (const char* const key : {"Provider", "Type", "Source", "Level", "AdditionalData", "Error"})
				values.push_back(parameter(metric, key));
			return values;
		};
		AdSystem::show_incent_video("menu", data);
		// The metric takes its provider from the details, so it names C although A served the
		// request. The request's data are still attached.
		n.c->IncentVideoFailedToLoadEvent(failure);
		CHECK(last_metric() ==
		      Lines{"C", "", "shop", "3", R"({"Provider":"me"})", "ERROR_QV_TIMEOUT | 508 | slow"});
		AdSystem::show_interstitial("menu", data);
		n.c->InterstitialFailedToLoadEvent(failure);
		// Interstitials report the caller's Type but leave the network's own code blank; for
		// videos it is the other way round.
		CHECK(last_metric() ==
		      Lines{"C", "big", "shop", "3", R"({"Provider":"me"})", "ERROR_QV_TIMEOUT |  | slow"});
		// Without data of its own, this request must not inherit any from the one before.
		AdSystem::show_interstitial("menu");
		CHECK(last_metric() == Lines{"A", "(none)", "(none)", "(none)", "(none)", "(none)"});
	});
}

TEST_CASE("ads: a video during which the program ended is reported once, at the next start")
{
	// One folder serves all the starts, so what one process stores is found by the next.
	const AdFolder folder;
	folder.start([] {
		Networks().initialize();
		// The script ends with the video displayed and never dismissed, which is what the next
		// start has to notice.
		AdSystem::show_incent_video("menu");
	});
	// The first restart reports the missed video and the second finds nothing left to report.
	for (const Lines& metrics : {Lines{"DisplayMissed"}, Lines{}})
		folder.start([&] {
			Networks().initialize();
			CHECK(take_metric_names() == metrics);
		});
}

TEST_CASE("ads: the offerwall's last 50 displays and rewards are kept for the status report")
{
	const AdFolder folder;
	folder.start([] {
		const Networks n;
		n.initialize();
		// Neither a dismissal nor text that cannot be parsed adds a metric.
		n.a->TrackOfferwallActionEvent(R"({"EVENT_NAME": "Hadrix:Monetization:Offerwall:Dismissed"})");
		n.a->TrackOfferwallActionEvent("nonsense");
		CHECK(take_metrics().empty());
		// Sends 51 displays, wall0 to wall50. The history holds 50, so wall0 is dropped and the
		// report begins with wall1.
		for (int i = 0; i <= 50; ++i)
			n.a->TrackOfferwallActionEvent(R"({"EVENT_NAME": "Hadrix:Monetization:Offerwall:Displayed",
				"QV_PROVIDER_NAME": "A", "QV_PLACEMENT_ALIAS": "wall)" +
			                               std::to_string(i) + "\"}");
		n.a->OfferwallRewardGrantedEvent(R"({"QV_PROVIDER_NAME": "A", "REWARD_AMOUNT": "4"})");
		// Written out before the process ends, as the next start reads the histories from storage.
		Preferences::flush();
	});
	folder.start([] {
		Networks().initialize();
		StatusReport::send_system_status_request();
		const std::string report = StatusReport::StoredReports().at("Hadrix").at("AdSystem.Offerwall");
		// The date is cut short after "2026-03-0", leaving the exact day and time open.
		CHECK(report.find("\tOfferwall Display History:\n\t\tA - wall1 - 2026-03-0") != report.npos);
		CHECK(report.find("\tOfferwall Reward History:\n\t\t+4 - A - 2026-03-0") != report.npos);
		CHECK(AdSystem::Core().OfferwallDisplayHistory().Count() == 50);
	});
}

TEST_CASE("ads: the last ten changes of the advertiser id are recorded")
{
	AdFolder().start([] {
		AdvertiserIdChangeTracker& tracker = AdvertiserIdChangeTracker::Instance();
		CHECK(tracker.ChangeHistory().empty());
		tracker.initialize();
		run_until(&UserIDs::IsAdvertiserIDObtained);
		// Obtaining the id for the first time already counts as a change.
		CHECK(tracker.ChangeHistory().size() == 1);
		// Halving the index sets each of id0 to id9 twice in a row, and the repeat must not be
		// recorded.
		for (int i = 0; i < 20; ++i) {
			UserIDs::set_AdvertiserID("id" + std::to_string(i / 2));
			engine::Loop::current().pause(true);
			engine::Loop::current().pause(false);
		}
		const Lines history = tracker.ChangeHistory();
		// Eleven changes were seen, the first id and ten more. The oldest is dropped, so id0 now
		// stands at the front.
		REQUIRE(history.size() == 10);
		// Compares only the length, which fixes the format of the timestamp but not its value.
		CHECK(history[0].size() == std::string("2026-03-04T12:00:00.0000000+00:00 : id0").size());
		CHECK(history[0].ends_with(" : id0"));
		CHECK(Preferences::get_string("Hadrix.UserIDs.LastAdvertiserID") == "id9");
	});
}
