// Runs the steps and hints that teach the game.
#pragma once

#include "engine/core/event.h"
#include "game/base/manager_singleton.h"
#include "game/enums/completion_type.h"
#include "game/tutorials/tutorial_base.h"
#include "game/util/ptr.h"

namespace game {

class BoardObject;
class WidgetHint;

// Shows one step and one hint at a time, and saves which steps are complete. The steps decide for themselves
// when they are due (see tutorial_trigger.h). A repeatable step returns whenever the player has been idle for
// a while; once hints are unlocked, its next dismissal completes it and a hint takes its place.
class TutorialManager : public ManagerSingleton<TutorialManager> {
	COMPONENT(TutorialManager, ManagerSingleton<TutorialManager>)
	FIELDS(m_cooldown_repeatable_duration_multiplier, m_cooldown_repeatable_duration_max,
	       m_player_level_requirement_hint, m_hints_root, m_tutorials_root)

	using Type = std::string_view; // the CLASS_NAME of a step or a hint; empty for no class

	static constexpr double TUTORIAL_BUFFER = 0.75; // seconds in which a step still counts as recent
	static constexpr const char* SAVE_KEY_TUTORIAL_PREFIX = "TutorialManager::";
	static constexpr size_t SUFFIX_LENGTH = 2; // the digits at the end of a step's class name

	static inline engine::Event<> on_tutorial_heartbeat_event; // every second
	// Raised after a heartbeat if the player has been idle on the map or in a habitat.
	static inline engine::Event<> on_tutorial_heartbeat_repeatable_event;
	static inline engine::Event<TutorialBase*> on_tutorial_chain_start_event;
	// The step is null if it was skipped without being shown.
	static inline engine::Event<TutorialBase*, Type, CompletionType> on_tutorial_complete_event;

	// For tests, screenshots and benchmarks: setup() marks every step complete and unlocks no hint.
	static inline bool IsCompletedAtSetup = false;
	static inline engine::Ref<TutorialBase> s_current_tutorial;

	static void setup();

	// ---- The current step
	static void show(Type type); // does nothing while a step is current, or if this one is complete
	template<class T> static void show() { show(T::CLASS_NAME); }
	static bool dismiss_active();     // returns false if no step is current
	static bool navigate_backwards(); // also returns true if no step is current
	static void validate_disable_input_requests();
	static TutorialBase* get_active(); // null while the current step is hidden for a video
	static bool is_any_active() { return bool(s_current_tutorial); }
	static bool is_active(Type type); // exactly that class
	template<class T> static bool is_active()
	{
		return is_any_active() && s_current_tutorial->is_a(T::CLASS_NAME);
	}
	static bool is_any_recent();
	static bool is_on_cooldown(); // a step was dismissed a short while ago
	static bool is_ui_busy();     // a step or hint would interrupt the player now

	// ---- Completion
	static bool is_complete(Type type);
	static bool is_complete(const TutorialBase* tutorial) { return is_complete(type_of(tutorial)); }
	template<class T> static bool is_complete() { return is_complete(T::CLASS_NAME); }
	// For the first step T of a chain. Clears T's completion unless the later step U is complete, so that an
	// interrupted chain starts again.
	template<class T, class U> static bool is_complete()
	{
		if (!is_complete<U>()) set_complete(T::CLASS_NAME, false);
		return is_complete<T>();
	}
	static void complete_tutorial(TutorialBase* tutorial);
	template<class T> static void reset() // lets a complete step run once more
	{
		if (!is_complete<T>()) return;
		set_complete(T::CLASS_NAME, false);
		unlock_systems();
		if constexpr (requires { T::register_step(); }) T::register_step();
	}
	static void unlock_systems();
	static const std::string& get_save_key(Type type);
	static const std::string& get_save_key(const TutorialBase* step) { return get_save_key(type_of(step)); }
	template<class T> static const std::string& get_save_key() { return get_save_key(T::CLASS_NAME); }

	// ---- Chains. A chain's first step pauses the timed lucky event. It resumes when the chain is complete,
	// or when the player is left alone at home.
	static const std::string& get_chain_name(Type type); // the class name up to the first underscore
	static const std::string& get_chain_name(const TutorialBase* step)
	{
		return get_chain_name(type_of(step));
	}
	template<class T> static const std::string& get_chain_name() { return get_chain_name(T::CLASS_NAME); }
	static bool is_complete_chain(std::string_view name);        // of the chain, or of one of its steps
	static bool is_complete_chain(const TutorialBase* tutorial); // first skips the chain of a failed step
	template<class T> static bool is_complete_chain() { return is_complete_chain(T::CLASS_NAME); }
	static double get_time_chain_start(std::string_view chain_name); // play time; -1 if not in this run
	static void start_chain(TutorialBase* tutorial);
	static void unpause_lucky_event(Type type);
	static void unpause_lucky_event(const TutorialBase* tutorial);

