#include "engine/core/guarded.h"

#include "engine/core/log.h"

namespace engine {

void report(const AnyRef& where, const char* what)
{
	log(LogKind::Exception, (where ? where.living()->describe() + ": " : "") + what);
}

void report_failure(const AnyRef& where) { report(where, failure_text().c_str()); }

std::string failure_text(const std::exception_ptr& failure)
{
	try {
		std::rethrow_exception(failure);
	} catch (const std::exception& known) {
		return known.what();
	} catch (...) {
		return "unknown failure";
	}
}

} // namespace engine
