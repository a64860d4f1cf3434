#include "game/board/ui/widget_merge_combo.h"

#include "engine/content/texts.h"
#include "engine/ui/sprite.h"
#include "game/board/board_manager.h"
#include "game/board/candy_merge_data.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/hud/flyoffs/flyoff_texts.h"

#include <algorithm>

namespace game {

void WidgetMergeCombo::drain_merge_combo_timer() { start_coroutine(drain_routine(), m_coroutine_drain); }

engine::Routine WidgetMergeCombo::drain_routine()
{
	float left = 1;
	while (left > 0) {
		co_await engine::next_frame;
		left = BoardManager::SecondsRemainingMergeCombo() / BoardManager::MERGE_COMBO_TIMEOUT;
		if (m_progress_bar) m_progress_bar->set_fill_amount(left);
	}
	dismiss();
}

bool WidgetMergeCombo::IsMergeComboEncouraging()
{
	return BoardManager::MergeComboLength() % BoardManager::MERGE_COMBO_FREQUENCY == 0;
}

void WidgetMergeCombo::encourage(const CandyMergeData& data)
{
	const int32_t times = data.ComboLength / BoardManager::MERGE_COMBO_FREQUENCY;
	if (data.ComboLength % BoardManager::MERGE_COMBO_FREQUENCY != 0 || times < 1 ||
	    m_loc_keys_encouragement.empty())
		return;
	const size_t index = std::min(m_loc_keys_encouragement.size(), size_t(times)) - 1;
	WidgetBoardSocket* const socket =
	    HUD::Bottom() ? HUD::Bottom()->get_widget_board_socket(data.SocketTarget) : nullptr;
	FlyoffManager::show_flyoff<FlyoffMergeCombo>({.BezierOptions = {.Start = socket},
	                                              .Text = engine::Texts::get(m_loc_keys_encouragement[index]),
	                                              .ShowDelay = 0.75f});
}

void WidgetMergeCombo::on_candy_merged_listener(const CandyMergeData& data)
{
	if (!BoardManager::IsMergeComboActive()) return;
	drain_merge_combo_timer();
	encourage(data);
}

void WidgetMergeCombo::on_show_start()
{
	WidgetBase::on_show_start();
	drain_merge_combo_timer();
}

void WidgetMergeCombo::add_listeners()
{
	WidgetBase::add_listeners();
	listen<&WidgetMergeCombo::on_candy_merged_listener>(BoardManager::on_candy_merged_event);
}

} // namespace game
