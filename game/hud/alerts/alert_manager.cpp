#include "game/hud/alerts/alert_manager.h"

#include "game/board/queue_manager.h"

namespace game {

// Placeholder: only the alerts of the queue are counted, and no change is announced.
int32_t AlertManager::get_num_active(AlertType type)
{
	if (type == AlertType::QueueCandy) return QueueManager::NumCandy();
	return type == AlertType::QueueEgg ? QueueManager::NumEgg() : 0;
}

} // namespace game
