#include "platform/servers/services.h"

namespace platform {

// Placeholder: the actions of this service.
void add_account_service(Servers&) {}

} // namespace platform
