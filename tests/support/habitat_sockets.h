// Reads what the sockets of the habitat screen show.
#pragma once

#include "game/animals/animal.h"
#include "game/board/candy_definition.h"
#include "game/board/ui/widget_candy_info.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/habitat_ui/habitat/widget_animal_feed_goal.h"
#include "game/habitat_ui/habitat/widget_habitat_socket.h"
#include "game/habitat_ui/world/world_object_animal.h"
#include "game/ui/managers/screen_manager.h"

// Returns the candy level that the animal in the socket asks for, or 0 if no feed goal is shown.
inline int32_t shown_feed_goal(int32_t socket_index)
{
	const auto* const habitat = game::ScreenManager::get<game::ScreenHabitat>();
	if (!habitat) return 0;
	for (const auto* const display :
	     habitat->object().all_in_children<game::WidgetAnimalFeedGoal>(/*with_inactive=*/false))
		if (const auto card = display->object().in_children<game::WidgetCandyInfo>(/*with_inactive=*/false);
		    card && display->SocketIndex() == socket_index)
			return card->Definition()->Level();
	return 0;
}

// Returns true if the socket shows that animal with its current species and feed goal, or if `animal` is null
// and the socket is empty.
inline bool shows_animal(const game::WidgetHabitatSocket& socket, const game::Ptr<game::Animal>& animal)
{
	const game::WorldObjectAnimal* const model = socket.WorldObjectAnimal();
	if (!animal) return !socket.Animal() && !model;
	return socket.Animal() == animal && model && model->Animal() == animal &&
	       model->AnimalType() == animal->AnimalType() && animal->FeedGoal() > 0 &&
	       shown_feed_goal(socket.Index()) == animal->FeedGoal();
}
