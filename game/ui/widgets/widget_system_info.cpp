#include "game/ui/widgets/widget_system_info.h"

#include "engine/content/texts.h"

namespace game {

void WidgetSystemInfo::on_click()
{
	show_flyoff_text(engine::Texts::get(m_localization_key), SceneNode(m_flyoff_origin));
}

} // namespace game
