// What screens, popups, HUD parts, tutorial steps and widgets have in common.
#pragma once

#include "engine/core/event.h"
#include "engine/core/function.h"
#include "game/base/listening.h"
#include "game/resources/resource_base.h"
#include "game/ui/base/mutex.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace engine {
class BoxCollider;
class BoxCollider2D;
class UIButton;
class UILabel;
} // namespace engine

namespace game {

class WidgetButton;

// Provides countdown labels, an input lock, look-ups of buttons and colliders, fly-off texts, delayed
// refreshes and event subscriptions. UIBase and WidgetBase add showing and dismissing.
class InterfacePiece : public Listening<ResourceBase> {
	COMPONENT(InterfacePiece, ResourceBase)

	using Label = engine::Ref<engine::UILabel>;
	using Labels = std::vector<Label>;
	template<class T> using List = std::vector<engine::Ref<T>>;

	// ---- Refreshing: updates the piece from the game's state
	virtual void refresh() {}
	void wait_to_refresh(float delay); // seconds; replaces a pending refresh
	void wait_to_refresh_end_of_frame();
	virtual void stop_wait_to_refresh() { m_wait_to_refresh.stop(); }

	// ---- Input lock: see Mutex for the kinds of request. Lapsed requests are dropped within half a second.
	Mutex& MutexInput();
	bool IsInputDisabled() { return m_mutex_input && m_mutex_input->IsLocked(); }
	int32_t NumDisableInputRequests() { return MutexInput().NumLockRequests(); }
	ScopedLock disable_input_scoped() { return ScopedLock(MutexInput()); } // the form for routines
	void disable_input(const engine::Component* requester, engine::RoutineHandle routine);
	void disable_input(SceneNode requester);
	void enable_input(const engine::Component* requester, engine::RoutineHandle routine);
	void enable_input(SceneNode requester);
	void enable_input(SceneNode requester, float delay);
	void enable_input(SceneNode requester, engine::RoutineSlot& coroutine, float delay);
	engine::Routine disable_input(engine::Ref<engine::Component> requester,
	                              std::function<engine::RoutineHandle()> routine_source);
	virtual void validate_disable_input_requests();
	void toggle_input(bool is_locked); // switches the colliders and buttons, regardless of requests

	// ---- Buttons and colliders, inactive ones included. The collider lists omit those of buttons.
	const List<engine::UIButton>& Buttons();
	const List<engine::BoxCollider>& BoxColliders();
	const List<engine::BoxCollider2D>& BoxColliders2D();
	const List<WidgetButton>& WidgetsButton();
	// Find the buttons that call an action of this piece, such as "on_claim_click"; null or empty if no
	// button does.
	engine::UIButton* get_button(std::string_view action);
	std::vector<engine::UIButton*> get_buttons(std::string_view action);
	WidgetButton* get_widget_button(std::string_view action);
	std::vector<WidgetButton*> get_widgets_button(std::string_view action);
	void on_resource_attached(engine::SceneObject& resource) override; // invalidates the cached lists

	// ---- Countdowns. `seconds` only decides whether one starts; the label shows get_timer_seconds().
	void start_timer(Label label) { start_timer(label, get_timer_seconds(label)); }
	void start_timer(Label label, double seconds);
	void start_timer(const Labels& labels);
	void start_timer(const Labels& labels, double seconds);
	void stop_timer(Label label);

	// ---- Fly-off texts. A text requested during the previous one's cooldown is dropped.
	void show_flyoff_text(const std::string& text) { show_flyoff_text(text, SceneNode(this)); }
	void show_flyoff_text(const std::string& text, SceneNode origin);
	void show_flyoff_text(const std::string& text, const engine::UIButton* origin);
	void show_flyoff_text(const std::string& text, const WidgetButton* origin);
	// Starts at the first active origin in the list.
	template<class T> void show_flyoff_text(const std::string& text, const std::vector<T>& origins)
	{
		for (const T& origin : origins)
			if (origin && SceneNode(origin)->active_in_hierarchy()) return show_flyoff_text(text, &*origin);
		show_flyoff_text(text, SceneNode());
	}

protected:
	// ---- Routines. The piece hosts them, so they end when it is hidden. While it is hidden, both functions
	// report an error: start_coroutine() then empties the slot, wait_to_call() leaves it as it was.
	engine::RoutineHandle start_coroutine(engine::Routine routine, engine::RoutineSlot& handle);
	// A delayed call replaces the one pending in the slot. The delay is in seconds; without one the action
	// runs in the next frame.
	void wait_to_call(std::function<void()> action, engine::RoutineSlot& handle,
	                  bool is_end_of_frame = false);
	void wait_to_call(std::function<void()> action, engine::RoutineSlot& handle, double delay,
	                  bool is_end_of_frame = false);

	// ---- Listening. Overrides of add_listeners() call the base first and then
	//	listen<&WidgetCandy::on_candy_merged_listener>(CandyManager::on_candy_merged_event);
	// remove_listeners() drops all subscriptions and rarely needs an override.
	virtual void add_listeners();
	virtual void remove_listeners();
	virtual void on_main_pause_listener() {}
	virtual void on_main_unpause_listener() {}

	virtual void on_wait_to_refresh() { refresh(); }
	virtual void toggle_additional_input(bool /*is_available*/) {}  // for other kinds of input
	virtual double get_timer_seconds(Label /*label*/) { return 0; } // seconds remaining
	virtual void on_timer_changed(Label /*label*/, double /*seconds*/) {}
	virtual void on_timer_complete(Label /*label*/) {}
	virtual double& flyoff_cooldown_end() = 0; // frame-clock seconds; shared by all pieces of a kind

	void on_stop_all_coroutines() override;
	void on_enable() override;
	void on_disable() override;
	void on_destroy() override { remove_listeners(); }
	void forget_parts(); // clears the cached buttons and colliders

private:
	struct Parts;
	Parts& parts();
	void set_input_enabled(bool is_enabled);
	engine::Routine watch_input_lock();
	engine::Routine count_down(Label label, double seconds);

	std::unique_ptr<Mutex> m_mutex_input; // created on first use
	std::shared_ptr<Parts> m_parts;
	engine::RoutineSlot m_coroutine_mutex;
	engine::RoutineSlot m_wait_to_refresh;
	std::map<const engine::Living*, engine::RoutineSlot> m_coroutines_label;
};

} // namespace game
