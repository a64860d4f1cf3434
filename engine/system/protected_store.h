// Secrets by key, encrypted under a key that belongs to this installation.
#pragma once

#include <map>
#include <optional>
#include <string>

namespace engine {

// The changing operations return true once the change is on disk. If they return false, the change still
// applies in memory until the program exits. Main thread only.
class ProtectedStore {
public:
	static std::optional<std::string> get(const std::string& key);
	static bool set(const std::string& key, const std::string& secret);
	static bool set_all(const std::map<std::string, std::string>& secrets); // in one atomic write
	static bool remove(const std::string& key);
};

} // namespace engine
