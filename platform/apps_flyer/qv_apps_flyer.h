// The service that asks which advertisement brought a player.
#pragma once

#include "platform/plugin.h"

#include <string>

namespace platform {

class QVAppsFlyer : public Plugin<QVAppsFlyer> {
public:
	static std::unique_ptr<QVAppsFlyer> make_desktop();

	virtual void initialize(const std::string& development_key, const std::string& customer_id) = 0;
	virtual void set_customer_id(const std::string& customer_id) = 0;
	// The parameters are the text of a JSON object, or empty for none.
	virtual void track_event(const std::string& event_name, const std::string& parameters) = 0;
};

} // namespace platform
