// The list of analytics adapters that receive events.
#pragma once

#include "framework/services/metrics/metrics_adapter_base.h"

#include <memory>
#include <vector>

namespace hadrix {

// Authored in content/data/MetricsAdapterConfig.xml.
class MetricsAdapterConfig : public engine::Record {
	RECORD(MetricsAdapterConfig, engine::Record)

	static constexpr const char* PATH = "data/MetricsAdapterConfig";
	std::vector<std::shared_ptr<MetricsAdapterBase>> m_metrics_adapters;

	FIELDS(m_metrics_adapters)
};

} // namespace hadrix
