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

	// Shows the step when Previous has been dismissed, for whatever reason.
	template<class Previous> static void after()
	{
		on<&is_step<Previous>>(TutorialBase::on_tutorial_dismiss_event);
	}

	// If another step is current, this one is not shown in this run.
	static void unsubscribe_and_show()
	{
		StaticListening<Step>::stop_listening();
		TutorialManager::show<Step>();
	}

private:
	template<class T> static bool is_step(TutorialBase* step) { return step && step->is_a(T::CLASS_NAME); }

	template<auto Condition, class... A> static void show_if([[maybe_unused]] A... arguments)
	{
		if constexpr (std::is_invocable_v<decltype(Condition)>) {
			if (Condition()) unsubscribe_and_show();
		} else {
			if (Condition(arguments...)) unsubscribe_and_show();
		}
	}
};

// A static object of this type has each step's register_step() called when TutorialManager is set up.
template<class... Step> struct TutorialSteps {
	TutorialSteps() { (UITemplateManager::add_tutorial(Step::CLASS_NAME, &Step::register_step), ...); }
};

} // namespace game
