/*
 * Connects a board widget with the egg box it shows. The shared pointer set by populate is what
 * the other methods work on until clear drops it, and fly-offs also need a socket.
 */
#include "game/board/widget_egg_box.h"

#include "engine/ui/button.h"
#include "game/animals/egg_box.h"
#include "game/board/board_manager.h"
#include "game/board/flyoff_candy.h"
#include "game/hud/flyoff_manager.h"
#include "game/hud/hud.h"
#include "game/hud/hud_top.h"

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
	if (!m_egg_box || !WidgetSocket()) return;
	// An egg box from another source, or one whose HUD top is absent, flies off from this default
	// node. Quest boxes start at the current button's transform.
	SceneNode start;
	if (m_egg_box->EggSource() == EggSource::Quest) start = engine::UIButton::CurrentTransform();
	if (m_egg_box->EggSource() == EggSource::EggPoint && HUD::Top())
		start = HUD::Top()->FlyoffOriginEggObjective();
	if (m_egg_box->EggSource() == EggSource::Dequeue && HUD::Top())
		start = HUD::Top()->FlyoffOriginQueuedObjects();
	FlyoffManager::show_flyoff<FlyoffEggBox>(begin_flyoff(start));
}

void WidgetEggBox::clear()
{
	WidgetBoardBox::clear();
	m_egg_box.reset();
}

} // namespace game
