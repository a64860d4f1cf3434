// Metric events, and what the analytics and attribution services receive.
#include "engine/system/preferences.h"
#include "framework/runtime/numbers/qv_date_time.h"
#include "framework/services/metrics/apps_flyer.h"
#include "framework/services/variables/ab_test_manager.h"
#include "framework/services/variables/ab_variables.h"
#include "tests/engine/system/scratch.h"
#include "tests/framework/services/analytics.h"

#include <doctest/doctest.h>

using namespace hadrix;
using Names = std::vector<std::string>;

TEST_CASE("A metric event has a path, a value that is also sent as a text, and a readable description")
{
	MetricEventData event("Merged", "Board", "", "Late",
	                      {{"Value", "old"}, {"Levels", engine::ValueList{1, "a"}}}, 5);
	CHECK(event.NameToString() == "Board:Late:Merged");
	CHECK(event.AdditionalData["Value"] == engine::Value("5"));
	CHECK(event.add_data({{"Value", nullptr}}).ToString("> ") == R"(> Name: Merged
> Primary Type: Board
> Secondary Type: 
> Tertiary Type: Late
> Value: 5
> Additional Data: {
>   "Value": null,
>   "Levels": [
>     1,
>     "a"
>   ]
> }
)");
	CHECK(event == MetricEventData("Merged", "Board", "", "Late", {}, 0.5));
	CHECK(MetricEventData("", "Board", {{"a", 1}}).AdditionalData.empty());
	CHECK(MetricEventData("Opened", {{"Shop", "Candy"}}).AdditionalData["Shop"] == engine::Value("Candy"));
	CHECK(MetricEventData("Opened").ToString().ends_with("Value: (none)\nAdditional Data: (none)\n"));
}

TEST_CASE("Metric events wait for the service, are sent in order, and are numbered on after a restart")
{
	const ScratchFolder scratch;
	const auto numbers = [](const Analytics& analytics) {
		std::string text;
		for (const auto& call : analytics.calls.of("track_event"))
			text += call.arguments[2]["SequenceID"].text() + " ";
		return text;
	};
	CHECK(in_new_process(scratch.path, [&] {
		Metrics::track_event_normal(MetricEventData("First"));
		Metrics::track_event_debug(MetricEventData("Dropped"));
		Metrics::track_event_vital(MetricEventData("Second"));
		Metrics::add_global_event_data("Level", 3);
		Metrics::add_global_event_data("Value", "refused");
		const Analytics analytics;
		Metrics::track_event_normal(MetricEventData("Third", "Board", "", "Lost", {{"Level", 1}}, 2.5));
		engine::Preferences::flush();
		const auto last = analytics.calls.of("track_event").back().arguments;
		return analytics.events() == Names{"AppAdded", "First", "Second", "Board:Third"} &&
		       numbers(analytics) == "1 2 3 4 " && last[1] == engine::Value(2.5) &&
		       last[2]["Level"] == engine::Value(3) && last[2]["Value"] == engine::Value("2.5") &&
		       !last[2]["TimeInApp"].is_nothing();
	}));
	CHECK(in_new_process(scratch.path, [&] {
		for (size_t i = 0; i < Metrics::MOST_WAITING_EVENTS + 1; ++i)
			Metrics::track_event_normal(MetricEventData(std::to_string(i)));
		const Analytics analytics;
		return analytics.events().size() == Metrics::MOST_WAITING_EVENTS && analytics.events()[0] == "1" &&
		       numbers(analytics).starts_with("5 6 ");
	}));
}

TEST_CASE(
    "Without a connection the listed parameters are masked; disabled and unimportant events are not sent")
{
	const DataFolder scratch;
	const MetricEventData event("Joined", {{"Name", "Robin"}, {"Level", 2}});
	Metrics::disable_parameter_when_offline({"Name"});
	Metrics::disable_metric_event({MetricEventData("Disabled")});
	Metrics::track_event_normal(event); // waits for the service, and is then sent unmasked
	const Analytics analytics;
	Metrics::track_event_normal(event);
	Metrics::track_event_normal(event, /*force_ignore_blacklisted_parameters=*/true);
	Metrics::track_event_vital(MetricEventData("Disabled"));
	Metrics::track_event_low(MetricEventData("Unimportant"));
	CHECK(analytics.events() == Names{"AppAdded", "Joined", "Joined", "Joined"});
	Names names;
	for (const auto& call : analytics.calls.of("track_event"))
		names.push_back(call.arguments[2]["Name"].text());
	CHECK(names == Names{"", "Robin", "ParameterOffline", "Robin"});
}

TEST_CASE("The analytics service receives the default variables before it starts, and its values are applied")
{
	const DataFolder scratch;
	REQUIRE(ABVariables::GACHA_PLAYER_LEVEL_REQUIREMENT == 99999);
	{
		const platform::Recorder calls;
		ABTestManager::Instance().set_network_timeout(5, 6);
		ABTestManager::Instance().initialize("the player");
		const size_t count = calls.all().size();
		REQUIRE(count >= 2);
		CHECK(calls.all()[count - 2].method == "set_variable_download_network_timeout");
		CHECK(calls.all()[count - 1].method == "init_variables");
	}
	const Analytics analytics;
	const auto start = analytics.calls.of("init").at(0).arguments;
	CHECK(start[4] == engine::Value(*UserIDs::AdvertiserID()));
	CHECK(start[5] == engine::Value("the player"));
	for (int i = 0; i < 30; ++i) engine::Loop::current().step(0.1f);
	CHECK(ABVariables::GACHA_PLAYER_LEVEL_REQUIREMENT == 9);
	CHECK(analytics.calls.of("get_current_variable_values").size() == 1);
}

TEST_CASE("The attribution service receives a heartbeat every four hours, and each new player id")
{
	const DataFolder scratch;
	UserIDs::initialize();
	platform::Recorder calls;
	AppsFlyer::initialize();
	CHECK(calls.of("track_event").size() == 1);
	const auto come_back_after = [](double hours) {
		QVDateTime::set_startup_date(engine::TimeSpan::from_seconds(hours * 3600));
		engine::Loop::current().pause(true);
		engine::Loop::current().pause(false);
	};
	come_back_after(3.99);
	CHECK(calls.of("track_event").size() == 1);
	come_back_after(4.01);
	CHECK(calls.of("track_event").size() == 2);
	come_back_after(10'000); // with a wrong clock
	CHECK(calls.of("track_event").size() == 3);
	come_back_after(8.02);
	CHECK(calls.of("track_event").size() == 4);

	UserIDs::set_username("Somebody");
	UserIDs::set_player_id("another");
	REQUIRE(calls.of("set_customer_id").size() == 1);
	CHECK(calls.of("set_customer_id")[0].arguments[0] == engine::Value("another"));
	AppsFlyer::track_purchase("EUR", 4.99, "5.49");
	CHECK(calls.of("track_event").back().arguments[1] ==
	      engine::Value(R"({"af_currency":"EUR", "af_price":"5.49", "af_revenue":"4.99"})"));
}
