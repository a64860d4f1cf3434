// Exception guards. Callbacks, listeners and routines run through them, so an exception aborts only that
// call.
#pragma once

#include "engine/objects/living.h"

#include <exception>
#include <source_location>
#include <string>

namespace engine {

// Logs a failure as an exception, naming the object in which it happened and the caller's source line.
void report(const AnyRef& where, const char* what,
            std::source_location site = std::source_location::current());
// Reports the current exception; call it inside a catch block.
void report_failure(const AnyRef& where, std::source_location site = std::source_location::current());
std::string failure_text(const std::exception_ptr& failure = std::current_exception());

// Runs the callback. An exception is reported against `where` and does not propagate.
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
