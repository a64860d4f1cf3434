// Plugin interface for checking and requesting device permissions.
#pragma once

#include "platform/plugin.h"

#include <string>

namespace platform {

class QVDevicePermissions : public Plugin<QVDevicePermissions> {
public:
	static std::unique_ptr<QVDevicePermissions> make_desktop();

	virtual bool is_permission_granted(const std::string& permission) = 0; // "WRITE_EXTERNAL_STORAGE"
	virtual void request_permission(const std::string& permission) = 0;
};

} // namespace platform
