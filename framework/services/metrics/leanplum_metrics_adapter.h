// Forwards metric events to the analytics service.
#pragma once

#include "engine/core/routine.h"
#include "framework/services/metrics/metrics_adapter_base.h"

namespace hadrix {

class LeanplumMetricsAdapter : public MetricsAdapterBase {
	RECORD(LeanplumMetricsAdapter, MetricsAdapterBase)
	static constexpr const char* ADAPTER_NAME = "LeanplumMetricsAdapter";

	std::string AdapterName() const override { return ADAPTER_NAME; }
	bool IsInitialized() const override;
	void init(const std::string& advertising_id, bool is_new_player, const engine::ValueMap& attributes,
	          bool is_test_mode) override;
	void track_event(const MetricEventData& event) override;
	bool can_send_event() const override { return true; }
	void set_user_attribute(const engine::ValueMap& attributes) override;

private:
	// Waits until the service has started. The raw pointer is safe because adapters are never destroyed.
	static engine::Routine initialize_finished_poll(LeanplumMetricsAdapter* adapter);
};

} // namespace hadrix
