// Bundles: files that hold templates and textures, and are opened while the game runs.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

class Document;
class SceneObject;

// Something that was loaded from a bundle.
class Asset {
public:
	virtual ~Asset() = default;
	bool is_released() const { return m_is_released; } // its bundle was unloaded together with its assets

private:
	friend class AssetBundle;
	bool m_is_released = false;
};

// An asset whose name ends in ".xml". "Models#Tiger.xml" names the <part> Tiger of "Models.xml". The template
// may call the templates of the content folder.
class TemplateAsset : public Asset {
public:
	TemplateAsset(std::shared_ptr<const Document> document, std::string part);
	SceneObject& instantiate(SceneObject& into) const; // as Templates::instantiate

private:
	std::shared_ptr<const Document> m_document;
	std::string m_part; // empty for the file's root
};

// An asset whose name ends in ".png". Like every picture of the game, it is stored as a <sprite> element.
class TextureAsset : public Asset {
public:
	explicit TextureAsset(std::string image_name) : m_image_name(std::move(image_name)) {}
	const std::string& image_name() const { return m_image_name; } // its name in Look::main()

private:
	std::string m_image_name;
};

// An open bundle. The whole file is read and checked when it is opened; each asset is parsed on first use.
// Main thread only.
class AssetBundle {
public:
	using Files = std::map<std::string, std::string, std::less<>>; // contents by asset name

	static std::string pack(std::string_view name, const Files& files); // returns the bytes of a bundle file
	static uint32_t checksum(std::string_view bytes);                   // CRC-32

	// Returns null if the file is missing, is not a bundle, or has another checksum. 0 skips that test.
	static std::shared_ptr<AssetBundle> open(const std::string& path, uint32_t expected_checksum);

	const std::string& name() const { return m_name; }
	// Returns null if the bundle has no such asset, the asset is not a T, or the bundle has been unloaded.
	template<class T> std::shared_ptr<const T> load_asset(const std::string& asset_name)
	{
		return std::dynamic_pointer_cast<const T>(load(asset_name));
	}
	// Assets that were handed out stay usable, unless `release_assets` is set. Instances always stay.
	void unload(bool release_assets);

private:
	std::shared_ptr<const Asset> load(const std::string& asset_name);
	std::shared_ptr<Asset> make_template(std::string_view asset_name);
	std::shared_ptr<Asset> make_texture(const std::string& asset_name);
	std::shared_ptr<const Document> document(const std::string& file_name);

	std::string m_name;
	Files m_files;
	std::map<std::string, std::shared_ptr<const Document>> m_documents;
	std::map<std::string, std::shared_ptr<Asset>> m_assets;
};

} // namespace engine
