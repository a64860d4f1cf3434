#include "game/board/ui/widget_board.h"

#include "engine/content/texts.h"
#include "engine/core/loop.h"
#include "engine/ui/touch/hit_test.h"
#include "engine/ui/touch/touch.h"
#include "engine/ui/widget.h"
#include "framework/runtime/lifecycle/coroutine_helper.h"
#include "game/animals/eggs/egg.h"
#include "game/animals/eggs/egg_box.h"
#include "game/app/main.h"
#include "game/board/board_manager.h"
#include "game/board/board_socket.h"
#include "game/board/candy.h"
#include "game/board/candy_box.h"
#include "game/board/candy_manager.h"
#include "game/board/ui/widget_candy.h"
#include "game/board/ui/widget_candy_box.h"
#include "game/board/ui/widget_egg.h"
#include "game/board/ui/widget_egg_box.h"
#include "game/economy/wallet/currency_box.h"
#include "game/events/lucky/lucky_event_box.h"
#include "game/events/lucky/lucky_event_manager.h"
#include "game/events/lucky/ui/widget_lucky_event_box.h"
#include "game/events/lucky/ui/widget_lucky_event_type.h"
#include "game/fx/effects/visual_effects_manager.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/ui/helpers/ui_helper_layout.h"
#include "game/ui/helpers/ui_helper_lists.h"
#include "game/ui/helpers/ui_helper_places.h"

#include <algorithm>

