#include "platform/servers/services.h"

namespace platform {

// Placeholder: the actions of this service.
void add_social_service(Servers&) {}

} // namespace platform
