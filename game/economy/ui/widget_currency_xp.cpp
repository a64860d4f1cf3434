/*
 * Keeps a level badge and an experience bar in step with the player's experience, and swaps the
 * resting bar for an animated one while experience arrives. Completed quests and dismissed screens
 * lead to a refresh, while the experience event starts or prolongs arrival_routine(). The listener
 * and the routine share m_duration: one sets it, the other counts it down. m_coroutine_arrival
 * keeps a second routine from starting beside the first.
 */
#include "game/economy/ui/widget_currency_xp.h"

#include "engine/core/loop.h"
#include "engine/ui/basic_sprite.h"
#include "framework/services/variables/ab_variables.h"
#include "game/economy/player/player_manager.h"
#include "game/quests/quest.h"
#include "game/ui/base/screen_base.h"
#include "game/ui/helpers/ui_helper_counting.h"
#include "game/ui/widgets/widget_player.h"

namespace game {

// Each part is optional in the scene, so an unassigned reference is skipped.
static void toggle(const engine::Ref<WidgetBase>& widget, bool is_shown)
{
	if (widget) is_shown ? widget->show() : widget->dismiss();
}

void WidgetCurrencyXP::add_listeners()
{
	WidgetCurrency::add_listeners();
	listen<&WidgetCurrencyXP::on_currency_xp_changed_listener>(Currency::on_currency_xp_changed_event);
	listen<&WidgetCurrencyXP::on_quest_progress_listener>(Quest::on_quest_progress_event);
	listen<&WidgetCurrencyXP::refresh>(ScreenBase::on_screen_dismiss_event);
}

void WidgetCurrencyXP::on_quest_progress_listener(const Ptr<Quest>& quest)
{
	// Progress events also come for unfinished quests, which leave the widget as it is.
	if (quest && quest->IsComplete()) refresh();
}

void WidgetCurrencyXP::on_show_start()
{
	WidgetCurrency::on_show_start();
	toggle(m_widget_progress_bar_xp_default, /*is_shown=*/true);
}

// ---- The progress

void WidgetCurrencyXP::update_progress_bar(double xp)
{
	int32_t level = 0;
	double span = 0;
	double progress = PlayerManager::get_xp_progress(xp, level, span);
	// Exactly at an unclaimed level, the claimed level's full bar is shown instead of an empty one.
	if (progress <= 0 && level > PlayerManager::Level()) {
		// With level 4 claimed, thresholds of 200 and 300 and xp at 300, the badge stays at 4 and
		// the bar reads 100 of 100.
		level = PlayerManager::Level();
		progress = span =
		    PlayerManager::get_xp_requirement_next() - PlayerManager::get_xp_requirement_current();
	}
	if (m_widget_player) m_widget_player->set_level(level);
	// A span of 0 would make this a division by zero, so the animated bar then keeps its last
	// fill.
	if (span > 0) UIHelper::set_fill(m_progress_bar_xp_animated, progress / span, ProgressBarWidthMax());
	WidgetCurrency::update_progress_bar(progress, span, PlayerManager::IsMaxLevel(), /*is_percentage=*/true);
}

void WidgetCurrencyXP::update_immediate()
{
	WidgetCurrency::update_immediate();
	update_widgets();
	toggle(m_widget_progress_bar_xp_animated, /*is_shown=*/false);
	toggle(m_widget_progress_bar_xp_default, /*is_shown=*/true);
	// The arrival routine dismisses the label, unless it was cut short.
	if (!m_coroutine_arrival) toggle(m_widget_label_percentage, /*is_shown=*/false);
}

void WidgetCurrencyXP::update_widgets()
{
	if (m_widget_player) m_widget_player->refresh();
}

// ---- Arriving experience

void WidgetCurrencyXP::on_currency_xp_changed_listener()
{
	// Set before the check below, so that a gain during a running arrival restarts its countdown
	// instead of starting another routine.
	m_duration = hadrix::ABVariables::XP_SECONDS_DISPLAYED;
	const bool has_parts =
	    m_widget_label_percentage && m_widget_progress_bar_xp_animated && m_widget_progress_bar_xp_default;
	if (has_parts && !m_coroutine_arrival && is_enabled())
		start_coroutine(arrival_routine(), m_coroutine_arrival);
}

engine::Routine WidgetCurrencyXP::arrival_routine()
{
	toggle_arrival_display(/*is_arriving=*/true);
	while (m_duration > 0) {
		co_await engine::next_frame;
		m_duration -= engine::Loop::current().time().delta;
	}
	wait_to_refresh(0.1f);
	toggle_arrival_display(/*is_arriving=*/false);
}

void WidgetCurrencyXP::toggle_arrival_display(bool is_arriving)
{
	toggle(m_widget_label_percentage, is_arriving);
	toggle(m_widget_progress_bar_xp_animated, is_arriving);
	toggle(m_widget_progress_bar_xp_default, !is_arriving);
}

} // namespace game
