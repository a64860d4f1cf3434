/*
 * Runs a test's script in a process of its own, where the services are started against fake time
 * servers and a recorder of platform calls. Listeners on the ad system's events, the metrics tap
 * and the scripted adapters append to shared lists, which the take functions hand over and empty.
 * A scripted adapter answers inside the request itself, so the results can be read straight after
 * a call. Failed checks come back to the parent process as a single result. The network and
 * recorder pointers are valid only while a script runs.
 */
#include "tests/framework/ads/ad_fixture.h"

#include "engine/content/templates.h"
#include "engine/core/main_thread.h"
#include "engine/values/format.h"
#include "framework/ads/ad_system_config.h"
#include "framework/runtime/lifecycle/main_thread_dispatcher.h"
#include "framework/services/session/network_state_manager.h"
#include "framework/services/session/session_manager.h"
#include "tests/framework/services/session/fake_time_servers.h"
#include "tests/support/failed_checks.h"
#include "tests/support/metrics_tap.h"

#include <cstdio>
#include <utility>

namespace ad_test {

using namespace hadrix;

namespace {

Lines s_events;
Lines s_calls;
std::vector<MetricEventData> s_metrics;
// Points at a local of run_script(), as does the recorder below, so helpers that use them must be
// called from within a script.
FakeTimeServers* s_network = nullptr;
platform::Recorder* s_recorder = nullptr;

void note_metric(const MetricEventData& event)
{
	// Other services send metrics too; without this filter they would mix with the ones that tests
	// compare exactly.
	if (event.EventName.starts_with("Hadrix:Ads") || event.EventName.starts_with("Hadrix:Monetization"))
		s_metrics.push_back(event);
}

// Indexed by the template argument of note(), so the order must match the numbers used in
// listen().
constexpr const char* WORDS[] = {"failed", "loaded", "displayed", "dismissed"};
template<int Word> void note(Text provider, Text alias)
{
	// The parentheses make a std::string first, as two plain character arrays cannot be added.
	s_events.push_back(WORDS[Word] + (" " + provider) + " " + alias);
}
template<int Word> void note_all(std::initializer_list<AdEvent*> events)
{
	// All three ad types share one listener, so the recorded line does not tell which type it was.
	for (AdEvent* const event : events) event->add<&note<Word>>();
}
void note_granted(const RewardInfo& reward)
{
	s_events.push_back(engine::format("granted {0} {1}", reward.m_reward_amount, reward.m_placement_id));
}
void note_refused(const RewardInfo& reward) { s_events.push_back("refused " + reward.m_error_message); }
void note_ready() { s_events.push_back("ready"); }
void note_quit_cancelled() { s_events.push_back("quit cancelled"); }

void listen()
{
	using S = AdSystem;
	note_all<0>({&S::OnInterstitialFailedEvent, &S::OnIncentVideoFailedEvent, &S::OnOfferwallFailedEvent});
	note_all<1>({&S::OnInterstitialLoadedEvent, &S::OnIncentVideoLoadedEvent, &S::OnOfferwallLoadedEvent});
	note_all<2>(
	    {&S::OnInterstitialDisplayedEvent, &S::OnIncentVideoDisplayedEvent, &S::OnOfferwallDisplayedEvent});
	note_all<3>(
	    {&S::OnInterstitialDismissedEvent, &S::OnIncentVideoDismissedEvent, &S::OnOfferwallDismissedEvent});
	S::OnIncentVideoRewardGrantedEvent.add<&note_granted>();
	S::OnOfferwallRewardGrantedEvent.add<&note_granted>();
	S::OnIncentVideoRewardFailedEvent.add<&note_refused>();
	S::OnOfferwallRewardFailedEvent.add<&note_refused>();
	S::OnInitializationCompleteEvent.add<&note_ready>();
	S::OnInterstitialQuitCancelledEvent.add<&note_quit_cancelled>();
}

bool run_script(const std::function<void()>& script)
{
	// Both are created before any service starts and outlive the script, so the services find the
	// fakes from their first call on.
	FakeTimeServers network;
	platform::Recorder recorder;
	s_network = &network;
	s_recorder = &recorder;
	// This address fails before the network manager starts, which is what makes a script begin
	// offline.
	network.errors["10.0.0.1"] = ENETUNREACH;
	engine::set_lockstep(true);
	// A fixed date lets tests compare the dates that end up in reports and histories.
	engine::Date::set_utc_now(engine::Date::parse("2026-03-04T12:00:00Z"));
	MainThreadDispatcher::initialize();
	NetworkStateManager::initialize();
	UserIDs::initialize();
	SessionManager::initialize();
	MetricsTap::install(&note_metric);
	Metrics::initialize("", /*is_new_player=*/false, /*is_test_mode=*/true);
	// Done before the script runs, so events raised while the ad system initializes are recorded
	// as well.
	listen();
	try {
		script();
	} catch (const std::exception& failure) {
		// An exception has to end here; turned into a failed check, it still makes the result
		// false for the parent.
		FAIL_CHECK("the script ended with: " << std::string(failure.what()));
	} catch (...) { // a failed REQUIRE, already reported
	}
	// Writes out buffered messages before the process ends, so that failure reports are not lost.
	std::fflush(nullptr);
	return failed_checks() == 0;
}

} // namespace

void AdFolder::start(const std::function<void()>& script) const
{
	// Emptied first, since text still in the buffers could be carried into the new process and
	// printed twice.
	std::fflush(nullptr);
	// The details of a failure are printed by the child; the parent sees only true or false.
	CHECK(in_new_process(path, [&] { return run_script(script); }));
}

void set_online(bool is_online)
{
	// Cleared in both cases, so going offline leaves just the one error and repeated calls do not
	// add up.
	s_network->errors.clear();
	if (!is_online) s_network->errors["10.0.0.1"] = ENETUNREACH;
	run_until([&] { return NetworkStateManager::isConnected() == is_online; });
	// Announces the change now instead of at the manager's next own check.
	NetworkStateManager::check_is_connected_changed();
}

Lines take_events() { return std::exchange(s_events, {}); }
Lines take_calls() { return std::exchange(s_calls, {}); }
std::vector<MetricEventData> take_metrics() { return std::exchange(s_metrics, {}); }

Lines take_metric_names()
{
	// Takes the metrics out of the list too, so a test that needs both names and values must call
	// take_metrics(). A name without a colon is kept whole, because npos + 1 is 0.
	Lines names;
	for (const MetricEventData& event : take_metrics())
		names.push_back(event.EventName.substr(event.EventName.rfind(':') + 1));
	return names;
}

Lines calls_of(const char* plugin, const char* method)
{
	Lines lines;
	for (const platform::Call& call : s_recorder->of(method)) {
		if (call.plugin != plugin) continue;
		// A call without arguments still adds an empty line, so the number of lines is the number
		// of calls.
		std::string& line = lines.emplace_back();
		for (const engine::Value& argument : call.arguments)
			line += (line.empty() ? "" : " ") + argument.text();
	}
	return lines;
}

// ---- ScriptedAdapter

static void raise_for(Type type, AdDetailsEvent& interstitial, AdDetailsEvent& video,
                      AdDetailsEvent& offerwall, Text details)
{
	(type == Type::Interstitial ? interstitial : type == Type::IncentVideo ? video : offerwall)(details);
}

std::string ScriptedAdapter::details() const
{
	return R"({"QV_PROVIDER_NAME": ")" + m_identity + R"(", "QV_PLACEMENT_ALIAS": ")" + m_alias + R"("})";
}

void ScriptedAdapter::report_failure(Type type)
{
	raise_for(type, InterstitialFailedToLoadEvent, IncentVideoFailedToLoadEvent, OfferwallFailedToLoadEvent,
	          details());
}

void ScriptedAdapter::report_dismissal(Type type)
{
	raise_for(type, InterstitialDismissedEvent, IncentVideoDismissedEvent, OfferwallDismissedEvent,
	          details());
}

void ScriptedAdapter::request(Type type, const std::string& alias, const std::string& id, bool cache)
{
	// Stored before any answer is raised, because details() reads the alias.
	m_alias = alias;
	s_calls.push_back(m_identity + (cache ? " cache " : " show ") + id);
	if (answer == Fails) report_failure(type);
	// A failure has been reported above and Silent reports nothing; only Succeeds goes on to the
	// loaded or displayed event.
	if (answer != Succeeds) return;
	if (cache)
		raise_for(type, InterstitialLoadedEvent, IncentVideoLoadedEvent, OfferwallLoadedEvent, details());
	else
		raise_for(type, InterstitialDisplayedEvent, IncentVideoDisplayedEvent, OfferwallDisplayedEvent,
		          details());
}

void ScriptedAdapter::initialize()
{
	// With the flag off, initialization stays pending, which lets a test look at the time in
	// between.
	if (finishes_at_once) finish_initialize();
}

bool ScriptedAdapter::enable(int32_t seconds, AdSystemBannerPosition position, const std::string&)
{
	s_calls.push_back(engine::format("{0} enable {1} {2}", m_identity, seconds, position));
	if (banner_fails_to_load) BannerFailedToLoadEvent(details());
	// Silent counts as enabled; only Fails refuses the banner.
	return answer != Fails;
}

void ScriptedAdapter::on_pause() { s_calls.push_back(m_identity + " pause"); }
void ScriptedAdapter::start() { s_calls.push_back(m_identity + " start"); }
void ScriptedAdapter::disable() { s_calls.push_back(m_identity + " disable"); }
void ScriptedAdapter::next() { s_calls.push_back(m_identity + " next"); }

// ---- Networks

Networks::Networks() { AdSystemConfig::Instance().m_ad_sdks = {a, b, c}; }

void Networks::initialize() const
{
	// "stranger" names a provider that has no adapter, and the entry of "nobody" has no fields, so
	// tests can ask for placements that cannot be served.
	const std::string placements = R"({
		"menu": [{"Provider": "A", "ProviderPlacementID": "a"}, {"Provider": "B", "ProviderPlacementID": "b"},
		         {"Provider": "C", "ProviderPlacementID": "c"}],
		"game_quit": [{"Provider": "A", "ProviderPlacementID": "quit"}],
		"stranger": [{"Provider": "Z", "ProviderPlacementID": "z"}], "nobody": [{}]})";
	set_online(true);
	AdSystem::initialize();
	// Follows initialize(), so these placements are the ones in force when a script begins.
	use_ad_profile(R"({"Interstitial": )" + placements + R"(, "IncentVideo": )" + placements +
	               R"(, "Offerwall": )" + placements + R"(, "Banner": {"menu": ["A", "B"]}})");
}

void with_networks(const std::function<void(const Networks&)>& script)
{
	AdFolder().start([&] {
		const Networks networks;
		networks.initialize();
		// Drops the events of the start, such as "ready". Recorded calls and metrics are left in
		// their lists.
		take_events();
		script(networks);
	});
}

} // namespace ad_test
