// Transfers, the download queue, and resuming.
#include "engine/core/loop.h"
#include "engine/system/cryptography.h"
#include "engine/system/files.h"
#include "framework/net/downloads/download_request.h"
#include "framework/net/downloads/download_settings.h"
#include "platform/device_utilities/device_utilities.h"
#include "tests/framework/net/downloads/download_fixture.h"
#include "tests/support/loopback_server.h"
#include "tests/support/servers.h"

#include <algorithm>
#include <cmath>
#include <csignal>
#include <doctest/doctest.h>
#include <unistd.h>

using namespace download_test;
using hadrix::DownloadRequest;
using Status = DownloadRequest::RequestStatus;

namespace {

// Three runs of ten equal digits and one of four make 34 bytes, and each digit is the zero-based
// number of its chunk. A chunk that is lost, doubled or put in the wrong place therefore changes
// the text.
const std::string BYTES = "0000000000111111111122222222223333"; // four chunks

// Runs the loop until the status leaves Ongoing, so the caller can read the final status, message
// and data at once. The limit of 100 has to stay above the longest chain of retries that goes
// through here, whose last attempt starts at 56.
std::shared_ptr<DownloadRequest> fetch(const std::string& url, int32_t retries, const std::string& md5)
{
	const auto request = std::make_shared<DownloadRequest>(url, retries, md5);
	request->send();
	request->send(); // ignored
	run_until([&] { return request->Status != Status::Ongoing; }, 100);
	return request;
}

// Phone reads this again at each query, so a test can switch the network while requests are
// running or queued.
std::string s_network_type = "NonMobile";

// A device whose network type the test sets.
class Phone : public platform::DeviceUtilities {
	using Text = const std::string&;
	std::string get_current_network_type() override { return s_network_type; }
	int64_t get_available_space_in_bytes(Text) override { return 1000; }
	int64_t get_total_space_in_bytes(Text) override { return 1000; }
	// Says yes whatever the size, so a lack of space cannot be the reason when a download fails on
	// this device.
	bool is_enough_space_available(Text, int64_t) override { return true; }
	std::string get_external_storage_path() override { return engine::data_folder(); }
	std::string get_internal_storage_path() override { return engine::data_folder(); }
	void copy_internal_files_to_external_storage(Text, Text) override {}
	void show_generic_dialog_activity(int32_t, Text, Text, Text, Text, bool) override {}
	void simulate_back_button() override {}
	std::string get_preference_store_and_metadata() override { return "{}"; }
	float get_media_volume_percentage() override { return 100; }
	void vibrate() override {}
};

// Returns as soon as the file exists, which leaves the download in the middle of its work. Tests
// pass the name of a part to stop after a known chunk: part1 means that chunks 0 and 1 are on
// disk.
void run_until_cached(const std::string& name)
{
	run_until([&] { return engine::file_exists(cached(name)); });
}

} // namespace

TEST_CASE("download request: a good reply succeeds, and each bad one fails with its message")
{
	launch([] {
		// The hash is given in upper case, so the matching case also proves that the request
		// accepts that form.
		const std::string md5 = engine::to_hex(engine::md5("body"), /*is_upper_case=*/true);
		// An empty message stands for success. The two cases with status 404 show the order of the
		// checks: with a hash, the mismatch is reported, and without one the status is. A
		// transport error comes before the hash check.
		const struct {
			engine::HttpReply reply;
			std::string md5;
			std::string message;
		} CASES[] = {
		    {{.status = 200, .body = "body"}, md5, ""},
		    {{.status = 200, .body = "body"}, "", ""},
		    {{.status = 200, .body = "bodY"}, md5, "Failed hash check"},
		    {{.status = 404, .body = "page"}, md5, "Failed hash check"},
		    {{.status = 404, .body = "page"}, "", "HTTP status 404"},
		    {{.status = 200}, "", "Received null or empty data"},
		    {{.error = "No route"}, md5, "No route"},
		};
		for (const auto& each : CASES) {
			store.requested.clear();
			store.wrong_replies["file"] = each.reply;
			const auto request = fetch(store.origin + "/file", 0, each.md5);
			CHECK(request->ErrorMessage == each.message);
			CHECK(request->Status == (each.message.empty() ? Status::Succeeded : Status::Failed));
			// A failure takes two requests because a retry count of 0 still allows one retry. The
			// rule of n + 2 attempts also holds in the test of the waits, where a count of 4 leads
			// to six.
			CHECK(store.requested.size() == (each.message.empty() ? 1 : 2));
		}
		// The file exists and has content, so the missing data below comes from the file scheme
		// and not from a wrong path.
		REQUIRE(engine::replace_file(engine::data_folder() + "/local", "body"));
		CHECK_FALSE(fetch("file://localhost" + engine::data_folder() + "/local", 0, "")->Data);
	});
}

