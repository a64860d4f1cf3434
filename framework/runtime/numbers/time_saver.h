// Dates and time spans in the preference store.
#pragma once

#include "engine/values/date.h"

#include <string>

namespace hadrix {

// Dates and spans share the same keys, so saving one replaces the other. has_data only tells that
// a key exists, not that its text can be loaded.
class TimeSaver {
public:
	static void save_date(const std::string& key, engine::Date date);
	static engine::Date load_date(const std::string& key, engine::Date default_date);
	static void save_time_span(const std::string& key, engine::TimeSpan time);
	static engine::TimeSpan load_time_span(const std::string& key, engine::TimeSpan default_time);
	static bool has_data(const std::string& key);
	static void delete_data(const std::string& key);
};

} // namespace hadrix
