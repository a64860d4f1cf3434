#include "engine/core/guarded.h"

#include "engine/core/log.h"

namespace engine {

void report(const AnyRef& where, const char* what)
{
	log(LogKind::Exception, (where ? where.living()->describe() + ": " : "") + what);
}

void report_failure(const AnyRef& where)
{
	try {
		throw;
	} catch (const std::exception& failure) {
		report(where, failure.what());
	} catch (...) {
		report(where, "unknown failure");
	}
}

} // namespace engine
