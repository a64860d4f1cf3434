// Timed events during which rewarded videos pay more.
#pragma once

#include "engine/core/event.h"
#include "game/base/manager_singleton.h"
#include "game/enums/currency_type.h"
#include "game/enums/feature_state.h"
#include "game/enums/video_event_type.h"

#include <memory>

namespace game {

class RewardCurrency;

// Placeholder: scheduling and running video events are not implemented.
class VideoEventManager : public ManagerSingleton<VideoEventManager> {
	COMPONENT(VideoEventManager, ManagerSingleton<VideoEventManager>)
	static void setup() {}
	static game::FeatureState FeatureState() { return game::FeatureState::Invalid; }
	static VideoEventType ActiveVideoEventType() { return VideoEventType::Invalid; }
	static CurrencyType ActiveCurrencyType() { return CurrencyType::Invalid; }
	static bool is_active(VideoEventType) { return false; }
	static bool is_video_available(VideoEventType) { return false; }
	static int32_t NumVideosRemaining() { return 0; }
	static int32_t NumVideosWatched() { return 0; }
	static double SecondsRemaining() { return 0; }
	static std::shared_ptr<RewardCurrency> create_reward() { return {}; }
	static inline engine::Event<> on_video_event_state_changed_event;
};

} // namespace game
