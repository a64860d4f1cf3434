#include "app/bundle_packer.h"

#include "engine/content/asset_bundle.h"
#include "engine/content/resources.h"
#include "engine/core/content_folder.h"
#include "engine/system/cryptography.h"
#include "engine/system/files.h"
#include "framework/net/downloads/download_manager.h"
#include "framework/net/downloads/preinstalled_bundles.h"
#include "framework/runtime/device/app_info.h"
#include "game/resources/resource_manager.h"

#include <algorithm>
#include <filesystem>

namespace game {

using hadrix::DownloadManager;
using hadrix::DownloadManifest;
using Build = DownloadManifest::IndividualBundleInfo;

static std::string md5_text(std::string_view bytes) { return engine::to_hex(engine::md5(bytes)); }

static std::string pack_bundle(const std::string& id)
{
	const std::string folder = std::string(BundlePacker::SOURCE_FOLDER) + "/" + id;
	engine::AssetBundle::Files assets;
	for (const std::string& path : engine::content_files(folder)) {
		std::filesystem::path name = ResourceManager::DIRECTORY_DLC + path.substr(folder.size() + 1);
		if (name.extension() == ".sprite") name.replace_extension(ResourceID::FILE_EXTENSION_PNG);
		assets[name] = engine::load_text(path).value();
	}
	return engine::AssetBundle::pack(id, assets);
}

static const Build* find_newest_build(const DownloadManifest& manifest, const std::string& id)
{
	const auto at = std::ranges::find(manifest.BundleInfoList, id, &DownloadManifest::BundleInfo::bundle_id);
	return at == manifest.BundleInfoList.end() ? nullptr : &at->major_bundle_versions.begin()->second;
}

// `previous` is null for a new bundle.
static Build describe(std::string_view bytes, const Build* previous)
{
	Build build;
	build.size_in_bytes = int64_t(bytes.size());
	build.md5 = md5_text(bytes);
	build.engine_crc_string = std::to_string(engine::AssetBundle::checksum(bytes));
	for (size_t at = 0; at < bytes.size(); at += BundlePacker::CHUNK_BYTES) {
		const std::string_view chunk = bytes.substr(at, BundlePacker::CHUNK_BYTES);
		build.chunk_info.push_back({int64_t(chunk.size()), md5_text(chunk)});
	}
	const bool is_changed = !previous || previous->md5 != build.md5;
	build.major_bundle_version = previous ? previous->major_bundle_version : 1;
	build.minor_bundle_version = previous ? previous->minor_bundle_version + is_changed : 0;
	build.min_app_version =
	    is_changed ? hadrix::AppInfo::Instance()->VersionString() : previous->min_app_version;
	build.VersionString =
	    std::to_string(build.major_bundle_version) + "." + std::to_string(build.minor_bundle_version);
	return build;
}

BundlePacker::Files BundlePacker::pack()
{
	const std::string manifest_path = DownloadManager::DefaultManifestPath();
	const std::string previous_text = engine::load_text(manifest_path).value_or("");
	const DownloadManifest previous =
	    DownloadManifest::parse_manifest(previous_text, /*fail_on_validation_error=*/true)
	        .value_or(DownloadManifest());

	DownloadManifest manifest;
	DownloadManifest::BaseInfo info = previous.ManifestBaseInfo.value_or(DownloadManifest::BaseInfo());
	info.dlc_system_version = DownloadManager::DLC_SYSTEM_VERSION;
	info.dlc_system_long_version_code = std::to_string(info.dlc_system_version) + ".0";
	manifest.ManifestBaseInfo = info;

	Files files;
	for (const engine::FolderEntry& source :
	     engine::list_folder(engine::content_folder() + "/" + SOURCE_FOLDER)) {
		if (!source.is_folder) continue;
		const std::string& id = source.name;
		const std::string bytes = pack_bundle(id);
		const Build build = describe(bytes, find_newest_build(previous, id));
		manifest.BundleInfoList.push_back({id, {{build.major_bundle_version, build}}});
		files[hadrix::PreinstalledBundles::Folder() + "/" + id + DownloadManager::VERSION_PREFIX +
		      build.VersionString] = bytes;
	}
	if (manifest.serialize_to_json() + "\n" != previous_text)
		++manifest.ManifestBaseInfo->manifest_file_version;
	files[manifest_path] = manifest.serialize_to_json() + "\n";
	return files;
}

BundlePacker::Files BundlePacker::installed()
{
	Files files;
	for (const std::string& path : engine::content_files("DLC"))
		files[path] = engine::load_text(path).value_or("");
	return files;
}

bool BundlePacker::write()
{
	const Files wanted = pack();
	const std::string content = engine::content_folder() + "/";
	for (const auto& [path, bytes] : wanted)
		if (!engine::replace_file(content + path, bytes)) return false;
	for (const auto& [path, bytes] : installed())
		if (!wanted.contains(path) && !engine::delete_recursively(content + path)) return false;
	return true;
}

} // namespace game
