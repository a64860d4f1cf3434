/*
 * Keeps a JSON list in two files with identical content, each a random key followed by the data
 * sealed under it. Reading takes the first copy that parses, sets damaged ones aside and rewrites
 * both files if they differ. A file that exists but can't be opened turns writing off for this
 * object, so its content is not replaced.
 */
#include "framework/iap/iap_file.h"

#include "engine/core/log.h"
#include "engine/system/cryptography.h"
#include "engine/system/files.h"
#include "engine/system/records.h"
#include "engine/system/sealing.h"
#include "framework/runtime/crypto/raruza_rirurizod.h"
#include "framework/runtime/crypto/simple_encoded_int.h"
#include "framework/runtime/device/device_utilities.h"
#include "framework/runtime/text/mini_json_extensions.h"

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <utility>

namespace hadrix {

using engine::SEALING_KEY_SIZE;

std::array<std::string, 2> IAPFile::paths() const
{
	const std::string path = DeviceUtilities::get_internal_storage_path() + "/iap/" + m_name;
	return {path, path + "_copy"};
}

// ---- The content of a file: a random key, and the JSON list sealed under it

static std::string seal_with_key(const std::string& json)
{
	const std::string key = engine::random_bytes(SEALING_KEY_SIZE);
	return key + engine::seal(json, key);
}

static std::optional<std::string> unseal_with_key(std::string_view content)
{
	// Also protects the call below, since substr() throws when the offset lies beyond the end.
	if (content.size() < SEALING_KEY_SIZE) return {};
	return engine::unseal(content.substr(SEALING_KEY_SIZE), content.substr(0, SEALING_KEY_SIZE));
}

// Earlier versions kept one file, encrypted with RC4 under a key in the preferences.
static std::string decrypt_earlier_version(const std::string& name, const std::string& content)
{
	SimpleEncodedInt key;
	key.load("IAP::" + name, 0);
	return RaruzaRirurizod::qv_rc4_decrypt(std::to_string(key.Value()), content);
}

std::optional<engine::ValueList> IAPFile::parse(const std::string& content) const
{
	const std::optional<std::string> json = unseal_with_key(content);
	// The seal is tried first because it can tell whether the content fits. RC4 has no checksum
	// and turns any bytes into some text, so for an old file only the JSON parser decides.
	return MiniJsonExtensions::list_from_json(json ? *json : decrypt_earlier_version(m_name, content));
}

// ---- The files

engine::ValueList IAPFile::read_list()
{
	std::optional<engine::ValueList> list;
	std::vector<std::optional<std::string>> contents;
	for (const std::string& path : paths()) {
		const std::optional<std::string>& content = contents.emplace_back(engine::read_file(path));
		if (!content) {
			// A missing file is normal, as at the first start. Its empty entry stays in `contents`
			// for the comparison below.
			if (errno == ENOENT) continue;
			engine::log_error(path + " can't be read and is left alone: " + std::strerror(errno));
			m_is_writable = false;
			continue;
		}
		std::optional<engine::ValueList> copy = parse(*content);
		if (!copy) engine::set_aside(path);
		if (!list) list = std::move(copy);
	}
	// They differ if one is missing or damaged, or if a write stopped between the two. An old RC4
	// file has no second copy, so it is converted here as well.
	if (list && contents.front() != contents.back()) write_list(*list);
	return std::move(list).value_or(engine::ValueList());
}

// Stops at the first failure, so that the first file is never older than the second.
bool IAPFile::write_list(const engine::ValueList& list)
{
	const std::optional<std::string> json = MiniJsonExtensions::to_json(list);
	if (!json || !m_is_writable) return false;
	// Sealed once for both files: a new key for each would make the contents differ, and
	// read_list() would rewrite them at every start.
	const std::string content = seal_with_key(*json);
	return std::ranges::all_of(paths(),
	                           [&](const std::string& path) { return engine::replace_file(path, content); });
}

} // namespace hadrix
