// Types that the ad system, its adapters and its callers share.
#pragma once

#include "engine/core/event.h"
#include "engine/values/enum.h"
#include "engine/values/value.h"
#include "framework/ads/reward_info.h"

#include <optional>
#include <string>

namespace hadrix {

ENUM(AdSystemBannerPosition, Bottom = 0, Top = 1)

using AdEvent = engine::Event<const std::string& /*provider*/, const std::string& /*placement alias*/>;
using AdRewardEvent = engine::Event<const RewardInfo&>;
// From an adapter to the core: a JSON object with the JSON_KEY_ members of AdSystemCore.
using AdDetailsEvent = engine::Event<const std::string& /*details*/>;

// Extra data of a request for its metrics. The values must be texts, numbers or booleans.
using AdRequestData = std::optional<engine::ValueMap>;

} // namespace hadrix
