// The cache folder: reading its file names, pruning and deleting.
#include "engine/system/files.h"
#include "engine/values/number_text.h"
#include "framework/net/downloads/download_manager.h"
#include "framework/services/metrics/metrics_keys.h"

#include <cctype>
#include <cstring>
#include <filesystem>
#include <tuple>

namespace hadrix {

using Keys = MetricsKeysDLC;

std::string DownloadManager::CacheDirectory() { return engine::data_folder() + "/AssetBundles"; }
std::string DownloadManager::ManifestPath() { return CacheDirectory() + "/" + MANIFEST_SAVE_FILENAME; }

std::string DownloadManager::get_bundle_path(Id id, const std::string& version)
{
	return CacheDirectory() + "/" + id + VERSION_PREFIX + version;
}

std::optional<std::string> DownloadManager::create_or_get_cache_directory()
{
	std::error_code error;
	std::filesystem::create_directories(CacheDirectory(), error);
	if (!error) return CacheDirectory();
	track(Keys::EVENT_CREATE_CACHE_FAIL, {{Keys::PARAM_ERROR, error.message()}});
	return {};
}

std::vector<std::string> DownloadManager::get_cached_bundle_ids() const
{
	std::vector<std::string> ids;
	for (const auto& [id, file] : m_cached_asset_bundles) ids.push_back(id);
	return ids;
}

// ---- File names

static std::string to_lower(std::string text)
{
	for (char& c : text) c = char(std::tolower(uint8_t(c)));
	return text;
}

// Finds the last prefix in any letter case, so an id may itself contain one. Lowering the case
// keeps the length, so the position also fits the original text.
size_t DownloadManager::find_version_prefix(std::string text) { return to_lower(text).rfind(VERSION_PREFIX); }

std::optional<DownloadManager::BundleMetadata> DownloadManager::parse_bundle_filename(const std::string& path)
{
	const std::string name = path.substr(path.rfind('/') + 1);
	const size_t prefix = find_version_prefix(name);
	if (prefix == name.npos || prefix == 0) return {};
	const std::string rest = to_lower(name.substr(prefix + std::strlen(VERSION_PREFIX)));
	const size_t partial = rest.find(PARTIAL_PREFIX);
	const std::string version_text = rest.substr(0, partial);
	const std::optional<BundleVersion> version = BundleVersion::parse(version_text);
	// Stays COMPLETE unless the name has a partial part. If the digits of that part do not parse,
	// this becomes empty and the name is refused.
	std::optional<int32_t> chunk = BundleMetadata::COMPLETE;
	if (partial != rest.npos) {
		std::string digits = rest.substr(partial);
		for (size_t at; (at = digits.find(PARTIAL_PREFIX)) != digits.npos;)
			digits.erase(at, std::strlen(PARTIAL_PREFIX));
		chunk = engine::parse_int(digits);
	}
	if (!version || !chunk) return {};
	return BundleMetadata{name.substr(0, prefix), version_text, *version, *chunk, path};
}

// ---- Scanning

void DownloadManager::determine_and_prune_files_on_disk()
{
	const std::optional<std::string> folder = create_or_get_cache_directory();
	if (!folder) return;
	// The records are rebuilt from the folder alone. If the folder cannot be created, the return
	// above leaves the old ones in place.
	m_cached_asset_bundles.clear();
	m_partially_cached_asset_bundles.clear();
	m_need_to_recheck_files_on_disk = false;
	for (const engine::FolderEntry& entry : engine::list_folder(*folder))
		if (const auto file = parse_bundle_filename(*folder + "/" + entry.name); file && !entry.is_folder)
			m_need_to_recheck_files_on_disk |= process_file_against_all_cached_files(*file);
	// Has to follow the loop, because a partial file can be listed before or after the complete
	// file that makes it useless.
	process_cached_complete_files_against_cached_partial_files();
}

// Keeps the best complete file and the best partial file of each bundle. Returns true if a newer file has to
// wait until its bundle is unloaded.
bool DownloadManager::process_file_against_all_cached_files(const BundleMetadata& file)
{
	const bool is_complete = file.CurrentChunk == BundleMetadata::COMPLETE;
	Records& records = is_complete ? m_cached_asset_bundles : m_partially_cached_asset_bundles;
	const auto [at, is_first] = records.try_emplace(file.BundleID, file);
	if (is_first) return false;
	BundleMetadata& kept = at->second;
	// The version decides first, then the chunk: at one version, chunk 5 beats chunk 3, but a
	// newer version wins at any chunk. A tie is not better, so the file met first stays.
	const bool is_better =
	    std::tie(file.Version, file.CurrentChunk) > std::tie(kept.Version, kept.CurrentChunk);
	// The older file belongs to a loaded bundle, so both stay on disk and unload_bundle() scans
	// again later.
	if (is_better && is_complete && is_bundle_loaded(file.BundleID)) return true;
	// Must come before the assignment, which overwrites the path of the losing file.
	delete_file(is_better ? kept.FileInfo : file.FileInfo);
	if (is_better) kept = file;
	return false;
}

void DownloadManager::process_cached_complete_files_against_cached_partial_files()
{
	for (const auto& [id, complete] : m_cached_asset_bundles) {
		const auto partial = m_partially_cached_asset_bundles.find(id);
		if (partial != m_partially_cached_asset_bundles.end() && partial->second.Version <= complete.Version)
			discard(m_partially_cached_asset_bundles, id);
	}
}

// ---- Pruning

void DownloadManager::prune_fully_cached_bundles_using_manifest_info()
{
	// Walks a copy, because discard() erases from the map itself.
	for (const auto& [id, file] : Records(m_cached_asset_bundles)) {
		const Build* const offer = find_offer(id);
		// Only the major counts here: with 3.2 offered, a file of 3.0 stays and one of 2.9 goes.
		if (offer && file.Version.Major >= offer->Version.Major) continue;
		// A loaded bundle that is no longer offered keeps its file until unload_bundle() sees the
		// flag and prunes again.
		if (!offer && is_bundle_loaded(id)) {
			m_need_to_recheck_files_on_disk = true;
			continue;
		}
		// A loaded bundle gets here only if a newer major is offered. It is closed without
		// releasing its assets, and unload_bundle() is bypassed, so on_bundle_unloaded_event is
		// not raised.
		if (const auto loaded = m_loaded_asset_bundles.extract(id))
			loaded.mapped()->unload(/*release_assets=*/false);
		discard(m_cached_asset_bundles, id);
	}
}

// True if the file is exactly as long as chunks 0 to CurrentChunk together. With chunks of 100,
// 100 and 50 bytes, a file at chunk 1 needs 200 bytes: 200 - 100 - 100 = 0, while 150 bytes end at
// -50 and fail.
bool DownloadManager::has_expected_length(const BundleMetadata& file, const Build& build)
{
	if (file.CurrentChunk < 0 || file.CurrentChunk >= std::ssize(build.chunk_info)) return false;
	int64_t rest = engine::file_size(file.FileInfo);
	for (int32_t chunk = 0; chunk <= file.CurrentChunk; ++chunk) {
		if (rest < 0) return false; // stops before a manifest's huge sizes can overflow
		rest -= build.chunk_info[size_t(chunk)].size_in_bytes;
	}
	return rest == 0;
}

// A running download keeps its file, whatever the new manifest offers.
void DownloadManager::prune_partially_cached_bundles_using_manifest_info()
{
	for (const auto& [id, file] : Records(m_partially_cached_asset_bundles)) {
		if (is_bundle_download_active_or_queued(id)) continue;
		const Build* const offer = find_offer(id);
		// A file newer than the offer stays. One of the same version stays only if its length fits
		// the offered chunks.
		if (!offer || offer->Version > file.Version ||
		    (offer->Version == file.Version && !has_expected_length(file, *offer)))
			discard(m_partially_cached_asset_bundles, id);
	}
}

void DownloadManager::prune_bundles_using_manifest_info()
{
	prune_fully_cached_bundles_using_manifest_info();
	prune_partially_cached_bundles_using_manifest_info();
}

// ---- Deleting

bool DownloadManager::delete_file(const std::string& path)
{
	// A file that is already gone sets no error and so counts as deleted.
	std::error_code error;
	std::filesystem::remove(path, error);
	if (error)
		track(Keys::EVENT_DELETE_FILE_FAIL,
		      {{Keys::PARAM_ERROR, error.message()}, {Keys::PARAM_SOURCE, path}});
	return !error;
}

void DownloadManager::discard(Records& records, Id id)
{
	// The record goes even if the file cannot be removed; the next scan of the folder would find
	// that file again.
	if (const auto record = records.extract(id)) delete_file(record.mapped().FileInfo);
}

bool DownloadManager::delete_bundle(std::string id)
{
	if (id.empty() || !is_bundle_downloaded(id) || is_bundle_loaded(id)) return false;
	const std::string path = m_cached_asset_bundles.at(id).FileInfo;
	std::error_code error;
	if (!std::filesystem::remove(path, error)) {
		if (error)
			track(Keys::EVENT_DELETE_BUNDLE_FAIL,
			      {{Keys::PARAM_NAME, id}, {Keys::PARAM_ERROR, error.message()}, {Keys::PARAM_TYPE, path}});
		return false;
	}
	m_cached_asset_bundles.erase(id);
	on_bundle_deleted_event(id);
	return true;
}

// Returns true if a file could not be deleted, the opposite of delete_file() and delete_bundle().
bool DownloadManager::clear_cache(bool delete_manifest)
{
	bool has_failed = false;
	for (const engine::FolderEntry& file : engine::list_folder(CacheDirectory())) {
		if (file.is_folder || file.name.ends_with(".json")) continue;
		const bool is_deleted = delete_file(CacheDirectory() + "/" + file.name);
		has_failed |= !is_deleted;
		const size_t prefix = find_version_prefix(file.name);
		if (!is_deleted || prefix == file.name.npos) continue;
		const std::string id = file.name.substr(0, prefix);
		// The name is not read far enough to tell a partial file from a complete one, so both
		// records go. They go before unload_bundle(), which may scan the folder and fill them
		// again.
		m_cached_asset_bundles.erase(id);
		m_partially_cached_asset_bundles.erase(id);
		if (is_bundle_loaded(id)) unload_bundle(id, /*unload_all_loaded_objects=*/false);
	}
	if (delete_manifest) has_failed |= !delete_file(ManifestPath());
	on_cache_cleared_event();
	return has_failed;
}

} // namespace hadrix
