// Plugin interface of the install attribution service.
#pragma once

#include "platform/plugin.h"

#include <string>

namespace platform {

class QVAppsFlyer : public Plugin<QVAppsFlyer> {
public:
	static std::unique_ptr<QVAppsFlyer> make_desktop();

	virtual void initialize(const std::string& development_key, const std::string& customer_id) = 0;
	virtual void set_customer_id(const std::string& customer_id) = 0;
	// `parameters` is a JSON object, or an empty string if there are none.
	virtual void track_event(const std::string& event_name, const std::string& parameters) = 0;
};

} // namespace platform
