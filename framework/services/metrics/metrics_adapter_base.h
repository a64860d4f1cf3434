// Interface between Metrics and one analytics service.
#pragma once

#include "engine/core/event.h"
#include "engine/objects/class.h"
#include "framework/services/metrics/metric_event_data.h"

#include <string>

namespace hadrix {

class MetricsAdapterBase : public engine::Record {
	RECORD(MetricsAdapterBase, engine::Record)

	engine::Event<const std::string& /*adapter's name*/> OnInitFinishedEvent;

	virtual std::string AdapterName() const { return {}; }
	virtual bool IsInitialized() const { return false; }
	// Whether the adapter receives events that were tracked before it started.
	virtual bool AcceptsQueuedEvents() const { return true; }
	virtual void init(const std::string& advertising_id, bool is_new_player,
	                  const engine::ValueMap& attributes, bool is_test_mode) = 0;
	virtual void track_event(const MetricEventData& event) = 0;
	virtual bool can_send_event() const = 0;
	virtual void set_user_attribute(const engine::ValueMap&) {}
	virtual void set_user_id(const std::string&) {}
	virtual void advance_to_state(const std::string& /*state_name*/, const std::string& /*info*/,
	                              const engine::ValueMap& /*parameters*/)
	{}
};

} // namespace hadrix