	// ---- Skipping
	static void skip(Type type);
	template<class T> static void skip() { skip(T::CLASS_NAME); }
	static void skip_tutorial_chain(std::string_view class_name);
	static void skip_tutorial_chain(const TutorialBase* tutorial) { skip_tutorial_chain(type_of(tutorial)); }
	template<class T> static void skip_tutorial_chain() { skip_tutorial_chain(T::CLASS_NAME); }
	// Sets the completion of the steps whose names start with `prefix` but not with a non-empty `exclusion`.
	// Dismisses the current step and raises no event.
	static void toggle_all_tutorials(bool is_complete, std::string_view prefix, std::string_view exclusion);
	static bool is_tutorial(const Ptr<BoardObject>& board_object); // whether a tutorial created it
	static void clear_restrictions_for_tutorial();

	// ---- Repeatable steps. The listener hears the repeatable heartbeat, unless T is already complete.
	template<class T> static void register_repeatable()
	{
		if (!is_complete<T>()) add_repeatable(T::CLASS_NAME);
	}
	template<class T, auto Listener> static void register_repeatable()
	{
		if (is_complete<T>()) return;
		listen<Listener>(on_tutorial_heartbeat_repeatable_event);
		add_repeatable(T::CLASS_NAME);
	}
	template<class T, class Hint, auto Listener> static void register_repeatable()
	{
		register_repeatable<T, Listener>();
		s_types_hint[T::CLASS_NAME] = Hint::CLASS_NAME;
	}
	static void remove_repeatable(Type type);
	static bool is_repeatable(Type type);
	static bool is_repeatable(const TutorialBase* tutorial) { return is_repeatable(type_of(tutorial)); }
	static double CooldownRepeatableDuration(); // seconds
	static double SecondsRemainingCooldownRepeatable();
	static void start_cooldown_repeatable();

	// ---- Hints
	static void show_hint(Type hint, const Arguments& arguments); // does nothing while a hint is current
	template<class T> static void show_hint(const Arguments& arguments = {})
	{
		show_hint(T::CLASS_NAME, arguments);
	}
	template<class T, class Hint> static void show_hint_or_step()
	{
		is_unlocked<Hint>() ? show_hint<Hint>() : show<T>();
	}
	static bool is_hint_active();
	static Type get_hint_type(Type type_tutorial);
	template<class T> static Type get_hint_type() { return get_hint_type(T::CLASS_NAME); }
	static int32_t PlayerLevelRequirementHints();
	static bool IsUnlockedHints();
	template<class Hint> static bool is_unlocked() { return IsUnlockedHints() && is_complete<Hint>(); }
	static void unlock_hint(Type type_tutorial);
	static void unlock_hint(const TutorialBase* tutorial) { unlock_hint(type_of(tutorial)); }

private:
	static Type type_of(const TutorialBase* tutorial) { return tutorial ? tutorial->class_name() : Type(); }
	static void set_complete(Type type, bool is_complete);
	static void add_repeatable(Type type);
	static void cache_types();
	static void add_listeners();
	static void remove_listeners() { stop_listening(); }
	static engine::Routine heartbeat_routine();
	static void on_tutorial_show_listener(TutorialBase* tutorial);
	static void on_tutorial_dismiss_listener(TutorialBase* tutorial);
	static void on_widget_hint_dismiss_listener(WidgetHint* hint);

	static inline engine::Ref<WidgetHint> s_current_hint;
	static inline engine::RoutineSlot s_coroutine_heartbeat;
	static inline std::vector<Type> s_types; // every step class; filled by cache_types()
	static inline std::vector<Type> s_types_repeatable;
	static inline std::map<Type, Type> s_types_hint; // by step class
	static inline std::map<std::string, double, std::less<>> s_time_chain_start;

	double m_cooldown_repeatable_duration_multiplier = 0; // seconds per player level
	double m_cooldown_repeatable_duration_max = 0;        // seconds
	int32_t m_player_level_requirement_hint = 0;
	engine::Ref<engine::SceneObject> m_hints_root;
	engine::Ref<engine::SceneObject> m_tutorials_root;
};

} // namespace game
