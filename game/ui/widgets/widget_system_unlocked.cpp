#include "game/ui/widgets/widget_system_unlocked.h"

#include "game/text/sprite_helper.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/widgets/widget_image.h"

namespace game {

void WidgetSystemUnlocked::populate(SystemType system_type)
{
	if (system_type == SystemType::Invalid) return dismiss();
	const std::string sprite_name = SpriteHelper::get_sprite_name(system_type);
	if (sprite_name.empty()) return;
	const bool is_upgrade = system_type == SystemType::ShopLevelUp;
	UIHelper::set_loc(m_label_description, is_upgrade ? "LABEL_UPGRADED_BANG" : "LABEL_UNLOCKED_BANG");
	if (m_widget_image) m_widget_image->set_sprite(sprite_name);
	show();
}

} // namespace game
