// Identifies a template or texture that is loaded at run time: its path, bundle and preload count.
#pragma once

#include "engine/objects/class.h"
#include "game/enums/asset_bundle_type.h"

#include <string>

namespace game {

// Serves as both the load request and the pool key of a resource: ResourceManager joins path and
// extension for bundle assets, and uses the part of the path after the last slash for built-in
// templates and pools.
class ResourceID : public engine::Record {
	RECORD(ResourceID, engine::Record)
	FIELDS(m_is_validated, m_asset_bundle_type, m_file_extension, m_file_path, m_preload_count,
	       m_is_loaded_async)

	static constexpr const char* FILE_EXTENSION_TEMPLATE = ".xml";
	static constexpr const char* FILE_EXTENSION_PNG = ".png";

	ResourceID() = default;
	// An id built here is not validated, so attach_resource() returns null for it.
	ResourceID(std::string file_path, std::string file_extension,
	           game::AssetBundleType type = game::AssetBundleType::Invalid)
	    : m_is_validated(false),
	      m_asset_bundle_type(type),
	      m_file_extension(std::move(file_extension)),
	      m_file_path(std::move(file_path))
	{}

	game::AssetBundleType AssetBundleType() const { return m_asset_bundle_type; }
	const std::string& FilePath() const { return m_file_path; } // ends in the template or texture name
	const std::string& FileExtension() const { return m_file_extension; }
	int32_t PreloadCount() const { return m_preload_count; }
	// A default id has its flag set but fails here, because its path is empty.
	bool IsValidated() const { return m_is_validated && !m_file_path.empty(); }
	bool IsTexture() const { return m_file_extension == FILE_EXTENSION_PNG; }
	bool IsUI() const { return m_file_path.find("UI/") != std::string::npos; } // UI resources need a parent
	bool IsLoadedAsync() const { return m_is_loaded_async; }
	void set_IsLoadedAsync(bool is_async) { m_is_loaded_async = is_async; }

	// Compares what is loaded, not how: two ids that differ just in preload count, async flag or
	// validation are equal.
	bool operator==(const ResourceID& o) const
	{
		return m_asset_bundle_type == o.m_asset_bundle_type && m_file_extension == o.m_file_extension &&
		       m_file_path == o.m_file_path;
	}

private:
	bool m_is_validated = true; // authored ids count as validated
	game::AssetBundleType m_asset_bundle_type = game::AssetBundleType::Invalid;
	std::string m_file_extension;
	std::string m_file_path;
	// Number of instances preload() aims for and the most that unload() destroys; 0 makes both do
	// nothing.
	int32_t m_preload_count = 0;
	bool m_is_loaded_async = false;
};

} // namespace game
