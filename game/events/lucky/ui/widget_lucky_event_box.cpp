/*
 * Binds a board widget to the lucky event box it shows. populate stores the box, opening and the
 * flyoff then act on it, and clear lets go of it, so the same widget can be populated again.
 */
#include "game/events/lucky/ui/widget_lucky_event_box.h"

#include "game/board/board_manager.h"
#include "game/events/lucky/lucky_event_box.h"
#include "game/events/lucky/ui/flyoff_lucky_event.h"
#include "game/hud/flyoffs/flyoff_manager.h"

namespace game {

Ptr<LuckyEventDefinition> WidgetLuckyEventBox::Definition() const
{
	return m_lucky_event_box ? m_lucky_event_box->Definition() : nullptr;
}

Ptr<game::BoardObject> WidgetLuckyEventBox::BoardObject() const { return m_lucky_event_box; }

void WidgetLuckyEventBox::populate(WidgetBoardSocket* widget_socket, Ptr<game::LuckyEventBox> box)
{
	WidgetBoardBox::populate(widget_socket);
	m_lucky_event_box = std::move(box);
}

void WidgetLuckyEventBox::open(OpenType type) { BoardManager::open(m_lucky_event_box, type); }

void WidgetLuckyEventBox::show_flyoff()
{
	// A widget that has been cleared, or that sits in no socket, shows no flyoff. The source is
	// read from the box just below, so this check has to come first.
	if (!m_lucky_event_box || !WidgetSocket()) return;
	if (m_lucky_event_box->LuckyEventSource() == LuckyEventSource::QuickBuy)
		FlyoffManager::show_flyoff<FlyoffLuckyEventBox_01>(begin_flyoff(nullptr));
	else
		FlyoffManager::show_flyoff<FlyoffLuckyEventBox_00>(begin_flyoff(nullptr));
}

void WidgetLuckyEventBox::clear()
{
	WidgetBoardBox::clear();
	m_lucky_event_box.reset();
}

} // namespace game
