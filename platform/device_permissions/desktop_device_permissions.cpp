#include "platform/device_permissions/qv_device_permissions.h"
#include "platform/recorder.h"

namespace platform {

namespace {

// A permission that the game does not declare is never granted or requested from the user.
class DesktopDevicePermissions final : public QVDevicePermissions {
public:
	bool is_permission_granted(const std::string& permission) override
	{
		record("QVDevicePermissions", "is_permission_granted", {permission});
		return false;
	}
	void request_permission(const std::string& permission) override
	{
		record("QVDevicePermissions", "request_permission", {permission});
	}
};

} // namespace

std::unique_ptr<QVDevicePermissions> QVDevicePermissions::make_desktop()
{
	return std::make_unique<DesktopDevicePermissions>();
}

} // namespace platform
