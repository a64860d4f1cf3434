// What screens, popups, HUD parts, tutorial steps and widgets have in common.
#pragma once

#include "engine/core/event.h"
#include "engine/core/function.h"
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

// Count-downs on labels, a lock that keeps the player's finger away, what can be touched on the piece, rising
// texts, refreshes that wait, and subscriptions that end with it. How it comes and goes is up to UIBase and
// WidgetBase.
class InterfacePiece : public ResourceBase {
	COMPONENT(InterfacePiece, ResourceBase)

	using Label = engine::Ref<engine::UILabel>;
	using Labels = std::vector<Label>;
	template<class T> using List = std::vector<engine::Ref<T>>;

	// ---- Refreshing: draws anew what the piece shows of the game
	virtual void refresh() {}
	void wait_to_refresh(float delay); // one waits at a time: a new one takes its place
	void wait_to_refresh_end_of_frame();
	virtual void stop_wait_to_refresh() { m_wait_to_refresh.stop(); }

	// ---- Input lock: see Mutex for what a request is and when it ends. A forgotten one that has lapsed is
	// noticed within half a second.
	Mutex& MutexInput();
	bool IsInputDisabled() { return m_mutex_input && m_mutex_input->IsLocked(); }
	int32_t NumDisableInputRequests() { return MutexInput().NumLockRequests(); }
	void disable_input(const engine::Component* requester, engine::RoutineHandle routine);
	void disable_input(SceneNode requester);
	void enable_input(const engine::Component* requester, engine::RoutineHandle routine);
	void enable_input(SceneNode requester);
	void enable_input(SceneNode requester, float delay);
	void enable_input(SceneNode requester, engine::RoutineSlot& coroutine, float delay);
	engine::Routine disable_input(engine::Ref<engine::Component> requester,
	                              std::function<engine::RoutineHandle()> routine_source);
	virtual void validate_disable_input_requests();
	void toggle_input(bool is_locked); // by itself, whoever asked

	// ---- What can be touched on it, inactive parts included. Colliders of buttons are the buttons' own.
	const List<engine::UIButton>& Buttons();
	const List<engine::BoxCollider>& BoxColliders();
	const List<engine::BoxCollider2D>& BoxColliders2D();
	const List<WidgetButton>& WidgetsButton();
	// Those that call this action of the piece: "on_claim_click".
	engine::UIButton* get_button(std::string_view action);
	std::vector<engine::UIButton*> get_buttons(std::string_view action);
	WidgetButton* get_widget_button(std::string_view action);
	std::vector<WidgetButton*> get_widgets_button(std::string_view action);
	void on_resource_attached(engine::SceneObject& resource) override; // all that is looked up again

	// ---- Count-downs. The seconds only decide whether one starts: what it shows comes from
	// get_timer_seconds().
	void start_timer(Label label) { start_timer(label, get_timer_seconds(label)); }
	void start_timer(Label label, double seconds);
	void start_timer(const Labels& labels);
	void start_timer(const Labels& labels, double seconds);
	void stop_timer(Label label);

	// ---- Rising texts, one at a time: what comes too early is dropped
	void show_flyoff_text(const std::string& text) { show_flyoff_text(text, SceneNode(this)); }
	void show_flyoff_text(const std::string& text, SceneNode origin);
	void show_flyoff_text(const std::string& text, const engine::UIButton* origin);
	void show_flyoff_text(const std::string& text, const WidgetButton* origin);
	// From the first of the list that is active.
	template<class T> void show_flyoff_text(const std::string& text, const std::vector<T>& origins)
	{
		for (const T& origin : origins)
			if (QuibHelper::is_active(origin)) return show_flyoff_text(text, &*origin);
		show_flyoff_text(text, SceneNode());
	}

protected:
	// ---- Listening. Overrides of add_listeners() call the base first and then
	//	listen<&WidgetCandy::on_candy_merged_listener>(CandyManager::on_candy_merged_event);
	// remove_listeners() drops all of that: nothing is ever subscribed twice, and few need to override it.
	virtual void add_listeners();
	virtual void remove_listeners();
	template<auto Method, class... A> void listen(engine::Event<A...>& event) // of a class: it outlives us
	{
		const auto self = static_cast<engine::OwnerOf<Method>>(this);
		event.template add<Method>(self);
		m_subscriptions.push_back([&event, self] { event.template remove<Method>(self); });
	}
	virtual void on_main_pause_listener() {}
	virtual void on_main_unpause_listener() {}

	virtual void on_wait_to_refresh() { refresh(); }
	virtual void toggle_additional_input(bool /*is_available*/) {}  // what else can be touched
	virtual double get_timer_seconds(Label /*label*/) { return 0; } // that are left
	virtual void on_timer_changed(Label /*label*/, double /*seconds*/) {}
	virtual void on_timer_complete(Label /*label*/) {}
	virtual double& flyoff_cooldown_end() = 0; // on the frame clock; one for all pieces of a kind

	void on_stop_all_coroutines() override;
	void on_enable() override;
	void on_disable() override;
	void on_destroy() override { remove_listeners(); }
	void forget_parts(); // that can be touched

private:
	struct Parts;
	Parts& parts();
	void set_input_enabled(bool is_enabled);
	engine::Routine watch_input_lock();
	engine::Routine count_down(Label label, double seconds);

	std::unique_ptr<Mutex> m_mutex_input; // none until somebody asks
	std::shared_ptr<Parts> m_parts;
	engine::RoutineSlot m_coroutine_mutex, m_wait_to_refresh;
	std::map<const engine::Living*, engine::RoutineSlot> m_coroutines_label;
	std::vector<std::function<void()>> m_subscriptions; // each drops one
};

} // namespace game
