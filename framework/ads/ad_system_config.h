// The list of ad network adapters, and the settings that they share.
#pragma once

#include "framework/ads/ad_wrapper_base.h"

#include <cstdint>
#include <memory>
#include <vector>

namespace hadrix {

// Authored in content/data/AdSystemConfig.xml.
class AdSystemConfig : public engine::Record {
	RECORD(AdSystemConfig, engine::Record)
	static constexpr const char* ASSET_FILE_NAME = "AdSystemConfig";

	static AdSystemConfig& Instance(); // without the file: a report, and a configuration with no adapters

	int32_t BannerCycleRefreshFrequency() const { return m_banner_cycle_frequency_in_seconds; }
	const std::vector<std::shared_ptr<AdWrapperBase>>& AdSDKs() const { return m_ad_sdks; }

	int32_t m_banner_cycle_frequency_in_seconds = 90;
	std::vector<std::shared_ptr<AdWrapperBase>> m_ad_sdks; // in the order of initialization

	FIELDS(m_banner_cycle_frequency_in_seconds, m_ad_sdks)
};

} // namespace hadrix
