// Server calls to the servers' stand-in, inside the process and over real HTTP.
#include "engine/core/developer_build.h"
#include "engine/core/main_thread.h"
#include "engine/system/files.h"
#include "framework/net/calls/data_encryptor.h"
#include "framework/net/calls/dispatch_qv_server.h"
#include "framework/net/calls/endpoints_relay.h"
#include "framework/net/calls/message_auth.h"
#include "framework/net/calls/network_environment_manager.h"
#include "framework/net/http/http_call_response.h"
#include "framework/runtime/diagnostics/file_logger.h"
#include "platform/servers/server_sessions.h"
#include "tests/support/game_run.h"
#include "tests/support/loopback_server.h"
#include "tests/support/servers.h"

#include <doctest/doctest.h>
#include <nlohmann/json.hpp>
#include <regex>

using namespace hadrix;
using namespace std::string_literals;
using engine::HttpReply;
using engine::HttpRequest;
using engine::ValueMap;
using platform::Json;
using platform::ServerCall;
using Code = QVServerCall::ErrorCode;

namespace {

// Adds the action "test/echo" to the stand-in, and gives both sides a session with keys.
void start_session()
{
	run_for(0.5); // until the game's own account has logged in, which sets the token and the keys
	// The answer contains the body as the server read it and the owner of the session, if the call
	// proved one. A test can therefore see what arrived and on whose behalf.
	platform::Servers::stand_in().add_action("/core", "test/echo", [](const ServerCall& call) {
		return Json{{"zulu", call.body}, {"alpha", call.session ? call.session->owner : "nobody"}};
	});
	platform::ServerStore store(engine::data_folder() + "/servers");
	// A tick is 100 nanoseconds, so this division gives whole seconds since 1970.
	platform::ServerSessions sessions(store, (engine::Date::utc_now().ticks() - engine::UNIX_EPOCH_TICKS) /
	                                             10'000'000);
	platform::ServerSession session = sessions.open("ada");
	// The server's session gets the keys that the client already uses, so each side can check and
	// decrypt what the other sends. The session must be saved after the keys are set, or the
	// stored one would lack them.
	session.aes_key = DataEncryptor::AesKey();
	session.hmac_key = MessageAuth::SigningKey();
	sessions.save(session);
	QVServerCall::SessionToken = session.token;
}

void use_address(const std::string& url)
{
	NetworkEnvironmentManager::initialize();
	// CoreServer is the name that echo passes to the relay, so it has to match the identifier in
	// this text. The current addresses are updated after the text is loaded, because they are
	// taken from it.
	NetworkEnvironmentManager::load_urls({{"Core", "SystemIdentifier = CoreServer\nProduction = " + url}});
	NetworkEnvironmentManager::update_current_urls();
}

SharedMap echo_request()
{
	// The letters outside ASCII test the text encoding in both directions. The token is part of
	// the body here for both kinds of call, although an encrypted call is expected to leave it
	// out.
	return share({{"word", "Grüße"}, {"action", "test/echo"}, {"session_token", QVServerCall::SessionToken}});
}

// Runs `send` and returns once the relay has finished, which it must do exactly once.
void await(QVServerRelay& relay, const std::function<void()>& send)
{
	int finished = 0;
	relay.on_call_finished_event.add([&](QVServerRelay&) { ++finished; });
	send();
	run_in_real_time_until([&] { return finished > 0; });
	// Gives a second report time to arrive, which the count would then show.
	run_for(0.1);
	CHECK(finished == 1);
	// The listener refers to the local counter, and the relay outlives this function, so the
	// listener has to be removed before the return.
	relay.on_call_finished_event.clear();
}

std::shared_ptr<EndpointsRelay> echo(bool is_encrypted)
{
	const auto relay = std::make_shared<EndpointsRelay>();
	await(*relay, [&] { relay->send("CoreServer", echo_request(), is_encrypted); });
	return relay;
}

// A secure call: it fetches a nonce and authorises itself with that.
struct SecureRelay : QVServerRelay {
	void send() override
	{
		// Lets a test see whether the secure call was attempted at all. Once get_nonce has a nonce
		// the call goes out through here, and a direct call uses the nonce that the relay still
		// holds.
		++sends;
		const auto dispatch = Dispatch::connect("qvs://api.stand-in/core");
		dispatch->set_control(DispatchQVServer::QV_SERVER_CALL_ENCRYPTION_FLAG_KEY, true);
		dispatch->set_control(DispatchQVServer::QV_SERVER_CALL_SECURE_CALL_NONCE_KEY, Nonce);
		send_through(*dispatch, echo_request());
	}
	void process_server_response(const ValueMap& result) override
	{
		// The response fields have to be filled before the event, because its listeners read them.
		// Without the event, await would not see the relay finish.
		read_result(result);
		invoke_on_call_finished_event();
	}
	int sends = 0;
};

ValueMap result_for(const HttpCallResponse* response)
{
	ValueMap result;
	// Hands a response straight to a call, without a server. The result is complete on return,
	// since the event is raised inside server_call_succeeded.
	QVServerCall call({}, {}, {});
	call.on_call_finished_event.add([&](QVServerCall&, const ValueMap& finished) { result = finished; });
	call.server_call_succeeded(response);
	return result;
}

std::string network_log()
{
	return *engine::read_file(FileLogger::get_log(QVServerCall::NETWORK_FILE_LOG_NAME));
}

} // namespace

