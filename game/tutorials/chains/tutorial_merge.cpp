#include "game/tutorials/chains/tutorial_merge.h"

#include "engine/motion/tween_values.h"
#include "game/base/cooldown.h"
#include "game/board/board_manager.h"
#include "game/board/candy.h"
#include "game/board/ui/widget_candy.h"
#include "game/enums/ui_source.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/tutorials/drag_prompt.h"
#include "game/tutorials/hints/widget_hint_kinds.h"
#include "game/tutorials/tutorial_trigger.h"
#include "game/ui/helpers/ui_helper_displays.h"

namespace game {

static const TutorialSteps<TutorialMerge_00> s_steps;

TutorialMerge::Candies TutorialMerge::get_candies() { return BoardManager::find_merge_pair(); }

void TutorialMerge::on_show_start()
{
	TutorialInteraction::on_show_start();
	hide_tween_prompt();
	m_candies = get_candies();
	if (!CandySource() || !CandyTarget()) return dismiss(UISource::NullReference);
	CandySource()->set_CanFeed(false);
	CandySource()->set_CanMove(false);
	CandySource()->set_CanMerge(true);
	CandySource()->set_CanSell(false);
}

engine::SceneObject* TutorialMerge::get_target_transform()
{
	m_widget_candy_source = HUD::Bottom()->get_widget_candy(CandySource());
	m_widget_candy_target = HUD::Bottom()->get_widget_candy(CandyTarget());
	play_tween_prompt();
	return SceneNode(m_widget_candy_source).get();
}

void TutorialMerge::hide_tween_prompt() { UIHelper::set_displayed(m_tween_prompt, false); }

void TutorialMerge::play_tween_prompt()
{
	if (IsDismissInProgress() || !m_widget_candy_source) return;
	const auto& target = m_widget_candy_target ? m_widget_candy_target : m_widget_candy_source;
	DragPrompt::play(m_tween_prompt.get(), m_widget_candy_source.get(), target->SocketCenter());
}

void TutorialMerge::position_interaction()
{
	TutorialInteraction::position_interaction();
	if (!IsDismissInProgress() && m_widget_candy_target && m_highlight)
		m_lifted_candy_target.lift(m_widget_candy_target->object(), *m_highlight);
}

void TutorialMerge::revert_interaction()
{
	TutorialInteraction::revert_interaction();
	m_lifted_candy_target.put_back(/*restore_position=*/false);
}

void TutorialMerge::add_listeners()
{
	TutorialInteraction::add_listeners();
	dismiss_on<UISource::Tutorial>(BoardManager::on_candy_merged_event);
	listen<&TutorialMerge::on_candy_removed_listener>(BoardManager::on_candy_removed_event);
	listen<&TutorialMerge::hide_tween_prompt>(WidgetCandy::on_widget_candy_drag_drop_start_event);
	// The player may have moved the second candy to another socket.
	listen<&TutorialMerge::play_tween_prompt>(WidgetCandy::on_widget_candy_drag_drop_end_event);
}

// The player can also feed or sell the second candy, and then there is nothing left to merge.
void TutorialMerge::on_candy_removed_listener(BoardSocket&, const Ptr<Candy>& candy)
{
	if (candy == CandySource() || candy == CandyTarget()) dismiss(UISource::TutorialListener);
}

void TutorialMerge::on_dismiss_start()
{
	TutorialInteraction::on_dismiss_start();
	if (CandySource() && BoardManager::is_consumable(CandySource())) CandySource()->clear_restrictions();
}

// ---- TutorialMerge_00

static CooldownVolatile s_cooldown;

void TutorialMerge_00::register_step()
{
	TutorialManager::register_repeatable<Self, WidgetHintMerge, &show_tutorial>();
}

void TutorialMerge_00::show_tutorial()
{
	if (s_cooldown.IsActive() || TutorialManager::is_ui_busy() || !HUD::Bottom()->IsBoardIdle()) return;
	if (BoardManager::find_merge_pair().first) TutorialManager::show_hint_or_step<Self, WidgetHintMerge>();
}

void TutorialMerge_00::start_cooldown(float duration) { s_cooldown.start(duration); }

void TutorialMerge_00::on_dismiss_start()
{
	TutorialMerge::on_dismiss_start();
	start_cooldown(m_cooldown_duration);
}

} // namespace game
