// The parts of server calls: keys, log records, addresses, connections and HTTP requests.
#include "engine/core/developer_build.h"
#include "engine/core/main_thread.h"
#include "engine/system/files.h"
#include "framework/net/calls/data_encryptor.h"
#include "framework/net/calls/dispatch_memory.h"
#include "framework/net/calls/message_auth.h"
#include "framework/net/calls/network_environment_manager.h"
#include "framework/net/calls/network_message.h"
#include "framework/net/http/http_call_request.h"
#include "framework/net/http/http_call_response.h"
#include "tests/support/game_run.h"
#include "tests/support/loopback_server.h"

#include <doctest/doctest.h>
#include <future>

using namespace hadrix;
using namespace std::string_literals;
using engine::HttpReply;
using engine::HttpRequest;

TEST_CASE("session keys: keys are restored from their text form, and a malformed text changes nothing")
{
	const std::string frame = DataEncryptor::encrypt_data("").value();
	// Even an empty text gives a frame of 38 bytes, so decrypting it later is a real test of the
	// key.
	CHECK(frame.size() == 6 + 16 + 16);
	const std::string stored = DataEncryptor::get_aes_key_as_string();
	// The key in use must differ from the stored one here, or restoring it would prove nothing.
	DataEncryptor::init_crypto_keys(/*force_new_key=*/true);
	REQUIRE(DataEncryptor::set_aes_key_from_string(stored));
	// The texts are empty, a valid key with a part too many, not base64, and a key of a single
	// byte.
	for (const std::string& text : {""s, stored + ":AA==", "not base64!:AA=="s, "AA==:AA=="s})
		CHECK_FALSE(DataEncryptor::set_aes_key_from_string(text));
	// The frame was made with the first key, so this shows both that the key was restored and that
	// the refused texts left it in place.
	CHECK(DataEncryptor::decrypt_data(frame) == "");

	DataEncryptor::generate_new_client_rsa_keys();
	const std::string public_key = DataEncryptor::get_client_public_key();
	DataEncryptor::set_client_key_from_xml(DataEncryptor::get_client_key_as_xml());
	// The client's public key is installed as the server's, so that the test holds the private
	// half for what the server key encrypts.
	REQUIRE(DataEncryptor::set_server_public_key(public_key));
	// These are an empty text, one without a colon, and one whose first part is not base64.
	for (const char* text : {"", "AQAB", "not base64!:AQAB"})
		CHECK_FALSE(DataEncryptor::set_server_public_key(text));
	DataEncryptor::set_server_key_from_xml(DataEncryptor::get_server_key_as_xml());
	// This works only if both objects still hold the same key pair after the trips through XML and
	// the refused texts.
	CHECK(DataEncryptor::ClientRSA->decrypt(DataEncryptor::ServerRSA->encrypt("keys").value()) == "keys");
}

TEST_CASE("message authentication: the test vectors of RFC 4231")
{
	// Each row holds the key, the data and the expected digest in hex. The key of 131 bytes is
	// longer than the 64-byte block of SHA-256, so HMAC must hash it first, while the shorter keys
	// are padded.
	const std::string cases[][3] = {{std::string(20, '\x0B'), "Hi There",
	                                 "b0344c61d8db38535ca8afceaf0bf12b881dc200c9833da726e9376c2e32cff7"},
	                                {"Jefe", "what do ya want for nothing?",
	                                 "5bdcc146bf60754e6a042426089575c75a003f089d2739839dec58b964ec3843"},
	                                {std::string(20, '\xAA'), std::string(50, '\xDD'),
	                                 "773ea91e36800e46854db8ebd09181a72959098b3ef8c122d9635514ced565fe"},
	                                {std::string(131, '\xAA'),
	                                 "Test Using Larger Than Block-Size Key - Hash Key First",
	                                 "60e431591ee0b67f0d8a26aacbf5b77f8e0bc6213728c5140546040f0ee37f54"}};
	for (const auto& [key, data, hmac] : cases)
		CHECK(engine::to_hex(MessageAuth::sign(data, key, /*return_hash_only=*/true)) == hmac);
	// The inner parentheses are needed because doctest cannot take apart an expression with && in
	// it.
	CHECK((MessageAuth::verify_hmac() && MessageAuth::verify_hmac_rfc_4231()));
}

