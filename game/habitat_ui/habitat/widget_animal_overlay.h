// Base of the widgets that float over an animal and follow it.
#pragma once

#include "engine/ui/touch/box_collider.h"
#include "game/enums/direction.h"
#include "game/ui/base/widget_base.h"
#include "game/util/ptr.h"

namespace game {

class Animal;
class WidgetAnimalFeedBoost;
class WorldObjectAnimal;
enum class HabitatType : int32_t;

class WidgetAnimalOverlay : public WidgetBase {
	COMPONENT(WidgetAnimalOverlay, WidgetBase)
	FIELDS(m_widget_feed_boost, m_direction, m_offset)
	ACTIONS(on_click)

	// ---- Of the model that it follows; null, Invalid or -1 without one.
	Ptr<game::Animal> Animal() const;
	game::HabitatType HabitatType() const;
	int32_t SocketIndex() const;

	virtual void populate(WorldObjectAnimal* world_object_animal); // Shows it; null dismisses it.
	void toggle_feed_boost(bool is_visible);                       // The timer only shows while a boost runs.
	virtual void on_click() {}
	bool is_intersecting(const engine::Bounds&) const { return false; }
	bool is_intersecting(engine::Vec3) const { return false; }

protected:
	void add_listeners() override;
	void on_show_start() override;
	void on_late_frame(float /*delta*/) override { update_position(); }
	virtual void update_position();

	engine::Ref<WorldObjectAnimal> m_world_object;

private:
	void on_animal_profit_changed_listener(const Ptr<game::Animal>& animal);

	engine::Ref<WidgetAnimalFeedBoost> m_widget_feed_boost;
	Direction m_direction = Direction::Invalid; // The model's anchor on which it sits.
	engine::Vec3 m_offset;                      // From that anchor, in units of the view.
};

} // namespace game
