#include "game/board/ui/widget_egg.h"

#include "game/animals/eggs/egg.h"
#include "game/animals/eggs/ui/flyoff_egg.h"
#include "game/animals/eggs/ui/screen_egg_hatch.h"
#include "game/animals/eggs/ui/widget_egg_info.h"
#include "game/board/ui/flyoff_candy.h"
#include "game/enums/ui_source.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/widgets/widget_rarity.h"

namespace game {

std::shared_ptr<game::BoardObject> WidgetEgg::BoardObject() const { return m_egg; }

WidgetEgg* WidgetEgg::Current() { return dynamic_cast<WidgetEgg*>(WidgetDragDrop::Current()); }
Rarity WidgetEgg::RarityMin() const { return m_egg ? m_egg->RarityMin() : Rarity::Invalid; }
Rarity WidgetEgg::RarityMax() const { return m_egg ? m_egg->RarityMax() : Rarity::Invalid; }

void WidgetEgg::populate(WidgetBoardSocket* widget_socket, std::shared_ptr<game::Egg> egg)
{
	WidgetBoardObject::populate(widget_socket);
	m_egg = std::move(egg);
	if (!m_egg) return;
	UIHelper::set_displayed(m_glow_hybrid, m_egg->IsHybrid());
	if (m_widget_egg_info) m_widget_egg_info->populate(m_egg);
	if (m_widget_rarity) m_widget_rarity->populate(RarityMin(), RarityMax());
}

void WidgetEgg::OnPress(bool is_pressed)
{
	if (is_pressed && m_egg && State() == WidgetBoardObjectState::Resting)
		ScreenManager::show<ScreenEggHatch>({m_egg, UISource::WidgetEgg});
}

void WidgetEgg::show_flyoff()
{
	if (!WidgetSocket() || !m_egg || m_egg->EggSource() == EggSource::Tutorial) return;
	show_arrival_flyoff(*m_egg, m_egg, begin_flyoff(find_flyoff_start(m_egg->EggSource())));
}

void WidgetEgg::clear()
{
	WidgetBoardObject::clear();
	m_egg.reset();
}

} // namespace game
