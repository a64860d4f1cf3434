// The trusted clock and the connection test, with good, faulty and silent time servers.
#include "engine/system/preferences.h"
#include "framework/runtime/numbers/date_time_utilities.h"
#include "framework/services/session/network_state_manager.h"
#include "framework/services/session/network_time.h"
#include "framework/services/session/session_manager.h"
#include "platform/servers/time_server.h"
#include "tests/engine/system/scratch.h"
#include "tests/framework/services/session/fake_time_servers.h"

#include <cmath>
#include <doctest/doctest.h>

using namespace hadrix;
using engine::Date;

static std::vector<Date> s_dates;
static void keep_date(Date date) { s_dates.push_back(date); }
static std::string s_connections;
static void keep_connection(bool is_connected) { s_connections += is_connected ? "on " : "off "; }
static int s_failures = 0;
static void count_failure() { ++s_failures; }

static const Date NOON(2024, 1, 1, 12, 0, 0, Date::Utc);

TEST_CASE("A time server's reply is read correctly before and after its seconds overflow in 2036")
{
	NetworkStateManager::on_date_set_event.add<&keep_date>();
	const struct {
		std::string time;
		Date date;
	} cases[] = {
	    {{"\xE9\x3C\x7F\x00\x80\0\0\0", 8}, Date(2024, 1, 1, 0, 0, 0, Date::Utc).add_seconds(0.5)},
	    {{"\0\0\0\1\0\0\0\0", 8}, Date(2036, 2, 7, 6, 28, 17, Date::Utc)},
	    {std::string(8, '\0'), Date(2036, 2, 7, 6, 28, 17, Date::Utc)}, // a reply without a time is ignored
	};
	for (const auto& c : cases) {
		NetworkStateManager::parse_ntp_data(std::string(40, '\0') + c.time);
		NetworkStateManager::query_network_date(); // without a connection, this reports the last date
		REQUIRE(!s_dates.empty());
		CHECK(s_dates.back() == c.date);
	}
}

TEST_CASE("Only valid replies set the date, and after a silent server the next one is asked")
{
	const DataFolder scratch;
	FakeTimeServers servers;
	servers.names["time.test"] = {"10.0.0.1", "10.0.0.2", "fe80::1"};
	servers.errors["fe80::1"] = ENETUNREACH; // as on most networks; it is still tried first
	const std::string good = FakeTimeServers::reply(NOON);
	std::string refusal = good, question = good, timeless = good;
	refusal[1] = 0;
	question[0] = 0x1B;
	timeless.replace(40, 8, 8, '\0');
	servers.replies = {{}, {good.substr(0, 20), good.substr(20), refusal, question, timeless, good + "more"}};

	NetworkStateManager::OnConnectedEvent.add<&keep_connection>();
	NetworkStateManager::on_date_set_event.add<&keep_date>();
	NetworkStateManager::initialize();
	run(5);
	CHECK(s_connections == "on ");
	CHECK(s_dates.empty()); // the first server has not replied
	run(2);
	NetworkStateManager::query_network_date();
	run(2);
	CHECK(servers.asked == std::vector<std::string>{"10.0.0.1", "10.0.0.2"});
	CHECK(s_dates == std::vector<Date>{NOON});

	for (const char* address : {"10.0.0.1", "10.0.0.2"}) servers.errors[address] = ENETUNREACH;
	run(12);
	CHECK(s_connections == "on off ");
	CHECK(NetworkStateManager::NetworkType() == DeviceUtilities::NetworkType::Invalid);
	servers.errors.clear();
	run(22);
	CHECK(s_connections == "on off on ");
}