TEST_CASE("download request: a reply that never ends fails at the time limit")
{
	launch([] {
		LoopbackServer server(&serve_normally);
		server.fault = LoopbackServer::Fault::Endless;
		// By the rule of n + 2 attempts, -1 leaves a single one, so the first timeout is final.
		const auto request =
		    std::make_shared<DownloadRequest>("http://" + server.authority(), /*num_retries=*/-1,
		                                      /*md5=*/"", /*timeout_seconds=*/0.2);
		request->send();
		run_in_real_time_until([&] { return request->Status != Status::Ongoing; });
		CHECK(request->Status == Status::Failed);
		CHECK(request->ErrorMessage == "Timeout was reached");
	});
}

TEST_CASE("download request: each retry waits longer than the last, and a cancelled request is not retried")
{
	launch([] {
		// Static because the handler captures nothing and still has to reach the list.
		static std::vector<long> s_times;
		intercept_servers([](const engine::HttpRequest&) {
			s_times.push_back(std::lround(engine::Loop::current().time().unscaled_now));
			return engine::HttpReply{.error = "No route"};
		});
		fetch(store.origin + "/file", 4, "");
		// The waits are 4, 8, 12, 16 and 16: each is four longer than the one before until 16 is
		// reached, and the last stays at that length. Rounding to whole seconds hides the small
		// delays of the loop.
		CHECK(s_times == std::vector<long>{0, 4, 12, 24, 40, 56});

		const auto request = std::make_shared<DownloadRequest>(store.origin + "/file", 4, "");
		request->send();
		request->cancel();
		// This is longer than the first wait of 4, so a retry would show up in the list. The seven
		// entries are the six from above and the one attempt made before the cancel took effect.
		run_for(10);
		CHECK(request->Status == Status::Canceled);
		CHECK(request->ErrorMessage == "Canceled");
		CHECK(s_times.size() == 7);
	});
}

TEST_CASE("downloads: three run at a time, and each downloaded file equals the original")
{
	launch([] {
		// The ids are in reverse alphabetical order, so the start events prove that the queue
		// follows the order of the calls and not the names.
		const Texts ids{"d", "c", "b", "a"};
		for (const std::string& id : ids) store.publish(id, 1, 2, BYTES + id);
		start();
		for (const std::string& id : ids) download(id);
		// A second call for a running download adds neither a start event nor requests: the total
		// below stays at 16, four chunks for each of four bundles.
		download("d");
		CHECK(events == Texts{"start d", "start c", "start b"});
		CHECK(manager().is_bundle_download_queued("a"));
		run_until_cached("d-v1.2-part1");
		// Progress counts chunks and not bytes: two of four chunks give 0.5, whereas 20 of 35
		// bytes would give about 0.57.
		CHECK(manager().get_download_progress("d") == 0.5);
		run_until_idle();

		for (const std::string& id : ids) CHECK(engine::read_file(cached(id + "-v1.2")) == BYTES + id);
		CHECK(cached_files().size() == 4);
		CHECK(store.requested.size() == 16);
		// The bundle "a" had to wait for a free place, so its last chunk is the last request of
		// all.
		CHECK(store.last_url == "https://tlw-content.stand-in/v1/tallowick/android/bundles/a/a-v1.2-part3");
		CHECK(store.last_timeout_seconds == 0); // a slow connection may take its time for a chunk
		CHECK(metric("DownloadSucceeded", "Type") == "1.2");
		CHECK(metric("DownloadSucceeded", "AutoResume") == "True");

		hadrix::StatusReport::send_system_status_request();
		const std::string report = hadrix::StatusReport::StoredReports().at("Hadrix").at("DownloadManager");
		// The manifest number starts from 1000 and rises by one with each publish, so four calls
		// give 1004. The size of 35 is the 34 bytes of BYTES and one for the id.
		for (const char* const line : {"\tCurrent Manifest Version: 1004\n", "\t\ta-v1.2 - 35b\n",
		                               "a version 1.2 on ", "a - 1.2 - Success - "})
			CHECK(report.find(line) != report.npos);

		events.clear();
		download("a");
		// The file is already complete in the cache, so the event comes during the call itself,
		// before the loop runs again and without a start event.
		CHECK(events == Texts{"downloaded a"});
		CHECK_FALSE(manager().IsBusy());
	});
}

