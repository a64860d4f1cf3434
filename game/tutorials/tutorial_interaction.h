// Base of the tutorial steps that point at a control.
#pragma once

#include "game/tutorials/lifted_control.h"
#include "game/tutorials/tutorial_base.h"

namespace game {

// After a delay, the step lifts its target above the dimmer, so that the player can reach nothing else. It
// dismisses itself if the target becomes unusable. However the step ends, the target is put back.
class TutorialInteraction : public TutorialBase {
	COMPONENT(TutorialInteraction, TutorialBase)
	FIELDS(m_interaction, m_hand, m_hand_side, m_tweens_interaction, m_interaction_delay)
	ACTIONS(on_interaction_click, on_target_press)

	engine::SceneObject* TransformInteraction() const { return m_interaction.get(); }
	engine::SceneObject* TransformTarget() const { return m_target.Control(); } // null unless it is lifted

	virtual void on_interaction_click() {}
	void on_target_press(); // passes a press on to the target, from a button that covers it

protected:
	virtual engine::SceneObject* get_target_transform() = 0; // null dismisses the step
	virtual void position_interaction();
	virtual void revert_interaction();
	virtual void set_interaction_active();

	void on_show_start() override;
	void on_dismiss_start() override;
	void on_tombstone() override;
	void on_disable() override;
	void on_destroy() override;

private:
	engine::Routine delay_routine();
	engine::Routine validation_routine();
	void place_hand();

	engine::Ref<engine::SceneObject> m_interaction; // moves to the target and becomes its parent
	engine::Ref<engine::SceneObject> m_hand;        // inside m_interaction; keeps its size whatever is lifted
	engine::Ref<engine::SceneObject> m_hand_side;   // around m_hand; turned over at the view's right edge
	Tweens m_tweens_interaction;
	float m_interaction_delay = 0; // seconds from the show to the lift

	LiftedControl m_target;
	engine::RoutineSlot m_coroutine_validation;
	engine::RoutineSlot m_wait_to_set_interaction;
};

// An interaction without a target: it dismisses itself at the lift.
class TutorialInteractionStub : public TutorialInteraction {
	COMPONENT(TutorialInteractionStub, TutorialInteraction)

protected:
	engine::SceneObject* get_target_transform() override { return nullptr; }
};

} // namespace game
