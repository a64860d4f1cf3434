/*
 * Stands in for the attribution service by noting each call twice: as a line in the AppsFlyer
 * event file and through record(). Most calls share take(), while initialize() does both steps
 * itself because its two argument lists differ.
 */
#include "platform/apps_flyer/qv_apps_flyer.h"
#include "platform/event_file.h"
#include "platform/recorder.h"

namespace platform {

namespace {

class DesktopAppsFlyer final : public QVAppsFlyer {
public:
	void initialize(const std::string& development_key, const std::string& customer_id) override
	{
		write_event("AppsFlyer", "initialize", {customer_id}); // the key is secret and not logged
		record("QVAppsFlyer", "initialize", {development_key, customer_id});
	}
	void set_customer_id(const std::string& customer_id) override { take("set_customer_id", {customer_id}); }
	void track_event(const std::string& event_name, const std::string& parameters) override
	{
		take("track_event", {event_name, parameters});
	}

private:
	static void take(const char* method, engine::ValueList arguments)
	{
		// The event file comes first, because the next line moves the arguments away.
		write_event("AppsFlyer", method, arguments);
		record("QVAppsFlyer", method, std::move(arguments));
	}
};

} // namespace

std::unique_ptr<QVAppsFlyer> QVAppsFlyer::make_desktop() { return std::make_unique<DesktopAppsFlyer>(); }

} // namespace platform
