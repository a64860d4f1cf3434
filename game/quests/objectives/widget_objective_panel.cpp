/*
 * Drives a WidgetObjective from outside: it starts the count when points come in, lays a feeding
 * preview over the progress, and runs the completion once the goal is reached. Derived classes
 * supply the points of a candy, the goal test and the completion routine. Both refresh() and a
 * change of points lead to wait_to_complete(), which tests the goal after a wait. The preview
 * borrows the progress label, so ending it means refreshing the objective widget.
 */
#include "game/quests/objectives/widget_objective_panel.h"

#include "engine/motion/tween_values.h"
#include "engine/ui/basic_sprite.h"
#include "engine/ui/label.h"
#include "engine/ui/touch/touch.h"
#include "game/fx/animation/tween_controller.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/habitat_ui/habitat/widget_habitat_socket_overlay.h"
#include "game/quests/objectives/widget_objective.h"
#include "game/text/number_texts.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"

#include <cmath>

namespace game {

void WidgetObjectivePanel::refresh()
{
	WidgetBase::refresh();
	if (m_tween_controller_increment)
		m_tween_controller_increment->skip(); // stop() would leave the egg in mid-jump.
	if (m_widget_objective) refresh_objective();
	if (is_goal_reached()) wait_to_complete();
}

void WidgetObjectivePanel::add_listeners()
{
	WidgetBase::add_listeners();
	listen<&WidgetObjectivePanel::on_feed_mode_listener>(ScreenHabitat::on_screen_habitat_feed_mode_event);
	// on_points_changed_listener() is not registered here; it is protected so that a derived class
	// can hook it up.
	listen<&WidgetObjectivePanel::on_preview_listener>(
	    WidgetHabitatSocketOverlay::on_widget_habitat_socket_overlay_preview_event);
	listen<&WidgetObjectivePanel::on_press_listener>(engine::UITouch::on_press_event());
}

// ---- Reaching the goal

bool WidgetObjectivePanel::IsIncrementing() const
{
	return m_widget_objective && m_widget_objective->IsIncrementing();
}

void WidgetObjectivePanel::on_points_changed_listener()
{
	if (m_tween_controller_increment) m_tween_controller_increment->play();
	// The -1 makes the label start from where the bar stands, as the earlier amount isn't known
	// here.
	if (m_widget_objective) m_widget_objective->increment(-1);
	wait_to_complete();
}

// The goal is tested when the delayed call runs, so callers need not test it first. An inactive
// panel schedules nothing; the next refresh() on an active one looks at the goal again.
void WidgetObjectivePanel::wait_to_complete()
{
	if (!object().active_in_hierarchy()) return;
	const auto complete = [this] {
		if (is_goal_reached()) start_coroutine(complete_routine(), m_coroutine_complete);
	};
	wait_to_call(complete, m_wait_to_complete);
}

// ---- The preview of a feeding

void WidgetObjectivePanel::hide_preview()
{
	UIHelper::set_displayed(m_progress_bar_preview, false);
	m_animal_preview.reset();
}

void WidgetObjectivePanel::on_feed_mode_listener()
{
	hide_preview();
	if (m_widget_objective) m_widget_objective->refresh();
}

void WidgetObjectivePanel::on_preview_listener(const Ptr<Animal>& animal, const Ptr<Candy>& candy,
                                               bool is_valid)
{
	// An invalid preview counts only for the animal being previewed, so leaving one animal can't
	// wipe the preview of another. The comparison has to come before hide_preview(), which clears
	// that animal.
	if (!m_widget_objective || (!is_valid && animal != m_animal_preview)) return;
	hide_preview();
	if (!is_valid) {
		// A refresh would write the final values over a count that is still running.
		if (!IsIncrementing()) m_widget_objective->refresh();
		return;
	}
	UIHelper::set_displayed(m_progress_bar_preview, true);
	const double points = get_points(candy);
	if (points <= 0) return;
	m_animal_preview = animal;
	show_preview(points);
}

void WidgetObjectivePanel::show_preview(double points)
{
	UIHelper::set_progress(m_label_progress, m_color_preview,
	                       m_widget_objective->get_progress_preview(points), m_widget_objective->get_goal());
	if (!m_tween_preview || !m_progress_bar_preview) return;
	// Widths are rounded up to whole units: 0.301 of 200 is 60.2 and becomes 61. The height stays
	// as it is.
	const auto size_at = [&](float fraction) {
		return engine::Vec2{std::ceil(fraction * float(m_progress_bar_width_max)),
		                    float(m_progress_bar_preview->height())};
	};
	m_tween_preview->set_size(size_at(m_widget_objective->get_progress_percent()),
	                          size_at(m_widget_objective->get_progress_percent_preview(points)));
	m_tween_preview->play();
}

// ---- The bubble

bool WidgetObjectivePanel::show_info(const std::string& loc_key)
{
	if (!m_widget_objective || !m_widget_info || m_widget_info->object().active_self()) return false;
	// Any prerequisite offset is in both terms and cancels out, so a goal of 500 with 320 reached
	// gives 180.
	const double missing = m_widget_objective->get_goal() - m_widget_objective->get_progress();
	UIHelper::set_loc(m_label_description, loc_key, {StringHelper::to_string(missing)});
	m_widget_info->show();
	return true;
}

// The touched object is ignored, so a press anywhere closes the bubble, while a release does
// nothing.
void WidgetObjectivePanel::on_press_listener(engine::SceneObject*, bool is_pressed)
{
	if (is_pressed && m_widget_info) m_widget_info->dismiss();
}

} // namespace game
