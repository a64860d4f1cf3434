#include "engine/system/protected_store.h"

#include "engine/core/log.h"
#include "engine/system/cryptography.h"
#include "engine/system/files.h"
#include "engine/system/records.h"
#include "engine/system/sealing.h"

#include <cerrno>
#include <cstring>
#include <map>

namespace engine {

namespace {

struct Vault {
	std::string key;
	std::map<std::string, std::string> secrets;
	bool is_key_kept = false, is_saved = true;
};

std::string key_path() { return data_folder() + "/protected.key"; }
std::string store_path() { return data_folder() + "/protected"; }

bool write(Vault& vault)
{
	vault.is_key_kept = vault.is_key_kept || replace_file(key_path(), vault.key);
	if (!vault.is_key_kept) return false; // without its key the rest would be lost
	std::string plain;
	for (const auto& [key, secret] : vault.secrets) append_record(plain, {key, secret});
	return replace_file(store_path(), seal(plain, vault.key));
}

bool save(Vault& vault)
{
	vault.is_saved = write(vault);
	if (!vault.is_saved)
		log_error("The protected store could not be written: " + std::string(std::strerror(errno)));
	return vault.is_saved;
}

void load_or_make_key(Vault& vault)
{
	const std::optional<std::string> key = read_file(key_path());
	const bool is_missing = !key && errno == ENOENT;
	vault.is_key_kept = key && key->size() == SEALING_KEY_SIZE;
	vault.key = vault.is_key_kept ? *key : random_bytes(SEALING_KEY_SIZE);
	if (!vault.is_key_kept && !is_missing) set_aside(key_path());
}

bool load(Vault& vault)
{
	const std::optional<std::string> content = read_file(store_path());
	if (!content) return errno == ENOENT;
	const std::optional<std::string> plain = unseal(*content, vault.key);
	const auto records = plain ? parse_records(*plain, 2) : std::nullopt;
	if (!records) return false;
	for (const StoredRecord& record : *records) vault.secrets.emplace(record[0], record[1]);
	return true;
}

Vault& vault()
{
	static Vault& shared = *[] {
		auto* loaded = new Vault;
		load_or_make_key(*loaded);
		if (!load(*loaded)) set_aside(store_path());
		return loaded;
	}();
	return shared;
}

} // namespace

std::optional<std::string> ProtectedStore::get(const std::string& key)
{
	const auto found = vault().secrets.find(key);
	if (found == vault().secrets.end()) return {};
	return found->second;
}

bool ProtectedStore::set(const std::string& key, const std::string& secret)
{
	return set_all({{key, secret}});
}

bool ProtectedStore::set_all(const std::map<std::string, std::string>& secrets)
{
	bool has_changed = !vault().is_saved;
	for (const auto& [key, secret] : secrets) {
		has_changed = has_changed || get(key) != secret;
		vault().secrets[key] = secret;
	}
	return !has_changed || save(vault());
}

bool ProtectedStore::remove(const std::string& key)
{
	const bool was_there = vault().secrets.erase(key) > 0;
	return (vault().is_saved && !was_there) || save(vault());
}

} // namespace engine
