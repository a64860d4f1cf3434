#include "game/board/ui/widget_queued_objects.h"

#include "game/animals/eggs/ui/widget_egg_info.h"
#include "game/board/queue_manager.h"
#include "game/board/queued_candy.h"
#include "game/board/queued_egg.h"
#include "game/board/ui/widget_candy_info.h"
#include "game/hud/alerts/widget_alert_type.h"

namespace game {

void WidgetQueuedObjects::refresh()
{
	WidgetBase::refresh();
	const auto egg = QueueManager::peek_queue_egg();
	const auto candy = egg ? nullptr : QueueManager::peek_queue_candy();
	if (!egg && !candy) return dismiss();
	if (m_display_max) m_display_max->set_active(QueueManager::IsMaxed());
	if (m_widget_egg_info) m_widget_egg_info->populate(egg ? egg->Definition() : nullptr);
	if (m_display_egg_box) m_display_egg_box->set_active(egg && !egg->Definition());
	if (m_widget_candy_info) m_widget_candy_info->populate(candy ? candy->Definition() : nullptr);
	if (m_widget_alert_type) m_widget_alert_type->populate(egg ? AlertType::QueueEgg : AlertType::QueueCandy);
}

void WidgetQueuedObjects::add_listeners()
{
	WidgetBase::add_listeners();
	listen<&WidgetQueuedObjects::refresh>(QueueManager::on_queue_candy_changed_event);
	listen<&WidgetQueuedObjects::refresh>(QueueManager::on_queue_egg_changed_event);
}

} // namespace game
