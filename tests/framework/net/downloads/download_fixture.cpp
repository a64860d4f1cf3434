/*
 * Replaces the content network for the download manager and records what the manager reports. A
 * launch registers listeners, routes web requests to the shared store and then runs the test's
 * script. The script publishes bundles, calls start() to initialise the manager from the store's
 * manifest, and compares the recorded events, metrics and cached files with what it expects.
 * Bundles must be published before start() to be in that first manifest; later changes reach the
 * manager only when it fetches the manifest again.
 */
#include "tests/framework/net/downloads/download_fixture.h"

#include "engine/core/loop.h"
#include "engine/system/cryptography.h"
#include "engine/system/files.h"
#include "framework/services/metrics/metrics.h"
#include "tests/support/metrics_tap.h"
#include "tests/support/servers.h"

#include <algorithm>
#include <doctest/doctest.h>
#include <nlohmann/json.hpp>
#include <ranges>

namespace download_test {

using hadrix::DownloadManager;
using hadrix::DownloadManifest;

// Adds a build to the manifest and its chunks to the files served. Publishing the same major
// version again replaces its build, so the manifest offers one minor version for each major one,
// but the chunks of the earlier build can still be fetched. The returned reference ends with the
// entry, for example when the bundle is withdrawn.
DownloadManager::Build& Store::publish(const std::string& id, int32_t major, int32_t minor,
                                       const std::string& bytes)
{
	DownloadManager::Build build;
	build.minor_bundle_version = minor;
	build.size_in_bytes = std::ssize(bytes);
	build.md5 = engine::to_hex(engine::md5(bytes));
	build.engine_crc_string = std::to_string(engine::AssetBundle::checksum(bytes));
	build.min_app_version = "1.0";
	const std::string name = id + "-v" + std::to_string(major) + "." + std::to_string(minor);
	// The last chunk may be shorter: 35 bytes give 10, 10, 10 and 5, named part0 to part3. Empty
	// content gives no chunks.
	for (size_t index = 0; index * CHUNK_BYTES < bytes.size(); ++index) {
		const std::string chunk = bytes.substr(index * CHUNK_BYTES, CHUNK_BYTES);
		build.chunk_info.push_back({std::ssize(chunk), engine::to_hex(engine::md5(chunk))});
		m_chunks[name + "-part" + std::to_string(index)] = chunk;
	}
	auto& bundles = m_manifest.BundleInfoList;
	auto at = std::ranges::find(bundles, id, &DownloadManifest::BundleInfo::bundle_id);
	// The iterator is taken from insert() because growing the list can invalidate the old one.
	if (at == bundles.end()) at = bundles.insert(at, {id, {}});
	// Each change raises the version, so the manager can tell the new manifest from the one it
	// has.
	++number;
	return at->major_bundle_versions[major] = build;
}

// Only the manifest entry goes; the bundle's chunks are still served to a request that is already
// under way.
void Store::withdraw(const std::string& id)
{
	std::erase_if(m_manifest.BundleInfoList, [&](const auto& bundle) { return bundle.bundle_id == id; });
	++number;
}

std::string Store::manifest_text() const
{
	// The base info is filled in on a copy at each call, so a test can also change the number
	// directly.
	DownloadManifest manifest = m_manifest;
	manifest.ManifestBaseInfo = DownloadManifest::BaseInfo();
	manifest.ManifestBaseInfo->dlc_system_version = 1;
	manifest.ManifestBaseInfo->manifest_file_version = number;
	return manifest.serialize_to_json();
}

// Answers a GET by the last part of its address. A wrong reply set by the test comes first and can
// therefore replace a chunk or the manifest. The request is recorded in either case.
engine::HttpReply Store::serve(const engine::HttpRequest& request)
{
	if (request.is_post) return serve_normally(request);
	last_url = request.url;
	last_timeout_seconds = request.timeout_seconds;
	// Without a slash, rfind() gives npos, and adding 1 wraps to 0, so the whole address is the
	// name.
	const std::string name = request.url.substr(request.url.rfind('/') + 1);
	requested.push_back(name);
	if (wrong_replies.contains(name)) return wrong_replies[name];
	// The version in the name is not compared: the reply is the current manifest. A bundle whose
	// id starts with "manifest" could not be fetched from this store.
	if (name.starts_with("manifest")) return {.status = 200, .body = manifest_text()};
	if (m_chunks.contains(name)) return {.status = 200, .body = m_chunks[name]};
	return {.status = 404, .body = "Not found"};
}

// ---- Launching

static void note_ready() { events.push_back("ready"); }
static void note_init_failed() { events.push_back("init failed"); }
static void note_manifest() { events.push_back("manifest"); }
static void note_cleared() { events.push_back("cleared"); }
static void note_start(DownloadManager::Id id) { events.push_back("start " + id); }
static void note_success(DownloadManager::Id id) { events.push_back("downloaded " + id); }
static void note_loaded(DownloadManager::Id id, const DownloadManager::Bundle&)
{
	events.push_back("loaded " + id);
}
static void note_not_loaded(DownloadManager::Id id) { events.push_back("not loaded " + id); }
static void note_unloaded(DownloadManager::Id id) { events.push_back("unloaded " + id); }
static void note_deleted(DownloadManager::Id id) { events.push_back("deleted " + id); }
// The text ends with the name of the status, as in "failed animals_00 SystemNotReady".
static void note_failure(DownloadManager::Id id, DownloadManager::ErrorStatus status)
{
	events.push_back("failed " + id + " " + std::string(engine::name_of(status)));
}

static void listen()
{
	DownloadManager::on_system_ready_event.add<&note_ready>();
	DownloadManager::on_system_init_failed_event.add<&note_init_failed>();
	DownloadManager::on_new_manifest_downloaded_event.add<&note_manifest>();
	DownloadManager::on_cache_cleared_event.add<&note_cleared>();
	DownloadManager::on_bundle_download_start_event.add<&note_start>();
	DownloadManager::on_bundle_download_succeeded_event.add<&note_success>();
	DownloadManager::on_bundle_download_failed_event.add<&note_failure>();
	DownloadManager::on_bundle_load_succeeded_event.add<&note_loaded>();
	DownloadManager::on_bundle_load_failed_event.add<&note_not_loaded>();
	DownloadManager::on_bundle_unloaded_event.add<&note_unloaded>();
	DownloadManager::on_bundle_deleted_event.add<&note_deleted>();
	MetricsTap::install([](const hadrix::MetricEventData& event) { metrics.push_back(event); });
	hadrix::Metrics::initialize("", /*is_new_player=*/false, /*is_test_mode=*/true);
}

void launch(GameFolder& folder, const std::function<void()>& script, bool is_killed)
{
	// All of this runs inside the launch because it needs the current loop. The listeners and
	// servers come before the script, so that it misses no event.
	const auto run = [&] {
		engine::Loop::current().change_scene("Empty", [](engine::SceneObject&) {});
		listen();
		intercept_servers([](const engine::HttpRequest& request) { return store.serve(request); });
		// The address is built when the call arrives, so it has the current number: after one
		// publish() it ends in "/manifest-v1001.json", which serve() recognises by its start.
		platform::Servers::stand_in().add_action(
		    "/downloads", "dlc/get_manifest", [](const platform::ServerCall&) {
			    const std::string url = store.origin + "/manifest-v" + std::to_string(store.number) + ".json";
			    return platform::Json{{"url", store.manifest_url.empty() ? url : store.manifest_url}};
		    });
		script();
	};
	is_killed ? folder.play_and_kill(run) : folder.play(run);
}

// Uses a folder for this launch alone. A test that needs its files in a second launch passes its
// own folder to the other overload.
void launch(const std::function<void()>& script)
{
	GameFolder folder;
	launch(folder, script);
}

// ---- Steps

void run_until_idle(double seconds)
{
	run_until([] { return !manager().IsBusy(); }, seconds);
}

void start()
{
	// Must come before initialize(), which reads the cached manifest.
	put(DownloadManager::MANIFEST_SAVE_FILENAME, store.manifest_text());
	DownloadManager::set_IsForceManifest(false);
	manager().initialize(/*purge_cached_bundles=*/false);
	run_until_idle();
	// Drops the events of the start itself, so that tests list only what follows. The metrics are
	// kept.
	events.clear();
}

void check_manifest()
{
	manager().download_server_manifest();
	run_until_idle();
}

// The manager takes these two flags in the opposite order. With no retries, the first failure is
// final.
void download(const std::string& id, bool auto_resume, bool wifi_only)
{
	manager().download_bundle(id, wifi_only, auto_resume, /*auto_load=*/false, /*num_retries=*/0);
}

std::string cached(const std::string& name) { return DownloadManager::CacheDirectory() + "/" + name; }

void put(const std::string& name, const std::string& bytes)
{
	// Without this, appending would extend an existing file. It also removes a folder of the same
	// name.
	engine::delete_recursively(cached(name));
	REQUIRE(engine::append_to_file(cached(name), bytes));
}

Texts cached_files()
{
	Texts names;
	for (const engine::FolderEntry& file : engine::list_folder(DownloadManager::CacheDirectory()))
		if (file.name != DownloadManager::MANIFEST_SAVE_FILENAME) names.push_back(file.name);
	return names;
}

std::string metric(const std::string& name, const char* key)
{
	// Searched from the end, so that an earlier event of the same name does not hide the latest.
	for (const hadrix::MetricEventData& event : metrics | std::views::reverse)
		if (event.EventName == "Hadrix:DLC:" + name) return engine::Value(event.AdditionalData)[key].text();
	return "none";
}

std::string bundle_bytes(const std::string& id, const std::string& template_xml)
{
	return engine::AssetBundle::pack(id, {{"Thing.xml", template_xml}});
}

} // namespace download_test