TEST_CASE("downloads: a download killed between two chunks resumes at the next chunk")
{
	GameFolder folder;
	// Each launch has to publish the bundle and start the manager again. The shared folder carries
	// the partial file from the killed launch to the next.
	const auto begin = [] {
		store.publish("a", 1, 0, BYTES);
		start();
	};
	launch(
	    folder,
	    [&] {
		    begin();
		    download("a");
		    run_until_cached("a-v1.0-part1");
	    },
	    /*is_killed=*/true);
	launch(folder, [&] {
		begin();
		// This is read before the download is requested, so the two finished chunks must have been
		// found on disk.
		CHECK(manager().get_download_progress("a") == 0.5);
		download("a");
		run_until_idle();
		// A download from the beginning would also end with the right bytes, so this list is what
		// proves that chunks 0 and 1 were reused.
		CHECK(store.requested == Texts{"a-v1.0-part2", "a-v1.0-part3"});
		CHECK(engine::read_file(cached("a-v1.0")) == BYTES);
	});
}

TEST_CASE("downloads: the file equals the original after several kills during the download")
{
	std::string bytes;
	// The numbers 0 to 999 in a row give 10 + 180 + 2700 = 2890 bytes, so the download has many
	// more chunks in which a kill can fall.
	for (int number = 0; number < 1000; ++number) bytes += std::to_string(number);
	GameFolder folder;
	const auto begin = [&] {
		store.publish("a", 1, 0, bytes);
		start();
		download("a");
	};
	// Eleven launches, with delays from 200 to 2900 microseconds, work on the same folder. Each
	// one continues from whatever the kill before it has left.
	for (useconds_t microseconds = 200; microseconds < 3000; microseconds += 270)
		launch(
		    folder,
		    [&] {
			    begin();
			    // SIGKILL cannot be caught, so no destructor or exit handler gets to tidy the
			    // files. The alarm is set after the download has been requested, which keeps the
			    // kill out of the setup.
			    std::signal(SIGALRM, [](int) { std::raise(SIGKILL); });
			    ualarm(microseconds, 0);
			    run_until_idle();
		    },
		    /*is_killed=*/true);
	launch(folder, [&] {
		begin();
		run_until_idle();
		CHECK(engine::read_file(cached("a-v1.0")) == bytes);
		CHECK(cached_files() == Texts{"a-v1.0"});
	});
}

TEST_CASE("downloads: the file equals the original, whichever partial file a killed download has left")
{
	launch([] {
		// A kill can leave any length under the name of the last whole chunk, or of the one before it.
		std::map<std::string, std::string> leftovers;
		for (size_t length = 0; length <= BYTES.size(); ++length)
			for (size_t chunk = 0; chunk < 4; ++chunk) {
				// The end of this chunk within the whole file. The last one ends at 34, since four
				// full chunks would be 40 bytes.
				const size_t end = std::min((chunk + 1) * Store::CHUNK_BYTES, BYTES.size());
				// Keeps the lengths from the end of this chunk to one chunk further: 20 to 30 for
				// chunk 1, 30 to 34 for chunk 2, and 34 for chunk 3. Chunk 0 has none before it,
				// so it also keeps the shorter lengths and covers 0 to 20.
				if ((chunk > 0 && length < end) || length > end + Store::CHUNK_BYTES) continue;
				leftovers[std::to_string(length) + "_" + std::to_string(chunk)] = BYTES.substr(0, length);
			}
		for (const auto& [id, bytes] : leftovers) {
			store.publish(id, 1, 0, BYTES);
			// The id ends in the chunk number, as in 23_1, so its last character serves as the
			// part number. This holds as long as a chunk number has one digit.
			put(id + "-v1.0-part" + id.back(), bytes);
		}
		start();
		for (const auto& [id, bytes] : leftovers) download(id);
		run_until_idle();
		for (const auto& [id, bytes] : leftovers) CHECK(engine::read_file(cached(id + "-v1.0")) == BYTES);
		// One file for each bundle means that no partial file is left beside the finished ones.
		CHECK(cached_files().size() == leftovers.size());
	});
}

