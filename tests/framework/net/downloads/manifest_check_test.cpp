// Choosing the current manifest, and asking the server for a newer one.
#include "engine/content/resources.h"
#include "engine/core/developer_build.h"
#include "engine/system/files.h"
#include "framework/device/crash_detection_manager.h"
#include "framework/net/downloads/download_manager_api_relay.h"
#include "framework/runtime/device/qa_toolkit.h"
#include "framework/services/session/network_state_manager.h"
#include "tests/framework/net/downloads/download_fixture.h"
#include "tests/support/servers.h"

#include <cstdlib>
#include <doctest/doctest.h>

using namespace download_test;
using hadrix::DownloadManager;

TEST_CASE("manifest check: the highest major version that supports this app is offered")
{
	launch([] {
		// For "a", version 10.0 needs more than this app has and the requirement of 11.0 is not a
		// number, so 2.7 remains.
		store.publish("a", 2, 7, "two");
		store.publish("a", 10, 0, "ten").min_app_version = "2.4"; // more than 2.30, as a decimal number
		store.publish("a", 11, 0, "eleven").min_app_version = "soon";
		// Major versions are compared as numbers: 10 beats 2, although it comes first as text. The
		// requirement of 2.3 equals 2.30 and is therefore met.
		store.publish("b", 2, 0, "two");
		store.publish("b", 10, 1, "ten!").min_app_version = "2.3";
		store.publish("c", 1, 0, "one").min_app_version = "3";
		start();
		CHECK(manager().get_available_bundle_ids() == Texts{"a", "b"});
		CHECK(manager().AvailableBundleInfos().at("a").VersionString == "2.7");
		// Four is the length of "ten!", which tells version 10.1 from 2.0 with its three bytes.
		CHECK(manager().get_bundle_size_in_bytes("b") == 4);
		// The one version of "c" needs a newer app, so the bundle is treated as if the manifest
		// did not have it: its size is -1 and there is no update.
		CHECK(manager().get_bundle_size_in_bytes("c") == -1);
		CHECK(manager().has_new_version("a"));
		CHECK_FALSE(manager().has_new_version("c"));
	});
}

TEST_CASE("manifest check: the packaged manifest replaces a cached one that is older or damaged")
{
	for (const bool is_damaged : {false, true})
		launch([&] {
			store.publish("a", 1, 0, "one");
			// The damaged form ends after 80 characters, in the middle of the JSON. The other form
			// stays valid: the inserted text gives base_info the value 0 and moves its old object
			// to the key x.
			std::string text = store.manifest_text();
			// If base_info is not an object, the manifest has the number 0.
			put("manifest.json", is_damaged ? text.substr(0, 80)
			                                : text.replace(text.find("base_info"), 9, R"(base_info":0,"x)"));
			// Purging would remove the cached manifest that is under test. The manager must be
			// ready when this call returns, as the loop does not run before the checks.
			manager().initialize(/*purge_cached_bundles=*/false);
			CHECK(manager().IsSystemReady());
			CHECK(manager().CurrentManifestVersion() == manager().DefaultManifestVersion());
			CHECK(engine::read_file(cached("manifest.json")) ==
			      engine::load_text(DownloadManager::DefaultManifestPath()));
			CHECK(manager().FileCacheHistory().ToArray().back().starts_with("DefaultManifest version "));
		});
}

