// The social API's requests, the cloud data handler and the save manager, with the servers' stand-in.
#include "framework/accounts/qv_cloud_data_handler.h"
#include "framework/accounts/qv_cloud_save_manager.h"
#include "framework/accounts/social_api_loads.h"
#include "framework/accounts/social_api_posts.h"
#include "framework/runtime/text/mini_json_extensions.h"
#include "tests/support/game_run.h"
#include "tests/support/servers.h"

#include <doctest/doctest.h>
#include <nlohmann/json.hpp>

using namespace hadrix;
using engine::ValueMap;
using platform::Json;
using Code = SocialApiRelay::VerificationCodes;
using Texts = std::vector<std::string>;
using Handler = QVCloudDataHandler;
using Saves = QVCloudSaveManager;

namespace {

// Shared log of what the listeners below heard. The events take their listeners as template
// arguments, so these are plain functions without captures and need a place at namespace scope to
// write to.
Texts s_events;
std::vector<Json> s_requests;

void on_loaded() { s_events.push_back("loaded"); }
void on_posted() { s_events.push_back("posted"); }
void on_error(const std::string& error) { s_events.push_back(error); }
void on_state(const std::string& type, int32_t, const std::string& data)
{
	// The state's id is dropped, so a load shows up as "T=newest" whatever id the server gave it.
	s_events.push_back(type + "=" + data);
}

// Waits for that many events, and returns all that came since the last call.
Texts take_events(size_t count = 1)
{
	// The count is a minimum: whatever else has arrived is returned too, so comparing the result
	// with a one-entry list also proves that nothing else was reported.
	run_until([&] { return s_events.size() >= count; });
	return std::exchange(s_events, {});
}

// Records the social API's requests, and refuses the first `num_refused` of them.
void watch_requests(size_t num_refused = 0)
{
	// The refusals are counted by the size of this list, so it has to start empty for
	// `num_refused` to mean the next requests.
	s_requests.clear();
	// The hook outlives this function, so it takes its own copy of `num_refused`.
	platform::Servers::stand_in().before_action = [num_refused](const platform::ServerCall& call) {
		// Calls without this key are neither recorded nor refused, so they cannot use up a refusal
		// that a test counts on.
		if (!call.body.contains("VendorId")) return;
		s_requests.push_back(call.body);
		// The current request is already in the list here: with four refusals, requests 1 to 4
		// throw and the fifth goes through.
		if (s_requests.size() <= num_refused) throw platform::ServerError{platform::ServerError::General, ""};
	};
}

// Sends one relay outside the handlers and blocks until it has finished, so that the caller can
// read the outcome from the returned relay.
template<class Relay> std::shared_ptr<Relay> exchange(Relay request)
{
	const auto relay = std::make_shared<Relay>(std::move(request));
	// Finishing is logged as "loaded" for a failed call too. Without that the wait below would not
	// end on a failure; callers ask IsSuccess() instead.
	relay->on_call_finished_event.add([](QVServerRelay&) { on_loaded(); });
	relay->send();
	take_events();
	return relay;
}

// Text that does not decode to an object becomes an empty map, so a bad reply reaches the relay as
// one without any keys.
ValueMap decode(const std::string& json) { return JSONUtility::decode_json(json).get_or(ValueMap()); }

// A request that never finds a server.
struct Unconnectable : PostSaveState {
	using PostSaveState::PostSaveState;
	Dispatch* get_dispatch() override { return nullptr; }
};

} // namespace

TEST_CASE("social API: a request with a missing argument cannot be made")
{
	CHECK_THROWS_WITH(GetData("", {}, {}, {}), "Main User id missing");
	// The blank id comes second, so the check has to look past the first entry.
	CHECK_THROWS_WITH(GetData("p", {}, Texts{"a", ""}, {}), "A friend id is missing");
	CHECK_THROWS_WITH(GetData("p", {}, {}, Texts{""}), "Data type is blank");
	// Zero is refused while the request is being built; an id of 1 gets as far as the server in a
	// later test.
	CHECK_THROWS_WITH(GetStateData("p", {}, "T", 0), "Save State id invalid");
	CHECK_THROWS_WITH(PostSaveState("p", "T", ""), "Save data missing");
	CHECK_THROWS_WITH(PostAppRequestAcceptedData("p", "gift", {}), "Number of requests handled 0 or less");
	CHECK_THROWS_WITH(PostAppRequestSentData("p", "1", "gift", {""}),
	                  "Friend invite list has empty friend ids.");
	CHECK_THROWS_WITH(ClearDataRelay(Texts{}), "User id(s) missing");
}

