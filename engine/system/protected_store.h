// Secrets by key, encrypted under a key that belongs to this installation.
#pragma once

#include <optional>
#include <string>

namespace engine {

// Each change is on the disk when its call answers true. When it answers false, the value still holds until
// the program ends. For the main thread.
class ProtectedStore {
public:
	static std::optional<std::string> get(const std::string& key);
	static bool set(const std::string& key, const std::string& secret);
	static bool remove(const std::string& key);
};

} // namespace engine
