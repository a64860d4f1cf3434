// Plugin interface for the advertiser, vendor and device ids.
#pragma once

#include "platform/plugin.h"

#include <optional>
#include <string>

namespace platform {

class QVUserIDs : public Plugin<QVUserIDs> {
public:
	static std::unique_ptr<QVUserIDs> make_desktop();

	virtual std::optional<std::string> get_advertiser_id() = 0; // nullopt until the id is known
	virtual bool is_ad_tracking_enabled() = 0;
	virtual std::string get_vendor_id() = 0;
	virtual std::string system_info_device_unique_identifier() = 0;
};

} // namespace platform
