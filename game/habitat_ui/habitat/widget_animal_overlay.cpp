#include "game/habitat_ui/habitat/widget_animal_overlay.h"

#include "game/animals/animal.h"
#include "game/base/layer_definitions.h"
#include "game/habitat_ui/habitat/widget_animal_feed_boost.h"
#include "game/habitat_ui/world/world_object_animal.h"
#include "game/ui/helpers/ui_helper_places.h"

namespace game {

Ptr<game::Animal> WidgetAnimalOverlay::Animal() const
{
	return m_world_object ? m_world_object->Animal() : nullptr;
}

game::HabitatType WidgetAnimalOverlay::HabitatType() const
{
	return m_world_object ? m_world_object->HabitatType() : game::HabitatType::Invalid;
}

int32_t WidgetAnimalOverlay::SocketIndex() const { return Animal() ? Animal()->SocketIndex() : -1; }

void WidgetAnimalOverlay::populate(WorldObjectAnimal* world_object_animal)
{
	m_world_object = world_object_animal;
	if (!m_world_object) return dismiss();
	if (m_widget_feed_boost) m_widget_feed_boost->populate(Animal());
	show();
}

void WidgetAnimalOverlay::toggle_feed_boost(bool is_visible)
{
	if (!m_widget_feed_boost) return;
	if (is_visible && Animal() && Animal()->IsFeedBoostActive())
		m_widget_feed_boost->show();
	else
		m_widget_feed_boost->dismiss();
}

void WidgetAnimalOverlay::on_show_start()
{
	if (is_enabled()) add_listeners(); // A dismissal that is cut short has dropped them.
	WidgetBase::on_show_start();
	toggle_feed_boost(true);
	update_position(); // This frame's placement may be over.
}

void WidgetAnimalOverlay::update_position()
{
	if (!m_world_object || get_layer() != LayerDefinitions::UI()) return;
	UIHelper::match_screen_position(this, m_world_object.get(), m_direction);
	object().set_position(object().position() + m_offset);
}

void WidgetAnimalOverlay::add_listeners()
{
	WidgetBase::add_listeners();
	listen<&WidgetAnimalOverlay::on_animal_profit_changed_listener>(
	    game::Animal::on_animal_profit_changed_event);
}

void WidgetAnimalOverlay::on_animal_profit_changed_listener(const Ptr<game::Animal>& animal)
{
	if (animal == Animal()) toggle_feed_boost(true);
}

} // namespace game
