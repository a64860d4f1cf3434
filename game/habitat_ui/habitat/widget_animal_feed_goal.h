// The candy that an animal wants, above its head.
#pragma once

#include "game/habitat_ui/habitat/widget_animal_overlay.h"

namespace game {

class Candy;
class WidgetCandyInfo;

// Swells while the player holds a candy that will do over the animal.
class WidgetAnimalFeedGoal : public WidgetAnimalOverlay {
	COMPONENT(WidgetAnimalFeedGoal, WidgetAnimalOverlay)
	FIELDS(m_widget_candy_info, m_tweens_enlarge, m_tweens_shrink)

	int32_t FeedGoal() const; // A candy level; 0 without an animal.
	void refresh() override;
	void show_feed_preview(const Ptr<game::Animal>& animal, const Ptr<Candy>& candy, bool is_valid);
	void enlarge();
	void shrink();

protected:
	void on_enable() override;
	void add_listeners() override;

private:
	engine::Ref<WidgetCandyInfo> m_widget_candy_info;
	List<engine::Tween> m_tweens_enlarge;
	List<engine::Tween> m_tweens_shrink;
	bool m_is_enlarge = false;
};

} // namespace game