TEST_CASE("The trusted clock accepts only later dates, advances by itself, and is updated after a pause")
{
	const DataFolder scratch;
	FakeTimeServers servers;
	Date::set_utc_now(NOON.add_seconds(-61));
	NetworkTime::on_date_query_success_event.add<&keep_date>();
	NetworkTime::on_date_query_fail_event.add<&count_failure>();
	servers.replies = {{FakeTimeServers::reply(NOON)},
	                   {FakeTimeServers::reply(NOON)},
	                   {FakeTimeServers::reply(NOON.add_seconds(5))}};
	NetworkStateManager::initialize();
	SessionManager::initialize();
	NetworkTime::initialize();
	CHECK(NetworkTime::ProjectedDate().is_none());
	run(4);
	REQUIRE(s_dates == std::vector<Date>{NOON});
	const double confirmed_at = NetworkTime::TimeOfLastConfirmedDate;
	run(60.7);
	const double passed = std::floor(engine::Loop::current().time().unscaled_now - confirmed_at);
	CHECK(NetworkTime::ProjectedDate() == NOON.add_seconds(passed));
	CHECK(NetworkTime::NetworkDateHistory()[1].starts_with("<b>NetworkTime 1/1/2024 12:00:00"));
	CHECK(NetworkTime::on_request_status_listener().status.starts_with("\tNetwork Time History:\n\t\t<b>"));

	engine::Loop::current().pause(true);
	CHECK(engine::Preferences::get_string(NetworkTime::LAST_NETWORK_CONNECT_DATE_KEY) ==
	      DateTimeUtilities::datetime_to_binary_string(NOON.add_seconds(passed)));
	s_failures = 0;
	engine::Loop::current().pause(false);
	CHECK(NetworkTime::ProjectedDate().is_none());
	run(1);
	CHECK(s_failures == 1); // the server sent the same date again
	CHECK_FALSE(NetworkTime::IsLoginDateSet());
	run(125);
	CHECK(s_dates == std::vector<Date>{NOON, NOON.add_seconds(5)});

	NetworkTime::set_IsLoginDateSet(false);
	NetworkTime::TestLastConfirmedDate = NOON;
	NetworkTime::TestTimeOfLastConfirmedDate = engine::Loop::current().time().unscaled_now - 3;
	CHECK(NetworkTime::ProjectedDate() == NOON.add_seconds(3));
}

TEST_CASE("After an outage the next connection test reaches the same server again")
{
	const DataFolder scratch;
	FakeTimeServers servers;
	FrameworkSettings::Instance().m_time_servers = {"time.test", "b.test", "c.test", "d.test", "e.test"};
	NetworkStateManager::initialize();
	run(5);
	servers.errors["10.0.0.1"] = ENETUNREACH;
	run(10);
	REQUIRE_FALSE(NetworkStateManager::isConnected());
	servers.errors.clear();
	run(11);
	CHECK(NetworkStateManager::isConnected());
}

static const Date DEVICE_DATE = NOON.add_seconds(3600.5);

static Date query_with_stand_in()
{
	const DataFolder scratch;
	Date::set_utc_now(DEVICE_DATE);
	platform::use_time_server_stand_in();
	NetworkStateManager::on_date_set_event.add<&keep_date>();
	NetworkStateManager::initialize();
	run(3);
	REQUIRE(NetworkStateManager::isConnected());
	NetworkStateManager::query_network_date();
	run(1);
	REQUIRE_FALSE(s_dates.empty());
	return s_dates.back();
}

TEST_CASE("The time server stand-in answers from the device's clock when no time server can be looked up")
{
	FakeTimeServers servers;
	servers.names.clear();
	CHECK(query_with_stand_in() == DEVICE_DATE);
}

TEST_CASE("The time server stand-in answers from the device's clock when no time server has a route")
{
	FakeTimeServers servers;
	servers.errors["10.0.0.1"] = ENETUNREACH;
	CHECK(query_with_stand_in() == DEVICE_DATE);
}

TEST_CASE("A real time server is preferred to the stand-in")
{
	FakeTimeServers servers;
	servers.replies = {{FakeTimeServers::reply(NOON)}};
	CHECK(query_with_stand_in() == NOON);
}

TEST_CASE("A later lookup that fails does not replace a real time server by the stand-in")
{
	FakeTimeServers servers;
	const Date later = NOON.add_seconds(700);
	servers.replies = {{FakeTimeServers::reply(NOON)}, {FakeTimeServers::reply(later)}};
	REQUIRE(query_with_stand_in() == NOON);
	servers.names.clear();
	run(605); // the addresses are looked up every 600 seconds
	NetworkStateManager::query_network_date();
	run(1);
	CHECK(s_dates.back() == later);
}
