#include "game/hud/flyoff_currency.h"

#include "game/ui/widget_image.h"
#include "game/util/sprite_helper.h"

namespace game {

void FlyoffCurrency::populate(game::CurrencyType type)
{
	m_currency_type = type;
	if (m_icon) m_icon->set_sprite(SpriteHelper::get_sprite_name(type));
}

} // namespace game
