/*
 * Teaches selling by leaving one candy with no use but a sale and replaying a drag prompt from it
 * to the sell zone. TutorialCandySell picks the candy, restricts it, runs the prompt and lifts the
 * restrictions at the end. TutorialCandySell_00 decides when this happens: board events call
 * show_tutorial, which puts itself off while the cooldown runs or the player is busy, and then
 * shows the step or only its hint, depending on a saved count of past showings.
 */
#include "game/tutorials/chains/tutorial_candy_sell.h"

#include "engine/motion/tween_values.h"
#include "game/base/cooldown.h"
#include "game/board/board_manager.h"
#include "game/board/candy.h"
#include "game/board/candy_manager.h"
#include "game/board/ui/widget_candy.h"
#include "game/enums/ui_source.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/tutorials/drag_prompt.h"
#include "game/tutorials/hints/widget_hint_kinds.h"
#include "game/tutorials/tutorial_trigger.h"
#include "game/ui/helpers/ui_helper_displays.h"

namespace game {

static const TutorialSteps<TutorialCandySell_00> s_steps;

Ptr<Candy> TutorialCandySell::get_candy() { return BoardManager::find_candy_min(); }

void TutorialCandySell::on_show_start()
{
	TutorialInteraction::on_show_start();
	hide_tween_prompt();
	m_candy = get_candy();
	// The dismissal starts inside this method, so an override has to check IsDismissInProgress()
	// after calling it.
	if (!m_candy) return dismiss(UISource::NullReference);
	// These flags stay on the candy itself, so on_dismiss_start has to clear them or the candy
	// could not be fed, moved or merged after the step.
	m_candy->set_CanFeed(false);
	m_candy->set_CanMove(false);
	m_candy->set_CanMerge(false);
	m_candy->set_CanSell(true);
}

engine::SceneObject* TutorialCandySell::get_target_transform()
{
	// The prompt starts from this widget, so it must be looked up before play_tween_prompt runs.
	m_widget_candy = HUD::Bottom()->get_widget_candy(m_candy);
	play_tween_prompt();
	return SceneNode(m_widget_candy).get();
}

void TutorialCandySell::hide_tween_prompt() { UIHelper::set_displayed(m_tween_prompt, false); }

void TutorialCandySell::play_tween_prompt()
{
	const engine::SceneObject* const zone = HUD::Bottom()->TransformWidgetCandySell();
	// A drag can end after its sale has begun the dismissal; the prompt must not start again then.
	if (IsDismissInProgress() || !zone) return;
	DragPrompt::play(m_tween_prompt.get(), m_widget_candy.get(), zone->world_position());
}

void TutorialCandySell::add_listeners()
{
	TutorialInteraction::add_listeners();
	dismiss_on<UISource::Tutorial>(CandyManager::on_candy_sold_event);
	// The prompt hides while the player drags and returns if the candy is dropped without a sale.
	listen<&TutorialCandySell::hide_tween_prompt>(WidgetCandy::on_widget_candy_drag_drop_start_event);
	listen<&TutorialCandySell::play_tween_prompt>(WidgetCandy::on_widget_candy_drag_drop_end_event);
}

void TutorialCandySell::on_dismiss_start()
{
	TutorialInteraction::on_dismiss_start();
	// The candy may be gone by now, sold by the player, or may never have been found.
	if (m_candy && BoardManager::is_consumable(m_candy)) m_candy->clear_restrictions();
}

// ---- TutorialCandySell_00

static constexpr double RETRY_DELAY = 1; // seconds

static CooldownVolatile s_cooldown;
static engine::RoutineSlot s_wait_to_show_tutorial;

static Saved<int32_t>& show_count()
{
	// The upper bound is one below the largest int32_t, so adding 1 to the count at a dismissal
	// cannot overflow.
	static Saved<int32_t> s_show_count{TutorialCandySell_00::SAVE_KEY_SHOW_COUNT, 0, {0, INT32_MAX - 1}};
	return s_show_count;
}

int32_t TutorialCandySell_00::ShowCount() { return show_count(); }

static void on_board_changed_listener()
{
	if (BoardManager::is_selling_available()) TutorialCandySell_00::show_tutorial();
}

void TutorialCandySell_00::register_step()
{
	TutorialManager::register_repeatable<Self, WidgetHintCandySell, &show_tutorial>();
	TutorialTrigger<Self>::listen<&on_board_changed_listener>(BoardManager::on_candy_box_opened_event);
	TutorialTrigger<Self>::listen<&on_board_changed_listener>(BoardManager::on_candy_created_event);
	TutorialTrigger<Self>::listen<&on_board_changed_listener>(WidgetBoard::on_widget_board_show_event);
}

void TutorialCandySell_00::show_tutorial()
{
	// A board event can arrive while a retry is pending. Stopping the old one first keeps a single
	// call scheduled.
	s_wait_to_show_tutorial.stop();
	if (!BoardManager::is_selling_available()) return;
	// The end of the cooldown is known, so one wait covers it; a busy player is checked again
	// every RETRY_DELAY. Each retry tests all the conditions anew.
	if (s_cooldown.IsActive())
		return TutorialManager::wait_to_call(&show_tutorial, s_wait_to_show_tutorial,
		                                     s_cooldown.SecondsRemaining());
	if (TutorialManager::is_ui_busy() || !HUD::Bottom()->IsBoardIdle())
		return TutorialManager::wait_to_call(&show_tutorial, s_wait_to_show_tutorial, RETRY_DELAY);
	// With a limit of 1, the first showing finds a count of 0 and runs the step. Its dismissal
	// raises the count to 1, so the next call skips the step and leaves the hint.
	if (ShowCount() >= SHOW_LIMIT) TutorialManager::skip<Self>();
	TutorialManager::show_hint_or_step<Self, WidgetHintCandySell>();
}

void TutorialCandySell_00::start_cooldown(float duration) { s_cooldown.start(duration); }

void TutorialCandySell_00::on_show_start()
{
	TutorialCandySell::on_show_start();
	// The sell zone stays closed if the base class found no candy and is already dismissing the
	// step.
	if (!IsDismissInProgress()) HUD::Bottom()->toggle_candy_sell(true);
}

void TutorialCandySell_00::on_dismiss_start()
{
	TutorialCandySell::on_dismiss_start();
	HUD::Bottom()->toggle_candy_sell(false);
	start_cooldown(m_cooldown_duration);
	show_count() = ShowCount() + 1;
}

} // namespace game
