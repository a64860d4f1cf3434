#include "game/board/ui/widget_queued_objects.h"

#include "engine/content/texts.h"
#include "game/animals/eggs/ui/widget_egg_info.h"
#include "game/board/board_manager.h"
#include "game/board/queue_manager.h"
#include "game/board/queued_candy.h"
#include "game/board/queued_egg.h"
#include "game/board/ui/widget_candy_box.h"
#include "game/board/ui/widget_candy_info.h"
#include "game/board/ui/widget_egg_box.h"
#include "game/hud/alerts/widget_alert_type.h"
#include "game/ui/managers/ui_manager.h"

namespace game {

// The box is only a picture: without a socket it neither opens nor moves.
template<class Box> static void toggle_box(engine::Ref<Box>& box, engine::SceneObject* parent, bool is_shown)
{
	if (!box && is_shown && parent) box = UIManager::create<Box>(parent, /*reset_transform=*/true);
	if (box) box->object().set_active(is_shown);
}

void WidgetQueuedObjects::refresh()
{
	WidgetBase::refresh();
	const auto egg = QueueManager::peek_queue_egg();
	const auto candy = egg ? nullptr : QueueManager::peek_queue_candy();
	if (!egg && !candy) return dismiss();
	if (m_display_max) m_display_max->set_active(QueueManager::IsMaxed());
	if (m_widget_egg_info) m_widget_egg_info->populate(egg ? egg->Definition() : nullptr);
	toggle_box(m_widget_egg_box, m_attach_point.get(), egg && !egg->Definition());
	toggle_box(m_widget_candy_box, m_attach_point.get(), candy && !candy->Definition());
	if (m_widget_candy_info) m_widget_candy_info->populate(candy ? candy->Definition() : nullptr);
	if (m_widget_alert_type) m_widget_alert_type->populate(egg ? AlertType::QueueEgg : AlertType::QueueCandy);
}

void WidgetQueuedObjects::on_click()
{
	if (!BoardManager::has_empty_socket()) show_flyoff_text(engine::Texts::get("ERROR_MERGE_BOARD_FULL"));
}

void WidgetQueuedObjects::add_listeners()
{
	WidgetBase::add_listeners();
	listen<&WidgetQueuedObjects::refresh>(QueueManager::on_queue_candy_changed_event);
	listen<&WidgetQueuedObjects::refresh>(QueueManager::on_queue_egg_changed_event);
}

} // namespace game
