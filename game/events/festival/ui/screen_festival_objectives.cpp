#include "game/events/festival/ui/screen_festival_objectives.h"

#include "engine/content/texts.h"
#include "engine/ui/label.h"
#include "framework/services/session/network_state_manager.h"
#include "framework/services/variables/ab_variables.h"
#include "game/ads/incentivize_manager.h"
#include "game/app/main.h"
#include "game/base/saved_time.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/enums/ui_source.h"
#include "game/events/festival/festival_manager.h"
#include "game/events/festival/ui/screen_festival_info.h"
#include "game/events/festival/ui/screen_festival_launcher.h"
#include "game/events/festival/ui/widget_currency_festival.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/quests/objectives/meta_objective.h"
#include "game/save/saved.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/widgets/widget_button.h"
#include "game/util/collection_helper.h"

namespace game {

using engine::Texts;
using hadrix::ABVariables;

static Saved<int32_t> s_num_videos_watched{"ScreenFestivalObjectives::NumVideosWatched", 0, {.min = 0}};
static SavedTime s_time_video_reset{"ScreenFestivalObjectives::TimeVideoReset", by_next_reset};

// ---- The list

ScreenScrollable::Entries ScreenFestivalObjectives::build_data()
{
	IsDataDirty = false;
	const FestivalManager::MetaObjectives& tracks = FestivalManager::get_meta_objectives();
	return {tracks.begin(), tracks.end()};
}

void ScreenFestivalObjectives::on_show_start()
{
	ScreenScrollable::on_show_start();
	if (HUDBottom* const hud = HUD::Bottom()) hud->toggle_currency_festival(false); // this screen has its own
	rebuild_data();
	snap_to_target();
}

// The first track with a reward to claim, or else the first unfinished one.
void ScreenFestivalObjectives::snap_to_target()
{
	const FestivalManager::MetaObjectives& tracks = FestivalManager::get_meta_objectives();
	if (tracks.empty()) return;
	const auto has_reward = [](const Ptr<MetaObjective>& track) {
		return track && track->get_num_rewards_ready() > 0;
	};
	const auto is_unfinished = [](const Ptr<MetaObjective>& track) {
		return track && track->get_progress_percent() < 1;
	};
	const Ptr<MetaObjective> ready = CollectionHelper::find(tracks, has_reward);
	snap_to_data(ready ? ready : CollectionHelper::find(tracks, is_unfinished));
}

// Returns false from the festival's last day on: it ends with the daily reset that would bring new videos.
static bool are_more_videos_coming()
{
	constexpr double MARGIN = 60; // seconds
	return FestivalManager::can_use_currency() &&
	       FestivalManager::get_seconds_until_state(FeatureState::Concluding) >
	           Main::SecondsUntilMidnight() + MARGIN;
}

static bool are_all_videos_watched()
{
	return s_num_videos_watched >= ABVariables::FESTIVAL_VIDEO_LIMIT.Value();
}

void ScreenFestivalObjectives::refresh()
{
	ScreenScrollable::refresh();
	for (const auto& button : {m_widget_button_currency_festival, m_widget_button_festival_launcher})
		if (button) button->set_IsAvailable(FestivalManager::IsActive());
	UIHelper::set_loc(m_label_title, FestivalManager::get_loc_key(LocKeyType::Title));
	UIHelper::set_value(m_label_video_amount, ABVariables::FESTIVAL_VIDEO_AMOUNT.Value());
	if (m_widget_button_watch_video)
		m_widget_button_watch_video->set_IsAvailable(FestivalManager::can_use_currency() &&
		                                             is_video_available());
	UIHelper::set_displayed(m_display_video_timer, are_all_videos_watched() && are_more_videos_coming());
	start_timer(m_label_festival_timer);
	start_timer(m_label_video_timer);
}

WidgetCurrencyFestival* ScreenFestivalObjectives::WidgetCurrencyFestival() const
{
	return m_widget_currency_festival.get();
}

double ScreenFestivalObjectives::get_timer_seconds(Label label)
{
	return label == m_label_video_timer ? Main::SecondsUntilMidnight() : FestivalManager::SecondsCountdown();
}

void ScreenFestivalObjectives::add_listeners()
{
	ScreenScrollable::add_listeners();
	listen<&ScreenFestivalObjectives::on_festival_state_changed_listener>(
	    FestivalManager::on_festival_state_changed_event);
	listen<&ScreenFestivalObjectives::on_festival_state_changed_listener>(
	    FestivalManager::on_festival_ended_event);
	listen<&ScreenFestivalObjectives::refresh>(hadrix::NetworkStateManager::OnConnectedEvent);
}

// Says why a festival that is not active cannot be played.
static std::string get_state_text()
{
	const FeatureState state = FestivalManager::FeatureState();
	return Texts::get(state == FeatureState::Preview      ? "PHRASE_FESTIVAL_PREVIEW"
	                  : state == FeatureState::Concluding ? "PHRASE_FESTIVAL_CONCLUDING"
	                                                      : "PHRASE_FESTIVAL_NONE");
}

// ---- Videos

bool ScreenFestivalObjectives::is_video_available()
{
	if (s_time_video_reset < Main::CurrentTime()) {
		s_num_videos_watched = 0;
		s_time_video_reset = Main::Midnight();
	}
	return IncentivizeManager::is_available(game::IncentType::Video) && !are_all_videos_watched();
}

void ScreenFestivalObjectives::on_watch_video_click()
{
	if (FestivalManager::IsActive()) ScreenScrollable::on_watch_video_click();
}

void ScreenFestivalObjectives::on_watch_video_unavailable_click()
{
	std::string message;
	if (!FestivalManager::IsActive())
		message = get_state_text();
	else if (!FestivalManager::can_use_currency())
		message = Texts::get("PHRASE_FESTIVAL_TRACK_DONE");
	else if (are_all_videos_watched())
		message = Texts::format("PHRASE_VIDEOS_REMAINING", {0, ABVariables::FESTIVAL_VIDEO_LIMIT.Value()});
	else if (IncentivizeManager::is_available(game::IncentType::Video, message))
		return on_watch_video_click(); // The connection is so new that its event has not come yet.
	show_flyoff_text(message, m_widget_button_watch_video.get());
}

bool ScreenFestivalObjectives::on_incent_complete(game::IncentType type, int32_t points)
{
	if (type == game::IncentType::Invalid || points < 1) return false;
	const CurrencyDelta delta(CurrencyType::Festival, ABVariables::FESTIVAL_VIDEO_AMOUNT.Value(),
	                          CurrencySource::VideoFestival);
	CurrencyManager::add_amount(delta);
	FlyoffManager::show_flyoffs(this, delta, m_widget_button_watch_video, /*show_text=*/true,
	                            /*add_duration_text=*/false);
	s_num_videos_watched += 1;
	refresh();
	return true;
}

// ---- Taps

void ScreenFestivalObjectives::on_currency_festival_click()
{
	ScreenManager::show<ScreenShop>({UISource::ScreenFestivalObjectivesButtonCurrencyFestival});
}

void ScreenFestivalObjectives::on_info_click()
{
	ScreenManager::show<ScreenFestivalInfo>({UISource::ScreenFestivalObjectivesButtonInfo});
}

void ScreenFestivalObjectives::on_launcher_click()
{
	ScreenManager::show<ScreenFestivalLauncher>({UISource::ScreenFestivalObjectivesButtonLauncher});
}

void ScreenFestivalObjectives::on_launcher_unavailable_click()
{
	show_flyoff_text(get_state_text(), m_widget_button_festival_launcher.get());
}

} // namespace game
