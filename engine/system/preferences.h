// Persistent settings: integers, floats and strings by key.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace engine {

struct Preference {
	enum class Kind { Int, Float, String };
	std::string key;
	Kind kind = Kind::Int;
	int32_t integer = 0;
	float fraction = 0;
	std::string text = {};

	bool operator==(const Preference&) const = default;
};

// Loaded once and kept in memory; flush() writes changes to disk. A value of a different type counts as
// missing. A corrupt file is renamed and does not prevent startup. Main thread only.
class Preferences {
public:
	static int32_t get_int(const std::string& key, int32_t fallback = 0);
	static float get_float(const std::string& key, float fallback = 0);
	static std::string get_string(const std::string& key, const std::string& fallback = {});
	static void set_int(const std::string& key, int32_t value);
	static void set_float(const std::string& key, float value);
	static void set_string(const std::string& key, const std::string& value);

	static bool has(const std::string& key);
	static void remove(const std::string& key);
	static void clear();
	static bool flush();                   // false when it could not be written; the next flush tries again
	static void flush_in_background();     // the same without waiting for the disk
	static std::vector<Preference> list(); // sorted by key
};

} // namespace engine
