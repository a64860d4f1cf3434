#include "framework/device/notifications/local_notification_scheduler.h"

#include "engine/system/preferences.h"
#include "engine/values/format.h"
#include "framework/device/notifications/local_notifications_settings.h"
#include "framework/runtime/diagnostics/debug_manager.h"
#include "framework/runtime/numbers/qv_date_time.h"

#include <algorithm>
#include <tuple>

namespace hadrix {

using engine::Date;
using engine::Preferences;
using engine::TimeSpan;

namespace {

constexpr Date DATE_MAX = LocalNotificationData::DATE_MAX;

// The place of one record in the schedule.
struct LocalNotificationSchedulerData {
	Date DateOriginal;
	Date DateScheduled; // the maximum date once the record is dropped
	Date MaxDate;
	int32_t InputIndex;
	int32_t Priority;

	// Of two with the same date, the higher priority comes first.
	bool operator<(const LocalNotificationSchedulerData& other) const
	{
		return std::tie(DateScheduled, other.Priority, DateOriginal, InputIndex) <
		       std::tie(other.DateScheduled, Priority, other.DateOriginal, other.InputIndex);
	}
};
using Entries = std::vector<LocalNotificationSchedulerData>;

// The settings within their valid ranges.
struct Rules {
	explicit Rules(const LocalNotificationsSettings& settings)
	    : limit(std::max(1, settings.m_daily_scheduling_limit)),
	      spacing(TimeSpan::from_seconds(std::max(0.f, settings.m_min_seconds_between))),
	      delay(TimeSpan::from_seconds(std::max(0.f, settings.m_min_delay_seconds))),
	      blackout_start_hour(std::clamp(settings.m_blackout_start_hour, 0.f, 24.f)),
	      blackout_hours(std::clamp(settings.m_blackout_duration_hours, 0.f, 23.f))
	{}
	int32_t limit;
	TimeSpan spacing;
	TimeSpan delay;
	float blackout_start_hour;
	float blackout_hours;
};

// Gives each of the sorted entries its date, from `start` on. `count` have already fired on that day.
void place(Entries& entries, const Rules& rules, Date start, int32_t count)
{
	Date day = count >= 1 ? start.midnight() : Date();
	Date cursor = start;
	for (auto next = entries.begin(); next != entries.end(); ++next) {
		Date candidate = std::max(cursor, next->DateScheduled);
		if (count >= rules.limit && candidate.midnight() == day) candidate = day.add_days(1);
		candidate = LocalNotificationScheduler::schedule_around_blackout_period(
		    candidate, rules.blackout_start_hour, rules.blackout_hours);
		for (; next != entries.end() && next->MaxDate < candidate; ++next) next->DateScheduled = DATE_MAX;
		if (next == entries.end()) return;

		// All that are due by now compete for this slot by priority.
		for (auto due = next; due != entries.end() && due->DateScheduled < candidate; ++due)
			due->DateScheduled = candidate;
		std::sort(next, entries.end());

		const Date date = next->DateScheduled;
		count = date.midnight() == day ? count + 1 : 1;
		day = date.midnight();
		cursor = date + rules.spacing;
	}
}

} // namespace

LocalNotificationList LocalNotificationScheduler::schedule(const LocalNotificationList& input,
                                                           std::optional<Date> forced_start_date)
{
	if (!LocalNotificationsSettings::Instance()) return {};
	const Rules rules(*LocalNotificationsSettings::Instance());
	const FiredInfo fired = retrieve_fired_notifications_info();
	const Date base =
	    fired.num_fired_today < rules.limit ? QVDateTime::Now() + rules.spacing : fired.reset_date;
	const Date start = std::max(base, forced_start_date.value_or(base));

	LocalNotificationList result, ruled;
	for (LocalNotificationData& record : get_full_notif_input_array(input))
		(record.IsOutsideSchedulingRules ? result : ruled).push_back(std::move(record));
	if (ruled.empty()) return result;

	Entries entries;
	for (const LocalNotificationData& record : ruled) {
		const Date date = std::max(record.FireTime, start + rules.delay);
		entries.push_back({date, date, record.ExpireTime, int32_t(entries.size()), record.Priority});
	}
	std::sort(entries.begin(), entries.end());
	place(entries, rules, start, start.midnight() == QVDateTime::Today() ? fired.num_fired_today : 0);

	for (const LocalNotificationSchedulerData& entry : entries) {
		LocalNotificationData& record = ruled[size_t(entry.InputIndex)];
		if (DebugManager::IsDebugBuild())
			DebugManager::log_debug(SYSTEM_IDENTIFIER, record.Identifier +
			                                               " From: " + record.FireTime.text() +
			                                               " To: " + entry.DateScheduled.text());
		if (entry.DateScheduled == DATE_MAX) continue;
		record.FireTime = entry.DateScheduled;
		result.push_back(std::move(record));
	}
	std::ranges::stable_sort(result, {}, &LocalNotificationData::FireTime);
	return result;
}

LocalNotificationList
LocalNotificationScheduler::get_full_notif_input_array(const LocalNotificationList& input)
{
	LocalNotificationList all;
	for (const LocalNotificationData& record : input) {
		if (!record.is_valid()) continue;
		all.push_back(record);
		if (record.RepeatTimes.empty()) continue;
		const auto numbered = [&](size_t number) {
			return engine::format(NOTIFICATION_IDENTIFIER_FORMAT, record.Identifier,
			                      (number < 10 ? "0" : "") + std::to_string(number));
		};
		all.back().Identifier = numbered(0);
		for (size_t i = 0; i < record.RepeatTimes.size(); ++i) {
			LocalNotificationData& copy = all.emplace_back(record);
			copy.Identifier = numbered(i + 1);
			copy.FireTime = record.FireTime.add_seconds(record.RepeatTimes[i]);
			copy.WasPressed = false;
		}
	}
	return all;
}

Date LocalNotificationScheduler::schedule_around_blackout_period(Date date, float start_hour,
                                                                 float duration_hours)
{
	const int64_t begin = date.midnight().ticks() + TimeSpan::from_seconds(start_hour * 3600.0).ticks;
	const int64_t end = begin + TimeSpan::from_seconds(duration_hours * 3600.0).ticks;
	for (const int64_t back : {TimeSpan::PER_DAY, int64_t(0)}) // last night's blackout may run past midnight
		if (date.ticks() >= begin - back && date.ticks() < end - back)
			return Date(std::clamp<int64_t>(end - back, 0, Date::MAX_TICKS), date.kind());
	return date;
}

// ---- The count of the day

LocalNotificationScheduler::FiredInfo LocalNotificationScheduler::retrieve_fired_notifications_info()
{
	const Date reset_date =
	    Date::parse(Preferences::get_string(NUM_FIRED_RESET_DATE_SAVE_KEY)).value_or(DATE_MAX);
	constexpr int32_t COUNT_MAX = 1'000'000; // the stored count may be damaged, and callers add to it
	const int32_t count = std::clamp(Preferences::get_int(NUM_FIRED_TODAY_SAVE_KEY), 0, COUNT_MAX);
	return {QVDateTime::Now() < reset_date ? count : 0, reset_date};
}

void LocalNotificationScheduler::update_fired_notifications_info(int32_t num_fired_today, Date reset_date)
{
	Preferences::set_int(NUM_FIRED_TODAY_SAVE_KEY, num_fired_today);
	Preferences::set_string(NUM_FIRED_RESET_DATE_SAVE_KEY, reset_date.text());
}

} // namespace hadrix
