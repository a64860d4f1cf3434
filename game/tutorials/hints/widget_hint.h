// Bases of the hints: a hand that shows a gesture without blocking the game.
#pragma once

#include "game/ui/base/widget_base.h"
#include "game/util/arguments.h"

namespace engine {
class TweenValues;
}

namespace game {

class WidgetCandy;

// Shown by TutorialManager::show_hint(). Leaves at the first touch, video or pause, or when an object that it
// points at is gone. Hints are pooled.
class WidgetHint : public WidgetBase {
	COMPONENT(WidgetHint, WidgetBase)

	static inline engine::Event<WidgetHint*> on_widget_hint_show_event;
	static inline engine::Event<WidgetHint*> on_widget_hint_dismiss_event;

	virtual engine::SceneObject* TransformPrompt() const = 0;
	virtual void show(const Arguments& arguments);

protected:
	void add_listeners() override;
	void on_dismiss_start() override;
	void on_show_start() override;
	void on_main_pause_listener() override { dismiss(); }
	virtual void cache_position_data() {} // finds the objects that the prompt points at
	virtual void update_prompt() = 0;     // called every frame while the hint is shown

	// Returns QuibHelper::VECTOR_INVALID for a null or inactive object.
	static engine::Vec3 position_of(SceneNode node);

private:
	void on_interruption_listener() { dismiss(); }
	engine::Routine update_routine();

	engine::RoutineSlot m_coroutine_update;
};

// The prompt travels from one object to another, and follows them if they move.
class WidgetHintDrag : public WidgetHint {
	COMPONENT(WidgetHintDrag, WidgetHint)
	FIELDS(m_tween_prompt)

	engine::SceneObject* TransformPrompt() const override;
	virtual engine::Vec3 WorldPositionSource() const = 0;
	virtual engine::Vec3 WorldPositionTarget() const = 0;

protected:
	void on_show_start() override;
	void update_prompt() override;
	void carry(const WidgetCandy* candy); // shows a copy of the candy under the hand

private:
	engine::Ref<engine::TweenValues> m_tween_prompt;
};

// The prompt stays on one object.
class WidgetHintTap : public WidgetHint {
	COMPONENT(WidgetHintTap, WidgetHint)
	FIELDS(m_transform_prompt)

	engine::SceneObject* TransformPrompt() const override { return m_transform_prompt.get(); }
	virtual engine::Vec3 WorldPositionTarget() const = 0;

protected:
	void update_prompt() override;

private:
	engine::Ref<engine::SceneObject> m_transform_prompt;
};

} // namespace game
