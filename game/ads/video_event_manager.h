// Timed events during which rewarded videos pay more.
#pragma once

#include "engine/core/event.h"
#include "game/base/manager_singleton.h"
#include "game/enums/currency_type.h"
#include "game/enums/feature_state.h"
#include "game/enums/video_event_type.h"

namespace game {

// Placeholder: scheduling and running video events are not implemented.
class VideoEventManager : public ManagerSingleton<VideoEventManager> {
	COMPONENT(VideoEventManager, ManagerSingleton<VideoEventManager>)
	static void setup() {}
	static game::FeatureState FeatureState() { return game::FeatureState::Invalid; }
	static VideoEventType ActiveVideoEventType() { return VideoEventType::Invalid; }
	static CurrencyType ActiveCurrencyType() { return CurrencyType::Invalid; }
	static inline engine::Event<> on_video_event_state_changed_event;
};

} // namespace game
