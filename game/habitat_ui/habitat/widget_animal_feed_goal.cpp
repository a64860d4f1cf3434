#include "game/habitat_ui/habitat/widget_animal_feed_goal.h"

#include "game/animals/animal.h"
#include "game/board/ui/widget_candy_info.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/habitat_ui/habitat/widget_habitat_socket_overlay.h"
#include "game/ui/helpers/ui_helper_motion.h"

namespace game {

int32_t WidgetAnimalFeedGoal::FeedGoal() const { return Animal() ? Animal()->FeedGoal() : 0; }

void WidgetAnimalFeedGoal::refresh()
{
	WidgetAnimalOverlay::refresh();
	if (m_widget_candy_info) m_widget_candy_info->populate(FeedGoal());
}

void WidgetAnimalFeedGoal::show_feed_preview(const Ptr<game::Animal>& animal, const Ptr<Candy>&,
                                             bool is_valid)
{
	animal == Animal() && is_valid ? enlarge() : shrink();
}

void WidgetAnimalFeedGoal::enlarge()
{
	UIHelper::stop(m_tweens_shrink);
	if (UIHelper::is_any_playing(m_tweens_enlarge)) return;
	UIHelper::play(m_tweens_enlarge);
	m_is_enlarge = true;
}

void WidgetAnimalFeedGoal::shrink()
{
	UIHelper::stop(m_tweens_enlarge);
	if (!m_is_enlarge || UIHelper::is_any_playing(m_tweens_shrink)) return;
	UIHelper::play(m_tweens_shrink);
	m_is_enlarge = false;
}

void WidgetAnimalFeedGoal::on_enable()
{
	WidgetAnimalOverlay::on_enable();
	// The enlarge tweens come last, because they start from the normal size.
	for (const auto* const tweens : {&m_tweens_shrink, &m_tweens_enlarge}) {
		UIHelper::reset(*tweens, /*is_relative=*/false);
		UIHelper::stop(*tweens);
	}
	m_is_enlarge = false;
}

void WidgetAnimalFeedGoal::add_listeners()
{
	WidgetAnimalOverlay::add_listeners();
	listen<&WidgetAnimalFeedGoal::shrink>(ScreenHabitat::on_screen_habitat_feed_mode_event);
	listen<&WidgetAnimalFeedGoal::show_feed_preview>(
	    WidgetHabitatSocketOverlay::on_widget_habitat_socket_overlay_preview_event);
}

} // namespace game