TEST_CASE("social API: a reply is accepted only if it repeats the request and holds the requested data")
{
	// These relays are never sent. The replies are handed to them directly, so each is judged only
	// against the arguments given here.
	GetData data("p", {}, Texts{"a", "b"}, Texts{"T"});
	GetHeaderData header("p", {});
	GetStateData state("p", {}, "T", 7);
	PostSaveState post("p", "T", "payload");
	PostAppRequestSentData sent("p", "1", "gift", {"a"});
	// Builds the server's envelope: the request repeated under SendData, with its own inner
	// SendData, beside the ReturnData. The default player is the one used by the requests above.
	const auto reply = [](const std::string& inner, const std::string& returned, const char* player = "p") {
		return R"({"data":{"Status":0,"SendData":{"PlayerId":")" + std::string(player) + R"(","SendData":{)" +
		       inner + R"(}},"ReturnData":{)" + returned + "}}}";
	};
	const std::string lists = R"("FriendIds":["a","b"],"RequestedUserDataTypes":["T"])";
	// The state was requested with id 7 and this reply repeats 8, yet it is accepted: for this
	// request the id is not compared.
	const std::string other_id = R"("UserData":{"SaveStateType":"T","SaveStateId":8})";
	// The relays are held by reference and used for several rows, so each reply must replace the
	// code left by the one before. A status has to be a number that fits: "0" and 1e30 are
	// invalid, while 77 is passed on as it is. Friends must come back in the requested order, the
	// main player must be among the users, and each returned user needs the requested types. The
	// sent-requests relay ignores a different player but still wants the repeated request.
	const std::tuple<UserDataRelay&, std::string, Code> cases[] = {
	    {header, R"({"errorstr":"down"})", Code::ServerError},
	    {header, R"({"success":false,"code":0})", Code::InvalidData},
	    {header, R"({"data":{"Status":"0"}})", Code::InvalidData},
	    {header, R"({"data":{"Status":1e30}})", Code::InvalidData},
	    {header, R"({"data":{"Status":50003}})", Code::Invalidated},
	    {header, R"({"data":{"Status":77}})", Code(77)},
	    {header, reply("", R"("HeaderInfo":[])"), Code::Success},
	    {header, reply("", R"("HeaderInfo":[])", "other"), Code::InvalidData},
	    {header, reply("", R"("HeaderInfo":{"T":5})"), Code::InvalidData},
	    {data, reply(lists, R"("UserData":{"p":{"T":1}})"), Code::Success},
	    {data, reply(lists, R"("UserData":{"p":{"T":1},"a":{}})"), Code::InvalidData},
	    {data, reply(lists, R"("UserData":{"a":{"T":1}})"), Code::InvalidData},
	    {data,
	     reply(R"("FriendIds":["b","a"],"RequestedUserDataTypes":["T"])", R"("UserData":{"p":{"T":1}})"),
	     Code::InvalidData},
	    {state, reply(other_id, R"("SaveStateData":"00")"), Code::Success},
	    {state, reply(other_id, R"("SaveStateData":"")"), Code::InvalidData},
	    {post, reply(R"("UserData":{"SaveStateType":"T","SaveStateData":"00"})", ""), Code::InvalidData},
	    {sent, reply("", "", "other"), Code::Success},
	    {sent, R"({"data":{"Status":0}})", Code::InvalidData},
	};
	for (const auto& [relay, json, code] : cases) {
		INFO(json);
		relay.process_server_response(decode(json));
		// Compared as numbers, since 77 is a bare status cast to the enum.
		CHECK(int32_t(relay.ServerCode) == int32_t(code));
	}
}

