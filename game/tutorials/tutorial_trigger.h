// Declares when a tutorial step is shown. A chain's source file has one registration for each step:
//
//	void TutorialShop_00::register_step() { TutorialTrigger<Self>::on<&is_due>(Some::on_some_event); }
//	void TutorialShop_01::register_step() { TutorialTrigger<Self>::after<TutorialShop_00>(); }
//	static const TutorialSteps<TutorialShop_00, TutorialShop_01> s_steps;
#pragma once

#include "game/tutorials/tutorial_manager.h"
#include "game/ui/managers/ui_template_manager.h"

namespace game {

// Holds the static subscriptions of one step class.
template<class Step> class TutorialTrigger : public StaticListening<Step> {
public:
	// Shows the step the first time that the event is raised and the condition holds. The condition takes all
	// of the event's arguments or none. Subscribes nothing if the step is complete.
	template<auto Condition, class... A> static void on(engine::Event<A...>& event)
	{
		if (!TutorialManager::is_complete<Step>())
			StaticListening<Step>::template listen<&show_if<Condition, A...>>(event);
	}

	// Like on(), for an event that many screens, popups, toasts or steps raise: only a T counts.
	template<class T, auto Condition = nullptr, class Piece>
	static void on_class(engine::Event<Piece*>& event)
	{
		on<&holds_for<T, Condition, Piece>>(event);
	}

	// Shows the step when Previous has been dismissed, for whatever reason.
	template<class Previous, auto Condition = nullptr> static void after()
	{
		on_class<Previous, Condition>(TutorialBase::on_tutorial_dismiss_event);
	}

	// If another step is current, this one is not shown in this run. If the step has a static function
	// is_feature_used() that returns true, its whole chain is skipped instead.
	static void unsubscribe_and_show()
	{
		StaticListening<Step>::stop_listening();
		if constexpr (requires { Step::is_feature_used(); })
			if (Step::is_feature_used()) return TutorialManager::skip_tutorial_chain<Step>();
		TutorialManager::show<Step>();
	}

	// Calls Function whenever a T raises the event, also if the step is complete.
	template<class T, auto Function, class Piece> static void listen_to_class(engine::Event<Piece*>& event)
	{
		StaticListening<Step>::template listen<&call_for<T, Function, Piece>>(event);
	}

	// Calls Show as soon as the interface is not busy, and gives up once IsDue returns false. Replaces the
	// step's earlier request.
	template<auto IsDue, auto Show> static void when_free()
	{
		s_wait_to_show_tutorial.stop();
		if (!IsDue()) return;
		if (!TutorialManager::is_ui_busy()) return Show();
		TutorialManager::wait_to_call(&when_free<IsDue, Show>, s_wait_to_show_tutorial, RETRY_DELAY);
	}

private:
	static constexpr double RETRY_DELAY = 0.1; // seconds

	template<class T, auto Condition, class Piece> static bool holds_for(Piece* piece)
	{
		if (!piece || !piece->is_a(T::CLASS_NAME)) return false;
		if constexpr (std::is_null_pointer_v<decltype(Condition)>)
			return true;
		else
			return Condition();
	}

	template<class T, auto Function, class Piece> static void call_for(Piece* piece)
	{
		if (holds_for<T, nullptr>(piece)) Function();
	}

	template<auto Condition, class... A> static void show_if([[maybe_unused]] A... arguments)
	{
		if constexpr (std::is_invocable_v<decltype(Condition)>) {
			if (Condition()) unsubscribe_and_show();
		} else {
			if (Condition(arguments...)) unsubscribe_and_show();
		}
	}

	static inline engine::RoutineSlot s_wait_to_show_tutorial;
};

// A static object of this type has each step's register_step() called when TutorialManager is set up.
template<class... Step> struct TutorialSteps {
	TutorialSteps() { (UITemplateManager::add_tutorial(Step::CLASS_NAME, &Step::register_step), ...); }
};

} // namespace game
