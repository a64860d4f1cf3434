// What the festival's screens, popups and toasts share.
#pragma once

#include "game/events/festival/festival_manager.h"
#include "game/habitat_ui/collection/widget_animal_info.h"
#include "game/ui/base/interface_piece.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_lists.h"

namespace game {

// Colors one label or a list by the time that the festival's state has left, and starts their countdown.
template<class LabelOrLabels> void start_festival_timer(InterfacePiece& piece, const LabelOrLabels& labels)
{
	UIHelper::set_timer_color(labels,
	                          FestivalManager::SecondsRemaining() < FestivalManager::SECONDS_EXPIRING);
	piece.start_timer(labels);
}

// Shows the featured animal's picture, also to a player who has not met the species.
inline void show_featured_animal(const InterfacePiece::List<WidgetAnimalInfo>& widgets)
{
	UIHelper::populate_animals(widgets, FestivalManager::ActiveAnimalType(), /*is_hidden_disabled=*/true);
	for (const auto& widget : widgets)
		if (widget) widget->load_resources();
}

} // namespace game
