// What the phone and the outside services were asked to do, for tests to read.
#pragma once

#include "engine/core/value.h"

#include <string>
#include <string_view>
#include <vector>

namespace platform {

struct Call {
	std::string plugin, method; // "QVAppsFlyer", "track_event"
	engine::ValueList arguments;
};

// Holds the calls made while it lives. One at a time.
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

// For the stand-ins: the first thing that each of their operations does.
void record(const char* plugin, const char* method, engine::ValueList arguments = {});

} // namespace platform
