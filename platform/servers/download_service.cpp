#include "platform/servers/services.h"

namespace platform {

// Placeholder: the actions of this service.
void add_download_service(Servers&) {}

} // namespace platform
