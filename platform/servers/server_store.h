// The database of the servers' stand-in: named JSON tables, each an encrypted file in one folder.
#pragma once

#include <nlohmann/json_fwd.hpp>
#include <string>

namespace platform {

using Json = nlohmann::ordered_json;

// An open store holds the folder's lock, so several programs can share the folder. It caches nothing.
// Operations throw ServerError when the disk fails them.
class ServerStore {
public:
	explicit ServerStore(std::string folder);
	~ServerStore();
	ServerStore(const ServerStore&) = delete;
	ServerStore& operator=(const ServerStore&) = delete;

	// A table's name may be any text, also one from a request. A missing or damaged table is an empty object.
	Json load(const std::string& table);
	void save(const std::string& table, const Json& content);

private:
	void open(); // on first use, so that a request that needs no table touches no file
	std::string path_of(const std::string& table) const;

	std::string m_folder;
	std::string m_key;
	int m_lock = -1; // a descriptor of the folder
};

} // namespace platform
