/*
 * Keeps the secrets in a map in memory and mirrors them to a sealed file. The first access through
 * secret_store() reads or creates the key, then the secrets, and later calls share that one
 * object. A change goes into the map first and then through save(), which rewrites the whole file.
 * When a write fails, the next set or remove writes again, even if it changes nothing itself.
 */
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

struct SecretStore {
	std::string key;
	std::map<std::string, std::string> secrets;
	// is_key_kept: the key file is known to hold `key`. is_saved: the last write, if there was
	// one, succeeded.
	bool is_key_kept = false, is_saved = true;
};

std::string key_path() { return data_folder() + "/protected.key"; }
std::string store_path() { return data_folder() + "/protected"; }

bool write(SecretStore& store)
{
	// The key reaches the disk before anything sealed under it. Once that has worked, later writes
	// skip this step.
	store.is_key_kept = store.is_key_kept || replace_file(key_path(), store.key);
	if (!store.is_key_kept) return false; // without its key the rest would be lost
	std::string plain;
	for (const auto& [key, secret] : store.secrets) append_record(plain, {key, secret});
	return replace_file(store_path(), seal(plain, store.key));
}

bool save(SecretStore& store)
{
	store.is_saved = write(store);
	if (!store.is_saved)
		log_error("The protected store could not be written: " + std::string(std::strerror(errno)));
	return store.is_saved;
}

void load_or_make_key(SecretStore& store)
{
	const std::optional<std::string> key = read_file(key_path());
	// Only ENOENT means that there is no key yet. A key of the wrong size or an unreadable file is
	// set aside, so that the new key doesn't overwrite it.
	const bool is_missing = !key && errno == ENOENT;
	store.is_key_kept = key && key->size() == SEALING_KEY_SIZE;
	store.key = store.is_key_kept ? *key : random_bytes(SEALING_KEY_SIZE);
	if (!store.is_key_kept && !is_missing) set_aside(key_path());
}

bool load(SecretStore& store)
{
	const std::optional<std::string> content = read_file(store_path());
	// A store that doesn't exist yet counts as loaded and empty; after any other read error the
	// caller sets the file aside.
	if (!content) return errno == ENOENT;
	const std::optional<std::string> plain = unseal(*content, store.key);
	const auto records = plain ? parse_records(*plain, 2) : std::nullopt;
	if (!records) return false;
	for (const StoredRecord& record : *records) store.secrets.emplace(record[0], record[1]);
	return true;
}

SecretStore& secret_store()
{
	static SecretStore& shared = *[] {
		auto* loaded = new SecretStore;
		load_or_make_key(*loaded);
		// Needs the key from the line before to unseal the file.
		if (!load(*loaded)) set_aside(store_path());
		return loaded;
	}();
	return shared;
}

} // namespace

std::optional<std::string> ProtectedStore::get(const std::string& key)
{
	const auto found = secret_store().secrets.find(key);
	if (found == secret_store().secrets.end()) return {};
	return found->second;
}

bool ProtectedStore::set(const std::string& key, const std::string& secret)
{
	return set_all({{key, secret}});
}

bool ProtectedStore::set_all(const std::map<std::string, std::string>& secrets)
{
	bool has_changed = !secret_store().is_saved;
	for (const auto& [key, secret] : secrets) {
		// A missing key differs from any secret, even an empty one. The comparison has to come
		// before the assignment.
		has_changed = has_changed || get(key) != secret;
		secret_store().secrets[key] = secret;
	}
	return !has_changed || save(secret_store());
}

bool ProtectedStore::remove(const std::string& key)
{
	const bool was_there = secret_store().secrets.erase(key) > 0;
	return (secret_store().is_saved && !was_there) || save(secret_store());
}

} // namespace engine