namespace game {

// ---- State

bool WidgetBoard::IsBusy() const
{
	return IsTransitioning() || !m_active_board_boxes.empty() || !m_active_candy_merges.empty();
}

float WidgetBoard::TopOfBoard() const
{
	return m_top_of_board ? UIHelper::world_to_screen(SceneNode(m_top_of_board)).y : 0;
}

Mutex& WidgetBoard::MutexPause()
{
	if (!m_mutex_pause) m_mutex_pause = std::make_unique<Mutex>(this, [this](bool) { update_immediate(); });
	return *m_mutex_pause;
}

// ---- Widget lookup

template<class Test>
static WidgetBoardSocket* find_socket(const std::vector<engine::Ref<WidgetBoardSocket>>& sockets, Test test)
{
	const auto at =
	    std::ranges::find_if(sockets, [&](const auto& socket) { return socket && test(*socket); });
	return at == sockets.end() ? nullptr : at->get();
}

WidgetBoardSocket* WidgetBoard::get_widget_board_socket(const BoardSocket* socket) const
{
	if (!socket) return nullptr;
	return find_socket(m_widgets_board_socket, [&](auto& each) { return each.BoardSocket() == socket; });
}

WidgetBoardSocket*
WidgetBoard::get_widget_board_socket(const std::shared_ptr<game::BoardObject>& object) const
{
	if (!object) return nullptr;
	return find_socket(m_widgets_board_socket, [&](auto& each) { return each.BoardObject() == object; });
}

WidgetBoardSocket* WidgetBoard::get_widget_board_socket(const WidgetCandy* widget) const
{
	if (!widget) return nullptr;
	return find_socket(m_widgets_board_socket, [&](auto& each) { return each.WidgetObject() == widget; });
}

template<class W> static W* widget_of(const WidgetBoardSocket* socket)
{
	return socket ? socket->get_widget<W>() : nullptr;
}

WidgetCandy* WidgetBoard::get_widget_candy(const Ptr<Candy>& candy) const
{
	return widget_of<WidgetCandy>(get_widget_board_socket(candy));
}
WidgetCandy* WidgetBoard::get_widget_candy(const std::shared_ptr<CandyDefinition>& definition) const
{
	return get_widget_candy(BoardManager::get_candy(definition));
}
WidgetCandyBox* WidgetBoard::get_widget_candy_box(const std::shared_ptr<CandyBox>& box) const
{
	return widget_of<WidgetCandyBox>(get_widget_board_socket(box));
}
WidgetEgg* WidgetBoard::get_widget_egg(const std::shared_ptr<Egg>& egg) const
{
	return widget_of<WidgetEgg>(get_widget_board_socket(egg));
}
WidgetEggBox* WidgetBoard::get_widget_egg_box(const std::shared_ptr<EggBox>& box) const
{
	return widget_of<WidgetEggBox>(get_widget_board_socket(box));
}

WidgetLuckyEventBox* WidgetBoard::get_widget_lucky_event_box() const
{
	return widget_of<WidgetLuckyEventBox>(find_socket(
	    m_widgets_board_socket, [](auto& each) { return widget_of<WidgetLuckyEventBox>(&each); }));
}

WidgetLuckyEventBox*
WidgetBoard::get_widget_lucky_event_box(const std::shared_ptr<LuckyEventDefinition>& definition) const
{
	return widget_of<WidgetLuckyEventBox>(find_socket(m_widgets_board_socket, [&](auto& each) {
		const WidgetLuckyEventBox* const widget = widget_of<WidgetLuckyEventBox>(&each);
		return widget && widget->Definition() == definition;
	}));
}

// ---- Layout

// Up to twelve sockets form two rows, staggered if the count is odd; more add a third row above.
engine::Vec2 WidgetBoard::get_position(int32_t index, int32_t count) const
{
	const float half = m_height / 2, quarter = m_height / 4;
	if (count == 2) return {index == 0 ? -half : half, 0};
	if (count <= 12) {
		const float first = -float((count - 1) / 2) * quarter;
		const float column = float(count % 2 == 0 ? index / 2 * 2 : index);
		return {first + column * quarter, index % 2 == 0 ? -quarter : quarter};
	}
	if (index < 12) return {-2.5f * half + float(index / 2) * half, index % 2 == 0 ? -half : 0};
	return {-float(count - 13) * quarter + float(index - 12) * half, half};
}

// Scales a board with few sockets up to fill the available space.
float WidgetBoard::get_scale(int32_t count) const
{
	constexpr float LARGEST = 1.5f;
	engine::Vec2 half{m_height / 4, m_height / 4}; // from the middle to the outer edges
	for (int32_t i = 0; i < count; ++i) {
		const engine::Vec2 place = get_position(i, count);
		half = {std::max(half.x, std::abs(place.x) + m_height / 4),
		        std::max(half.y, std::abs(place.y) + m_height / 4)};
	}
	const auto place = object().get<engine::UIWidget>();
	const engine::Vec2 room = place ? place->size() / 2 : half;
	return std::min({LARGEST, room.x / half.x, room.y / half.y});
}

void WidgetBoard::reposition()
{
	const int32_t count = BoardManager::NumSockets();
	if (count < 2 || count > BoardManager::NUM_SOCKETS_MAX || size_t(count) > m_widgets_board_socket.size())
		return;
	if (m_cells) m_cells->set_scale(get_scale(count));
	for (int32_t i = 0; i < count; ++i) {
		const auto& socket = m_widgets_board_socket[size_t(i)];
		if (!socket) continue;
		socket->object().set_active(true);
		socket->object().set_position(get_position(i, count));
		socket->object().set_scale(count == 2 ? 1 : 0.5f);
		if (socket->State() == WidgetBoardObjectState::Resting)
			socket->WidgetObject()->object().set_world_position(socket->Center());
	}
}

void WidgetBoard::populate()
{
	const int32_t previous = std::exchange(m_num_sockets, BoardManager::NumSockets());
	reposition();
	for (size_t i = 0; i < m_widgets_board_socket.size(); ++i) {
		const auto& socket = m_widgets_board_socket[i];
		BoardSocket* const board_socket = BoardManager::get_socket(int32_t(i));
		if (socket && (!board_socket || socket->BoardSocket() != board_socket))
			socket->populate(board_socket, m_panel_widgets_draggable.get());
	}
	update_widgets(0);
	if (previous > 0 && m_num_sockets > previous)
		start_coroutine(new_sockets_routine(previous, m_num_sockets - previous), m_coroutine_new_sockets);
}

engine::Routine WidgetBoard::new_sockets_routine(int32_t first, int32_t count)
{
	co_await hadrix::CoroutineHelper::WAIT_FOR_DECISECOND;
	for (size_t i = size_t(first); i < size_t(first + count) && i < m_widgets_board_socket.size(); ++i) {
		const auto socket = m_widgets_board_socket[i];
		if (!socket) continue;
		VisualEffectsManager::spawn(VisualEffectType::BoardSocketNew, socket);
		socket->show_flyoff_text(engine::Texts::format("PHRASE_X_CANDY_SOCKET", {1}));
		co_await hadrix::CoroutineHelper::WAIT_FOR_DECISECOND;
	}
}

void WidgetBoard::refresh_lucky_event()
{
	UIHelper::populate(m_widgets_lucky_event_type, LuckyEventManager::ActiveLuckyEventType());
}

// ---- Each frame

void WidgetBoard::on_frame(float delta)
{
	if (IsPaused() || Main::IsPaused() || !IsIdle()) return;
	update_widgets(delta);
	update_widgets_ghost();
	update_active_merges(delta);
	update_active_openings();
	if (IsBusy() || auto_merge() || !is_spawn_possible()) return;
	spawn_lucky_event_box() || spawn_return_to_player() || spawn_from_queue() || spawn_random();
}

void WidgetBoard::update_widgets(float delta)
{
	for (const auto& socket : m_widgets_board_socket)
		if (socket && socket->BoardSocket()) socket->update(delta);
}

void WidgetBoard::update_widgets_ghost()
{
	using enum WidgetBoardObjectState;
	for (const auto& socket : m_widgets_board_socket) {
		if (!socket || !socket->HasGhost()) continue;
		const WidgetBoardObjectState state = socket->State();
		if (state != Dragging && state != ReturnToSocket && state != CandyMerging)
			socket->remove_widget_candy_ghost();
	}
}

void WidgetBoard::update_immediate()
{
	// Finishing a merge shows fly-offs, which cannot start while the program closes.
	if (engine::Loop::current().is_quitting()) return;
	constexpr float LONGER_THAN_ANY_STEP = 60;
	constexpr int MERGE_STEPS = 4;
	for (int i = 0; i < MERGE_STEPS; ++i) update_active_merges(LONGER_THAN_ANY_STEP);
	update_widgets(0);
	update_widgets_ghost();
	update_active_openings();
}

// ---- Quick hands

// Shows the cell's candy at rest, without the rest of its merge, its box or its motion. Returns null if there
// is none.
WidgetCandy* WidgetBoard::hurry(const WidgetBoardSocket* socket)
{
	if (!socket || !std::dynamic_pointer_cast<Candy>(socket->BoardObject())) return nullptr;
	update_active_openings(socket);
	finish_merge(socket);
	auto* const candy = widget_of<WidgetCandy>(socket);
	if (candy) candy->finish_motion();
	return candy;
}

// A tap on the cell to which a box or an egg still flies counts for that object, which lands at once.
void WidgetBoard::on_press_listener(engine::SceneObject* touched, bool is_pressed)
{
	if (!is_pressed || !touched || !m_cells || !touched->is_within(*m_cells)) return;
	const WidgetBoardSocket* const socket =
	    find_socket(m_widgets_board_socket, [](auto& each) { return each.is_touched(); });
	WidgetBoardObject* const widget = socket ? socket->WidgetObject() : nullptr;
	if (!widget || widget->State() != WidgetBoardObjectState::Spawning || dynamic_cast<WidgetCandy*>(widget))
		return;
	widget->finish_motion();
	engine::UITouch::hand_over(widget->object()); // which hears of the press after this
}

// A drag may begin while its cell still shows how the candy got there. The player who builds a chain is
// already on the way to the next candy.
void WidgetBoard::on_unclaimed_drag_listener()
{
	using engine::UITouch;
	const auto touched = engine::hit_test(UITouch::press_position()).object;
	if (!touched || !m_cells || !touched->is_within(*m_cells)) return; // something covers the cell
	const auto* const socket =
	    find_socket(m_widgets_board_socket, [](auto& each) { return each.is_touched(); });
	if (WidgetCandy* const candy = hurry(socket)) UITouch::begin_late_drag(candy->object());
}

// The sockets hear of the drop after this, and accept it only if their candy rests.
void WidgetBoard::on_widget_drag_drop_end_listener(WidgetDragDrop* dropped)
{
	hurry(find_socket(m_widgets_board_socket, [=](auto& each) { return each.is_intersecting(dropped); }));
}

// ---- Panels: dragged and merging widgets are drawn above the rest

void WidgetBoard::bring_to_front(WidgetBoardObject& widget)
{
	UIHelper::set_parent(&widget, m_panel_widgets_dragged);
}

void WidgetBoard::put_back(WidgetBoardObject& widget)
{
	if (widget.object().parent() == m_panel_widgets_dragged.get())
		UIHelper::set_parent(&widget, m_panel_widgets_draggable);
}

void WidgetBoard::on_widget_candy_drag_drop_start_listener(WidgetCandy& widget)
{
	if (widget.object().parent() == m_panel_widgets_draggable.get()) bring_to_front(widget);
}

void WidgetBoard::on_widget_candy_drag_drop_end_listener(WidgetCandy& widget) { put_back(widget); }

// Swaps the two sockets' widgets to follow their objects.
void WidgetBoard::on_board_objects_swapped_listener(BoardSocket& source, BoardSocket& target)
{
	WidgetBoardSocket* const from = get_widget_board_socket(&source);
	WidgetBoardSocket* const to = get_widget_board_socket(&target);
	if (!from || !to) return;
	from->remove_widget_candy_ghost();
	WidgetBoardObject* const moved = from->detach_widget();
	WidgetBoardObject* const replaced = to->detach_widget();
	to->attach_widget(moved);
	from->attach_widget(replaced);
	if (moved) moved->return_to_socket();
	if (replaced) replaced->swap();
}

// ---- Lifecycle

void WidgetBoard::on_enable()
{
	WidgetBase::on_enable();
	populate();
	refresh_lucky_event(); // the event may have ended while the whole HUD was hidden
}

void WidgetBoard::on_disable()
{
	update_immediate();
	if (m_mutex_pause) m_mutex_pause->clear();
	WidgetBase::on_disable();
}

void WidgetBoard::on_show_start()
{
	WidgetBase::on_show_start();
	refresh_lucky_event();
}

void WidgetBoard::on_dismiss_start()
{
	WidgetBase::on_dismiss_start();
	update_immediate();
}

void WidgetBoard::on_stop_all_coroutines()
{
	WidgetBase::on_stop_all_coroutines();
	if (m_mutex_pause) m_mutex_pause->on_stop_all_coroutines();
}

float WidgetBoard::play_tweens_show(bool is_skipped)
{
	return WidgetBase::play_tweens_show(is_skipped || !ScreenHabitat::IsScreenIdle());
}

float WidgetBoard::play_tweens_dismiss(bool is_skipped)
{
	return WidgetBase::play_tweens_dismiss(is_skipped || !ScreenHabitat::IsScreenIdle());
}

void WidgetBoard::toggle_additional_input(bool is_available)
{
	for (const auto& socket : m_widgets_board_socket)
		if (socket) is_available ? socket->enable_input(this) : socket->disable_input(this);
}

void WidgetBoard::add_listeners()
{
	using B = BoardManager;
	using W = WidgetBoard;
	WidgetBase::add_listeners();
	listen<&W::on_board_objects_swapped_listener>(B::on_board_objects_swapped_event);
	listen<&W::on_board_socket_count_changed_listener>(B::on_board_socket_count_changed_event);
	listen<&W::on_board_socket_free_up_listener>(B::on_board_socket_free_up_event);
	listen<&W::on_created_listener<Candy>>(B::on_candy_created_event);
	listen<&W::on_created_listener<CandyBox>>(B::on_candy_box_created_event);
	listen<&W::on_created_listener<CurrencyBox>>(B::on_currency_box_created_event);
	listen<&W::on_created_listener<Egg>>(B::on_egg_created_event);
	listen<&W::on_created_listener<EggBox>>(B::on_egg_box_created_event);
	listen<&W::on_created_listener<LuckyEventBox>>(B::on_lucky_event_box_created_event);
	listen<&W::on_candy_box_opened_listener>(B::on_candy_box_opened_event);
	listen<&W::on_currency_box_opened_listener>(B::on_currency_box_opened_event);
	listen<&W::on_egg_box_opened_listener>(B::on_egg_box_opened_event);
	listen<&W::on_lucky_event_box_opened_listener>(B::on_lucky_event_box_opened_event);
	listen<&W::on_candy_merged_listener>(B::on_candy_merged_event);
	listen<&W::on_removed_listener<Candy>>(B::on_candy_removed_event);
	listen<&W::on_removed_listener<CandyBox>>(B::on_candy_box_removed_event);
	listen<&W::on_removed_listener<CurrencyBox>>(B::on_currency_box_removed_event);
	listen<&W::on_removed_listener<Egg>>(B::on_egg_removed_event);
	listen<&W::on_removed_listener<EggBox>>(B::on_egg_box_removed_event);
	listen<&W::on_removed_listener<LuckyEventBox>>(B::on_lucky_event_box_removed_event);
	listen<&W::refresh_lucky_event>(LuckyEventManager::on_lucky_event_claimed_event);
	listen<&W::refresh_lucky_event>(LuckyEventManager::on_lucky_event_complete_event);
	listen<&W::refresh_lucky_event>(LuckyEventManager::on_lucky_event_paused_event);
	listen<&W::refresh_lucky_event>(LuckyEventManager::on_lucky_event_unpaused_event);
	listen<&W::on_candy_definitions_pending_listener>(CandyManager::on_candy_definitions_pending_event);
	listen<&W::on_candy_definitions_changed_listener>(CandyManager::on_candy_definitions_changed_event);
	listen<&W::on_press_listener>(engine::UITouch::on_press_event());
	listen<&W::on_unclaimed_drag_listener>(engine::UITouch::on_unclaimed_drag_event());
	listen<&W::on_widget_drag_drop_end_listener>(WidgetDragDrop::on_widget_drag_drop_end_event);
	listen<&W::on_widget_candy_drag_drop_start_listener>(WidgetCandy::on_widget_candy_drag_drop_start_event);
	listen<&W::on_widget_candy_drag_drop_end_listener>(WidgetCandy::on_widget_candy_drag_drop_end_event);
}

} // namespace game
