#include "engine/content/asset_bundle.h"

#include "engine/content/builder.h"
#include "engine/content/document.h"
#include "engine/objects/scene_object.h"
#include "engine/render/look.h"
#include "engine/system/files.h"
#include "engine/system/records.h"

#include <array>
#include <filesystem>
#include <utility>

namespace engine {

// A bundle file is a list of records: the signature and the bundle's name, then each asset's name and
// content.
static constexpr std::string_view SIGNATURE = "AssetBundle 1";
static constexpr std::string_view TEMPLATE_ENDING = ".xml";
static constexpr std::string_view TEXTURE_ENDING = ".png";

TemplateAsset::TemplateAsset(std::shared_ptr<const Document> document, std::string part)
    : m_document(std::move(document)), m_part(std::move(part))
{}

SceneObject& TemplateAsset::instantiate(SceneObject& into) const
{
	const std::string name =
	    m_part.empty() ? std::filesystem::path(m_document->path).stem().string() : m_part;
	const Node& definition = m_part.empty() ? m_document->root : *m_document->part(m_part);
	SceneObject* const made = Builder().build(*m_document, definition, name, into);
	return made ? *made : into.add_child(name, /*is_active=*/false);
}

// ---- The file

std::string AssetBundle::pack(std::string_view name, const Files& files)
{
	std::string bytes;
	append_record(bytes, {SIGNATURE, name});
	for (const auto& [asset_name, content] : files) append_record(bytes, {asset_name, content});
	return bytes;
}

uint32_t AssetBundle::checksum(std::string_view bytes)
{
	static constexpr auto TABLE = [] {
		std::array<uint32_t, 256> table{};
		for (uint32_t byte = 0; byte < table.size(); ++byte) {
			table[byte] = byte;
			for (int bit = 0; bit < 8; ++bit) table[byte] = table[byte] >> 1 ^ (table[byte] & 1) * 0xEDB88320;
		}
		return table;
	}();
	uint32_t crc = ~0u;
	for (const char byte : bytes) crc = TABLE[uint8_t(crc ^ uint8_t(byte))] ^ crc >> 8;
	return ~crc;
}

std::shared_ptr<AssetBundle> AssetBundle::open(const std::string& path, uint32_t expected_checksum)
{
	const std::optional<std::string> bytes = read_file(path);
	if (!bytes || (expected_checksum != 0 && checksum(*bytes) != expected_checksum)) return nullptr;
	std::optional<std::vector<StoredRecord>> records = parse_records(*bytes, 2);
	if (!records || records->empty() || records->front()[0] != SIGNATURE) return nullptr;

	auto bundle = std::make_shared<AssetBundle>();
	bundle->m_name = records->front()[1];
	for (size_t i = 1; i < records->size(); ++i)
		bundle->m_files[(*records)[i][0]] = std::move((*records)[i][1]);
	return bundle;
}

void AssetBundle::unload(bool release_assets)
{
	for (const auto& [name, asset] : m_assets) asset->m_is_released = release_assets;
	m_assets.clear();
	m_documents.clear();
	m_files.clear();
}

// ---- Its assets

std::shared_ptr<const Asset> AssetBundle::load(const std::string& asset_name)
{
	if (const auto at = m_assets.find(asset_name); at != m_assets.end()) return at->second;
	std::shared_ptr<Asset> asset;
	if (asset_name.ends_with(TEMPLATE_ENDING)) asset = make_template(asset_name);
	if (asset_name.ends_with(TEXTURE_ENDING)) asset = make_texture(asset_name);
	if (asset) m_assets[asset_name] = asset;
	return asset;
}

// Returns null if the bundle lacks the file or its XML is malformed.
std::shared_ptr<const Document> AssetBundle::document(const std::string& file_name)
{
	const auto file = m_files.find(file_name);
	if (file == m_files.end()) return nullptr;
	std::shared_ptr<const Document>& parsed = m_documents[file_name];
	if (!parsed) parsed = Document::parse(file_name, file->second);
	return parsed->root.name.empty() ? nullptr : parsed;
}

std::shared_ptr<Asset> AssetBundle::make_template(std::string_view asset_name)
{
	asset_name.remove_suffix(TEMPLATE_ENDING.size());
	const size_t mark = asset_name.find('#');
	const std::string part(mark == asset_name.npos ? "" : asset_name.substr(mark + 1));
	const auto file = document(std::string(asset_name.substr(0, mark)).append(TEMPLATE_ENDING));
	if (!file || (!part.empty() && !file->part(part))) return nullptr;
	return std::make_shared<TemplateAsset>(file, part);
}

std::shared_ptr<Asset> AssetBundle::make_texture(const std::string& asset_name)
{
	const auto file = document(asset_name);
	if (!file) return nullptr;
	// Images never change or go, so each version of a texture gets a name of its own.
	const std::string image_name = asset_name + "@" + std::to_string(checksum(m_files[asset_name]));
	return Look::main().add_sprite(image_name, *file) ? std::make_shared<TextureAsset>(image_name) : nullptr;
}

} // namespace engine
