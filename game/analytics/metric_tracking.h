// What the listeners that report events have in common.
#pragma once

#include "game/analytics/metric_data.h"
#include "game/analytics/metrics_manager.h"

#include <string>
#include <utility>

namespace game::MetricTracking {

// The name of an analytics event and its up to three types.
struct Path {
	const char* name;
	const char* primary;
	std::string secondary = {};
	const char* tertiary = "";
};

inline void track(const Path& path, const MetricData& data = {}, hadrix::MetricEventValue value = {})
{
	MetricsManager::track_event(hadrix::MetricEventData(path.name, path.primary, path.secondary,
	                                                    path.tertiary, data.Map(), std::move(value)));
}

// Returns whether the object's class is one of T or derives from one. Accepts null.
template<class... T> bool is_any(const ValidationBehavior* piece)
{
	return (... || dynamic_cast<const T*>(piece));
}

} // namespace game::MetricTracking
