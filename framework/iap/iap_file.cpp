#include "framework/iap/iap_file.h"

#include "engine/system/files.h"
#include "engine/system/preferences.h"
#include "engine/system/records.h"
#include "framework/runtime/crypto/raruza_rirurizod.h"
#include "framework/runtime/device/device_utilities.h"
#include "framework/runtime/text/mini_json_extensions.h"

#include <cstring>
#include <utility>

namespace hadrix {

IAPFile::IAPFile(std::string name) : m_name(std::move(name))
{
	int32_t new_key = 0;
	std::memcpy(&new_key, RaruzaRirurizod::get_random_bytes(sizeof new_key).data(), sizeof new_key);
	m_key.load(key_id(), new_key);
}

std::string IAPFile::path() const { return DeviceUtilities::get_internal_storage_path() + "/iap/" + m_name; }

engine::ValueList IAPFile::read_list()
{
	const std::optional<std::string> encrypted = engine::read_file(path());
	if (!encrypted) return {};
	const std::string json = RaruzaRirurizod::qv_rc4_decrypt(std::to_string(m_key.Value()), *encrypted);
	if (std::optional<engine::ValueList> list = MiniJsonExtensions::list_from_json(json)) return *list;
	engine::set_aside(path());
	return {};
}

// The key goes to disk first: a file whose key was lost in a crash could never be read.
bool IAPFile::write_list(const engine::ValueList& list)
{
	m_key.save(key_id());
	const std::optional<std::string> json = MiniJsonExtensions::to_json(list);
	return json && engine::Preferences::flush() &&
	       engine::replace_file(path(),
	                            RaruzaRirurizod::qv_rc4_encrypt(std::to_string(m_key.Value()), *json));
}

} // namespace hadrix
