// Reports gameplay analytics events.
#pragma once

#include "framework/services/metrics/metrics.h"
#include "game/base/manager_singleton.h"

namespace game {

// Placeholder: only forwards events; the game's own analytics events are not implemented.
class MetricsManager : public ManagerSingleton<MetricsManager> {
	COMPONENT(MetricsManager, ManagerSingleton<MetricsManager>)
	static void setup() {}
	static void track_event(hadrix::MetricEventData event) // may be called before setup()
	{
		hadrix::Metrics::track_event_normal(std::move(event));
	}
};

} // namespace game
