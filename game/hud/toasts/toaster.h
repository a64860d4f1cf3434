// The HUD part that owns all toasts and decides which one shows at each edge of the screen.
#pragma once

#include "game/enums/toast_side.h"
#include "game/enums/ui_source.h"
#include "game/save/saved.h"
#include "game/ui/base/ui_base.h"
#include "game/util/ptr.h"

#include <array>

namespace engine {
class UIWidget;
}

namespace game {

class LuckyEvent;
class ToastBase;

// Each edge shows one toast at a time and has a queue of waiting ones, sorted by priority. Toasts show over
// the habitat and the map, and wait while another screen is open. The toaster polls its toasts for relevance,
// so most features never request theirs. A query about a class that is not registered returns false or null.
class Toaster : public UIBase {
	COMPONENT(Toaster, UIBase)
	FIELDS(m_toasts_left, m_toasts_right, m_toasts_top, m_tween_backdrop, m_backdrop)

	using Side = ToastSide;
	using Toasts = std::vector<engine::Ref<ToastBase>>;

	static constexpr double GLOBAL_COOLDOWN = 5;    // seconds between two toasts at the left or right edge
	static constexpr float POLL_RATE = 2;           // seconds
	static constexpr float POLL_RATE_QUEUE = 0.25f; // seconds
	static constexpr const char* SAVE_KEY_IS_UNLOCKED = "Toaster::IsUnlocked";
	static constexpr engine::Wait WAIT_FOR_POLL{engine::Wait::Update, POLL_RATE};
	static constexpr engine::Wait WAIT_FOR_POLL_QUEUE{engine::Wait::Update, POLL_RATE_QUEUE};

	// Polling is off until the introductory tutorial sets this.
	static bool IsUnlocked() { return s_is_unlocked; }
	static void set_IsUnlocked(bool is_unlocked) { s_is_unlocked = is_unlocked; }

	// ---- Registered toasts
	void setup_toast(const Toasts& toasts); // a later toast replaces an earlier one of its class
	ToastBase* get(std::string_view class_name) const;
	template<class T> T* get() const { return static_cast<T*>(get(T::CLASS_NAME)); }
	void set_to_ultra_priority(std::string_view class_name);
	template<class T> void set_to_ultra_priority() { set_to_ultra_priority(T::CLASS_NAME); }
	template<class T> engine::SceneObject* get_flyoff_destination() const
	{
		return get<T>() ? get<T>()->FlyoffDestination().get() : nullptr;
	}
	template<class T> engine::SceneObject* get_flyoff_origin() const
	{
		return get<T>() ? get<T>()->FlyoffOrigin().get() : nullptr;
	}

	// ---- Showing. The functions that return bool return true if a toast was shown by this call.
	template<class T> bool request_toast() { return request_toast(T::CLASS_NAME); } // only if it is relevant
	bool request_toast(std::string_view class_name);
	bool show_toast(ToastBase* toast); // queues a toast that cannot show yet
	bool can_show_toast(const ToastBase* toast) const;
	static bool is_ui_busy(Side side);
	template<class T> void enqueue_toast() { enqueue_toast(get(T::CLASS_NAME)); }
	void enqueue_toast(ToastBase* toast);
	bool dequeue_toast(Toasts& queue);
	bool dequeue_toast(Side side);
	void dequeue_all(); // for the empty edges, 0.1 s later

	// ---- Dismissing. The toast is queued, so it returns if it stays relevant.
	using UIBase::dismiss;
	void dismiss(ToastBase* toast, UISource source);
	void dismiss_all(UISource source);

	// ---- Edges
	ToastBase* get_toast_active(Side side) const;
	Toasts* get_queue(Side side);         // null for Invalid
	double get_cooldown(Side side) const; // the game time at which it ends

	// ---- State of a toast. All are false while it is not relevant.
	bool is_idle(std::string_view class_name) const;
	bool is_transitioning(std::string_view class_name) const;
	bool is_visible_or_imminent(std::string_view class_name) const;
	template<class T> bool is_idle() const { return is_idle(T::CLASS_NAME); }
	template<class T> bool is_transitioning() const { return is_transitioning(T::CLASS_NAME); }
	template<class T> bool is_visible_or_imminent() const { return is_visible_or_imminent(T::CLASS_NAME); }
	template<class... T> bool is_any_idle() const { return (... || is_idle<T>()); }
	template<class... T> bool is_any_transitioning() const { return (... || is_transitioning<T>()); }
	template<class... T> bool is_any_visible_or_imminent() const
	{
		return (... || is_visible_or_imminent<T>());
	}
	template<class... T> bool is_any_relevant() const { return is_any_visible_or_imminent<T...>(); }

	// ---- The backdrop is shown while at least one request is open.
	void toggle_backdrop_on();
	void toggle_backdrop_off();

protected:
	void on_wake() override;
	void on_show_start() override;
	void on_dismiss_start() override;
	void add_listeners() override;

private:
	struct Edge {
		engine::Ref<ToastBase> toast_active;
		Toasts queue;
		double cooldown = 0; // game time; stays 0 for the top edge
		engine::RoutineSlot coroutine_queue;
		engine::RoutineSlot coroutine_toast;
		engine::RoutineSlot wait_to_dequeue;
	};
	Edge* get_edge(Side side);
	const Edge* get_edge(Side side) const;
	const Toasts& get_toasts(Side side) const;
	void start_cooldown(Side side);
	void wait_to_dequeue(Side side, float delay);
	void dequeue_empty_edges(float delay);
	engine::Routine queue_routine(Side side);
	engine::Routine toast_routine(Side side);

	void on_achievement_tier_complete_listener();
	void on_egg_hatched_listener();
	void on_festival_state_changed_listener();
	void on_lucky_event_claimed_listener(const Ptr<LuckyEvent>& lucky_event);
	void on_popup_show_listener() { dismiss_all(UISource::Popup); }
	void on_screen_show_listener();
	void on_toast_tweens_dismiss_listener(ToastBase* toast);
	void on_tournament_state_changed_listener();
	void on_widget_board_dismiss_listener() { dismiss_all(UISource::WidgetBoard); }
	void on_widget_habitat_complete_show_listener()
	{
		dismiss(get_toast_active(Side::Right), UISource::Toaster);
	}

	static inline Saved<bool> s_is_unlocked{SAVE_KEY_IS_UNLOCKED};

	// In polling order. Each toast's side must name the edge of its list.
	Toasts m_toasts_left;
	Toasts m_toasts_right;
	Toasts m_toasts_top;
	engine::Ref<engine::Tween> m_tween_backdrop;
	engine::Ref<engine::UIWidget> m_backdrop;

	std::array<Edge, 3> m_edges; // indexed by Side
	std::map<std::string, engine::Ref<ToastBase>, std::less<>> m_toasts;
	int32_t m_backdrop_requests = 0;
	engine::RoutineSlot m_wait_for_background;
};

} // namespace game
