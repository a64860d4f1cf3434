#include "game/board/flyoff_candy.h"

#include "game/board/widget_candy_info.h"
#include "game/enums/candy_box_type.h"
#include "game/ui/widget_image.h"
#include "game/util/sprite_helper.h"

namespace game {

void FlyoffCandy::populate(const std::shared_ptr<Candy>& candy)
{
	if (m_widget_candy_info) m_widget_candy_info->populate(candy);
}

void FlyoffCandy::populate(const std::shared_ptr<CandyDefinition>& definition)
{
	if (m_widget_candy_info) m_widget_candy_info->populate(definition);
}

void FlyoffCandyBox::populate(CandyBoxType type)
{
	if (m_icon && type != CandyBoxType::Invalid) m_icon->set_sprite(SpriteHelper::get_sprite_name(type));
}

} // namespace game
