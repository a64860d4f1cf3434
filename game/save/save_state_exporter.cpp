/*
 * Turns a SaveData into the bytes of a save file and back, and decides where the files lie. Saving
 * puts the four sections behind a header, enciphers them in place if encryption is on, and hands
 * the result to write_files(), at once or on the disk queue. Loading checks the size and header,
 * deciphers if the header says so, and lets parse_data() rebuild the maps through a BodyReader. A
 * change to append_section() or append_body() needs the same change in BodyReader or parse_data().
 * The key must be set before encryption is enabled.
 */
#include "game/save/save_state_exporter.h"

#include "engine/core/log.h"
#include "engine/system/cryptography.h"
#include "engine/system/disk_queue.h"
#include "engine/system/files.h"
#include "framework/runtime/device/device_utilities.h"
#include "framework/runtime/diagnostics/debug_manager.h"
#include "game/base/game_settings.h"

#include <bit>
#include <cerrno>
#include <cmath>
#include <cstring>
#include <stdexcept>
#include <system_error>

namespace game {

static_assert(std::endian::native == std::endian::little, "the file is little endian");

namespace {

// Writes the number as it lies in memory, so the width of T is part of the format.
template<class T> void append(std::string& body, T number)
{
	body.append(reinterpret_cast<const char*>(&number), sizeof(number));
}

// Being no template, this overload is chosen for texts. "ab" becomes 02 00 00 00 61 62.
void append(std::string& body, const std::string& text)
{
	append(body, int32_t(text.size()));
	body += text;
}

template<class T> void append_section(std::string& body, const SaveData::Store<T>& store)
{
	append(body, int32_t(store.size()));
	for (const auto& [key, value] : store) append(body, value);
	// Both loops walk the map in the same order, so the nth key belongs to the nth value.
	for (const auto& [key, value] : store) append(body, key);
}

// Consumes a body from front to back. It only views the bytes, which must outlive it, and throws
// std::out_of_range when they run out.
class BodyReader {
public:
	explicit BodyReader(std::string_view body) : m_rest(body) {}

	template<class T> void read_section(SaveData::Store<T>& store)
	{
		constexpr size_t MIN_ENTRY_SIZE = 4 + (std::is_same_v<T, std::string> ? 4 : sizeof(T)); // bytes
		const size_t count = size_t(read<int32_t>());
		// Keeps a damaged count from causing a huge allocation: with 100 bytes left, at most 100 /
		// 8 = 12 integers can follow. A negative count becomes a huge size_t and fails too.
		if (count > m_rest.size() / MIN_ENTRY_SIZE) throw std::out_of_range("more entries than bytes");
		std::vector<T> values(count);
		for (T& value : values) value = read<T>();
		// The keys were written sorted, so end() is the right hint. A repeated key keeps its last
		// value.
		for (T& value : values) store.insert_or_assign(store.end(), read<std::string>(), std::move(value));
		if constexpr (std::is_floating_point_v<T>) // NaN and infinity count as absent.
			std::erase_if(store, [](const auto& entry) { return !std::isfinite(entry.second); });
	}

private:
	template<class T> T read()
	{
		if constexpr (std::is_same_v<T, std::string>) {
			return std::string(take(size_t(read<int32_t>()))); // take() also refuses a negative length.
		} else {
			T number;
			std::memcpy(&number, take(sizeof(T)).data(), sizeof(T));
			return number;
		}
	}
	std::string_view take(size_t count)
	{
		if (count > m_rest.size()) throw std::out_of_range("it ends too early");
		const std::string_view taken = m_rest.substr(0, count);
		m_rest.remove_prefix(count);
		return taken;
	}

