// Owns one instance of each screen class and the stack of open screens.
#pragma once

#include "engine/core/event.h"
#include "engine/core/function.h"
#include "game/base/manager_singleton.h"
#include "game/enums/currency_type.h"
#include "game/enums/invalid_member.h"
#include "game/util/arguments.h"

#include <deque>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace game {

class PopupBase;
class RewardBundle;
class ScreenBase;
class ScreenTransition;
enum class UISource : int32_t;

// Name a screen by type: show<T>(). The string forms are for names that come from data, and show nothing
// for an unknown one. A new screen hides the one beneath it; a core screen dismisses it. When the last screen
// is dismissed, the home screen is shown.
class ScreenManager : public ManagerSingleton<ScreenManager> {
	COMPONENT(ScreenManager, ManagerSingleton<ScreenManager>)
	FIELDS(m_screens_root, m_screens, m_screen_transition)

	static constexpr double SCREEN_BUFFER = 0.75; // seconds in which a screen still counts as recent
	static std::string_view home_screen();        // the map

	static void setup();

	// ---- Showing. Requests while another screen is being instantiated are dropped.
	static void show(std::string_view class_name, const Arguments& arguments);
	template<class T> static void show(const Arguments& arguments) { show(T::CLASS_NAME, arguments); }
	static void show_if_instantiated(std::string_view class_name, const Arguments& arguments);
	static void wait_to_show(std::string_view class_name); // in the next frame, unless another opens
	// Dismisses the screens above the named one in turn, as the back key does. Stops if a screen refuses.
	static void go_back_to(std::string_view class_name, const Arguments& arguments,
	                       std::function<void()> on_complete = {});
	static bool navigate_backwards();
	static ScreenBase* instantiate(std::string_view class_name); // without showing it
	// Loads the screen's template in the background. IsInstantiating() is true until that is done.
	static void preload(std::string_view class_name);

	// ---- Screens that wait until the player is not busy
	static void queue_pending_screens(UISource source, float delay);
	// The rewards screen presents the bundles in turn. queue_rewards() ignores a claimed bundle.
	static void queue_rewards(std::shared_ptr<RewardBundle> reward_bundle, UISource source);
	static void defer_rewards(std::shared_ptr<RewardBundle> reward_bundle, UISource source);
	static bool is_reward_pending() { return !s_pending_rewards.empty(); }
	static inline engine::Event<> on_screens_queued_event;

	static void set_dirty(std::string_view class_name); // makes a list screen rebuild its rows
	static bool toggle_input_top_screen(engine::Component* requester, bool is_enabled);
	static void validate_disable_input_requests();

	// ---- Queries. A screen is active while it is visible and is not being dismissed; derived classes
	// count.
	static ScreenBase* get(std::string_view class_name);
	template<class T> static T* get() { return static_cast<T*>(get(T::CLASS_NAME)); }
	static ScreenBase* get_active();                    // the top screen; null if it is hidden
	static bool is_active(std::string_view class_name); // exactly that class
	template<class... T> static bool is_any_active() { return (... || is_active<T>()); }
	static bool is_any_active();
	static bool is_idle(std::string_view class_name);
	static bool is_busy(std::string_view class_name);
	template<class... T> static bool is_any_idle() { return (... || is_idle<T>()); }
	template<class... T> static bool is_any_busy() { return (... || is_busy<T>()); }
	static bool is_frame_covered(); // The top screen hides the HUD.
	static bool is_home_active();   // the habitat or the map
	static bool is_home_idle();
	static bool is_instantiated(std::string_view class_name) { return find(class_name); }
	static bool is_on_stack(std::string_view class_name);
	static bool is_core_screen(std::string_view class_name);
	static bool is_any_recent();
	static bool is_any_transitioning();
	static bool is_requested(CurrencyType type); // by the top screen
	static bool IsInstantiating() { return s_coroutine_instantiate || s_coroutine_request; }
	static bool IsTransitionActive();
	static std::optional<std::string> get_transition_title(std::string_view class_name);
	static const std::vector<engine::Ref<ScreenBase>>& stack() { return s_screen_stack; } // the lowest first

	// ---- The functions above, by type
	template<class T> static void show_if_instantiated(const Arguments& arguments)
	{
		show_if_instantiated(T::CLASS_NAME, arguments);
	}
	template<class T> static void wait_to_show() { wait_to_show(T::CLASS_NAME); }
	template<class T>
	static void go_back_to(const Arguments& arguments, std::function<void()> on_complete = {})
	{
		go_back_to(T::CLASS_NAME, arguments, std::move(on_complete));
	}
	template<class T> static T* instantiate() { return static_cast<T*>(instantiate(T::CLASS_NAME)); }
	template<class T> static void set_dirty() { set_dirty(T::CLASS_NAME); }
	template<class T> static void preload() { preload(T::CLASS_NAME); }
	template<class T> static bool is_active() { return get(T::CLASS_NAME); }
	template<class T> static bool is_idle() { return is_idle(T::CLASS_NAME); }
	template<class T> static bool is_busy() { return is_busy(T::CLASS_NAME); }
	template<class T> static bool is_instantiated() { return is_instantiated(T::CLASS_NAME); }
	template<class T> static bool is_on_stack() { return is_on_stack(T::CLASS_NAME); }

	static inline bool IsAsyncForced = false; // all templates are read on another thread

private:
	static void add_listeners();
	static ScreenBase* find(std::string_view class_name);
	static ScreenBase* top();
	static void adopt(ScreenBase* screen);
	static void on_screen_show_start(ScreenBase& screen);
	static void on_screen_show_listener(ScreenBase* screen);
	static void on_screen_dismiss_listener(ScreenBase* screen);
	static void on_popup_dismiss_listener(PopupBase*);
	static void on_player_level_pending_listener();
	static void on_language_changed_listener();
	static void on_wait_to_show_pending_screens();
	static bool show_pending_screens(UISource source);
	static bool show_pending_rewards(UISource source);
	static engine::Routine instantiate_routine(std::string class_name, Arguments arguments);
	static engine::Routine request_template_routine(std::string class_name, bool is_preload);
	static engine::Routine go_back_routine(std::string class_name, Arguments arguments,
	                                       std::function<void()> on_complete);

	engine::Ref<engine::SceneObject> m_screens_root;
	std::vector<engine::Ref<ScreenBase>> m_screens; // authored in the scene, not instantiated
	engine::Ref<ScreenTransition> m_screen_transition;

	static inline std::map<std::string, engine::Ref<ScreenBase>, std::less<>> s_screens;
	static inline std::vector<engine::Ref<ScreenBase>> s_screen_stack;
	static inline std::deque<std::shared_ptr<RewardBundle>> s_pending_rewards;
	static inline UISource s_pending_source = INVALID_MEMBER<game::UISource>;
	static inline engine::RoutineSlot s_coroutine_go_back;
	static inline engine::RoutineSlot s_coroutine_instantiate;
	static inline engine::RoutineSlot s_coroutine_request;
	static inline engine::RoutineSlot s_wait_to_show;
	static inline engine::RoutineSlot s_wait_to_show_pending;
};

} // namespace game