TEST_CASE("downloads: a partial file that ends inside a chunk is not continued, whatever its name says")
{
	launch([] {
		store.publish("a", 1, 0, BYTES);
		// The failure of chunk 2 leaves a file named part1 with 20 bytes. Without auto-resume the
		// failure is final, so the loop becomes idle and the file can be changed.
		store.wrong_replies["a-v1.0-part2"] = {.error = "No route"};
		start();
		download("a", /*auto_resume=*/false);
		run_until_idle();
		// The file now has 23 bytes under the name part1. If chunk 2 were simply added at its end,
		// the bundle would be three bytes too long.
		REQUIRE(engine::append_to_file(cached("a-v1.0-part1"), "222")); // as when the disk was full
		store.wrong_replies.clear();
		download("a");
		run_until_idle();
		CHECK(events.back() == "downloaded a");
		CHECK(engine::read_file(cached("a-v1.0")) == BYTES);
	});
}

TEST_CASE("downloads: a new manifest leaves the file of a running download alone")
{
	launch([] {
		store.publish("a", 1, 0, BYTES);
		store.publish("b", 1, 0, BYTES);
		start();
		download("a");
		run_until_cached("a-v1.0-part1");
		// Version 1.1 is announced while 1.0 is half done. The running download has to finish with
		// the version it began, and has_new_version is true afterwards because 1.0 is then on disk
		// and 1.1 on offer.
		store.publish("a", 1, 1, BYTES);
		manager().force_download_server_manifest();
		run_until_idle();
		CHECK(events == Texts{"start a", "manifest", "downloaded a"});
		CHECK(manager().has_new_version("a"));
	});
}

TEST_CASE("downloads: an update replaces the old version only when it is complete and can be opened")
{
	launch([] {
		store.publish("a", 1, 0, bundle_bytes("a"));
		put("a-v1.0", bundle_bytes("a"));
		// These bytes arrive intact but cannot be opened as a bundle, so the new file has to be
		// tried before the old one is given up.
		store.publish("a", 1, 1, "no bundle");
		start();
		const auto old = manager().load_bundle("a");
		REQUIRE(old);
		download("a");
		run_until_idle();
		CHECK(events == Texts{"start a", "failed a DownloadError"});
		CHECK(cached_files() == Texts{"a-v1.0"});
		// The same object comes back, so the failed update has not unloaded the old bundle.
		CHECK(manager().load_bundle("a") == old);

		store.publish("a", 1, 2, bundle_bytes("a", "<row/>"));
		check_manifest();
		CHECK(manager().get_download_progress("a") == 0);
		download("a");
		run_until_idle();
		CHECK(cached_files() == Texts{"a-v1.2"});
		CHECK_FALSE(manager().has_new_version("a"));
		CHECK(manager().load_bundle("a") != old);
		CHECK(manager().load_asset<engine::TemplateAsset>("a", "Thing.xml"));
	});
}

