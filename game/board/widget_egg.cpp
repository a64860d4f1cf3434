#include "game/board/widget_egg.h"

#include "engine/ui/button.h"
#include "game/animals/egg.h"
#include "game/board/flyoff_candy.h"
#include "game/hud/flyoff_manager.h"
#include "game/hud/hud.h"
#include "game/hud/hud_top.h"
#include "game/ui/screen_manager.h"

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
	if (!WidgetSocket() || !m_egg || m_egg->EggSource() == EggSource::Tutorial) return;
	const bool is_from_queue = m_egg->EggSource() == EggSource::Dequeue;
	SceneNode start;
	if (is_from_queue && HUD::Top()) start = HUD::Top()->FlyoffOriginQueuedObjects();
	if (m_egg->EggSource() == EggSource::EggPoint && HUD::Top())
		start = HUD::Top()->FlyoffOriginEggObjective();
	if (m_egg->EggSource() == EggSource::Quest) start = engine::UIButton::CurrentTransform();
	const FlyoffOptions options = begin_flyoff(start);
	is_from_queue ? FlyoffManager::show_flyoff<FlyoffEggQueue>(options)
	              : FlyoffManager::show_flyoff<FlyoffEgg>(options);
}

void WidgetEgg::clear()
{
	WidgetBoardObject::clear();
	m_egg.reset();
}

} // namespace game
