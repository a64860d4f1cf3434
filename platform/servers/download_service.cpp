// The manifest service and the content network. Both serve the bundles that are installed in content/DLC.
#include "engine/content/resources.h"
#include "engine/values/split.h"
#include "platform/servers/servers.h"
#include "platform/servers/services.h"

#include <algorithm>
#include <cctype>
#include <nlohmann/json.hpp>

namespace platform {

namespace {

// What is published for one game and platform.
struct Store {
	std::string folder; // in the content folder
	std::string manifest_text;
	Json manifest;

	std::string manifest_name() const
	{
		return "manifest-v" + manifest.at("base_info").at("manifest_file_version").dump() + ".json";
	}
};

bool is_plain_name(const std::string& name)
{
	return std::ranges::all_of(name, [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '-'; });
}

// `key` comes from outside, and must be "v1/<game>/<platform>".
std::optional<Store> find_store(const std::string& key)
{
	const std::vector<std::string> parts = engine::split(key, "/");
	if (parts.size() != 3 || parts[0] != "v1" || !std::ranges::all_of(parts, is_plain_name)) return {};
	const std::string folder = "DLC/" + parts[1];
	const std::optional<std::string> text =
	    engine::load_text(folder + "/default-manifest-" + parts[2] + ".json");
	if (!text) return {};
	return Store{folder, *text, Json::parse(*text)};
}

Json get_manifest(const ServerCall& call)
{
	const std::string key = call.text("key");
	const std::optional<Store> store = find_store(key);
	if (!store) throw ServerError{ServerError::InvalidData, "There is no manifest for this key."};
	return {{"url", call.settings.value("content_origin", "") + "/" + key + "/" + store->manifest_name()}};
}

// Cuts a chunk out of its bundle. `path` is only compared with the manifest's entries, never opened.
std::optional<std::string> find_chunk(const Store& store, const std::string& path)
{
	for (const Json& bundle : store.manifest.at("bundles_info")) {
		const std::string id = bundle.at("bundle_id");
		for (const auto& [major, build] : bundle.at("major_bundle_versions").items()) {
			const std::string file = id + "-v" + major + "." + build.at("minor_bundle_version").dump();
			size_t index = 0, offset = 0;
			for (const Json& chunk : build.at("chunk_info")) {
				const size_t size = chunk.at("size_in_bytes");
				if (path == "bundles/" + id + "/" + file + "-part" + std::to_string(index++)) {
					const std::optional<std::string> bytes =
					    engine::load_text(store.folder + "/bundles/" + file);
					if (!bytes || bytes->size() <= offset) return {};
					return bytes->substr(offset, size);
				}
				offset += size;
			}
		}
	}
	return {};
}

// Serves "/<key>/manifest-v<number>.json" and "/<key>/bundles/<id>/<id>-v<version>-part<chunk>".
std::optional<std::string> find_file(const std::string& path)
{
	const std::vector<std::string> parts = engine::split(path, "/");
	if (parts.size() < 5) return {};
	const std::optional<Store> store = find_store(engine::join({parts.begin() + 1, parts.begin() + 4}, "/"));
	if (!store) return {};
	const std::string rest = engine::join({parts.begin() + 4, parts.end()}, "/");
	return rest == store->manifest_name() ? store->manifest_text : find_chunk(*store, rest);
}

} // namespace

void add_download_service(Servers& servers)
{
	servers.add_action("/downloads", "dlc/get_manifest", get_manifest);
	servers.set_files(find_file);
}

} // namespace platform