TEST_CASE("social API: the stand-in accepts every kind of request in its wire format")
{
	GameFolder().play([] {
		go_online();
		watch_requests();
		// The blank id must be left out of the request, and the other is sent as its key and value
		// joined: "facebook_id_12".
		const ValueMap ids{{"facebook_id", "12"}, {"qv_id", ""}};
		CHECK(exchange(GetData("p", ids, Texts(), Texts{"LastPlayedTime"}))->IsSuccess());
		CHECK(s_requests.back()["SecondaryPlayerIds"].dump() == R"(["facebook_id_12"])");
		// Comparing the dumped text also fixes the order of the keys and the way the build number
		// is written.
		CHECK(
		    s_requests.back()["SendData"].dump() ==
		    R"({"Build":2.3,"ActionType":"GetData","FriendIds":[],"RequestedUserDataTypes":["LastPlayedTime"]})");
		CHECK(exchange(PostAppRequestSentData("p", "1", "gift", {"a"}))->IsSuccess());
		// Without secondary ids the key is absent, not an empty list.
		CHECK_FALSE(s_requests.back().contains("SecondaryPlayerIds"));
		CHECK(exchange(PostAppRequestAcceptedData("p", "gift", {"1"}))->IsSuccess());
		CHECK(exchange(ClearDataRelay({"p"}))->IsSuccess());
		CHECK_FALSE(s_requests.back().contains("SendData"));
		CHECK(exchange(PostSaveState("p", "T", "secret"))->IsSuccess());
		// The saved payload must not appear as plain text anywhere in the request.
		CHECK(s_requests.back().dump().find("secret") == std::string::npos);
		// This id passes the constructor, but the exchange still finishes without success.
		CHECK_FALSE(exchange(GetStateData("p", {}, "T", 1))->IsSuccess());
	});
}

TEST_CASE("cloud data: a load with bad arguments is refused, and a failing one is sent four times in all")
{
	GameFolder().play([] {
		Handler::OnDataLoadedEvent.add<&on_loaded>();
		Handler::OnDataLoadFailedEvent.add<&on_error>();
		// The arguments are fine here; being offline is what refuses the load.
		Handler::load_data("p", {}, {});
		go_online();
		Handler::load_data("", {}, {});
		Handler::load_data("p", {}, Texts{""});
		CHECK(take_events() == Texts{"No internet", "Main user id was missing", "User id array was invalid"});

		using enum Handler::UserDataTypes;
		// The doubled type is requested once, and removing one that was never added does no harm.
		// Only FriendsInvited remains, as the loaded data shows further down.
		Handler::add_requested_user_data_types(std::array{FriendsInvited, LastPlayedTime, FriendsInvited});
		Handler::remove_requested_user_data_types(std::array{LastPlayedTime, LevelHighScores});
		// Exactly enough refusals for one load: the first attempt and three retries.
		watch_requests(/*num_refused=*/4);
		Handler::load_data("p", {}, Texts{"a"});
		// Comes while the first load is still retrying, so it is turned away and not queued.
		Handler::load_data("p", {}, {});
		// After 14.5 seconds the only event is the refusal of the second load; the first has not
		// given up yet.
		run_for(14.5);
		CHECK(take_events() == Texts{"System currently busy"});
		CHECK(take_events() == Texts{"50001:InvalidData"});
		CHECK(s_requests.size() == 4);
		CHECK_FALSE(Handler::get_all_data());

		Handler::load_data("p", {}, Texts{"a"});
		CHECK(take_events() == Texts{"loaded"});
		CHECK(*Handler::get_user_data() ==
		      decode(R"({"p":{"FriendsInvited":[]},"a":{"FriendsInvited":[]}})"));
		Handler::OnDataLoadedEvent.add<&on_posted>(); // a listener added after the load is called at once;
		                                              // the others are not called again
		CHECK(take_events() == Texts{"posted"});

		Handler::load_fake_data(/*num_users=*/3, /*max_num_levels=*/8, /*max_friends=*/9, 5);
		for (const auto& [name, user] : *Handler::get_user_data()) {
			// The fallback of -1 keeps a missing level count from matching an empty score list.
			CHECK(int32_t(user["LevelHighScores"].get_or(ValueMap()).size()) ==
			      user["TotalLevelsComplete"].get_or(-1));
			// A generated user must not appear among its own invited friends.
			for (const engine::Value& other : *user["FriendsInvited"].get_if<engine::ValueList>())
				CHECK(other.text() != name);
		}
		CHECK(Handler::get_user_data()->size() == 3);
	});
}

