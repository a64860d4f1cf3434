#include "platform/recorder.h"

#include <algorithm>
#include <iterator>

namespace platform {

static Recorder* s_recorder = nullptr;

Recorder::Recorder() { s_recorder = this; }
Recorder::~Recorder() { s_recorder = nullptr; }

std::vector<Call> Recorder::of(std::string_view method) const
{
	std::vector<Call> found;
	std::ranges::copy_if(m_calls, std::back_inserter(found),
	                     [=](const Call& call) { return call.method == method; });
	return found;
}

void record(const char* plugin, const char* method, engine::ValueList arguments)
{
	if (s_recorder) s_recorder->m_calls.push_back({plugin, method, std::move(arguments)});
}

} // namespace platform
