/*
 * Turns a caught exception into text and logs it with the object and the source place it is
 * reported against.
 */
#include "engine/core/guarded.h"

#include "engine/core/log.h"

namespace engine {

void report(const AnyRef& where, const char* what, Site site)
{
	log(LogKind::Exception, (where ? where.living()->describe() + ": " : "") + what,
	    "  " + describe(site) + "\n");
}

void report_failure(const AnyRef& where, Site site) { report(where, failure_text().c_str(), site); }

std::string failure_text(const std::exception_ptr& failure)
{
	try {
		// Rethrowing is how the type behind the pointer is reached; the pointer must not be null.
		std::rethrow_exception(failure);
	} catch (const std::exception& known) {
		return known.what();
	} catch (...) {
		return "unknown failure";
	}
}

} // namespace engine
