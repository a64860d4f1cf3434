// What the top HUD's two objective panels have in common.
#pragma once

#include "game/ui/base/widget_base.h"
#include "game/util/ptr.h"

namespace engine {
class SceneObject;
class TweenValues;
class UIBasicSprite;
} // namespace engine

namespace game {

class Animal;
class Candy;
class TweenController;
class WidgetObjective;

// Counts up when points come in, previews what the dragged candy would add, and completes the objective by
// itself once the goal is reached. A tap shows a bubble that says how much is missing.
class WidgetObjectivePanel : public WidgetBase {
	COMPONENT(WidgetObjectivePanel, WidgetBase)
	FIELDS(m_progress_bar_width_max, m_widget_objective, m_color_preview, m_flyoff_destination,
	       m_flyoff_origin, m_label_description, m_label_progress, m_progress_bar_preview, m_tween_preview,
	       m_tween_controller_increment, m_widget_info)

	engine::SceneObject* FlyoffDestination() const { return m_flyoff_destination.get(); }
	engine::SceneObject* FlyoffOrigin() const { return m_flyoff_origin.get(); }
	void refresh() override;

protected:
	virtual void refresh_objective() = 0;
	virtual double get_points(const Ptr<Candy>& candy) const = 0;
	virtual bool is_goal_reached() const = 0;
	virtual engine::Routine complete_routine() = 0;

	void add_listeners() override;
	void on_points_changed_listener();
	bool IsIncrementing() const;
	// Returns false if the bubble is shown already. The text takes the missing points.
	bool show_info(const std::string& loc_key);

	engine::Ref<WidgetObjective> m_widget_objective;

private:
	void wait_to_complete();
	void hide_preview();
	void show_preview(double points);
	void on_feed_mode_listener();
	void on_preview_listener(const Ptr<Animal>& animal, const Ptr<Candy>& candy, bool is_valid);
	void on_press_listener(engine::SceneObject* touched, bool is_pressed);

	int32_t m_progress_bar_width_max = 0;
	std::string m_color_preview; // Put in front of both numbers of a preview.
	engine::Ref<engine::SceneObject> m_flyoff_destination;
	engine::Ref<engine::SceneObject> m_flyoff_origin;
	Label m_label_description;
	Label m_label_progress;
	engine::Ref<engine::UIBasicSprite> m_progress_bar_preview;
	engine::Ref<engine::TweenValues> m_tween_preview; // Of the preview bar's width.
	engine::Ref<TweenController> m_tween_controller_increment;
	engine::Ref<WidgetBase> m_widget_info;

	Ptr<Animal> m_animal_preview;
	engine::RoutineSlot m_coroutine_complete;
	engine::RoutineSlot m_wait_to_complete;
};

} // namespace game