	std::string_view m_rest;
};

// RC4 is its own inverse, so this is the same call that append_body() enciphers with.
bool decipher(std::string& body)
{
	return engine::rc4(SaveStateExporter::EncryptionKey(), body.data(), body.size());
}

} // namespace

void SaveStateExporter::set_EncryptionKey(std::string key)
{
	if (!key.empty()) s_encryption_key = std::move(key);
}

void SaveStateExporter::set_IsEncryptionEnabled(bool is_enabled)
{
	s_is_encryption_enabled = is_enabled && !s_encryption_key.empty();
}

std::optional<std::string> SaveStateExporter::build_serialized_bytes(const SaveData& data)
{
	std::string body;
	if (!append_body(body, data)) return {};
	return body;
}

bool SaveStateExporter::append_body(std::string& content, const SaveData& data)
{
	// Only the bytes added here are enciphered. A header already in `content` stays readable, and
	// the cipher starts at the body's first byte, so that the body can be deciphered alone.
	const size_t start = content.size();
	append_section(content, data.ints);
	append_section(content, data.floats);
	append_section(content, data.doubles);
	append_section(content, data.strings);
	return !s_is_encryption_enabled ||
	       engine::rc4(s_encryption_key, content.data() + start, content.size() - start);
}

std::string SaveStateExporter::create_file_header()
{
	std::string header;
	// The casts fix each word at four bytes; SAVE_FILE_VERSION and the flag would otherwise take
	// one byte each.
	append(header, uint32_t(FILE_HEADER_SIZE));
	append(header, uint32_t(SAVE_FILE_VERSION));
	append(header, uint32_t(s_is_encryption_enabled));
	return header;
}

// Returns an empty path unless this is a developer's device.
static std::string get_developer_path(std::string_view file_name)
{
	const std::string& folder = GameSettings::Instance().m_developer_folder;
	if (folder.empty() || !hadrix::DebugManager::IsDeveloperDevice()) return {};
	return folder + "/" + std::string(file_name) + ".sav";
}

// Only the write to `path` counts for the result.
static bool write_files(const std::string& path, const std::string& developer_path, std::string_view content)
{
	const auto write = [&](const std::string& to) {
		if (engine::replace_file(to, content)) return true;
		engine::log_error("Can't write " + to + ": " + std::system_category().message(errno));
		return false;
	};
	if (!write(path)) return false;
	if (!developer_path.empty()) write(developer_path);
	return true;
}

std::optional<std::string> SaveStateExporter::save_to_file(std::string_view file_name, const SaveData& data)
{
	const std::string path = get_save_file_path(file_name);
	if (path.empty()) return {};
	std::optional<std::string> body = build_serialized_bytes(data);
	if (!body || !write_files(path, get_developer_path(file_name), create_file_header() + *body)) return {};
	return body;
}

bool SaveStateExporter::save_copy_in_background(std::string_view file_name, const SaveData& data)
{
	const std::string path = get_save_file_path(file_name);
	std::string content = create_file_header();
	if (path.empty() || !append_body(content, data)) return false;
	// The content is complete by now and the task owns it, so `data` may change while the write
	// waits.
	engine::DiskQueue::add([path, second = get_developer_path(file_name), content = std::move(content)] {
		if (!write_files(path, second, content)) engine::delete_recursively(path);
	});
	return true;
}

std::optional<SaveData> SaveStateExporter::load_from_file(std::string_view file_name)
{
	return load_from_path(get_save_file_path(file_name));
}

std::optional<SaveData> SaveStateExporter::load_from_path(const std::string& path)
{
	Failure failure;
	return load_from_path(path, failure);
}

std::optional<SaveData> SaveStateExporter::load_from_path(const std::string& path, Failure& failure)
{
	// The default for the early returns below; it has a meaning only if nullopt is returned.
	failure = Failure::Damaged;
	const int64_t size = engine::file_size(path);
	// A negative size goes on to read_file(), whose errno tells a missing file from an unreadable
	// one.
	if (size >= 0 && (size <= FILE_HEADER_SIZE || size > MAX_FILE_SIZE)) return {};
	std::optional<std::string> content = engine::read_file(path);
	if (!content) {
		failure = errno == ENOENT ? Failure::Missing : Failure::Unreadable;
		if (failure == Failure::Unreadable)
			engine::log_error("Can't read " + path + ": " + std::system_category().message(errno));
		return {};
	}
	// A power cut can leave a file of zeros, which would parse as four empty sections.
	const bool has_header = content->find_first_not_of('\0') < size_t(FILE_HEADER_SIZE);
	if (!has_header || content->size() <= size_t(FILE_HEADER_SIZE)) return {};
	// The file's own flag decides, not IsEncryptionEnabled(), so plain files still load while
	// encryption is on.
	uint32_t is_enciphered;
	std::memcpy(&is_enciphered, content->data() + 8, sizeof(is_enciphered));
	content->erase(0, FILE_HEADER_SIZE);
	if (is_enciphered && !decipher(*content)) { // There is no key, which says nothing about the file.
		failure = Failure::Unreadable;
		return {};
	}
	return parse_data(*content);
}

std::optional<SaveData> SaveStateExporter::load_from_data(std::string body)
{
	return decipher(body) ? parse_data(body) : std::nullopt;
}

std::optional<SaveData> SaveStateExporter::parse_data(std::string_view body)
{
	try {
		SaveData data;
		BodyReader reader(body);
		// each() visits the maps in the order in which append_body() writes them. An empty save is
		// four counts of 0, 16 bytes; bytes after the fourth section are ignored.
		data.each([&](auto& store) { reader.read_section(store); });
		return data;
	} catch (const std::out_of_range& failure) {
		engine::log_error(std::string("The save is damaged: ") + failure.what());
		return {};
	}
}

std::string SaveStateExporter::get_save_directory()
{
	const std::string folder = hadrix::DeviceUtilities::get_internal_storage_path();
	return folder.empty() ? engine::data_folder() : folder;
}

std::string SaveStateExporter::get_save_file_path(std::string_view file_name)
{
	if (file_name.empty()) return {};
	return get_save_directory() + "/" + std::string(file_name) + ".sav";
}

std::string SaveStateExporter::get_previous_path(std::string_view file_name)
{
	return get_save_file_path(std::string(file_name) + ".previous");
}

bool SaveStateExporter::is_file_on_disk(std::string_view file_name)
{
	return !file_name.empty() && engine::file_exists(get_save_file_path(file_name));
}

void SaveStateExporter::delete_save_file(std::string_view file_name)
{
	// get_previous_path() does not return an empty path for an empty name, so such a name must not
	// get that far.
	if (file_name.empty()) return;
	engine::delete_recursively(get_save_file_path(file_name));
	engine::delete_recursively(get_previous_path(file_name));
}

} // namespace game
