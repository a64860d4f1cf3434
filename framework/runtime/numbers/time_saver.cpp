/*
 * Saves dates and time spans as text in the preferences and reads them back by key. A date is
 * stored as the decimal text of its binary form, a span in its own text form.
 */
#include "framework/runtime/numbers/time_saver.h"

#include "engine/system/preferences.h"
#include "engine/values/number_text.h"
#include "framework/runtime/numbers/date_time_utilities.h"

namespace hadrix {

using engine::Preferences;

void TimeSaver::save_date(const std::string& key, engine::Date date)
{
	Preferences::set_string(key, DateTimeUtilities::datetime_to_binary_string(date));
}

engine::Date TimeSaver::load_date(const std::string& key, engine::Date default_date)
{
	// The text must be an integer and the integer a valid date; if either fails, the caller's
	// default is returned and nothing is logged here.
	const std::optional<int64_t> binary = engine::parse_int64(Preferences::get_string(key));
	return binary ? engine::Date::from_binary(*binary).value_or(default_date) : default_date;
}

void TimeSaver::save_time_span(const std::string& key, engine::TimeSpan time)
{
	Preferences::set_string(key, time.text());
}

engine::TimeSpan TimeSaver::load_time_span(const std::string& key, engine::TimeSpan default_time)
{
	return engine::TimeSpan::parse(Preferences::get_string(key)).value_or(default_time);
}

bool TimeSaver::has_data(const std::string& key) { return Preferences::has(key); }
void TimeSaver::delete_data(const std::string& key) { Preferences::remove(key); }

} // namespace hadrix
