#include "game/board/ui/widget_egg.h"

#include "game/animals/eggs/egg.h"
#include "game/board/ui/flyoff_candy.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/ui/managers/screen_manager.h"

namespace game {

std::shared_ptr<game::BoardObject> WidgetEgg::BoardObject() const { return m_egg; }

void WidgetEgg::populate(WidgetBoardSocket* widget_socket, std::shared_ptr<game::Egg> egg)
{
	WidgetBoardObject::populate(widget_socket);
	m_egg = std::move(egg);
}

void WidgetEgg::OnPress(bool is_pressed)
{
	if (is_pressed && m_egg && State() == WidgetBoardObjectState::Resting)
		ScreenManager::show("ScreenEggHatch", {m_egg, UISource::WidgetEgg});
}

void WidgetEgg::show_flyoff()
{
	// Placeholder: the fly-off kind for each egg source, with its data.
	if (!WidgetSocket() || !m_egg || m_egg->EggSource() == EggSource::Tutorial) return;
	const FlyoffManager::Options options = begin_flyoff(find_flyoff_start(m_egg->EggSource()));
	m_egg->EggSource() == EggSource::Dequeue ? FlyoffManager::show_flyoff<FlyoffEggQueue>(options)
	                                         : FlyoffManager::show_flyoff<FlyoffEgg>(options);
}

void WidgetEgg::clear()
{
	WidgetBoardObject::clear();
	m_egg.reset();
}

} // namespace game
