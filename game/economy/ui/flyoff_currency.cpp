#include "game/economy/ui/flyoff_currency.h"

#include "game/economy/ui/widget_currency_delta.h"
#include "game/economy/ui/widget_currency_type.h"
#include "game/text/sprite_helper.h"
#include "game/ui/helpers/ui_helper_lists.h"
#include "game/ui/widgets/widget_image.h"

namespace game {

void FlyoffCurrency::populate(game::CurrencyType type)
{
	// Egg and habitat points have no sprite name, and an empty name would hide the template's own picture.
	const std::string sprite_name = SpriteHelper::get_sprite_name(type);
	if (m_icon && !sprite_name.empty()) m_icon->set_sprite(sprite_name);
	m_currency_type = type;
	UIHelper::populate(m_widgets_currency_delta, type);
	UIHelper::populate(m_widgets_currency_type, type);
}

void FlyoffCurrency::populate(const engine::Value& data)
{
	populate(data.get_if_enum<game::CurrencyType>().value_or(game::CurrencyType::Invalid));
}

} // namespace game
