// Owns one instance of each popup class and the stack of open popups, and shows pending popups.
#pragma once

#include "engine/core/event.h"
#include "engine/core/function.h"
#include "game/base/manager_singleton.h"
#include "game/enums/currency_type.h"
#include "game/enums/invalid_member.h"
#include "game/util/arguments.h"

#include <map>
#include <memory>
#include <string_view>
#include <vector>

namespace game {

class PopupBase;
class ProfitInfo;
class RewardBase;
enum class UISource : int32_t;

// Name a popup by type: show<T>(). The string forms are for names that come from data, and show nothing
// for an unknown one. An open popup hides the one beneath it.
//
// Most popups are not shown directly: callers mark them as pending (see PendingPopups), and the first one is
// shown when the player is not busy.
class PopupManager : public ManagerSingleton<PopupManager> {
	COMPONENT(PopupManager, ManagerSingleton<PopupManager>)
	FIELDS(m_popups_root)

	static constexpr double POPUP_BUFFER = 0.75; // seconds in which a popup still counts as recent
	static constexpr double SECONDS_THRESHOLD_FIRST_TICK = 600;

	static void setup();

	static void show(std::string_view class_name, const Arguments& arguments);
	template<class T> static void show(const Arguments& arguments) { show(T::CLASS_NAME, arguments); }
	static void dismiss_all(const std::function<void()>& on_complete = {});
	static bool dismiss_active();
	static void resurrect_top();      // shows the top popup again if it is tombstoned
	static bool navigate_backwards(); // also returns true if no popup is open
	static bool toggle_input_top_popup(engine::Component* requester, bool is_enabled);
	static void validate_disable_input_requests();

	// ---- Pending popups
	static void queue_pending_popups(UISource source, double delay);
	static void queue_reward(const std::shared_ptr<RewardBase>& reward, bool is_animated, UISource source);
	static bool show_pending_popups(UISource source); // returns false if the player is busy
	static inline engine::Event<> on_popups_queued_event;

	// ---- Queries. A popup is active while it is visible and is not being dismissed; derived classes
	// count.
	static PopupBase* get(std::string_view class_name);
	template<class T> static T* get() { return static_cast<T*>(get(T::CLASS_NAME)); }
	static PopupBase* get_active();                     // the top popup; null if it is hidden
	static bool is_active(std::string_view class_name); // exactly that class
	template<class T> static bool is_active() { return get(T::CLASS_NAME); }
	template<class... T> static bool is_any_active() requires(sizeof...(T) > 0)
	{
		return (... || is_active<T>());
	}
	static bool is_any_active(bool include_tombstone = false);
	static bool is_any_transitioning();
	static bool is_any_recent();
	static bool is_requested(CurrencyType type); // by the top popup, even if hidden
	static const std::vector<engine::Ref<PopupBase>>& stack() { return s_popup_stack; } // the lowest first

	static void
	on_profit_info_tick_listener(ProfitInfo* profit_info); // queues the popups for a returning player

private:
	static void add_listeners();
	static PopupBase* top();
	static PopupBase* instantiate_popup(std::string_view class_name);
	static void on_popup_show_start(PopupBase& popup);
	static void on_popup_dismiss_listener(PopupBase* popup);
	static void on_wait_to_show_pending_popups();
	static bool is_player_busy();

	engine::Ref<engine::SceneObject> m_popups_root;

	static inline std::map<std::string, engine::Ref<PopupBase>, std::less<>> s_popups;
	static inline std::vector<engine::Ref<PopupBase>> s_popup_stack;
	static inline UISource s_pending_source = INVALID_MEMBER<game::UISource>;
	static inline engine::RoutineSlot s_wait_to_show;
};

} // namespace game