TEST_CASE("server calls: plain and encrypted calls are answered, inside the process and over HTTP")
{
	GameFolder().play([] {
		run_to_habitat();
		engine::set_developer_build(true); // for the detailed log
		start_session();
		const LoopbackServer server(serve_normally);
		engine::set_lockstep(false); // the stand-in answers from its worker thread
		// The first address is answered inside the process, and the second goes over plain HTTP to
		// the loopback server. Both must meet the same expectations.
		for (const std::string& url : {"qvs://api.stand-in/core"s, "qv://" + server.authority() + "/core"}) {
			use_address(url);
			for (const bool is_encrypted : {false, true}) {
				CAPTURE(url);
				CAPTURE(is_encrypted);
				const auto relay = echo(is_encrypted);
				REQUIRE(relay->ResponseErrorCode == Code::None);
				const engine::Value body = relay->ResponseData["zulu"];
				CHECK(body["word"] == "Grüße");
				// The request does not contain install_id, so the call itself has added it.
				CHECK_FALSE(body["install_id"].text().empty());
				// An encrypted call carries the token in a header instead of the body. It is also
				// the kind of call that gives the server a session, so the owner is "ada" there
				// and "nobody" in a plain call.
				CHECK(body["session_token"].is_nothing() == is_encrypted);
				CHECK(relay->ResponseData["alpha"] == (is_encrypted ? "ada" : "nobody"));
			}
		}
		// The log keeps the key of the token with a masked value, and the full token must not
		// occur anywhere in it.
		CHECK(network_log().find("\"session_token\":\"***") != std::string::npos);
		CHECK(network_log().find(QVServerCall::SessionToken) == std::string::npos);
	});
}

TEST_CASE("server calls: the query and the headers have the form that the servers expect")
{
	GameFolder().play([] {
		start_session();
		HttpRequest sent;
		// Copies each request as it leaves the game and then answers it as usual, so "sent" holds
		// the latest one.
		intercept_servers([&](const HttpRequest& request) { return serve_normally(sent = request); });
		echo(/*is_encrypted=*/true);
		CHECK(std::regex_match(
		    sent.url,
		    std::regex(R"(https://api.stand-in/core\?&app_id=[a-z-]+&nonce=[0-9a-f]{32}&revision=\d+)")));
		CHECK(std::regex_match(sent.headers["authorization"],
		                       std::regex("qvst=" + QVServerCall::SessionToken + ";qvv=AA[E-H].{45}")));

		ValueMap result;
		const auto dispatch = Dispatch::connect("qvs://api.stand-in/core");
		dispatch->set_control(DispatchQVServer::QV_SERVER_CALL_QUERY_PARAMS_KEY, ValueMap{{"ru", true}});
		// The query below differs from that of the encrypted call above: it has appid instead of
		// app_id and ends in a key of 13 characters. The boolean parameter is written as True.
		dispatch->set_control(DispatchQVServer::QV_SERVER_CALL_SYSTEM_VERSION_KEY, 1);
		// The name "mine" connects this callback with the send below, so both have to use the same
		// one.
		Dispatch::set_receive_callback([&](const std::string&, const ValueMap& got) { result = got; },
		                               "mine");
		dispatch->send(echo_request(), "mine"s);
		run_until([&] { return !result.empty(); });
		CHECK(std::regex_match(sent.url,
		                       std::regex(R"(.*\?&ru=True&appid=.+&nonce=.+&revision=\d+&key=.{13})")));
		// The body keeps the order in which the request was built, so "word" comes first.
		CHECK(sent.body.starts_with(R"({"word":)"));
		CHECK(result["success"] == true);
		CHECK(result["server_time"].kind() == engine::Value::DateTime);
	});
}

