// Checks and requests device permissions.
#pragma once

#include "engine/values/enum.h"
#include "platform/device_permissions/qv_device_permissions.h"

namespace hadrix {

ENUM(DevicePermissions, WRITE_EXTERNAL_STORAGE)

class QVDevicePermissions {
public:
	static bool is_permission_granted(DevicePermissions permission)
	{
		return plugin().is_permission_granted(std::string(engine::name_of(permission)));
	}
	static void request_permission(DevicePermissions permission)
	{
		plugin().request_permission(std::string(engine::name_of(permission)));
	}

private:
	static platform::QVDevicePermissions& plugin() { return platform::QVDevicePermissions::instance(); }
};

} // namespace hadrix
