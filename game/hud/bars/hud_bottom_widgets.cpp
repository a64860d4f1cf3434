// When the bottom HUD shows the board, the sell zone, the combo bar and the festival counter.
#include "game/base/scene_helpers.h"
#include "game/board/board_manager.h"
#include "game/board/ui/widget_candy.h"
#include "game/board/ui/widget_candy_box.h"
#include "game/board/ui/widget_candy_sell.h"
#include "game/board/ui/widget_egg_box.h"
#include "game/board/ui/widget_merge_combo.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/ui/widget_currency.h"
#include "game/events/festival/festival_manager.h"
#include "game/events/festival/ui/screen_festival_objectives.h"
#include "game/events/festival/ui/widget_currency_festival.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/rewards/wheel/screen_fortune_wheel.h"
#include "game/ui/managers/screen_manager.h"

namespace game {

// The board, the sell zone and the combo bar are dismissed while this holds, even when the caller
// asks for them to be shown. The festival counter does not consult it.
static bool is_habitat_busy() { return ScreenHabitat::IsLoading() || ScreenHabitat::IsMoveMode(); }

// ---- Toggles

void HUDBottom::toggle_board(bool is_visible)
{
	// Stopped before anything else, so that an older delayed request cannot fire later and undo
	// this one.
	m_wait_to_toggle_board.stop();
	if (!m_widget_board) return;
	if (!is_visible || is_habitat_busy() || !ScreenManager::is_active<ScreenHabitat>()) {
		m_widget_board->dismiss();
	} else {
		// Leaving here keeps m_is_tween_skipped_on_board for the next call that gets further, and
		// leaves the sell zone and the combo bar alone.
		if (m_widget_board->IsIdle()) return;
		dismiss_all_except<WidgetBoard>();
		m_widget_board->show(m_is_tween_skipped_on_board);
	}
	// The flag serves a single call, and a dismissal uses it up as well as a show.
	m_is_tween_skipped_on_board = false;
}

void HUDBottom::toggle_candy_sell(bool is_visible)
{
	m_wait_to_toggle_candy_sell.stop();
	if (!m_widget_candy_sell) return;
	// A pending level-up hides the sell zone too, on top of the busy states it shares with the
	// board.
	is_visible = is_visible && !is_habitat_busy() && !PlayerManager::IsPendingLevelUp();
	if (!is_visible || !BoardManager::is_selling_available())
		m_widget_candy_sell->dismiss();
	else if (!m_widget_candy_sell->IsIdle())
		m_widget_candy_sell->show();
}

void HUDBottom::toggle_merge_combo_timer(bool is_visible)
{
	m_wait_to_toggle_merge_combo.stop();
	if (!m_widget_merge_combo) return;
	// There is no IsIdle() test here, so show() is called again even if the bar is already up.
	// Whether combos are unlocked is checked in wait_to_toggle_merge_combo(), not here.
	if (is_visible && !is_habitat_busy())
		m_widget_merge_combo->show();
	else
		m_widget_merge_combo->dismiss();
}

void HUDBottom::toggle_currency_festival(bool is_visible)
{
	m_wait_to_toggle_currency_festival.stop();
	const auto& counter = m_widget_currency_festival;
	if (!counter) return;
	if (is_visible && FestivalManager::FeatureState() == FeatureState::Active &&
	    !ScreenManager::is_active<ScreenFestivalObjectives>()) {
		// Showing the counter also books its own hiding. With m_delay_currency_festival at 2
		// seconds, a gain at 0 shows it at 0.1 and hides it at 2.1; another gain at 1 moves the
		// hiding to 3.1.
		wait_to_toggle_currency_festival(false);
		if (!counter->IsIdle() && !counter->IsShowInProgress()) counter->show();
	} else {
		counter->refresh();
		counter->dismiss();
	}
}

void HUDBottom::toggle_board_overlay(bool is_visible)
{
	if (m_display_board_overlay) m_display_board_overlay->set_active(is_visible);
}

void HUDBottom::wait_to_toggle_board(bool is_visible)
{
	// Just the wish is stored. Whether the habitat is busy or active is judged when the delay
	// ends, inside toggle_board().
	wait_to_call([=, this] { toggle_board(is_visible); }, m_wait_to_toggle_board, m_delay_board);
}

void HUDBottom::wait_to_toggle_candy_sell(bool is_visible)
{
	wait_to_call([=, this] { toggle_candy_sell(is_visible); }, m_wait_to_toggle_candy_sell,
	             m_delay_candy_sell);
}

void HUDBottom::wait_to_toggle_merge_combo(bool is_visible)
{
	// While combos are locked nothing is scheduled, not even a dismissal.
	if (!BoardManager::IsMergeComboUnlocked()) return;
	wait_to_call([=, this] { toggle_merge_combo_timer(is_visible); }, m_wait_to_toggle_merge_combo,
	             m_delay_merge_combo);
}

// A paused counter is about to receive fly-offs, so it stays until it is released.
void HUDBottom::wait_to_toggle_currency_festival(bool is_visible)
{
	const auto toggle = [=, this] {
		// Evaluated when the delay ends. Each time the counter is still paused, another full delay
		// is booked: with a delay of 2 seconds and a pause from 1 to 5, the checks fall at 2, 4
		// and 6, and it hides at 6.
		const bool is_awaited = m_widget_currency_festival && m_widget_currency_festival->IsPaused();
		if (is_awaited && !is_visible) return wait_to_toggle_currency_festival(false);
		toggle_currency_festival(is_visible);
	};
	wait_to_call(toggle, m_wait_to_toggle_currency_festival, is_visible ? 0.1f : m_delay_currency_festival);
}

// ---- The three widgets by class

std::array<WidgetBase*, 3> HUDBottom::board_widgets() const
{
	// These are borrowed pointers and may be null, so the loops below test each one. The festival
	// counter is not among them and is unaffected by dismiss_all_except().
	return {m_widget_board.get(), m_widget_candy_sell.get(), m_widget_merge_combo.get()};
}

WidgetBase* HUDBottom::find_widget(std::string_view class_name) const
{
	for (WidgetBase* const widget : board_widgets())
		if (widget && widget->class_name() == class_name) return widget;
	return nullptr;
}

void HUDBottom::dismiss_all_except(std::string_view class_name)
{
	// A name that matches none of the three dismisses them all.
	for (WidgetBase* const widget : board_widgets())
		if (widget && widget->class_name() != class_name) widget->dismiss();
}

bool HUDBottom::is_idle(std::string_view class_name) const
{
	const WidgetBase* const widget = find_widget(class_name);
	// The bar itself must be idle as well, so a widget at rest inside a moving bar does not count.
	// An unknown class gives false.
	return IsIdle() && widget && widget->IsIdle();
}

bool HUDBottom::is_transitioning(std::string_view class_name) const
{
	const WidgetBase* const widget = find_widget(class_name);
	return IsIdle() && widget && widget->IsTransitioning();
}

// These accessors return the widget whether or not it is shown, unlike Board(), which returns null
// for an inactive board.
WidgetCurrency* HUDBottom::WidgetCurrencyFestival() const { return m_widget_currency_festival.get(); }
WidgetMergeCombo* HUDBottom::WidgetMergeCombo() const { return m_widget_merge_combo.get(); }
engine::SceneObject* HUDBottom::TransformWidgetCandySell() const
{
	return SceneNode(m_widget_candy_sell).get();
}
engine::SceneObject* HUDBottom::TransformWidgetMergeComboTimer() const
{
	return SceneNode(m_widget_merge_combo).get();
}

// ---- What sets the toggles off

void HUDBottom::on_screen_changed(const ScreenBase* screen)
{
	// The habitat brings the board back, a screen that overlays the board keeps it but drops the
	// other two, and any other screen, or none, clears all three. The skip flag has to be set
	// before toggle_board(), which reads and resets it.
	if (screen && screen->is_a(ScreenHabitat::CLASS_NAME)) {
		m_is_tween_skipped_on_board = true;
		toggle_board(true);
	} else if (screen && screen->IsWidgetBoardOverlaid()) {
		dismiss_all_except<WidgetBoard>();
	} else {
		dismiss_all_except();
	}
}

void HUDBottom::on_currency_festival_changed_listener(Currency&, double change, CurrencySource)
{
	// Only gains bring the counter up; spending does not.
	if (change > 0 && !ScreenManager::is_active<ScreenFortuneWheel>()) wait_to_toggle_currency_festival(true);
}

void HUDBottom::on_widget_candy_drag_drop_start_listener(WidgetCandy& widget)
{
	if (widget.CanSell()) wait_to_toggle_candy_sell(true);
}

// ---- The board's widgets

WidgetBoard* HUDBottom::Board() const
{
	// The lookups by box and by egg go through this, so they return null while the board is hidden
	// even though its widget exists.
	return QuibHelper::is_active(m_widget_board) ? m_widget_board.get() : nullptr;
}

WidgetCandyBox* HUDBottom::get_widget_candy_box(const BoardSocket* socket) const
{
	const WidgetBoardSocket* const widget = get_widget_board_socket(socket);
	return widget ? widget->get_widget<WidgetCandyBox>() : nullptr;
}

WidgetCandyBox* HUDBottom::get_widget_candy_box(const std::shared_ptr<CandyBox>& box) const
{
	return Board() ? Board()->get_widget_candy_box(box) : nullptr;
}

WidgetEgg* HUDBottom::get_widget_egg(const std::shared_ptr<Egg>& egg) const
{
	return Board() ? Board()->get_widget_egg(egg) : nullptr;
}

WidgetEggBox* HUDBottom::get_widget_egg_box(const BoardSocket* socket) const
{
	const WidgetBoardSocket* const widget = get_widget_board_socket(socket);
	return widget ? widget->get_widget<WidgetEggBox>() : nullptr;
}

} // namespace game
