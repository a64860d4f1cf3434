// The save file's format, encryption and location.
#pragma once

#include "engine/core/function.h"

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>

namespace game {

// All saved values, sorted by key so that keys with a common prefix are adjacent.
struct SaveData {
	template<class T> using Store = std::map<std::string, T, std::less<>>;
	Store<int32_t> ints;
	Store<float> floats;
	Store<double> doubles;
	Store<std::string> strings;

	template<class F> void each(F visit) { visit(ints), visit(floats), visit(doubles), visit(strings); }
};

// A file is a header of three words (its size, the version, whether the body is enciphered) and the body: the
// integers, floats, doubles and texts, each section with its count, all values and then all keys. Little
// endian; texts are UTF-8 behind their length in bytes. The body alone is what the cloud keeps.
class SaveStateExporter {
public:
	static constexpr int32_t FILE_HEADER_SIZE = 12;
	static constexpr uint8_t SAVE_FILE_VERSION = 1;
	static constexpr int64_t MAX_FILE_SIZE = 64 << 20; // bytes; a larger file is damaged and is not read

	// Why a file was not loaded. Unreadable says nothing about its content: the system refused to read it, or
	// there is no key to decipher it with.
	enum class Failure { Missing, Unreadable, Damaged };

	static const std::string& EncryptionKey() { return s_encryption_key; }
	static void set_EncryptionKey(std::string key); // an empty one is ignored
	static bool IsEncryptionEnabled() { return s_is_encryption_enabled; }
	static void set_IsEncryptionEnabled(bool is_enabled); // only with a key

	static std::optional<std::string> build_serialized_bytes(const SaveData& data); // the body
	static bool append_body(std::string& content, const SaveData& data);
	static std::string create_file_header();
	// Writes the file synchronously, and a copy on developer devices. Returns the body, or nullopt on
	// failure.
	static std::optional<std::string> save_to_file(std::string_view file_name, const SaveData& data);
	// Leaves the writing to engine::DiskQueue; returns false if nothing was queued. A failed write deletes
	// the file, so that an older copy is not taken for this one.
	static bool save_copy_in_background(std::string_view file_name, const SaveData& data);

	static std::optional<SaveData> load_from_file(std::string_view file_name);
	static std::optional<SaveData> load_from_path(const std::string& path);
	static std::optional<SaveData> load_from_path(const std::string& path, Failure& failure);
	static std::optional<SaveData> load_from_data(std::string body); // always enciphered
	static std::optional<SaveData> parse_data(std::string_view body);

	static std::string get_save_directory();
	static std::string get_save_file_path(std::string_view file_name); // empty without a name
	static std::string get_previous_path(std::string_view file_name);  // the save before the last one
	static bool is_file_on_disk(std::string_view file_name);
	static void delete_save_file(std::string_view file_name); // also deletes the previous save

private:
	static inline std::string s_encryption_key;
	static inline bool s_is_encryption_enabled = false;
};

} // namespace game
