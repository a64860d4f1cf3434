// One failure ends one step: callbacks, listeners and routines run through here.
#pragma once

#include "engine/core/living.h"

#include <exception>
#include <source_location>
#include <string>

namespace engine {

// Writes a failure to the log as an exception, with the place where it happened.
void report(const AnyRef& where, const char* what,
            std::source_location site = std::source_location::current());
void report_failure(const AnyRef& where, std::source_location site =
                                             std::source_location::current()); // the one that is being caught
std::string failure_text(const std::exception_ptr& failure = std::current_exception());

// Runs one callback; a failure is reported with its place and ends that callback alone.
template<class F>
void guarded(const AnyRef& where, F&& callback, std::source_location site = std::source_location::current())
{
	try {
		callback();
	} catch (...) {
		report_failure(where, site);
	}
}

} // namespace engine
