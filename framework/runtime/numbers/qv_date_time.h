// The framework's clock: the device's, unless testers have set it to another date.
#pragma once

#include "engine/values/date.h"

#include <optional>

namespace hadrix {

class QVDateTime {
public:
	using Date = engine::Date;
	using TimeSpan = engine::TimeSpan;

	static Date Now() { return Date::now() + s_startup_time_delta_device; }
	static Date UtcNow() { return Date::utc_now() + s_startup_time_delta_device; }
	static Date Today() { return Now().midnight(); }
	static std::optional<Date> NetworkTimeNow(); // nullopt unless network time is overridden

	static Date ActualStartDate(); // program start by the device clock
	static Date ActualStartDateUTC();

	// An override is a fixed offset, so the clock keeps running. The Override*Date members hold the default
	// Date while there is no override.
	static void set_startup_date(TimeSpan startup_date_delta);
	static void set_network_startup_date(TimeSpan network_time_startup_date_delta);
	static void clear_startup_date();
	static void clear_network_startup_date();
	static TimeSpan DeviceTimeOverrideDelta() { return s_startup_time_delta_device; }
	static TimeSpan NetworkTimeOverrideDelta() { return s_startup_time_delta_network; }
	static inline Date OverrideStartDate;
	static inline Date OverrideStartDateUTC;
	static inline Date OverrideNetworkStartDate;

private:
	static inline TimeSpan s_startup_time_delta_device;
	static inline TimeSpan s_startup_time_delta_network;
};

} // namespace hadrix
