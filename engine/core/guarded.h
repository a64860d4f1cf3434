// Exception guards. Callbacks, listeners and routines run through them, so an exception aborts only that
// call.
#pragma once

#include "engine/core/living.h"

#include <exception>
#include <string>

namespace engine {

// Logs a failure as an exception, naming the object in which it happened.
void report(const AnyRef& where, const char* what);
void report_failure(const AnyRef& where); // reports the current exception; call it inside a catch block
std::string failure_text(const std::exception_ptr& failure = std::current_exception());

// Runs the callback. An exception is reported against `where` and does not propagate.
template<class F> void guarded(const AnyRef& where, F&& callback)
{
	try {
		callback();
	} catch (...) {
		report_failure(where);
	}
}

} // namespace engine