TEST_CASE("server calls: a request or a reply with one changed bit is refused")
{
	GameFolder().play([] {
		start_session();
		for (const bool is_encrypted : {false, true}) {
			HttpRequest sent;
			HttpReply answered;
			intercept_servers(
			    [&](const HttpRequest& request) { return answered = serve_normally(sent = request); });
			REQUIRE(echo(is_encrypted)->ResponseErrorCode == Code::None);

			for (size_t i = 0; i < sent.body.size(); ++i) {
				HttpRequest damaged = sent;
				// Changes the lowest bit of one byte in a fresh copy, while the headers stay as
				// they were sent. The damaged request goes straight to serve_normally, so the
				// recorded request and reply are not overwritten.
				damaged.body[i] ^= 1;
				CHECK_MESSAGE(Json::parse(serve_normally(damaged).body).contains("err"), "request byte ", i);
			}
			for (size_t i = 0; i < answered.body.size(); ++i) {
				HttpCallResponse damaged;
				// The content type decides whether the body is read as binary or as JSON, so the
				// damaged reply needs the original headers.
				damaged.set_headers(answered.headers);
				damaged.Data = answered.body;
				damaged.Data[i] ^= 1;
				// The client's own errors for bad replies have codes above 80000, so this shows
				// that the client refused the reply and did not pass on a server error.
				CHECK_MESSAGE(result_for(&damaged)["code"].as_double() > 80000, "reply byte ", i);
			}
		}
	});
}

TEST_CASE("server calls: an encrypted call accepts an unencrypted error, but no unencrypted success")
{
	GameFolder().play([] {
		start_session();
		HttpReply signed_reply;
		intercept_servers([&](const HttpRequest& request) { return signed_reply = serve_normally(request); });
		REQUIRE(echo(/*is_encrypted=*/false)->ResponseErrorCode == Code::None);
		// The recorded reply is first given to another plain call. Its success there shows that
		// the encrypted call below fails for lack of encryption and not because the reply is
		// repeated.
		intercept_servers([&](const HttpRequest&) { return signed_reply; });
		REQUIRE(echo(/*is_encrypted=*/false)->ResponseErrorCode == Code::None);
		CHECK(echo(/*is_encrypted=*/true)->ResponseErrorCode == Code::DecryptionFailed);

		// The error code in the body takes precedence over the HTTP status.
		signed_reply = {.status = 403, .body = R"({"err":{"code":16}})"};
		// This reply is neither signed nor encrypted, yet its error code reaches both kinds of
		// call.
		for (const bool is_encrypted : {false, true})
			CHECK(echo(is_encrypted)->ResponseErrorCode == Code::ServerTokenExpired);
	});
}