TEST_CASE("cloud data: posts wait for the network and for each other, and each reports one result")
{
	GameFolder().play([] {
		Handler::OnDataPostSucceededEvent.add<&on_posted>();
		Handler::OnDataPostFailedEvent.add<&on_error>();
		// The first post uses up four refusals and fails. The second meets the fifth, then
		// succeeds on its retry, which makes six requests.
		watch_requests(/*num_refused=*/5);
		Saves::post_state("p", "First", "1");
		Saves::post_state("p", "Second", "2");
		// Offline posts are held back without a request, so the wait costs them no attempts.
		run_for(20);
		CHECK(s_requests.empty());
		go_online();
		CHECK(take_events() == Texts{"50001:InvalidData"});
		// The first post has reported its failure, but the second is still under way.
		CHECK(Handler::IsPostProcessBusy());
		CHECK(take_events() == Texts{"posted"});
		CHECK_FALSE(Handler::IsPostProcessBusy());
		REQUIRE(s_requests.size() == 6);
		// Index 3 is the last attempt of the first post and index 4 the first of the second, so
		// the two never overlap.
		CHECK(s_requests[3]["SendData"]["UserData"]["SaveStateType"] == "First");
		CHECK(s_requests[4]["SendData"]["UserData"]["SaveStateType"] == "Second");

		const auto post = std::make_shared<Unconnectable>("p", "T", "1");
		// One retry means two attempts, which the count below confirms.
		post->MaxRetries = 1;
		Handler::post_user_data(post);
		CHECK(take_events() == Texts{"50004:ServerUnreachable"});
		CHECK(post->AttemptCount == 2);
		CHECK_FALSE(Handler::IsPostProcessBusy());
	});
}

TEST_CASE("cloud saves: the latest state of a type is loaded, even among states of the same second")
{
	GameFolder().play([] {
		go_online();
		Saves::OnHeaderInfoLoadSuccessEvent.add<&on_loaded>();
		Saves::OnSaveStateLoadSuccessEvent.add<&on_state>();
		Saves::OnSaveStatePostSuccessEvent.add<&on_posted>();
		Saves::OnSaveStateLoadFailedEvent.add<&on_error>();
		Saves::OnSaveStatePostFailedEvent.add<&on_error>();
		for (const char* const data : {"old", "newer", "newest"}) Saves::post_state("p", "T", data);
		// Another player's state of the same type; the header of "p" must still list three states.
		Saves::post_state("other", "T", "foreign");
		take_events(4);
		// Reported through the failure event, although building such a request directly throws.
		Saves::post_state("p", "T", "");
		// The latest state is looked up in the header, so loading one before the header fails.
		Saves::load_latest_save_state("p", {}, "T");
		CHECK(take_events() == Texts{"Save Data was missing", "No header information has been loaded"});

		Saves::load_header("p", {});
		take_events();
		CHECK(Saves::get_available_save_states("T").size() == 3);
		// The two bad requests fail without waiting for a server, so their errors come before the
		// loaded state.
		Saves::load_latest_save_state("p", {}, "U");
		Saves::load_save_state("p", {}, "T", 0);
		Saves::load_latest_save_state("p", {}, "T");
		CHECK(take_events(3) == Texts{"Save Type not found", "Save id not valid", "T=newest"});

		// The body is sent back as SendData because a reply that does not repeat the request would
		// be rejected.
		platform::Servers::stand_in().add_action("/social", "", [](const platform::ServerCall& call) {
			// Of these ids 5 and "9" can be used; "five" is no number and 1e12 does not fit into
			// an int32_t, so both are skipped.
			const Json returned = Json::parse(R"({"HeaderInfo":{"T":[5,"five",1e12,"9"]}})");
			return Json{{"Status", 0}, {"SendData", call.body}, {"ReturnData", returned}};
		});
		Saves::load_header("p", {});
		// Starting a load drops the earlier header at once, before the new one has arrived.
		CHECK(Saves::get_header().empty());
		take_events();
		CHECK(Saves::get_available_save_states("T") == std::vector{5, 9});
	});
}
