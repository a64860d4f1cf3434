// Runs the download manager without the game, with a content store whose bundles and replies a test chooses.
#pragma once

#include "engine/system/http.h"
#include "framework/net/downloads/download_manager.h"
#include "framework/services/metrics/metric_event_data.h"
#include "tests/support/game_run.h"

#include <map>
#include <string>
#include <vector>

namespace download_test {

using Texts = std::vector<std::string>;

// Publishes bundles of any bytes, in chunks of CHUNK_BYTES.
class Store {
public:
	static constexpr size_t CHUNK_BYTES = 10;

	// Returns the build's entry in the manifest, which the caller may change.
	hadrix::DownloadManager::Build& publish(const std::string& id, int32_t major, int32_t minor,
	                                        const std::string& bytes);
	void withdraw(const std::string& id);
	std::string manifest_text() const;
	engine::HttpReply serve(const engine::HttpRequest& request); // calls go on to the servers' stand-in

	int32_t number = 1000; // the manifest's version, above that of the packaged one
	std::string origin = "https://origin.stand-in";
	std::string manifest_url;                               // replaces the true address if not empty
	std::map<std::string, engine::HttpReply> wrong_replies; // by file name
	Texts requested;                                        // the file name of each GET
	std::string last_url;
	double last_timeout_seconds = 0;

private:
	hadrix::DownloadManifest m_manifest;
	std::map<std::string, std::string> m_chunks; // by file name
};

inline Store store;
inline Texts events; // of the manager, such as "failed a DownloadError"
inline std::vector<hadrix::MetricEventData> metrics;

// Runs the script in a launch that has no game, with `store` in place of the content network.
void launch(GameFolder& folder, const std::function<void()>& script, bool is_killed = false);
void launch(const std::function<void()>& script);

inline hadrix::DownloadManager& manager() { return hadrix::DownloadManager::Instance(); }
void start(); // initialises the manager with the store's manifest in its cache, and waits until it is idle
void check_manifest(); // sends a check and waits until the manager is idle
void run_until_idle(double seconds = 60);
void download(const std::string& id, bool auto_resume = true, bool wifi_only = false); // with no retries

std::string cached(const std::string& name); // the path of a file in the cache folder
void put(const std::string& name, const std::string& bytes);
Texts cached_files(); // without the manifest
// Returns this value of the latest event "Hadrix:DLC:<name>", or "none" if there was no such event.
std::string metric(const std::string& name, const char* key);
// Returns a bundle with one template, "Thing.xml".
std::string bundle_bytes(const std::string& id, const std::string& template_xml = "<box/>");

} // namespace download_test
