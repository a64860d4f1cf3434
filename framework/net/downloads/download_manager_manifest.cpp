// The packaged and the cached manifest, and checking the server for a newer one.
#include "engine/content/resources.h"
#include "engine/system/files.h"
#include "engine/system/http.h"
#include "engine/system/preferences.h"
#include "engine/values/format.h"
#include "engine/values/number_text.h"
#include "engine/values/split.h"
#include "framework/net/downloads/download_manager.h"
#include "framework/net/downloads/download_manager_api_relay.h"
#include "framework/net/downloads/download_request.h"
#include "framework/net/downloads/download_settings.h"
#include "framework/runtime/device/app_ids.h"
#include "framework/runtime/device/app_info.h"
#include "framework/runtime/diagnostics/debug_manager.h"
#include "framework/runtime/numbers/qv_date_time.h"
#include "framework/runtime/text/json_utility.h"
#include "framework/services/metrics/metrics_keys.h"

#include <cstdio>
#include <cstring>
#include <iterator>
#include <utility>

namespace hadrix {

using Keys = MetricsKeysDLC;

static constexpr const char* FORCE_MANIFEST_SAVE_KEY = "ForceDownloadManifest";

static std::optional<DownloadManifest> parse(std::string_view text)
{
	return DownloadManifest::parse_manifest(text, /*fail_on_validation_error=*/true);
}

// A missing manifest, or one without its base part, counts as -1, so it loses to any version from
// 0 up.
static int32_t version_of(const std::optional<DownloadManifest>& manifest)
{
	return manifest && manifest->ManifestBaseInfo ? manifest->ManifestBaseInfo->manifest_file_version : -1;
}

// Replaces the file in one step, but does not wait for the disk as engine::replace_file() does: a manifest
// that a power cut damaged fails to parse, and the packaged one takes its place.
static bool write_manifest(const std::string& path, const std::string& text)
{
	const std::string beside = path + ".new.json";
	// The leftover of an earlier try has to go first, because the text is appended. A failed step
	// skips the rest, so the old manifest stays until the rename.
	const bool is_written = engine::delete_recursively(beside) && engine::append_to_file(beside, text) &&
	                        std::rename(beside.c_str(), path.c_str()) == 0;
	if (!is_written) engine::delete_recursively(beside);
	return is_written;
}

// ---- What is offered

int32_t DownloadManager::CurrentManifestVersion() const { return version_of(m_download_manifest); }
int32_t DownloadManager::DefaultManifestVersion() const { return version_of(m_default_manifest); }

std::string DownloadManager::DefaultManifestPath()
{
	return engine::format("DLC/{0}/default-manifest-{1}", AppIDs::InternalGameID(), Platform()) + ".json";
}

void DownloadManager::load_cached_manifest()
{
	const std::optional<std::string> packaged = engine::load_text(DefaultManifestPath());
	if (!packaged) return;
	m_download_manifest = m_default_manifest = parse(*packaged);
	std::optional<DownloadManifest> cached = parse(engine::read_file(ManifestPath()).value_or(""));
	// On a tie the cached manifest wins: with 12 packaged, a cached 12 or 13 is used, while 11 is
	// overwritten with the packaged text below.
	if (cached && version_of(cached) >= DefaultManifestVersion()) {
		m_download_manifest = std::move(cached);
		return;
	}
	add_file_cache_history("DefaultManifest", std::to_string(DefaultManifestVersion()));
	write_manifest(ManifestPath(), *packaged);
}

// Offers the build with the highest major that this version of the app may use.
void DownloadManager::determine_available_bundles_for_download()
{
	if (!m_download_manifest) return;
	m_available_bundle_infos.clear();
	// Without app info the version is 0, so only builds with a minimum of 0 or less are offered.
	const float app_version = AppInfo::Instance() ? AppInfo::Instance()->Version() : 0;
	// The first match wins, which relies on the majors running from the highest down. With majors
	// 5, 4 and 3 needing 2.0, 1.5 and 1.0, an app at 1.6 is offered major 4. A minimum that does
	// not parse rules its build out.
	for (const DownloadManifest::BundleInfo& bundle : m_download_manifest->BundleInfoList)
		for (const auto& [major, build] : bundle.major_bundle_versions)
			if (const auto minimum = engine::parse_float(build.min_app_version);
			    minimum && *minimum <= app_version) {
				m_available_bundle_infos[bundle.bundle_id] = build;
				break;
			}
}

// The pointer leads into m_available_bundle_infos and dangles once
// determine_available_bundles_for_download() clears that map, so it must not be stored. Null means
// that nothing is offered.
const DownloadManager::Build* DownloadManager::find_offer(Id id) const
{
	const auto at = m_available_bundle_infos.find(id);
	return at == m_available_bundle_infos.end() ? nullptr : &at->second;
}

std::vector<std::string> DownloadManager::get_available_bundle_ids() const
{
	std::vector<std::string> ids;
	for (const auto& [id, build] : m_available_bundle_infos) ids.push_back(id);
	return ids;
}

bool DownloadManager::has_new_version(Id id) const
{
	const Build* const offer = find_offer(id);
	// True for an offered bundle that is not downloaded and for a newer version, so a newer minor
	// counts although pruning keeps the older file.
	return offer && (!is_bundle_downloaded(id) || offer->Version > m_cached_asset_bundles.at(id).Version);
}

int64_t DownloadManager::get_bundle_size_in_bytes(Id id) const
{
	const Build* const offer = find_offer(id);
	return offer ? offer->size_in_bytes : -1;
}

const engine::ValueMap* DownloadManager::get_bundle_additional_data(Id id) const
{
	const Build* const offer = find_offer(id);
	return offer && offer->additional_data ? &*offer->additional_data : nullptr;
}

// ---- Asking for the newest manifest's address

bool DownloadManager::IsForceManifest()
{
	// The default of 1 makes the first check fetch the manifest whatever its number.
	return engine::Preferences::get_int(FORCE_MANIFEST_SAVE_KEY, 1) == 1;
}

void DownloadManager::set_IsForceManifest(bool is_forced)
{
	engine::Preferences::set_int(FORCE_MANIFEST_SAVE_KEY, is_forced);
}

// If a check is already running, no second one starts, but the running one still sees the flag if
// its address has not arrived.
void DownloadManager::force_download_server_manifest()
{
	set_IsForceManifest(true);
	determine_and_prune_files_on_disk();
	download_server_manifest();
}

void DownloadManager::try_download_server_manifest()
{
	const engine::Date now = QVDateTime::UtcNow();
	// Two waits apply: a fixed one after a reply with an address, and one between checks that
	// changes with the failures.
	if (m_ever_received_manifest_url &&
	    now <= m_last_manifest_download_time.add_seconds(MANIFEST_DOWNLOAD_INTERVAL_SECONDS))
		return;
	if (now > m_last_manifest_check_time.add_seconds(
	              MANIFEST_CHECK_INTERVAL_SECONDS[m_last_manifest_check_delay_index]))
		download_server_manifest();
}

void DownloadManager::download_server_manifest()
{
	// The flag is cleared in handle_get_manifest_finished(), so every way out of a check has to
	// end there, or no further check can start.
	if (std::exchange(m_is_downloading_manifest, true)) return;
	const auto relay = std::make_shared<DownloadManagerApiRelay>(share({{"key", StorePath()}}));
	relay->on_call_finished_event.add(
	    [this](QVServerRelay& finished) { on_get_manifest_url_finished_listener(finished); }, this);
	relay->send();
	m_last_manifest_check_time = QVDateTime::UtcNow();
}

void DownloadManager::on_get_manifest_url_finished_listener(QVServerRelay& relay)
{
	relay.on_call_finished_event.remove(this);
	const auto* const reply = dynamic_cast<DownloadManagerApiRelay*>(&relay);
	if (!reply || reply->ResponseErrorCode != QVServerRelay::ErrorCode::None)
		return handle_get_manifest_url_failed(reply);

	// A reply without an address gives an empty text, which has no number. That ends the check
	// without resetting the delay or reporting an error.
	const std::string url = rewrite_manifest_url(relay.ResponseData[URL_KEY].get_or(std::string()));
	const std::optional<int32_t> published = parse_manifest_number(url);
	if (!published) return handle_get_manifest_finished(/*is_new_manifest=*/false);
	m_ever_received_manifest_url = true;
	m_last_manifest_download_time = QVDateTime::UtcNow();
	m_last_manifest_check_delay_index = 0;
	// With version 14 in use, a published 14 is skipped and 15 is fetched, unless the flag forces
	// the download.
	if (!IsForceManifest() && m_download_manifest && CurrentManifestVersion() >= *published)
		return handle_get_manifest_finished(/*is_new_manifest=*/false);

	set_IsForceManifest(false);
	const auto request =
	    std::make_shared<DownloadRequest>(url, NUM_MANIFEST_RETRIES, /*md5=*/"", MANIFEST_TIMEOUT_SECONDS);
	request->on_succeeded_event.add<&DownloadManager::on_manifest_download_succeeded_listener>(this);
	request->on_failed_event.add<&DownloadManager::on_manifest_download_failed_listener>(this);
	request->send();
}

void DownloadManager::handle_get_manifest_url_failed(const DownloadManagerApiRelay* reply)
{
	if (reply) {
		// Reports the interval in use for the failed check, so it must be read before the index
		// moves on below.
		const engine::ValueMap details{
		    {"ManifestURLCheckInterval",
		     engine::number_text(MANIFEST_CHECK_INTERVAL_SECONDS[m_last_manifest_check_delay_index])}};
		track(Keys::EVENT_GET_MANIFEST_URL_FAIL,
		      {{Keys::PARAM_ERROR, engine::Value(reply->ResponseErrorCode).text()},
		       {Keys::PARAM_ERROR_STR, reply->ResponseErrorMessage},
		       {Keys::PARAM_ADDITIONAL_DATA, JSONUtility::encode_json(details).value_or("")}});
	}
	// Each failure moves to the next interval, and the last wraps to the first: with three
	// entries, 0, 1, 2, 0.
	m_last_manifest_check_delay_index =
	    (m_last_manifest_check_delay_index + 1) % std::size(MANIFEST_CHECK_INTERVAL_SECONDS);
	handle_get_manifest_finished(/*is_new_manifest=*/false);
}

// The server names the store's origin. Release builds go through the content delivery network instead.
std::string DownloadManager::rewrite_manifest_url(const std::string& url)
{
	const std::string& origin = DownloadSettings::Instance().m_base_production_aws_url;
	// The added slash makes the match end at a whole host name, so an origin that is merely the
	// beginning of a longer name is left alone.
	if (DebugManager::IsDebugBuild() || origin.empty() || !url.starts_with(origin + "/")) return url;
	const std::string path = url.substr(origin.size());
	return path.find(origin) == path.npos ? BaseDownloadUrl() + path : url;
}

// Returns nullopt unless the address is http or https and ends in "-v<number>.json".
std::optional<int32_t> DownloadManager::parse_manifest_number(const std::string& url)
{
	const std::optional<engine::Url> parts = engine::Url::parse(url);
	const size_t prefix = find_version_prefix(url);
	if (!parts || !parts->is_http() || prefix == url.npos) return {};
	// Splitting at ".json" and joining the pieces drops that ending: "-v15.json" leaves "15",
	// which gives 15.
	return engine::parse_int(
	    engine::join(engine::split(url.substr(prefix + std::strlen(VERSION_PREFIX)), ".json"), ""));
}

// ---- Adopting it

void DownloadManager::on_manifest_download_succeeded_listener(DownloadRequest& request)
{
	std::optional<DownloadManifest> manifest = parse(*request.Text());
	// The file is written before the manifest in memory is replaced, so a failed write leaves the
	// old one in use.
	if (!manifest || !write_manifest(ManifestPath(), *request.Text()))
		return handle_get_manifest_file_failed();
	m_download_manifest = std::move(manifest);
	handle_get_manifest_finished(/*is_new_manifest=*/true);
	add_file_cache_history("Manifest", std::to_string(CurrentManifestVersion()));
}

void DownloadManager::on_manifest_download_failed_listener(DownloadRequest& request)
{
	track(Keys::EVENT_GET_MANIFEST_FILE_FAIL, {{Keys::PARAM_ERROR_STR, request.ErrorMessage},
	                                           {Keys::PARAM_ERROR, std::to_string(request.ResponseCode)},
	                                           {Keys::PARAM_SOURCE, request.Uri}});
	handle_get_manifest_file_failed();
}

// The flag was cleared for this manifest, which is still needed.
void DownloadManager::handle_get_manifest_file_failed()
{
	// Without this, a forced download of a number that is not higher than the current one would
	// not be tried again.
	set_IsForceManifest(true);
	handle_get_manifest_finished(/*is_new_manifest=*/false);
}

// Ends every check, whatever its outcome.
void DownloadManager::handle_get_manifest_finished(bool is_new_manifest)
{
	// The offers come first, because pruning compares the files with them.
	determine_available_bundles_for_download();
	prune_bundles_using_manifest_info();
	// Cleared before the events, so that a listener can start another check.
	m_is_downloading_manifest = false;
	// The first check to end raises this even if it failed, and later checks do not raise it
	// again.
	if (!std::exchange(m_is_system_ready, true)) on_system_ready_event();
	if (!is_new_manifest) return;
	// Until a new manifest has been adopted, load_bundle_async() logs a warning before it loads.
	m_server_manifest_validation_occurred = true;
	on_new_manifest_downloaded_event();
}

} // namespace hadrix
