/*
 * Seals each table with a key kept in the same folder, and replaces the table's file on saving.
 * load() and save() first call open(), which locks the folder, and the destructor unlocks it, so a
 * caller's load, change and save belong together.
 */
#include "platform/servers/server_store.h"

#include "engine/system/cryptography.h"
#include "engine/system/files.h"
#include "engine/system/sealing.h"
#include "platform/servers/server_call.h"

#include <cerrno>
#include <fcntl.h>
#include <nlohmann/json.hpp>
#include <sys/file.h>
#include <unistd.h>

namespace platform {

static void require(bool has_succeeded)
{
	if (!has_succeeded) throw ServerError{ServerError::DatabaseError, "The database is not available."};
}

// Returns nullopt only if the file does not exist: one that cannot be read must not be replaced.
static std::optional<std::string> read(const std::string& path)
{
	std::optional<std::string> content = engine::read_file(path);
	require(content || errno == ENOENT);
	return content;
}

ServerStore::ServerStore(std::string folder) : m_folder(std::move(folder)) {}

ServerStore::~ServerStore()
{
	if (m_lock >= 0) close(m_lock);
}

void ServerStore::open()
{
	// The key is set last and so marks a finished open(). After a failure the next call tries
	// again, reusing the descriptor.
	if (!m_key.empty()) return;
	require(engine::create_folders(m_folder));
	if (m_lock < 0) m_lock = ::open(m_folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
	require(m_lock >= 0);
	// The lock must come before the key is read: two programs starting in an empty folder would
	// otherwise each create their own.
	while (flock(m_lock, LOCK_EX) != 0 && errno == EINTR) {}

	const std::string key_path = m_folder + "/store.key";
	std::string key = read(key_path).value_or("");
	if (key.size() != engine::SEALING_KEY_SIZE) {
		key = engine::random_bytes(engine::SEALING_KEY_SIZE);
		require(engine::replace_file(key_path, key));
	}
	m_key = std::move(key);
}

std::string ServerStore::path_of(const std::string& table) const
{
	// Hashing turns any name into 32 hexadecimal digits, so one with "/" or ".." stays inside the
	// folder.
	return m_folder + "/" + engine::to_hex(engine::sha256(table).substr(0, 16)) + ".table";
}

Json ServerStore::load(const std::string& table)
{
	open();
	const std::optional<std::string> text = engine::unseal(read(path_of(table)).value_or(""), m_key);
	return text ? Json::parse(*text) : Json::object();
}

void ServerStore::save(const std::string& table, const Json& content)
{
	open();
	require(engine::replace_file(path_of(table), engine::seal(content.dump(), m_key)));
}

} // namespace platform
