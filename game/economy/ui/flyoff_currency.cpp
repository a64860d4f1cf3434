#include "game/economy/ui/flyoff_currency.h"

#include "game/text/sprite_helper.h"
#include "game/ui/widgets/widget_image.h"

namespace game {

void FlyoffCurrency::populate(game::CurrencyType type)
{
	m_currency_type = type;
	if (m_icon) m_icon->set_sprite(SpriteHelper::get_sprite_name(type));
}

} // namespace game
