#include "engine/system/protected_store.h"

#include "engine/core/log.h"
#include "engine/system/cryptography.h"
#include "engine/system/files.h"
#include "engine/system/records.h"

#include <cerrno>
#include <cstring>
#include <map>

namespace engine {

namespace {

constexpr size_t HALF_KEY_SIZE = 32, IV_SIZE = 16, SEAL_SIZE = 32;

struct Store {
	std::string key; // half for encryption, half for the HMAC
	std::map<std::string, std::string> secrets;
	bool is_key_kept = false, is_saved = true;

	std::string_view cipher_key() const { return std::string_view(key).substr(0, HALF_KEY_SIZE); }
	std::string_view seal_key() const { return std::string_view(key).substr(HALF_KEY_SIZE); }
};

std::string key_path() { return data_folder() + "/protected.key"; }
std::string store_path() { return data_folder() + "/protected"; }

// File layout: IV, cipher text, and an HMAC of both.
std::optional<std::string> open_sealed(const Store& store, std::string_view content)
{
	if (content.size() < IV_SIZE + SEAL_SIZE) return {};
	const std::string_view sealed = content.substr(0, content.size() - SEAL_SIZE);
	if (!equal_secrets(hmac_sha256(store.seal_key(), sealed), content.substr(sealed.size()))) return {};
	return aes_decrypt(sealed.substr(IV_SIZE), store.cipher_key(), sealed.substr(0, IV_SIZE));
}

bool write(Store& store)
{
	store.is_key_kept = store.is_key_kept || replace_file(key_path(), store.key);
	if (!store.is_key_kept) return false; // without its key the rest would be lost
	std::string plain;
	for (const auto& [key, secret] : store.secrets) append_record(plain, {key, secret});
	std::string content = random_bytes(IV_SIZE);
	content += aes_encrypt(plain, store.cipher_key(), content).value();
	content += hmac_sha256(store.seal_key(), content);
	return replace_file(store_path(), content);
}

bool save(Store& store)
{
	store.is_saved = write(store);
	if (!store.is_saved)
		log_error("The protected store could not be written: " + std::string(std::strerror(errno)));
	return store.is_saved;
}

void load_or_make_key(Store& store)
{
	const std::optional<std::string> key = read_file(key_path());
	const bool is_missing = !key && errno == ENOENT;
	store.is_key_kept = key && key->size() == 2 * HALF_KEY_SIZE;
	store.key = store.is_key_kept ? *key : random_bytes(2 * HALF_KEY_SIZE);
	if (!store.is_key_kept && !is_missing) set_aside(key_path());
}

bool load(Store& store)
{
	const std::optional<std::string> content = read_file(store_path());
	if (!content) return errno == ENOENT;
	const std::optional<std::string> plain = open_sealed(store, *content);
	const auto records = plain ? parse_records(*plain, 2) : std::nullopt;
	if (!records) return false;
	for (const StoredRecord& record : *records) store.secrets.emplace(record[0], record[1]);
	return true;
}

Store& store()
{
	static Store& shared = *[] {
		auto* loaded = new Store;
		load_or_make_key(*loaded);
		if (!load(*loaded)) set_aside(store_path());
		return loaded;
	}();
	return shared;
}

} // namespace

std::optional<std::string> ProtectedStore::get(const std::string& key)
{
	const auto found = store().secrets.find(key);
	if (found == store().secrets.end()) return {};
	return found->second;
}

bool ProtectedStore::set(const std::string& key, const std::string& secret)
{
	if (store().is_saved && get(key) == secret) return true;
	store().secrets[key] = secret;
	return save(store());
}

bool ProtectedStore::remove(const std::string& key)
{
	const bool was_there = store().secrets.erase(key) > 0;
	return (store().is_saved && !was_there) || save(store());
}

} // namespace engine
