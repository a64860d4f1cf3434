// What the helpers need of the save store.
#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>

namespace game {

class SavedValues {
public:
	virtual ~SavedValues() = default;
	virtual int32_t get_int(const std::string& key, int32_t default_value) const = 0;
	virtual std::string get_string(const std::string& key, const std::string& default_value) const = 0;
	virtual void set_int(const std::string& key, int32_t value) = 0;
	virtual void set_string(const std::string& key, const std::string& value) = 0;

	static SavedValues& current()
	{
		if (!s_current) throw std::logic_error("SavedValues: no save store yet");
		return *s_current;
	}
	static void set_current(SavedValues* store) { s_current = store; } // before the first manager starts

private:
	static inline SavedValues* s_current = nullptr;
};

} // namespace game
