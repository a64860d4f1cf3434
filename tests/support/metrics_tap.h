// An analytics adapter that hands every event to a test.
#pragma once

#include "engine/content/templates.h"
#include "framework/services/metrics/metric_event_data.h"
#include "framework/services/metrics/metrics_adapter_config.h"

class MetricsTap : public hadrix::MetricsAdapterBase {
public:
	using Listener = void (*)(const hadrix::MetricEventData&);

	// Replaces the authored adapters. Call it before Metrics::initialize.
	static void install(Listener listener)
	{
		using Config = hadrix::MetricsAdapterConfig;
		engine::load_record<Config>(Config::PATH)->m_metrics_adapters = {
		    std::make_shared<MetricsTap>(listener)};
	}

	explicit MetricsTap(Listener listener) : m_listener(listener) {}
	std::string AdapterName() const override { return "Tap"; }
	bool IsInitialized() const override { return true; }
	bool can_send_event() const override { return true; }
	void init(const std::string&, bool, const engine::ValueMap&, bool) override
	{
		OnInitFinishedEvent("Tap");
	}
	void track_event(const hadrix::MetricEventData& event) override { m_listener(event); }

private:
	Listener m_listener;
};
