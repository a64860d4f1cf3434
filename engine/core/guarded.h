// One failure ends one step: callbacks, listeners and routines run through here.
#pragma once

#include "engine/core/living.h"

#include <exception>

namespace engine {

// Writes a failure to the log as an exception, with the place where it happened.
void report(const AnyRef& where, const char* what);

// Runs one callback; a failure is reported with its place and ends that callback alone.
template<class F> void guarded(const AnyRef& where, F&& callback)
{
	try {
		callback();
	} catch (const std::exception& failure) {
		report(where, failure.what());
	} catch (...) {
		report(where, "unknown failure");
	}
}

} // namespace engine