TEST_CASE("server calls: each kind of bad reply gives its own error code and message")
{
	struct Case {
		std::string body;
		int code;
		std::string message;
		bool is_binary = false;
		int status = 200;
	};
	GameFolder().play([] {
		// These six bytes are signed with the right key below, so the HMAC check passes and the
		// decryption has to fail.
		const std::string no_cipher_text = "\0\1\x7F\xFF\xFF\xFF"s;
		// A binary message has a two-byte version, a four-byte HMAC length with the highest byte
		// first, the HMAC and the cipher text. After version 1 and length 1, "xy" is thus the HMAC
		// x and the cipher text y. The two huge lengths do not fit the message and count as parse
		// errors. The literals with zero bytes need the s suffix, or they would end at the first
		// zero. An empty list as data gets as far as the key check, while [1] is refused for not
		// being a dictionary.
		const Case cases[] = {
		    {R"({"data":{}})", 404, "Server returned a failed status code of: NotFound", false, 404},
		    {R"({"err":{"code":13}})", 13, "Server returned error code: 13", false, 403},
		    {"", 80004, "No data returned from the server."},
		    {"\0\2"s, 80005, "Encryption version in message '2' does not match local version '1'", true},
		    {"\0\1\0\0\0\1xy"s, 80006, "Generated HMAC hash did not match received hash.", true},
		    {"\0\1\0\0\0\x20"s + MessageAuth::hmac_sha256(no_cipher_text, MessageAuth::SigningKey()) +
		         no_cipher_text,
		     80006, "Failed to decrypt the returned data.", true},
		    {"\0\1\xFF\xFF\xFF\xFF"s, 80007, "Failed to parse the returned data: ", true},
		    {"\0\1\x7F\xFF\xFF\xFF"s, 80007, "Failed to parse the returned data: ", true},
		    {"<token-in-a-page>", 80007, "Failed to decode the json data. Data string: <token-in-a-page>"},
		    {R"({"err":3})", 80008,
		     "Server returned an 'err' key, but the error value was not a Dictionary."},
		    {R"({"err":{"code":1e30}})", 80009,
		     "Server returned error code that wasn't convertible to int: '1E+30'"},
		    {R"({"err":{}})", 80010, "Server returned error, but had no code or msg."},
		    {R"({"err":{"msg":"no"}})", 80010, "Server returned error message: 'no', error code -2147483648"},
		    {R"({"success":true})", 80011, "'Data' key is missing from the returned data."},
		    {R"({"data":[]})", 80012, "'Key' key is missing from the returned data."},
		    {R"({"data":[1]})", 80013, "Data returned from server was not a Dictionary."},
		    {R"({"data":{},"key":"ab0123456789A"})", 80014, "Keys failed to match."},
		    {R"({"data":{},"key":"a"})", 80014, "Keys failed to match."},
		};
		for (const Case& each : cases) {
			CAPTURE(each.body);
			HttpCallResponse response;
			response.Data = each.body;
			response.StatusCode = HttpCallResponse::HttpStatus(each.status);
			// The mixed case is deliberate input: the binary cases give their codes only if the
			// type is recognised regardless of case.
			if (each.is_binary) response.set_headers({{"content-type", "Application/X-Binary"}});
			ValueMap result = result_for(&response);
			CHECK(result["success"] == false);
			CHECK(result["code"].text() == std::to_string(each.code));
			// Compared as a prefix, because some messages go on with details that the table leaves
			// out.
			CHECK(result["msg"].text().substr(0, each.message.size()) == each.message);
		}
		CHECK(result_for(nullptr)["code"] == 80003);
		const std::string key = R"("key":"ab0123456789A")";
		// The entry is cut out of the text together with a comma before it, while a comma after it
		// stays. In the next line both copies go with their commas, which turns the list into {1}.
		CHECK(QVServerCall::extract_key("{" + key + R"(,"data":{}})") == R"({,"data":{}})");
		CHECK(QVServerCall::extract_key("{1," + key + "," + key + "}") == "{1}");
		// The page text is part of the error message of its case, but it must not reach the log.
		CHECK(network_log().find("token-in-a-page") == std::string::npos);
	});
}

TEST_CASE("server calls: a refused, cut or stalled connection reports one failure and clears the old data")
{
	GameFolder().play([] {
		start_session();
		// Atomic, so that the server's handler can read it while the test changes it. The value 0
		// means a normal answer.
		std::atomic<int> status = 0;
		LoopbackServer server([&](const HttpRequest& request) {
			return status ? HttpReply{.status = status, .body = "no"} : serve_normally(request);
		});
		use_address("qv://" + server.authority() + "/core");
		const auto relay = echo(/*is_encrypted=*/false);
		REQUIRE(relay->ResponseErrorCode == Code::None);
		// Repeats the call on the relay that has already succeeded once, so its old data has to be
		// gone after the failure.
		const auto resend = [&] {
			await(*relay, [&] { relay->send(); });
			CHECK(relay->ResponseData.empty());
			CHECK(relay->ResponseErrorMessage.find(" for url: http://") != std::string::npos);
			return relay->ResponseErrorCode;
		};

		// The statuses 503 and 599 are reported unchanged, while 488 becomes the code 2.
		for (const auto [sent, reported] : {std::pair{503, 503}, {599, 599}, {488, 2}}) {
			status = sent;
			CHECK(resend() == Code(reported));
		}
		status = 0;
		for (const auto fault : {LoopbackServer::Fault::Cut, LoopbackServer::Fault::Stall}) {
			server.fault = fault;
			CHECK(resend() == Code::CallFailed);
		}
		// The address stays the same, but nothing accepts connections there any more.
		server.stop();
		CHECK(resend() == Code::CallFailed);
		// No connection can be created for this scheme, so the relay reports the failure before
		// anything is sent.
		use_address("ftp://127.0.0.1/core");
		CHECK(echo(false)->ResponseErrorMessage ==
		      "EndpointsRelay: send: Failed to create Dispatch connection!");
	});
}

