// What the game tells about how it is played.
#pragma once

#include "framework/services/metrics/metrics.h"
#include "game/base/manager_singleton.h"

namespace game {

class MetricsManager : public ManagerSingleton<MetricsManager> {
	COMPONENT(MetricsManager, ManagerSingleton<MetricsManager>)
	static void setup() {}
	static void track_event(hadrix::MetricEventData event) // also before setup()
	{
		hadrix::Metrics::track_event_normal(std::move(event));
	}
};

} // namespace game
