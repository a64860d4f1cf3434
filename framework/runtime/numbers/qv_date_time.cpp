/*
 * Keeps one offset for the device clock and one for network time, along with the shifted start
 * dates. Each setter derives these dates from the real program start, and each clear function
 * resets offset and dates together.
 */
#include "framework/runtime/numbers/qv_date_time.h"

#include "engine/core/loop.h"

namespace hadrix {

std::optional<engine::Date> QVDateTime::NetworkTimeNow()
{
	// A zero offset stands for "no override", so setting network time to a zero offset also gives
	// nullopt.
	if (s_startup_time_delta_network == TimeSpan{}) return {};
	return Date::utc_now() + s_startup_time_delta_network;
}

engine::Date QVDateTime::ActualStartDateUTC()
{
	// Worked out on the first call only; later changes of the device clock don't move it.
	static const Date s_start = Date::utc_now().add_seconds(-engine::Loop::current().time().unscaled_now);
	return s_start;
}

engine::Date QVDateTime::ActualStartDate() { return ActualStartDateUTC().to_local(); }

void QVDateTime::set_startup_date(TimeSpan startup_date_delta)
{
	s_startup_time_delta_device = startup_date_delta;
	OverrideStartDate = ActualStartDate() + startup_date_delta;
	OverrideStartDateUTC = ActualStartDateUTC() + startup_date_delta;
}

void QVDateTime::set_network_startup_date(TimeSpan network_time_startup_date_delta)
{
	s_startup_time_delta_network = network_time_startup_date_delta;
	OverrideNetworkStartDate = ActualStartDateUTC() + network_time_startup_date_delta;
}

void QVDateTime::clear_startup_date()
{
	s_startup_time_delta_device = {};
	OverrideStartDate = OverrideStartDateUTC = {};
}

void QVDateTime::clear_network_startup_date()
{
	s_startup_time_delta_network = {};
	OverrideNetworkStartDate = {};
}

} // namespace hadrix
