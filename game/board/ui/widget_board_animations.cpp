// WidgetBoard's merge and box opening animations.
#include "engine/content/texts.h"
#include "engine/core/random.h"
#include "game/animals/eggs/egg.h"
#include "game/animals/eggs/egg_box.h"
#include "game/board/board_socket.h"
#include "game/board/candy.h"
#include "game/board/candy_box.h"
#include "game/board/ui/widget_board.h"
#include "game/board/ui/widget_board_box.h"
#include "game/board/ui/widget_candy.h"
#include "game/economy/wallet/currency_box.h"
#include "game/enums/ui_source.h"
#include "game/events/lucky/lucky_event.h"
#include "game/events/lucky/lucky_event_box.h"
#include "game/events/lucky/ui/popup_lucky_event.h"
#include "game/fx/effects/visual_effects_manager.h"
#include "game/fx/sound/sound_manager.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/ui/managers/popup_manager.h"

#include <algorithm>
#include <cmath>

namespace game {

using engine::lerp;
using engine::Vec3;

static constexpr Vec3 FULL_SIZE{1, 1, 1};

// ---- Merges

void WidgetBoard::on_candy_merged_listener(const CandyMergeData& data)
{
	update_time_valid_spawn();
	WidgetBoardSocket* const from = get_widget_board_socket(data.SocketSource);
	WidgetBoardSocket* const to = get_widget_board_socket(data.SocketTarget);
	// Either candy may come from a merge that is still being shown; its widget cannot serve in both.
	finish_merge(from);
	finish_merge(to);
	auto* const source = from ? from->get_widget<WidgetCandy>() : nullptr;
	auto* const target = to ? to->get_widget<WidgetCandy>() : nullptr;
	if (!source || !target) return; // no animation; the sockets show their new contents at once
	from->detach_widget();
	from->remove_widget_candy_ghost();
	to->create_widget_candy_ghost();
	m_active_candy_merges.emplace_back(data, source, target, to);
	bring_to_front(*target);
	bring_to_front(*source);
}

void WidgetBoard::finish_merge(const WidgetBoardSocket* target)
{
	std::erase_if(m_active_candy_merges, [&](ActiveCandyMerge& merge) {
		if (merge.SocketTarget.get() != target || !merge.is_alive()) return false;
		while (update_active_merge(merge)) merge.TimeElapsed += 1; // a second passes a step at least
		return true;
	});
}

void WidgetBoard::update_active_merges(float delta)
{
	std::erase_if(m_active_candy_merges, [&](ActiveCandyMerge& merge) {
		merge.TimeElapsed += delta;
		if (merge.is_alive()) return !update_active_merge(merge);
		drop(merge);
		return true;
	});
}

bool WidgetBoard::update_active_merge(ActiveCandyMerge& merge)
{
	switch (merge.State) {
	case CandyMergeState::Split: update_active_merge_split(merge); return true;
	case CandyMergeState::Shake: update_active_merge_shake(merge); return true;
	case CandyMergeState::Smash: update_active_merge_smash(merge); return true;
	default: return update_active_merge_scale(merge);
	}
}

// Abandons a merge animation: pools the detached widget and lets the socket show its current object.
void WidgetBoard::drop(ActiveCandyMerge& merge)
{
	if (ActiveCandyMerge::is_merging(merge.WidgetSource, merge.Data.Candy_00))
		merge.WidgetSource->return_to_pool(/*send_to_recycling=*/true);
	if (!merge.SocketTarget || merge.SocketTarget->WidgetObject() != merge.WidgetTarget.get()) return;
	if (merge.SocketTarget->State() == WidgetBoardObjectState::CandyMerging)
		merge.SocketTarget->remove_widget();
}

float WidgetBoard::world_per_view_unit() const { return (m_cells ? *m_cells : object()).world().scale.x; }

Vec3 WidgetBoard::merge_position(const ActiveCandyMerge& merge, float side) const
{
	return merge.SocketTarget->Center() + Vec3{side * m_offset_x_merge * world_per_view_unit(), 0};
}

void WidgetBoard::update_active_merge_split(ActiveCandyMerge& merge)
{
	const float part = std::min(merge.TimeElapsed / m_duration_merge_split, 1.f);
	if (part >= 1) {
		merge.State = CandyMergeState::Shake;
		merge.TimeElapsed -= m_duration_merge_split;
	}
	merge.WidgetSource->toggle_interactable(false); // the end of its drag has switched it on
	merge.WidgetTarget->object().set_world_position(
	    lerp(merge.PositionStartTarget, merge_position(merge, -1), part));
	merge.WidgetSource->object().set_world_position(
	    lerp(merge.PositionStartSource, merge_position(merge, 1), part));
	merge.WidgetTarget->object().set_scale(lerp(merge.ScaleStartTarget, FULL_SIZE, part));
	merge.WidgetSource->object().set_scale(lerp(merge.ScaleStartSource, FULL_SIZE, part));
}

Vec3 WidgetBoard::add_shake_offset(Vec3 place) const
{
	static engine::Random s_random(1); // separate generator, so visuals never affect the rules' draws
	const float angle = s_random.range(0.f, 6.2831853f), within = std::sqrt(s_random.range(0.f, 1.f));
	const float way = m_radius_merge_shake * world_per_view_unit() * s_random.range(0.1f, 1.f) * within;
	return place + Vec3{std::cos(angle) * way, std::sin(angle) * way};
}

void WidgetBoard::update_active_merge_shake(ActiveCandyMerge& merge)
{
	if (merge.TimeElapsed >= m_duration_merge_shake) {
		merge.State = CandyMergeState::Smash;
		merge.TimeElapsed -= m_duration_merge_shake;
	}
	merge.WidgetTarget->object().set_world_position(add_shake_offset(merge_position(merge, -1)));
	merge.WidgetSource->object().set_world_position(add_shake_offset(merge_position(merge, 1)));
}

void WidgetBoard::update_active_merge_smash(ActiveCandyMerge& merge)
{
	const float part = std::min(merge.TimeElapsed / m_duration_merge_smash, 1.f);
	const Vec3 center = merge.SocketTarget->Center();
	merge.WidgetTarget->object().set_world_position(lerp(merge_position(merge, -1), center, part));
	merge.WidgetSource->object().set_world_position(lerp(merge_position(merge, 1), center, part));
	if (part >= 1) merge_smash(merge);
}

void WidgetBoard::merge_smash(ActiveCandyMerge& merge)
{
	merge.State = CandyMergeState::Scale;
	merge.TimeElapsed -= m_duration_merge_smash;
	std::exchange(merge.WidgetSource, nullptr)->return_to_pool(/*send_to_recycling=*/true);
	merge.SocketTarget->remove_widget_candy_ghost();
	merge.WidgetTarget->set_candy(merge.Data.CandyNew);

	const int32_t combo = merge.Data.ComboLength;
	merge.SocketTarget->play_particle_system_merge(combo);
	const int32_t step = std::min(combo / 3, m_num_encouraging_text - 1);
	SoundManager::play_sound(SoundType::UICandyMerge, 0, 1 + m_pitch_delta * float(step));
	if (combo >= 2)
		FlyoffManager::show_flyoff_text(engine::Texts::format("PHRASE_COMBO_X", {combo}),
		                                &merge.WidgetTarget->object());
}

bool WidgetBoard::update_active_merge_scale(ActiveCandyMerge& merge)
{
	const float part = merge.TimeElapsed / m_duration_merge_scale;
	if (part >= 1) {
		merge.WidgetTarget->end_merge();
		put_back(*merge.WidgetTarget);
		return false;
	}
	const float from_middle = 2 * part - 1;
	merge.WidgetTarget->object().set_scale(lerp(1, m_scale_merge, 1 - from_middle * from_middle));
	return true;
}

// ---- Openings

void WidgetBoard::begin_opening(BoardSocket& socket, const std::shared_ptr<game::BoardObject>& box,
                                OpenType type, const std::function<void(ActiveBoardBox&)>& fill)
{
	WidgetBoardSocket* const widget_socket = get_widget_board_socket(&socket);
	auto* const widget = widget_socket ? widget_socket->get_widget<WidgetBoardBox>() : nullptr;
	if (!widget || widget->BoardObject() != box) return;
	fill(m_active_board_boxes.emplace_back(widget, widget_socket));
	widget->begin_open_sequence(type == OpenType::Debug);
}

void WidgetBoard::on_candy_box_opened_listener(BoardSocket& socket, const std::shared_ptr<CandyBox>& box,
                                               const Ptr<Candy>& candy, OpenType type)
{
	begin_opening(socket, box, type, [&](ActiveBoardBox& opening) { opening.Candy = candy; });
}

void WidgetBoard::on_currency_box_opened_listener(BoardSocket& socket,
                                                  const std::shared_ptr<CurrencyBox>& box,
                                                  const CurrencyDelta& delta, OpenType type)
{
	begin_opening(socket, box, type, [&](ActiveBoardBox& opening) { opening.CurrencyDelta = delta; });
}

void WidgetBoard::on_egg_box_opened_listener(BoardSocket& socket, const std::shared_ptr<EggBox>& box,
                                             const std::shared_ptr<Egg>& egg, OpenType type)
{
	begin_opening(socket, box, type, [&](ActiveBoardBox& opening) { opening.Egg = egg; });
}

void WidgetBoard::on_lucky_event_box_opened_listener(BoardSocket& socket,
                                                     const std::shared_ptr<LuckyEventBox>& box,
                                                     const std::shared_ptr<LuckyEvent>& lucky_event,
                                                     OpenType type)
{
	begin_opening(socket, box, type, [&](ActiveBoardBox& opening) { opening.LuckyEvent = lucky_event; });
}

// A lucky event does not wait for its box's tweens: it exists only in this list until its popup holds it.
void WidgetBoard::update_active_openings(const WidgetBoardSocket* hurried)
{
	std::list<ActiveBoardBox> completed;
	for (auto at = m_active_board_boxes.begin(); at != m_active_board_boxes.end();) {
		const auto opening = at++;
		if (!opening->is_alive())
			m_active_board_boxes.erase(opening);
		else if (opening->LuckyEvent || !opening->IsOpening() || opening->Socket.get() == hurried)
			completed.splice(completed.end(), m_active_board_boxes, opening);
	}
	for (const ActiveBoardBox& opening : completed) complete(opening);
}

void WidgetBoard::complete(const ActiveBoardBox& opening)
{
	WidgetBoardSocket& socket = *opening.Socket;
	VisualEffectsManager::spawn(opening.get_visual_effect_type(), &socket);
	socket.show_flyoff_xp(opening.Candy);
	if (opening.CurrencyDelta) socket.show_flyoffs(*opening.CurrencyDelta);
	socket.remove_widget();
	if (socket.create_widget()) socket.play_tweens_show();
	if (opening.LuckyEvent) PopupManager::show<PopupLuckyEvent>({opening.LuckyEvent, UISource::WidgetBoard});
}

// The socket's object has moved to the queue, so its widget and any animation of it are gone.
void WidgetBoard::on_board_socket_free_up_listener(BoardSocket&)
{
	std::erase_if(m_active_board_boxes, [](const ActiveBoardBox& opening) { return !opening.is_alive(); });
	update_active_merges(0);
}

} // namespace game
