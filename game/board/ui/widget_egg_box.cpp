#include "game/board/ui/widget_egg_box.h"

#include "game/animals/eggs/egg_box.h"
#include "game/animals/eggs/ui/flyoff_egg.h"
#include "game/board/board_manager.h"
#include "game/board/ui/flyoff_candy.h"
#include "game/hud/flyoffs/flyoff_manager.h"

namespace game {

std::shared_ptr<game::BoardObject> WidgetEggBox::BoardObject() const { return m_egg_box; }

void WidgetEggBox::populate(WidgetBoardSocket* widget_socket, std::shared_ptr<game::EggBox> egg_box)
{
	WidgetBoardBox::populate(widget_socket);
	m_egg_box = std::move(egg_box);
}

void WidgetEggBox::open(OpenType type) { BoardManager::open(m_egg_box, type); }

void WidgetEggBox::show_flyoff()
{
	if (m_egg_box && WidgetSocket())
		show_arrival_flyoff(*m_egg_box, m_egg_box->Definition(),
		                    begin_flyoff(find_flyoff_start(m_egg_box->EggSource())));
}

void WidgetEggBox::clear()
{
	WidgetBoardBox::clear();
	m_egg_box.reset();
}

} // namespace game
