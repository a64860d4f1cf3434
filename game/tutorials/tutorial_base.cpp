/*
 * Runs one tutorial step from its show to its destruction. Showing takes the input locks and ducks
 * the music if the step's fields ask for it, fills in the current page and raises the backdrop;
 * on_dismiss_start() gives these back. Taps turn the pages until the last one dismisses the step.
 * A rewarded video hides the step first, and its result dismisses it.
 */
#include "game/tutorials/tutorial_base.h"

#include "engine/content/texts.h"
#include "engine/ui/touch/late_taps.h"
#include "game/app/main.h"
#include "game/enums/ui_source.h"
#include "game/fx/sound/sound_manager.h"
#include "game/hud/bars/hud.h"
#include "game/tutorials/tutorial_manager.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/base/screen_base.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_manager.h"

namespace game {

static constexpr double DESTROY_DELAY = 1; // seconds after the dismissal

const std::string& TutorialBase::ChainName() const { return TutorialManager::get_chain_name(this); }
double TutorialBase::Duration() const { return Main::SecondsInGame() - TimeShown(); }

double TutorialBase::SecondsChain() const
{
	// A start at 100 and a dismissal at 130 give 30. If the dismissal time is not after the start,
	// the clock counts instead, so 150 gives 50.
	const double start = TutorialManager::get_time_chain_start(ChainName());
	return (TimeDismissed() > start ? TimeDismissed() : Main::SecondsInGame()) - start;
}

// ---- Showing and dismissing

void TutorialBase::on_show_start()
{
	UIBase::on_show_start();
	// The base call can already have begun the dismissal, and locks taken now would come too late
	// for on_dismiss_start() to release.
	if (IsDismissInProgress()) return;
	if (m_disable_ui) lock_ui();
	if (m_duck_music) SoundManager::duck_music();
	set_text_step();
	UIManager::enable_backdrop(this, m_backdrop_type, /*is_instant=*/false);
}

void TutorialBase::on_dismiss_start()
{
	UIBase::on_dismiss_start();
	if (m_disable_ui) unlock_ui();
	if (m_duck_music) SoundManager::lift_music();
	UIManager::disable_backdrop(this, m_backdrop_type);
}

void TutorialBase::on_tombstone()
{
	UIBase::on_tombstone();
	// Only the backdrop goes here; the input locks and the ducked music stay until the dismissal.
	UIManager::disable_backdrop(this, m_backdrop_type);
}

void TutorialBase::send_events_on_show()
{
	UIBase::send_events_on_show();
	on_tutorial_show_event(this);
}

void TutorialBase::send_events_on_dismiss()
{
	UIBase::send_events_on_dismiss();
	on_tutorial_dismiss_event(this);
	TutorialManager::wait_to_call([this] { object().destroy(); }, m_wait_to_destroy, DESTROY_DELAY);
}

void TutorialBase::on_save_system_load_finished_listener()
{
	if (TutorialManager::is_complete(this)) dismiss(UISource::Tutorial);
}

bool TutorialBase::navigate_backwards() { return m_dismisses_on_hardware && UIBase::navigate_backwards(); }

// ---- Input locks

void TutorialBase::lock_ui()
{
	HUD::disable_input(this);
	// Recorded only if the toggle reports success, so that unlock_ui() releases just what was
	// locked here.
	if (PopupManager::toggle_input_top_popup(this, /*is_enabled=*/false))
		m_locked.emplace_back(PopupManager::stack().back().get());
	if (ScreenManager::toggle_input_top_screen(this, /*is_enabled=*/false))
		m_locked.emplace_back(ScreenManager::stack().back().get());
}

// Another popup or screen may be on top by now, so the locks are released where they were taken.
void TutorialBase::unlock_ui()
{
	HUD::enable_input(this);
	// A piece destroyed meanwhile is skipped, and the emptied list prevents a second release.
	for (const engine::Ref<UIBase>& piece : std::exchange(m_locked, {}))
		if (piece) piece->enable_input(this);
}

// ---- Pages

void TutorialBase::set_text_step()
{
	// A tap that was meant for what was there before must not turn the page unread.
	if (m_disable_ui) engine::ignore_late_taps();
	const size_t page = size_t(m_index_text_step);
	for (size_t i = 0; i < m_display_text_step.size(); ++i)
		UIHelper::set_displayed(m_display_text_step[i], i == page);
	// A page without a key keeps the previous text.
	if (page < m_localization_keys.size())
		UIHelper::set_value(m_label_text_step, engine::Texts::get(m_localization_keys[page]));
}

void TutorialBase::on_text_step_click()
{
	// Raised before the page turns, so listeners still see the index of the tapped page.
	on_tutorial_click_event(this);
	// With three keys, taps at index 0 and 1 turn the page and a tap at 2 dismisses; with no keys,
	// the first tap does.
	if (size_t(m_index_text_step) + 1 >= m_localization_keys.size())
		return dismiss(UISource::TutorialTextStep);
	++m_index_text_step;
	set_text_step();
}

// ---- Rewarded video

void TutorialBase::on_watch_video_click()
{
	tombstone();
	UIBase::on_watch_video_click();
	// A busy ad system ignores the request, and no result would ever end the hidden step.
	if (UIManager::IncentRequester() != this) dismiss(UISource::TutorialIncentComplete);
}

bool TutorialBase::on_incent_complete(game::IncentType /*type*/, int32_t /*points*/)
{
	// Type and points do not matter: the step is hidden by now, so whatever result arrives ends
	// it.
	dismiss(UISource::TutorialIncentComplete);
	return true;
}

} // namespace game
