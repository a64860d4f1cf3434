#include "game/ui/base/ui_base.h"

#include "engine/motion/tween.h"
#include "engine/ui/exit.h"
#include "engine/ui/panel.h"
#include "engine/ui/touch/late_taps.h"
#include "framework/ads/ad_system.h"
#include "framework/runtime/diagnostics/error_display.h"
#include "framework/runtime/lifecycle/coroutine_helper.h"
#include "game/app/main.h"
#include "game/enums/ui_source.h"
#include "game/save/save_system.h"
#include "game/ui/helpers/ui_helper_motion.h"
#include "game/ui/managers/input_handler.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_manager.h"
#include "game/ui/widgets/widget_button.h"

namespace game {

using hadrix::CoroutineHelper;

// A page that a tap has asked for appears within this many seconds. One that appears later, or is closed by a
// key, must not keep the next tap from what it shows.
static constexpr float SECONDS_TO_APPEAR = 1;

static void expect_second_tap()
{
	if (InputHandler::IdleTime() < SECONDS_TO_APPEAR) engine::ignore_second_tap();
}

bool UIBase::IsIdle() const { return object().active_self() && !IsTransitioning(); }

// ---- Showing

void UIBase::show(const Arguments& arguments)
{
	try {
		invoke_show(arguments);
	} catch (...) {
		hadrix::ErrorDisplay::Instance().log_exception(std::current_exception());
		hide_after_failure();
	}
}

void UIBase::hide_after_failure()
{
	m_wait_for_show_complete.stop();
	m_is_show_in_progress = false;
	object().set_active(false);
	ScreenManager::go_back_to(ScreenManager::home_screen(), {UISource::UIBaseInvokeException});
	send_events_on_dismiss(); // Takes it off its manager's stack, so that the piece below returns.
}

void UIBase::invoke_show(const Arguments& arguments)
{
	finish_dismiss();
	if (object().active_self()) return refresh_for(arguments);
	const UISource source = EnumHelper::get_enum(arguments, UISource::Invalid);
	object().set_active(true);
	m_show_args = arguments;
	if (!m_is_tombstoned) m_show_source = source;
	// Its texts are those of its last visit until complete_show(), and the habitat's board is still hidden.
	set_visible(false);
	m_is_tombstoned = false;
	m_dismiss_source = UISource::Invalid;
	record_time(s_time_show);
	if (is_a(CLASS_NAME_SCREEN)) expect_second_tap();
	on_show_start();
}

void UIBase::set_visible(bool is_visible)
{
	if (!is_a(CLASS_NAME_SCREEN) && !is_a(CLASS_NAME_POPUP)) return;
	if (const auto panel = object().get<engine::UIPanel>()) panel->set_alpha(is_visible ? 1 : 0);
}

void UIBase::on_show_start()
{
	if (!IsValidated()) return dismiss(UISource::InvalidState);
	const float duration = UIHelper::play(m_tweens_show);
	m_is_show_in_progress = true;
	wait_to_call([this] { complete_show(); }, m_wait_for_show_complete);
	wait_to_call([this] { on_wait_for_show_tweens_complete(); }, m_wait_for_show_tweens_complete,
	             duration + 0.01f);
}

void UIBase::complete_show()
{
	m_is_show_in_progress = false;
	set_visible(true);
	add_listeners();
	start_coroutines();
	send_events_on_show();
	if (is_enabled()) wait_to_refresh_end_of_frame(); // A listener may have hidden it.
}

void UIBase::on_wait_for_show_tweens_complete()
{
	const auto fit_touch_areas = [this] {
		for (engine::UIWidget* const widget : object().all_in_children<engine::UIWidget>(false))
			widget->fit_touch_area();
	};
	wait_to_call(fit_touch_areas, m_wait_to_update_colliders);
}

// ---- Dismissing

// Whether a piece that is dismissed by this source goes unasked, perhaps while the player is about to tap it:
// it has been shown for its time, or what it was about has ended.
static bool is_unasked(UISource source)
{
	switch (source) {
	case UISource::PopupAssetBundleDownloadComplete:
	case UISource::PopupCurrencyPremiumSaleTimerComplete:
	case UISource::PopupFestivalStateFestivalStateChanged:
	case UISource::PopupQuestInfoListener:
	case UISource::PopupTimedDimissDelay:
	case UISource::PopupTournamentStateTournamentStateChanged:
	case UISource::PopupVideoEventStateVideoEventStateChanged:
	case UISource::ScreenAnimalAcquiredDismiss:
	case UISource::ScreenEggHatchAutoDismiss:
	case UISource::ScreenFestivalInfoFestivalStateChanged:
	case UISource::ScreenFestivalLauncherFestivalStateChanged:
	case UISource::ScreenFestivalObjectivesFestivalStateChanged:
	case UISource::ScreenTournamentLauncherTournamentStateChanged:
	case UISource::ScreenTournamentLeaderboardConnecting:
	case UISource::ScreenTournamentLeaderboardTournamentStateChanged: return true;
	default: return false;
	}
}

void UIBase::dismiss(UISource source)
{
	if (m_is_dismiss_in_progress || (!object().active_self() && !m_is_tombstoned)) return;
	m_dismiss_source = source;
	record_time(s_time_dismiss);
	if (!m_is_tombstoned) {
		if (is_unasked(source))
			engine::ignore_late_taps();
		else if (is_a(CLASS_NAME_POPUP))
			expect_second_tap();
	}
	on_dismiss_start();
}

void UIBase::on_dismiss_start()
{
	m_is_show_in_progress = false;
	stop_routines();
	remove_listeners();
	m_is_dismiss_in_progress = true;
	// The manager hosts the wait, because this piece runs no routines if it is hidden meanwhile.
	engine::Component* const host =
	    UIManager::Data() ? UIManager::Data() : static_cast<engine::Component*>(this);
	CoroutineHelper::wait_to_call(host, [this] { complete_dismiss(); }, m_wait_for_dismiss_complete);
}

void UIBase::finish_dismiss()
{
	if (!m_is_dismiss_in_progress) return;
	m_wait_for_dismiss_complete.stop();
	complete_dismiss();
}

// Keeps a screen's picture visible until the next screen, or the transition to one that is being loaded, has
// faded in over it. The view would flash black otherwise.
static void hide(UIBase& ui)
{
	constexpr float LINGER_SECONDS = 0.5f;
	if (ui.is_a(UIBase::CLASS_NAME_SCREEN)) engine::UIExit::linger(ui.object(), LINGER_SECONDS);
	ui.object().set_active(false);
}

void UIBase::complete_dismiss()
{
	m_is_dismiss_in_progress = false;
	if (const auto exit = object().get<engine::UIExit>()) exit->play();
	hide(*this);
	m_is_tombstoned = false;
	send_events_on_dismiss();
}

void UIBase::wait_to_dismiss(float seconds, UISource source)
{
	wait_to_call([this, source] { dismiss(source); }, m_wait_to_dismiss, seconds);
}

bool UIBase::navigate_backwards()
{
	validate_disable_input_requests();
	if (IsInputDisabled()) return false;
	dismiss(UISource::NavigateBackwards);
	return true;
}

void UIBase::validate_disable_input_requests()
{
	InterfacePiece::validate_disable_input_requests();
	for (const auto& widget : WidgetsButton())
		if (widget && widget->IsInputDisabled()) widget->validate_disable_input_requests();
}

// ---- Under another piece

void UIBase::tombstone()
{
	if (m_is_dismiss_in_progress || (!object().active_self() && !m_is_tombstoned)) return;
	m_is_tombstoned = true;
	on_tombstone();
}

void UIBase::on_tombstone() { hide(*this); }

void UIBase::resurrect(UISource source)
{
	const bool is_manager =
	    source == UISource::ScreenManagerResurrect || source == UISource::PopupManagerResurrect;
	if (is_manager && m_is_tombstoned && !m_is_dismiss_in_progress) invoke_show({source});
}

// ---- Listening

void UIBase::add_listeners()
{
	InterfacePiece::add_listeners();
	listen<&UIBase::on_interstitial_dismissed_listener>(hadrix::AdSystem::OnInterstitialDismissedEvent);
	listen<&UIBase::on_interstitial_displayed_listener>(hadrix::AdSystem::OnInterstitialDisplayedEvent);
	listen<&UIBase::on_main_midnight_updated_listener>(Main::on_main_midnight_updated_event);
	listen<&UIBase::on_save_system_load_finished_listener>(SaveSystem::on_save_system_load_finished_event);
}

void UIBase::on_interstitial_displayed_listener(const std::string& provider, const std::string&)
{
	if (provider.find("InternalInterstitial") == provider.npos) disable_input(this);
}

void UIBase::on_interstitial_dismissed_listener(const std::string&, const std::string&)
{
	enable_input(this);
}

// ---- Times

void UIBase::record_time(std::map<std::string, double, std::less<>>& times) const
{
	const double now = Main::SecondsInGame();
	for (const char* const kind :
	     {CLASS_NAME_POPUP, CLASS_NAME_SCREEN, CLASS_NAME_TUTORIAL, CLASS_NAME_UI_BASE})
		if (is_a(kind)) times[kind] = now;
	times[ClassName()] = now;
}

static double find_time(const std::map<std::string, double, std::less<>>& times, std::string_view class_name)
{
	const auto at = times.find(class_name);
	return at == times.end() ? -1 : at->second;
}

double UIBase::get_time_show(std::string_view class_name) { return find_time(s_time_show, class_name); }
double UIBase::get_time_dismiss(std::string_view class_name) { return find_time(s_time_dismiss, class_name); }

bool UIBase::is_any_recent(std::string_view class_name, double seconds)
{
	for (const double time : {get_time_show(class_name), get_time_dismiss(class_name)})
		if (time >= 0 && Main::SecondsInGame() - time < seconds) return true;
	return false;
}

double UIBase::SecondsShown() const
{
	const double shown = TimeShown(), dismissed = TimeDismissed();
	return (dismissed > shown ? dismissed : Main::SecondsInGame()) - shown;
}

double UIBase::SecondsSinceLastDismissed() const
{
	return TimeDismissed() <= TimeShown() ? 0 : Main::SecondsInGame() - TimeDismissed();
}

} // namespace game
