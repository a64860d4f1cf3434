#include "game/hud/toasts/toaster.h"

#include "engine/ui/widget.h"
#include "game/animals/eggs/egg.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/animals/eggs/ui/toast_egg_hybrid.h"
#include "game/app/main.h"
#include "game/board/ui/widget_board.h"
#include "game/enums/ui_source.h"
#include "game/events/festival/festival_manager.h"
#include "game/events/festival/ui/toast_festival_timer.h"
#include "game/events/lucky/lucky_event.h"
#include "game/events/lucky/lucky_event_manager.h"
#include "game/events/lucky/ui/toast_lucky_event_timer.h"
#include "game/events/tournament/tournament_manager.h"
#include "game/events/tournament/ui/toast_tournament_timer.h"
#include "game/habitat_ui/habitat/widget_habitat_complete.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/hud/toasts/toast_base.h"
#include "game/quests/achievements/achievement.h"
#include "game/quests/achievements/toast_achievement.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/base/screen_base.h"
#include "game/ui/helpers/ui_helper_motion.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_manager.h"

#include <algorithm>
#include <utility>

namespace game {

static constexpr ToastSide SIDES[] = {ToastSide::Left, ToastSide::Right, ToastSide::Top};
static constexpr float DEQUEUE_DELAY = 0.1f; // seconds

static bool contains(const Toaster::Toasts& queue, const ToastBase* toast)
{
	return std::ranges::any_of(queue, [&](const auto& each) { return each.get() == toast; });
}

// ---- Registered toasts

void Toaster::setup_toast(const Toasts& toasts)
{
	for (const auto& toast : toasts) {
		if (!toast) continue;
		toast->setup();
		m_toasts[toast->ClassName()] = toast;
	}
}

ToastBase* Toaster::get(std::string_view class_name) const
{
	const auto at = m_toasts.find(class_name);
	return at == m_toasts.end() ? nullptr : at->second.get();
}

void Toaster::set_to_ultra_priority(std::string_view class_name)
{
	if (ToastBase* const toast = get(class_name)) toast->set_to_ultra_priority();
}

// ---- Edges

const Toaster::Edge* Toaster::get_edge(Side side) const
{
	return size_t(side) < m_edges.size() ? &m_edges[size_t(side)] : nullptr;
}

Toaster::Edge* Toaster::get_edge(Side side) { return const_cast<Edge*>(std::as_const(*this).get_edge(side)); }

const Toaster::Toasts& Toaster::get_toasts(Side side) const
{
	return side == Side::Left ? m_toasts_left : side == Side::Right ? m_toasts_right : m_toasts_top;
}

ToastBase* Toaster::get_toast_active(Side side) const
{
	return get_edge(side) ? get_edge(side)->toast_active.get() : nullptr;
}

Toaster::Toasts* Toaster::get_queue(Side side) { return get_edge(side) ? &get_edge(side)->queue : nullptr; }
double Toaster::get_cooldown(Side side) const { return get_edge(side) ? get_edge(side)->cooldown : 0; }

void Toaster::start_cooldown(Side side)
{
	if (side != Side::Top) get_edge(side)->cooldown = Main::CurrentTime() + GLOBAL_COOLDOWN;
}

// ---- Showing

bool Toaster::is_ui_busy(Side side)
{
	const ScreenBase* const screen = ScreenManager::get_active();
	if (!screen || !screen->IsIdle() || UIManager::IsLoading() || !HUD::is_visible()) return true;
	// Every screen but the habitat and the map is full of titles and buttons, which a toast would cover.
	if (!ScreenManager::is_home_active()) return true;
	if (side == Side::Right && WidgetHabitatComplete::is_any_visible()) return true; // It has their place.
	return side == Side::Left && !(HUD::Bottom() && HUD::Bottom()->is_idle<WidgetBoard>());
}

bool Toaster::can_show_toast(const ToastBase* toast) const
{
	if (!toast || !get_edge(toast->Side()) || toast->IsOnCooldown()) return false;
	const ToastBase* const active = get_toast_active(toast->Side());
	if (active && active->Priority() >= toast->Priority()) return false;
	if (Main::CurrentTime() < get_cooldown(toast->Side()) && !toast->IgnoreCooldown()) return false;
	return !is_ui_busy(toast->Side());
}

bool Toaster::request_toast(std::string_view class_name)
{
	ToastBase* const toast = get(class_name);
	return toast && toast->is_relevant() && show_toast(toast);
}

bool Toaster::show_toast(ToastBase* toast)
{
	if (!can_show_toast(toast)) {
		enqueue_toast(toast);
		return false;
	}
	const Side side = toast->Side();
	Edge& edge = *get_edge(side);
	if (edge.toast_active) {
		enqueue_toast(toast);
		dismiss(edge.toast_active.get(), UISource::Toaster);
		return false;
	}
	if (contains(edge.queue, toast)) return dequeue_toast(side);
	edge.toast_active = toast;
	toast->show();
	start_cooldown(side);
	return true;
}

void Toaster::enqueue_toast(ToastBase* toast)
{
	Toasts* const queue = toast ? get_queue(toast->Side()) : nullptr;
	if (queue && !contains(*queue, toast)) queue->emplace_back(toast);
}

bool Toaster::dequeue_toast(Toasts& queue)
{
	std::erase_if(queue,
	              [](const auto& toast) { return !toast || toast->IsOnCooldown() || !toast->is_relevant(); });
	if (queue.empty()) return false;
	std::ranges::stable_sort(queue, {}, [](const auto& toast) { return toast->Priority(); });
	ToastBase* const toast = queue.back().get();
	queue.pop_back();
	return show_toast(toast);
}

bool Toaster::dequeue_toast(Side side) { return get_queue(side) && dequeue_toast(*get_queue(side)); }

void Toaster::wait_to_dequeue(Side side, float delay)
{
	wait_to_call([this, side] { dequeue_toast(side); }, get_edge(side)->wait_to_dequeue, delay);
}

void Toaster::dequeue_empty_edges(float delay)
{
	for (const Side side : SIDES)
		if (!get_toast_active(side)) wait_to_dequeue(side, delay);
}

void Toaster::dequeue_all() { dequeue_empty_edges(DEQUEUE_DELAY); }

engine::Routine Toaster::queue_routine(Side side)
{
	while (true) {
		co_await WAIT_FOR_POLL_QUEUE;
		if (IsUnlocked()) dequeue_toast(side);
	}
}

engine::Routine Toaster::toast_routine(Side side)
{
	while (true) {
		co_await WAIT_FOR_POLL;
		if (!IsUnlocked()) continue;
		for (const auto& toast : get_toasts(side)) {
			if (!get_queue(side)->empty()) break;
			if (!toast || toast.get() == get_toast_active(side)) continue;
			// A toast on cooldown would only be queued, and keep the later ones away.
			if (toast->IsOnCooldown() || !toast->is_relevant()) continue;
			if (show_toast(toast.get())) break;
		}
	}
}

// ---- Dismissing

void Toaster::dismiss(ToastBase* toast, UISource source)
{
	if (!toast || (source == UISource::Popup && !toast->DismissByPopup())) return;
	enqueue_toast(toast);
	toast->dismiss(source);
}

void Toaster::dismiss_all(UISource source)
{
	for (const Side side : SIDES) dismiss(get_toast_active(side), source);
}

void Toaster::on_toast_tweens_dismiss_listener(ToastBase* toast)
{
	for (const Side side : SIDES) {
		if (!toast || get_toast_active(side) != toast) continue;
		get_edge(side)->toast_active = nullptr;
		start_cooldown(side);
	}
	dequeue_empty_edges(0);
}

// ---- State of a toast

static bool is_filling(const ToastBase& toast)
{
	const auto* const hybrid = dynamic_cast<const ToastEggHybrid*>(&toast);
	return hybrid && hybrid->IsFilling();
}

bool Toaster::is_idle(std::string_view class_name) const
{
	ToastBase* const toast = get(class_name);
	return toast && !is_filling(*toast) && toast->IsIdle() && toast->is_relevant();
}

bool Toaster::is_transitioning(std::string_view class_name) const
{
	ToastBase* const toast = get(class_name);
	return toast && toast->is_relevant() && (is_filling(*toast) || toast->IsTransitioning());
}

bool Toaster::is_visible_or_imminent(std::string_view class_name) const
{
	ToastBase* const toast = get(class_name);
	if (!toast || !toast->is_relevant()) return false;
	return is_filling(*toast) || toast->IsIdle() || toast->IsTransitioning() ||
	       std::ranges::any_of(m_edges, [&](const Edge& edge) { return contains(edge.queue, toast); });
}

// ---- The backdrop

void Toaster::toggle_backdrop_on()
{
	if (++m_backdrop_requests > 1 || !m_backdrop) return;
	m_wait_for_background.stop();
	m_backdrop->object().set_active(true);
	UIHelper::play(m_tween_backdrop);
}

void Toaster::toggle_backdrop_off()
{
	if (m_backdrop_requests == 0 || --m_backdrop_requests > 0 || !m_backdrop) return;
	const auto hide = [this] { m_backdrop->object().set_active(false); };
	const float duration = UIHelper::play(m_tween_backdrop, /*forward=*/false);
	if (object().active_in_hierarchy() && !IsDismissInProgress())
		wait_to_call(hide, m_wait_for_background, duration);
	else
		hide();
}

// ---- Life cycle

void Toaster::on_wake()
{
	UIBase::on_wake();
	for (const Side side : SIDES) setup_toast(get_toasts(side));
}

void Toaster::on_show_start()
{
	UIBase::on_show_start();
	for (const Side side : SIDES) start_coroutine(queue_routine(side), get_edge(side)->coroutine_queue);
	for (const Side side : SIDES) start_coroutine(toast_routine(side), get_edge(side)->coroutine_toast);
}

void Toaster::on_dismiss_start()
{
	UIBase::on_dismiss_start();
	for (const auto& [class_name, toast] : m_toasts) {
		if (!toast) continue;
		toast->dismiss(UISource::Toaster);
		toast->object().set_active(false);
	}
	for (Edge& edge : m_edges) edge.toast_active = nullptr;
	if (m_backdrop && m_backdrop_requests == 0) m_backdrop->object().set_active(false); // it may be fading
}

void Toaster::on_achievement_tier_complete_listener() { request_toast<ToastAchievement>(); }
void Toaster::on_festival_state_changed_listener() { request_toast<ToastFestivalTimer>(); }
void Toaster::on_tournament_state_changed_listener() { request_toast<ToastTournamentTimer>(); }

void Toaster::on_screen_show_listener()
{
	if (!ScreenManager::is_home_active()) dismiss_all(UISource::Toaster);
}

void Toaster::on_lucky_event_claimed_listener(const Ptr<LuckyEvent>& lucky_event)
{
	if (lucky_event && !lucky_event->IsInstant()) request_toast<ToastLuckyEventTimer>();
}

void Toaster::on_egg_hatched_listener()
{
	if (!EggManager::IsHybridUnlocked()) return;
	ToastEggHybrid::set_IsPending(true);
	enqueue_toast<ToastEggHybrid>();
	wait_to_dequeue(Side::Top, UIManager::UI_REFRESH_RATE);
}

void Toaster::add_listeners()
{
	UIBase::add_listeners();
	listen<&Toaster::on_achievement_tier_complete_listener>(Achievement::on_achievement_tier_complete_event);
	listen<&Toaster::on_egg_hatched_listener>(Egg::on_egg_hatched_event);
	listen<&Toaster::on_festival_state_changed_listener>(FestivalManager::on_festival_state_changed_event);
	listen<&Toaster::on_lucky_event_claimed_listener>(LuckyEventManager::on_lucky_event_claimed_event);
	listen<&Toaster::on_popup_show_listener>(PopupBase::on_popup_show_event);
	listen<&Toaster::dequeue_all>(PopupBase::on_popup_dismiss_event);
	listen<&Toaster::dequeue_all>(ScreenBase::on_screen_dismiss_event);
	listen<&Toaster::on_screen_show_listener>(ScreenBase::on_screen_show_event);
	listen<&Toaster::on_toast_tweens_dismiss_listener>(ToastBase::on_toast_tweens_dismiss_event);
	listen<&Toaster::on_tournament_state_changed_listener>(
	    TournamentManager::on_tournament_state_changed_event);
	listen<&Toaster::on_widget_board_dismiss_listener>(WidgetBoard::on_widget_board_dismiss_event);
	listen<&Toaster::dequeue_all>(WidgetBoard::on_widget_board_show_event);
	listen<&Toaster::dequeue_all>(WidgetHabitatComplete::on_widget_habitat_complete_dismiss_event);
	listen<&Toaster::on_widget_habitat_complete_show_listener>(
	    WidgetHabitatComplete::on_widget_habitat_complete_show_event);
}

} // namespace game