TEST_CASE("network log: a record omits its empty fields and can be parsed again")
{
	NetworkMessage record;
	record.MessageName = "account/login";
	record.MessageType = NetworkMessage::NetworkMessageType::Send;
	record.Time = engine::Date(2026, 3, 4, 5, 6, 7);
	// A ResponseTime of 0 is not an empty field and is printed, while the fields that were not set
	// are left out. The text has no closing bracket, and the parser must accept that.
	CHECK(record.to_string() ==
	      "[NetworkMessage: , MessageName=account/login, MessageType=Send, ResponseTime=0, "
	      "Time=2026-03-04 05:06:07.000");
	// With empty fields logged, the comparison below also covers the fields that the first text
	// omitted.
	record.MessageEncrypted = true;
	record.LogEmptyFields = true;
	CHECK(NetworkMessage(record.to_string(), /*log_empty_fields=*/true).to_string() == record.to_string());
	// A missing ResponseTime becomes -1, which differs from a measured 0, and a time that cannot
	// be read becomes the latest possible date.
	const NetworkMessage odd("[NetworkMessage: , MessageJSON=a, Time=b", false);
	CHECK(odd.MessageJSON == "a");
	CHECK(odd.ResponseTime == -1);
	CHECK(odd.Time.ticks() == engine::Date::MAX_TICKS);
}

TEST_CASE("network environments: every service has an address, and Production is the fallback")
{
	GameFolder().play([] {
		engine::set_developer_build(true);
		using Manager = NetworkEnvironmentManager;
		for (const char* service :
		     {"AccountsManager", "IAPReceiptValidation", "SocialApi", "DownloadManager", "CoreServer"})
			CHECK(Dispatch::connect(Manager::get_current_url(service)));

		// The rows below depend on this: a Development value is wanted, and Production is used
		// where there is none.
		REQUIRE(Manager::CurrentEnvironment() == Manager::EnvironmentType::Development);
		// "Example" is skipped, and so is "a", which has no spaces around its first equals sign.
		// "b" has neither Development nor Production and gets an empty address. "d" replaces "c",
		// as both name the system "own"; its key 0 selects Development by number, its unknown key
		// Moon is ignored, and its CRLF endings and blank line do no harm. In "e" the line with
		// two equals signs is ignored, so Production is used.
		Manager::load_urls({{"Example", "SystemIdentifier = example\nProduction = e"},
		                    {"a", "SystemIdentifier=tight\nProduction = t"},
		                    {"b", "SystemIdentifier = staged\nStaging = s"},
		                    {"c", "SystemIdentifier = own\nProduction = replaced"},
		                    {"d", "SystemIdentifier = own\r\n\r\nProduction = p\r\n0 = d\r\nMoon = m\r\n"},
		                    {"e", "SystemIdentifier = fallback\nProduction = p\nDevelopment = x = y"}});
		Manager::update_current_urls();
		// The services checked above are absent, so load_urls() replaces the earlier set and does
		// not add to it.
		CHECK(Manager::get_current_urls() ==
		      std::map<std::string, std::string>{{"staged", ""}, {"own", "d"}, {"fallback", "p"}});
	});
}

