#include "engine/core/guarded.h"

#include "engine/core/log.h"

namespace engine {

void report(const AnyRef& where, const char* what)
{
	log(LogKind::Exception, (where ? where.living()->describe() + ": " : "") + what);
}

} // namespace engine
