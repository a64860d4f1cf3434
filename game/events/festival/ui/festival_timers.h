// The countdown labels of the festival's screens, popups and toast.
#pragma once

#include "game/events/festival/festival_manager.h"
#include "game/ui/base/interface_piece.h"
#include "game/ui/helpers/ui_helper_labels.h"

namespace game {

// Colors one label or a list by the time that the festival's state has left, and starts their countdown.
template<class LabelOrLabels> void start_festival_timer(InterfacePiece& piece, const LabelOrLabels& labels)
{
	UIHelper::set_timer_color(labels,
	                          FestivalManager::SecondsRemaining() < FestivalManager::SECONDS_EXPIRING);
	piece.start_timer(labels);
}

} // namespace game
