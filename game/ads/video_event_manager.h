// Timed events during which rewarded videos pay more.
#pragma once

#include "engine/core/event.h"
#include "game/base/definition_base.h"
#include "game/base/manager_singleton.h"
#include "game/base/saved_time.h"
#include "game/enums/currency_type.h"
#include "game/enums/feature_state.h"
#include "game/enums/video_event_type.h"
#include "game/save/saved.h"
#include "game/util/ptr.h"

#include <vector>

namespace game {

class RewardCurrency;

class VideoEventDefinition : public DefinitionBase {
	RECORD(VideoEventDefinition, DefinitionBase)
	FIELDS(m_video_event_type, m_duration, m_currency_type, m_amount)

	game::VideoEventType VideoEventType() const { return m_video_event_type; }
	double Duration() const { return m_duration; } // seconds
	game::CurrencyType CurrencyType() const { return m_currency_type; }
	double Amount() const { return m_amount; } // for each video

private:
	game::VideoEventType m_video_event_type = game::VideoEventType::Invalid;
	double m_duration = 0;
	game::CurrencyType m_currency_type = game::CurrencyType::Invalid;
	double m_amount = 0;
};

// Remote values name the type of the one scheduled event and its start.
class VideoEventManager : public ManagerSingleton<VideoEventManager> {
	COMPONENT(VideoEventManager, ManagerSingleton<VideoEventManager>)
	FIELDS(m_definitions)

	static constexpr int32_t VIDEO_LIMIT_MIN = 3;

	static void setup();

	// ---- The running event. Without one these are Invalid, false or 0.
	static game::FeatureState FeatureState();
	static VideoEventType ActiveVideoEventType();
	static CurrencyType ActiveCurrencyType();
	static double SecondsRemaining();
	static bool is_active(VideoEventType type);
	static bool is_video_available(VideoEventType type); // also needs a connection and a video to be left
	static bool IsAvailable() { return is_video_available(ActiveVideoEventType()); }
	static inline engine::Event<> on_video_event_state_changed_event;

	// ---- What the player has done in the scheduled event
	static int32_t NumVideosWatched();
	static int32_t NumVideosRemaining();
	static Ptr<RewardCurrency> create_reward(); // counts a watched video; null if no event is scheduled
	static bool IsViewed() { return is_saved_date() && s_is_viewed; } // its popup has been shown
	static void set_viewed();

private:
	static void refresh_state();
	static engine::Routine state_routine();
	static bool is_saved_date() { return s_saved_date.get() == s_date_active; }
	static void save_date();

	static inline Ptr<VideoEventDefinition> s_scheduled; // null if the remote values name no event
	static inline engine::Date s_date_active;
	static inline bool s_is_active = false;
	static inline engine::RoutineSlot s_coroutine_state;

	// The start of the event to which the two values below belong.
	static inline SavedDate s_saved_date{"VideoEventManager::DateActive", unlimited};
	static inline Saved<int32_t> s_num_videos{"VideoEventManager::NumVideosWatched", 0, {.min = 0}};
	static inline Saved<bool> s_is_viewed{"VideoEventManager::IsViewed"};

	std::vector<Ptr<VideoEventDefinition>> m_definitions;
};

} // namespace game