TEST_CASE("server calls: an encrypted call needs a valid session token, and waits for a renewal")
{
	GameFolder().play([] {
		// No session has been started yet, so the client itself refuses the call. The invented
		// token below gets past that check, and the server refuses it instead.
		CHECK(echo(/*is_encrypted=*/true)->ResponseErrorCode == Code::InvalidSessionToken);
		QVServerCall::SessionToken = "made-up";
		CHECK(echo(true)->ResponseErrorCode == Code::ServerTokenInvalid);

		start_session();
		for (const bool is_renewed : {true, false}) {
			QVServerCall::SessionTokenRenewPending = true;
			// Stays empty until the relay finishes, so "no answer yet" differs from Code::None,
			// which means success.
			std::optional<Code> code;
			const auto relay = std::make_shared<EndpointsRelay>();
			relay->on_call_finished_event.add([&](QVServerRelay& done) { code = done.ResponseErrorCode; });
			relay->send("CoreServer", echo_request(), true);
			// The call is still waiting for the renewal after 8.5 seconds. Two seconds later it
			// has either gone through with the renewed token or given up.
			run_for(8.5);
			CHECK_FALSE(code);
			QVServerCall::SessionTokenRenewPending = !is_renewed;
			run_for(2);
			CHECK(code == (is_renewed ? Code::None : Code::InvalidSessionToken));
		}
		// The second round left this set, and the next call would wait for a renewal instead of
		// reaching the server.
		QVServerCall::SessionTokenRenewPending = false;
		// Moves the clock by a whole token lifetime, so the token from start_session is out of
		// date.
		engine::Date::set_utc_now(
		    engine::Date::utc_now().add_seconds(platform::ServerSessions::TOKEN_LIFETIME));
		CHECK(echo(true)->ResponseErrorCode == Code::ServerTokenExpired);
	});
}

TEST_CASE("server calls: a nonce is valid once and for one action, and is requested at most three times")
{
	GameFolder().play([] {
		start_session();
		engine::set_developer_build(true); // for the detailed log
		const auto relay = std::make_shared<SecureRelay>();
		// One get_nonce leads to a complete secure call: it fetches the nonce and then sends the
		// request, and the owner in the answer proves that it was authorised.
		await(*relay, [&] { relay->get_nonce("test/echo"); });
		CHECK(relay->ResponseErrorCode == Code::None);
		CHECK(relay->ResponseData["alpha"] == "ada");
		CHECK(network_log().find(relay->Nonce) == std::string::npos);
		// Sends again with the same nonce, which the first call has used up.
		await(*relay, [&] { relay->send(); });
		CHECK(relay->ResponseErrorCode == Code::ServerTokenInvalid);
		// This nonce belongs to "test/other", but the relay's request still names "test/echo".
		await(*relay, [&] { relay->get_nonce("test/other"); });
		CHECK(relay->ResponseErrorCode == Code::ServerInvalidNonce);

		// Sets both counters to 0, because the calls above have raised the count of sends.
		int requests = relay->sends = 0;
		intercept_servers([&](const HttpRequest& request) {
			requests += request.url.find("/core") != std::string::npos; // the game also checks its manifest
			return HttpReply{.status = 500};
		});
		await(*relay, [&] { relay->get_nonce("test/echo"); });
		CHECK(requests == 3);
		// Without a nonce the secure call itself is not attempted, and the relay reports the
		// missing nonce instead of the status 500.
		CHECK(relay->sends == 0);
		CHECK(relay->ResponseErrorCode == Code::ServerMissingNonce);
	});
}
