/*
 * Keeps one scheduled video event in step with the remote values and the clock, and counts the
 * videos the player watches in it. Each poll recomputes the definition, the start and the active
 * flag together, and the queries rely on that flag between polls. Progress is saved next to the
 * start it belongs to, so after a new start the old count reads as 0 until the next write resets
 * it.
 */
#include "game/ads/video_event_manager.h"

#include "framework/services/session/network_state_manager.h"
#include "framework/services/variables/ab_variables.h"
#include "game/app/main.h"
#include "game/rewards/reward_kinds.h"
#include "game/util/enum_helper.h"

#include <algorithm>

namespace game {

using hadrix::ABVariables;

static constexpr double POLL_SECONDS = 1;

void VideoEventManager::setup()
{
	listen<&refresh_state>(Main::on_main_unpause_event);
	start_coroutine(state_routine(), s_coroutine_state);
}

// ---- The schedule

// Polls, because the clock may jump and the remote values may arrive at any time.
engine::Routine VideoEventManager::state_routine()
{
	while (true) {
		refresh_state();
		co_await engine::after(POLL_SECONDS);
	}
}

void VideoEventManager::refresh_state()
{
	const std::string type_name = ABVariables::VIDEO_EVENT_TYPE.Value();
	const std::optional<engine::Date> date =
	    engine::Date::parse(ABVariables::VIDEO_EVENT_DATE_ACTIVE.Value());
	// The old start is kept for the comparison below. An unreadable date becomes a default one,
	// and then no definition is scheduled.
	const engine::Date previous_date = std::exchange(s_date_active, date.value_or(engine::Date()));
	// Cleared first, so that an unknown type name leaves no event. If several definitions share
	// the type, the last one wins.
	s_scheduled = nullptr;
	for (const Ptr<VideoEventDefinition>& definition : Data()->m_definitions)
		if (date && EnumHelper::get_string(definition->VideoEventType()) == type_name)
			s_scheduled = definition;

	// With a duration of 3600 the event runs from 0 up to, but not at, 3600 seconds.
	const double elapsed = (Main::Date() - s_date_active).total_seconds();
	const bool is_running = s_scheduled && elapsed >= 0 && elapsed < s_scheduled->Duration();
	const bool was_running = std::exchange(s_is_active, is_running);
	if (is_running != was_running || (is_running && previous_date != s_date_active))
		on_video_event_state_changed_event();
}

FeatureState VideoEventManager::FeatureState()
{
	return s_is_active ? game::FeatureState::Active : game::FeatureState::Invalid;
}

VideoEventType VideoEventManager::ActiveVideoEventType()
{
	// s_is_active is true only if s_scheduled was found, so no null check is needed here.
	return s_is_active ? s_scheduled->VideoEventType() : VideoEventType::Invalid;
}

CurrencyType VideoEventManager::ActiveCurrencyType()
{
	return s_is_active ? s_scheduled->CurrencyType() : CurrencyType::Invalid;
}

double VideoEventManager::SecondsRemaining()
{
	if (!s_is_active) return 0;
	// The end may pass before the next poll clears the flag, hence the lower bound of 0.
	return std::max(0.0, s_scheduled->Duration() - (Main::Date() - s_date_active).total_seconds());
}

bool VideoEventManager::is_active(VideoEventType type)
{
	return s_is_active && type == ActiveVideoEventType();
}

bool VideoEventManager::is_video_available(VideoEventType type)
{
	return is_active(type) && hadrix::NetworkStateManager::isConnected() && NumVideosRemaining() > 0;
}

// ---- The player's progress

void VideoEventManager::save_date()
{
	if (is_saved_date()) return;
	s_saved_date = s_date_active;
	s_num_videos = 0;
	s_is_viewed = false;
}

int32_t VideoEventManager::NumVideosWatched() { return is_saved_date() ? s_num_videos.get() : 0; }

int32_t VideoEventManager::NumVideosRemaining()
{
	// A remote limit of 2 is raised to 3. With a limit of 5 and 6 videos watched the result is 0,
	// not -1.
	return std::max(0,
	                std::max(VIDEO_LIMIT_MIN, ABVariables::VIDEO_EVENT_LIMIT.Value()) - NumVideosWatched());
}

Ptr<RewardCurrency> VideoEventManager::create_reward()
{
	// Asks for a scheduled event, not a running one, so a video that finishes just after the end
	// still pays.
	if (!s_scheduled) return {};
	// Must precede the increment, or the reset for a new event would wipe out this video.
	save_date();
	s_num_videos += 1;
	return std::make_shared<RewardCurrency>(s_scheduled->CurrencyType(), s_scheduled->Amount(),
	                                        RewardSource::VideoEvent);
}

void VideoEventManager::set_viewed()
{
	save_date();
	s_is_viewed = true;
}

} // namespace game