TEST_CASE("manifest check: a new installation downloads the manifest, later only one with a higher number")
{
	GameFolder folder;
	launch(folder, [] {
		store.publish("a", 1, 0, "one");
		// The cached manifest already has the number 1001 that the server offers, so the download
		// below is due to the force flag of a new installation and not to a higher number.
		put("manifest.json", store.manifest_text());
		manager().initialize(/*purge_cached_bundles=*/false);
		run_until_idle();
		CHECK(events == Texts{"ready", "manifest"});
		CHECK(store.last_url == "https://tlw-content.stand-in/manifest-v1001.json");
		CHECK(store.last_timeout_seconds == DownloadManager::MANIFEST_TIMEOUT_SECONDS);
		// The successful download has cleared the flag. The next check finds an equal number, so
		// the count of requests stays at one.
		CHECK_FALSE(DownloadManager::IsForceManifest());
		check_manifest();
		CHECK(store.requested.size() == 1);

		store.publish("b", 1, 0, "one");
		// A developer build fetches the manifest from another host, so this check also covers the
		// choice of address.
		engine::set_developer_build(true);
		check_manifest();
		CHECK(store.last_url == "https://origin.stand-in/manifest-v1002.json");
		CHECK(engine::read_file(cached("manifest.json")) == store.manifest_text());
		CHECK(manager().FileCacheHistory().ToArray().back().starts_with("Manifest version 1002 on "));
	});
	launch(folder, [] {
		// Nothing is published here and the loop does not run, so both ids have to come from the
		// manifest that the first launch saved.
		manager().initialize(/*purge_cached_bundles=*/false);
		CHECK(manager().get_available_bundle_ids() == Texts{"a", "b"});
	});
}

TEST_CASE("manifest check: an unusable address or manifest changes nothing on disk")
{
	launch([] {
		store.publish("a", 1, 0, "one");
		put("a-v1.0", "one");
		start();
		const std::string current = store.manifest_text();
		store.withdraw("a");
		// Used in a path, this id would lead out of the cache folder.
		store.publish("../escaped", 1, 0, "two");
		// The name has a higher number than the current manifest and the content is good, so a
		// refusal has to come from the kind of address.
		const std::string local = engine::data_folder() + "/local-v2000.json";
		REQUIRE(engine::replace_file(local, current));

		// Two addresses use the file scheme, without and with a host. The third is on the store's
		// own host, but its name has no version number.
		for (const std::string& url :
		     {"file://" + local, "file://localhost" + local, store.origin + "/manifest.json"}) {
			store.manifest_url = url;
			check_manifest();
			CHECK(store.requested.empty());
		}
		store.manifest_url.clear();
		check_manifest(); // the only bundle of this manifest is invalid
		download("../escaped");
		// The transfer had no error of its own, since the manifest was refused after it had
		// arrived.
		CHECK(metric("GetManifestFileFailed", "Error") == "none");

		// Publishing, withdrawing and publishing again have raised the number to 1003. The body is
		// a valid manifest, so the status alone has to cause the refusal.
		store.wrong_replies["manifest-v1003.json"] = {.status = 404, .body = current};
		check_manifest();
		// The invalid manifest was requested once and not again, while the 404 reply led to five
		// attempts.
		CHECK(store.requested.size() == 1 + 5);
		CHECK(metric("GetManifestFileFailed", "Error") == "404");

		CHECK(events == Texts{"failed ../escaped UnavailableBundleId"});
		CHECK(engine::read_file(cached("manifest.json")) == current);
		// The file of the withdrawn bundle is still here because no manifest without that bundle
		// was accepted.
		CHECK(cached_files() == Texts{"a-v1.0"});
	});
}

TEST_CASE("manifest check: the interval grows after each failure, and is five minutes after a success")
{
	launch([] {
		store.publish("a", 1, 0, "one");
		// The servers have to be cut off before the start, so that the first check already fails
		// and the sequence of waits begins.
		cut_off_servers();
		start();
		CHECK(metric("GetManifestUrlFailed", "Error") == "CallFailed");
		CHECK(metric("GetManifestUrlFailed", "AdditionalData") == R"({"ManifestURLCheckInterval":"1"})");
		// Moves the clock, reports a connection and tells whether that caused a check. IsBusy has
		// to be read before the loop runs until idle, since afterwards it would no longer show a
		// difference.
		const auto checks_after = [](double seconds) {
			engine::Date::set_utc_now(engine::Date::utc_now().add_seconds(seconds));
			hadrix::NetworkStateManager::OnConnectedEvent(true);
			const bool is_sent = manager().IsBusy();
			run_until_idle();
			return is_sent;
		};
		// Each spacing is tested from both sides: for 3, nothing is sent after 2.5 seconds, and a
		// check is sent after 3.5. After 30 the next wait is 1 again.
		for (const double spacing : {3, 5, 10, 15, 30, 1}) {
			CAPTURE(spacing);
			CHECK_FALSE(checks_after(spacing - 0.5));
			CHECK(checks_after(1));
		}
		restore_servers();
		CHECK(checks_after(4));
		// A call that sends nothing does not restart the interval: 299 and then 2 more seconds
		// make 301, which is past the five minutes.
		CHECK_FALSE(checks_after(299));
		CHECK(checks_after(2));
	});
}

