#include "game/habitat_ui/habitat/flyoff_text_up_maturation.h"

#include "engine/ui/label.h"
#include "game/enums/rarity.h"
#include "game/ui/helpers/ui_helper_looks.h"

namespace game {

void FlyoffTextUpMaturation::populate(const engine::Value& data)
{
	if (const std::optional<Rarity> rarity = data.get_if_enum<Rarity>())
		UIHelper::set_color(m_label, *rarity);
}

} // namespace game
