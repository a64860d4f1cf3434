/*
 * Opens the announcement of a video event when its flag is raised, keeps its text and timer
 * current, and closes it when the event stops being active. show_if_pending() requires a template
 * and an active event that was not yet viewed, and on_show_start() then marks the event as viewed,
 * which blocks another showing.
 */
#include "game/ads/ui/popup_video_event_state.h"

#include "game/ads/video_event_manager.h"
#include "game/enums/ui_source.h"
#include "game/rewards/wheel/screen_fortune_wheel.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_template_manager.h"

namespace game {

static bool is_event_active() { return VideoEventManager::FeatureState() == FeatureState::Active; }

bool PopupVideoEventState::show_if_pending(UISource source)
{
	if (!IsPending() || !UITemplateManager::has_template(CLASS_NAME)) return false;
	if (!is_event_active() || VideoEventManager::IsViewed()) return false;
	// The flag is lowered only here, so a request refused above stays raised and can succeed on a
	// later call.
	IsPending() = false;
	PopupManager::show<PopupVideoEventState>({source});
	return true;
}

void PopupVideoEventState::on_show_start()
{
	PopupBase::on_show_start();
	if (is_event_active()) VideoEventManager::set_viewed();
}

void PopupVideoEventState::refresh()
{
	UIHelper::set_loc(m_label_description, "DESCRIPTION_VIDEO_EVENT",
	                  Arguments{VideoEventManager::NumVideosRemaining()});
	start_timer(m_label_timer);
}

double PopupVideoEventState::get_timer_seconds(Label) { return VideoEventManager::SecondsRemaining(); }

void PopupVideoEventState::add_listeners()
{
	PopupBase::add_listeners();
	listen<&PopupVideoEventState::on_video_event_state_changed_listener>(
	    VideoEventManager::on_video_event_state_changed_event);
}

void PopupVideoEventState::on_video_event_state_changed_listener()
{
	is_event_active() ? refresh() : dismiss(UISource::PopupVideoEventStateVideoEventStateChanged);
}

void PopupVideoEventState::on_go_click()
{
	dismiss(UISource::PopupVideoEventStateButtonGo);
	// The popup closes for every event type, but only the fortune wheel has a screen to go on to.
	if (VideoEventManager::is_active(VideoEventType::FortuneWheel))
		ScreenManager::show<ScreenFortuneWheel>({UISource::PopupVideoEventStateButtonGo});
}

} // namespace game