TEST_CASE("connections in memory: each connection receives a message when it is updated itself")
{
	Dispatch::register_handler(std::make_shared<DispatchMemory>());
	// Nothing listens at this address yet, so connecting fails instead of waiting.
	CHECK_FALSE(Dispatch::connect("mem://hub", "early"));
	const auto hub = Dispatch::listen("mem://Hub");
	CHECK_FALSE(Dispatch::listen("mem://hub"));
	const auto guest = Dispatch::connect("mem://hub", "Guest");
	REQUIRE(hub->is_connected());

	// Static, so that the lambdas can use it without a capture.
	static std::string s_received;
	Dispatch::set_receive_callback(
	    [](const std::string& name, const engine::ValueMap&) { s_received += name + " "; }, "news");
	// Both messages go to the hub and also back to the guest. They wait there until that
	// connection's own update(), which is why the text grows in two steps. The first message has a
	// name and reaches the callback registered for "news"; the second brings its own callback.
	guest->send(share({}), "news"s);
	guest->send(share({}), [](const engine::ValueMap&) { s_received += "callback "; });
	hub->update();
	CHECK(s_received == "hub callback ");
	guest->update();
	CHECK(s_received == "hub callback guest callback ");
	hub->disconnect("mem://guest");
	CHECK_FALSE(guest->is_connected());
}

TEST_CASE("http: headers are joined, redirects are followed, and nothing but http is fetched")
{
	GameFolder().play([] {
		// The file really exists, so a fetch that followed the address would return "secret" and
		// fail the checks.
		const std::string file = "file://" + engine::data_folder() + "/secret";
		REQUIRE(engine::replace_file(engine::data_folder() + "/secret", "secret"));
		const LoopbackServer server([&](HttpRequest request) -> HttpReply {
			if (request.url.ends_with("/moved")) return {302, {{"location", "/here"}}};
			if (request.url.ends_with("/local")) return {302, {{"location", file}}};
			return {200, {}, "got " + request.headers["x-list"] + request.body};
		});
		using Methods = HttpCallRequest::HttpMethods;
		const auto fetch = [](const std::string& url, Methods method) {
			std::optional<std::string> outcome;
			const auto request = std::make_shared<HttpCallRequest>(url, "!", method);
			// The two names differ only in case and spaces, so they count as one header. The
			// values are trimmed and joined, and the server sees "a,b".
			request->add_header("X-List", "a");
			request->add_header(" x-list ", " b");
			request->on_call_succeeded_event.add(
			    [&](HttpCallResponse* response) { outcome = response->Data; });
			// A failure also sets the outcome; otherwise the wait below would not end when a call
			// fails.
			request->on_call_failed_event.add(
			    [&](HttpCallResponse* response) { outcome = engine::name_of(response->ErrorCode); });
			request->Connect();
			run_in_real_time_until([&] { return outcome.has_value(); });
			return *outcome;
		};
		const std::string base = "http://" + server.authority();
		CHECK(fetch(base, Methods::POST) == "got a,b!");
		// The redirected GET arrives with neither the list header nor the body "!", so only the
		// fixed prefix comes back.
		CHECK(fetch(base + "/moved", Methods::GET) == "got ");
		CHECK(fetch(base + "/local", Methods::GET) == "NoError"); // the error code when there was no reply
		// PUT is refused like the file address below, and both are reported through the failure
		// event.
		CHECK(fetch(base, Methods::PUT) == "ExceptionThrown");
		CHECK(fetch(file, Methods::GET) == "ExceptionThrown");
	});
}

TEST_CASE("http: a request to a blocked local host times out, and the late reply is dropped")
{
	GameFolder().play([] {
		engine::set_lockstep(false);
		std::promise<void> release;
		// The future is shared because a handler kept in a std::function must be copyable, and a
		// plain std::future is not.
		engine::LocalHosts::set(".blocked", [released = release.get_future().share()](const HttpRequest&) {
			released.wait();
			return HttpReply{.status = 200};
		});
		engine::HttpTransfer transfer({.url = "http://a.blocked", .timeout_seconds = 0.05});
		run_in_real_time_until([&] { return transfer.is_done(); });
		// The handler is released only after the transfer has given up. Without this, waiting for
		// the local hosts to become idle would never end.
		release.set_value();
		engine::LocalHosts::wait_until_idle();
		// Gives the late reply of status 200 a chance to arrive, so that the checks below can show
		// it was ignored.
		run_for(0.1);
		CHECK(transfer.reply().status == 0);
		CHECK_FALSE(transfer.reply().error.empty());
	});
}