TEST_CASE("manifest check: after a crash the manager is ready only when the check has ended, even in failure")
{
	GameFolder folder;
	// The kill after this initialization is what the next launch takes for a crash.
	launch(folder, &hadrix::CrashDetectionManager::initialize, /*is_killed=*/true);
	launch(folder, [] {
		hadrix::CrashDetectionManager::initialize();
		cut_off_servers();
		manager().initialize(/*purge_cached_bundles=*/false);
		// Without a crash the manager is ready as soon as initialize returns. Here the check is
		// still running, so the request is refused, and "ready" follows once the check has failed.
		download("animals_00");
		run_until_idle();
		CHECK(events == Texts{"failed animals_00 SystemNotReady", "ready"});
	});
}

TEST_CASE("manifest relay: the data, error code and message are read from the server's result")
{
	using engine::ValueMap;
	// The inner err dictionary wins over the outer code and message, and its 13.0 is read as an
	// integer. A list as data counts as no data. A failure with code 0 becomes 80002, so it cannot
	// be taken for a success.
	const struct {
		ValueMap result;
		int32_t code;
		const char* message;
		size_t data_size;
	} CASES[] = {
	    {{{"code", 0}, {"success", true}, {"data", ValueMap{{"url", "x"}}}}, 0, "", 1},
	    {{{"code", 0}, {"success", true}, {"data", engine::ValueList{1}}}, 0, "", 0},
	    {{{"code", 12}}, 12, "", 0},
	    {{{"code", 12}, {"msg", "outer"}, {"err", ValueMap{{"code", 13.0}, {"msg", "inner"}}}},
	     13,
	     "inner",
	     0},
	    {{{"code", 0}, {"success", false}, {"msg", "no reply"}}, 80002, "no reply", 0},
	};
	for (const auto& each : CASES) {
		hadrix::DownloadManagerApiRelay relay;
		relay.process_server_response(each.result);
		CHECK(int32_t(relay.ResponseErrorCode) == each.code);
		CHECK(relay.ResponseErrorMessage == each.message);
		CHECK(relay.ResponseData.size() == each.data_size);
	}
}

TEST_CASE("downloads: a tester can choose the content store")
{
	// The file may contain the plain word or a JSON object. In the third case the override is
	// switched off, so the developer build keeps its development store although the text says
	// Release.
	const struct {
		bool is_enabled;
		bool is_debug;
		const char* text;
		const char* url;
	} CASES[] = {
	    {true, true, "Release", "https://tlw-content.stand-in"},
	    {true, false, R"({"DownloadManagerS3Override": "Development"})",
	     "https://development-content.stand-in"},
	    {false, true, "Release", "https://development-content.stand-in"},
	};
	for (const auto& each : CASES)
		launch([&] {
			const std::string folder = engine::data_folder();
			const std::string file = folder + "/DownloadManagerSettings/DownloadManagerSettings.txt";
			// This has to be set before the toolkit is initialized, and the 1 replaces a value
			// left by an earlier case.
			setenv("TALLOWICK_QA", folder.c_str(), 1);
			REQUIRE(
			    engine::replace_file(folder + "/QAToolkit.settings",
			                         each.is_enabled ? R"({"DownloadManagerOverrideEnabled": true})" : "{}"));
			REQUIRE(engine::replace_file(file, each.text));
			hadrix::QAToolkit::Instance().initialize();
			engine::set_developer_build(each.is_debug);
			CHECK(manager().BaseDownloadUrl() == each.url);
			CHECK(manager().IsUsingOverrideURL() == each.is_enabled);
			engine::delete_recursively(file);
			// The choice has to outlast the file it was read from.
			CHECK(manager().BaseDownloadUrl() == each.url);
		});
}
