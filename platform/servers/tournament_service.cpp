#include "platform/servers/services.h"

namespace platform {

// Placeholder: the actions of this service.
void add_tournament_service(Servers&) {}

} // namespace platform
