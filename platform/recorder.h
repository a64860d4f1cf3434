// Records calls to the platform plugins, for tests to inspect.
#pragma once

#include "engine/values/value.h"

#include <string>
#include <string_view>
#include <vector>

namespace platform {

struct Call {
	std::string plugin; // such as "QVAppsFlyer"
	std::string method; // such as "track_event"
	engine::ValueList arguments;
};

// Records the calls made during its lifetime. Only one Recorder may exist at a time.
class Recorder {
public:
	Recorder();
	~Recorder();
	Recorder(const Recorder&) = delete;
	Recorder& operator=(const Recorder&) = delete;

	const std::vector<Call>& all() const { return m_calls; }
	std::vector<Call> of(std::string_view method) const;
	void clear() { m_calls.clear(); }

private:
	friend void record(const char*, const char*, engine::ValueList);
	std::vector<Call> m_calls;
};

// Every function of a desktop plugin calls this first.
void record(const char* plugin, const char* method, engine::ValueList arguments = {});

} // namespace platform
