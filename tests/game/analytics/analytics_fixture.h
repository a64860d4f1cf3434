// Records the game's analytics events and compares them with short texts.
#pragma once

#include "framework/services/metrics/metrics.h"
#include "game/analytics/metric_data.h"
#include "game/analytics/metrics_manager.h"
#include "tests/game/shop/shop_screen_fixture.h"
#include "tests/support/metrics_tap.h"

#include <algorithm>
#include <doctest/doctest.h>
#include <fnmatch.h>
#include <string>
#include <vector>

namespace analytics_test {

using namespace shop;

struct Sent {
	hadrix::MetricEventData event;
	engine::ValueMap globals;
	double session_seconds;
};
inline std::vector<Sent> s_sent;

// Records the game's events from now on, without the framework's own. Call it first in a play().
inline void start_recording()
{
	MetricsTap::install([](const hadrix::MetricEventData& event) {
		if (!event.PrimaryType.empty())
			s_sent.push_back({event, hadrix::Metrics::GlobalEventData(), Main::SecondsCurrentSession()});
	});
}

// Returns the data as "Key=text Key=#5", in which "#" marks an integer. JSON has no quotes and blanks, and
// its lists are in parentheses. The keys that every event has are left out.
inline std::string describe(const engine::ValueMap& data)
{
	std::string line;
	for (const auto& [key, value] : data) {
		if (key == "CurrentSessionLength" || key == "TimeInApp" || key == "SequenceID") continue;
		std::string text = value.text();
		std::erase_if(text, [](char letter) { return letter == '"' || letter == ' ' || letter == '\n'; });
		std::ranges::replace(text, '[', '(');
		std::ranges::replace(text, ']', ')');
		line += (line.empty() ? "" : " ") + key + (value.is_integer() ? "=#" : "=") + text;
	}
	return line;
}
inline std::string describe(const MetricData& data) { return describe(data.Map()); }

// Returns whether the line fits the pattern, in which "*" stands for any part of one value.
inline bool matches(std::string line, std::string pattern)
{
	std::ranges::replace(line, ' ', '/');
	std::ranges::replace(pattern, ' ', '/');
	return fnmatch(pattern.c_str(), line.c_str(), FNM_PATHNAME) == 0;
}

inline size_t count_sent(const std::string& path)
{
	return std::ranges::count(s_sent, path, [](const Sent& sent) { return sent.event.NameToString(); });
}

// Checks that an event of this path was sent, with exactly the pattern's keys in their order, and removes it
// from the record.
inline void expect(const std::string& path, const std::string& pattern = {})
{
	std::string others;
	for (auto sent = s_sent.begin(); sent != s_sent.end(); ++sent) {
		if (!matches(sent->event.NameToString(), path)) continue;
		const std::string line = describe(sent->event.AdditionalData);
		if (matches(line, pattern)) return void(s_sent.erase(sent));
		others += "\n  sent: " + line;
	}
	FAIL_CHECK(path << "\n wanted: " << pattern << others);
}

// Runs the script on the habitat screen, offline, with an empty record.
inline void play_recorded(const std::function<void()>& script)
{
	GameFolder().play([&] {
		start_recording();
		run_to_habitat();
		run_for(5);
		s_sent.clear();
		script();
	});
}

} // namespace analytics_test