TEST_CASE("downloads: each failure is reported once, with its status")
{
	launch([] {
		for (const char* const id : {"corrupt", "unreachable", "lost", "full"})
			store.publish(id, 1, 0, BYTES);
		// The manifest now promises 35 bytes while the store serves 34.
		store.publish("short", 1, 0, BYTES).size_in_bytes += 1;
		// The cast has to come before the shift, because shifting a 32-bit int by 60 is undefined.
		store.publish("huge", 1, 0, BYTES).size_in_bytes = int64_t(1) << 60;
		// This has the length of the right chunk and one wrong digit, so the hash has to reveal
		// it.
		store.wrong_replies["corrupt-v1.0-part1"] = {.status = 200, .body = "1111111112"};
		store.wrong_replies["unreachable-v1.0-part0"] = {.error = "No route"};
		start();
		// Drops the start event, if there was one, and then requires exactly one event. The
		// exchange empties the list, so each call judges its own download.
		const auto fails = [](const std::string& id, const std::string& status) {
			run_until_idle();
			std::erase(events, "start " + id);
			CHECK(std::exchange(events, {}) == Texts{"failed " + id + " " + status});
			CHECK(metric("DownloadFailed", "Error") == status);
			CHECK_FALSE(manager().is_bundle_downloaded(id));
		};

		download("");
		fails("", "UnavailableBundleId");
		download("huge");
		fails("huge", "NotEnoughDiskSpace");
		download("short");
		fails("short", "FilesizeMismatch");
		// With auto-resume a broken connection puts the download back in the queue, as the test of
		// the cut connection shows, and the failure would not be final.
		download("unreachable", /*auto_resume=*/false);
		fails("unreachable", "DownloadError");
		CHECK(metric("DownloadFailed", "AdditionalData").find("No route") != std::string::npos);
		CHECK(cached_files().empty());

		download("corrupt");
		fails("corrupt", "DownloadError");
		CHECK(metric("ChunkHashFailed", "AdditionalData").find(R"("CurrentChunk":"1")") != std::string::npos);
		// Chunk 0 passed its check and stays on disk, while nothing of the bad chunk 1 is kept.
		CHECK(cached_files() == Texts{"corrupt-v1.0-part0"});

		download("lost");
		run_until_cached("lost-v1.0-part0");
		// Chunk 1 is still to come and has to be added to the file of chunk 0, which is now gone.
		engine::delete_recursively(cached("lost-v1.0-part0"));
		fails("lost", "DiskWriteError");
		CHECK(metric("DiskWriteError", "Error") == "Previous chunk is missing!");

		download("full");
		run_until_cached("full-v1.0-part0");
		engine::delete_recursively(cached("full-v1.0-part0"));
		// On Linux /dev/full can be opened, but each write to it fails with the error for a full
		// disk. The real file has to be deleted first, since symlink does not replace an existing
		// name.
		REQUIRE(symlink("/dev/full", cached("full-v1.0-part0").c_str()) == 0);
		fails("full", "NotEnoughDiskSpace");
	});
}

TEST_CASE("downloads: a download that needs wifi waits for it, or fails without auto-resume")
{
	launch([] {
		platform::DeviceUtilities::set_instance(std::make_unique<Phone>());
		for (const char* const id : {"waits", "fails", "any"}) store.publish(id, 1, 0, BYTES);
		start();
		download("waits", /*auto_resume=*/true, /*wifi_only=*/true);
		download("fails", /*auto_resume=*/false, /*wifi_only=*/true);
		// The first two downloads have started on wifi, and the switch comes before the loop runs
		// again. The third is requested on the mobile network, so it stays in the queue until the
		// second call for it drops the wifi condition.
		s_network_type = "Mobile";
		download("any", /*auto_resume=*/true, /*wifi_only=*/true);
		download("any"); // changes the flags of the queued request
		run_for(5);
		CHECK(events == Texts{"start waits", "start fails", "failed fails WifiUnavailable", "start any",
		                      "downloaded any"});
		// The same loss of wifi ended "fails" but sent "waits" back to the queue, and auto-resume
		// is the one difference between them.
		CHECK(manager().is_bundle_download_queued("waits"));
		s_network_type = "NonMobile";
		run_until_idle();
		CHECK(engine::read_file(cached("waits-v1.0")) == BYTES);
	});
}

TEST_CASE("downloads: a download whose HTTP connection is cut is retried until the bundle is complete")
{
	launch([] {
		store.publish("a", 1, 0, BYTES);
		LoopbackServer server([](const engine::HttpRequest& request) { return store.serve(request); });
		// Sends the chunk requests to the loopback server, which answers with the content of the
		// store over a real connection.
		hadrix::DownloadSettings::Instance().m_base_cloudfront_url = "http://" + server.authority();
		start();
		server.fault = LoopbackServer::Fault::Cut;
		download("a");
		// The fault has to last until the download is back in the queue. If it ended earlier, the
		// first attempt could succeed, and there would be one start event instead of two.
		run_in_real_time_until([] { return manager().is_bundle_download_queued("a"); });
		CHECK(manager().DownloadHistory().ToArray().back().starts_with("a - 1.0 - Failed - Requeuing - "));
		server.fault = LoopbackServer::Fault::None;
		run_in_real_time_until([] { return !manager().IsBusy(); });
		CHECK(events == Texts{"start a", "start a", "downloaded a"});
		CHECK(engine::read_file(cached("a-v1.0")) == BYTES);
	});
}
