#include "game/board/ui/flyoff_candy.h"

#include "engine/ui/touch/button.h"
#include "game/board/candy.h"
#include "game/board/candy_definition.h"
#include "game/board/ui/widget_candy_info.h"
#include "game/enums/candy_box_type.h"
#include "game/enums/candy_source.h"
#include "game/enums/egg_source.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/hud/bars/hud_top.h"
#include "game/rewards/reward_definition_kinds.h"
#include "game/text/sprite_helper.h"
#include "game/ui/widgets/widget_image.h"

namespace game {

SceneNode find_flyoff_start(CandySource source)
{
	switch (source) {
	case CandySource::Dequeue: return HUD::Top() ? HUD::Top()->FlyoffOriginQueuedObjects() : nullptr;
	case CandySource::QuickBuy: return HUD::Bottom() ? HUD::Bottom()->TransformWidgetQuickBuy() : nullptr;
	case CandySource::Product: return engine::UIButton::CurrentTransform();
	default: return nullptr;
	}
}

SceneNode find_flyoff_start(EggSource source)
{
	switch (source) {
	case EggSource::Dequeue: return HUD::Top() ? HUD::Top()->FlyoffOriginQueuedObjects() : nullptr;
	case EggSource::EggPoint: return HUD::Top() ? HUD::Top()->FlyoffOriginEggObjective() : nullptr;
	case EggSource::Quest: return engine::UIButton::CurrentTransform();
	default: return nullptr;
	}
}

void FlyoffCandy::populate(const engine::Value& data)
{
	if (!m_widget_candy_info) return;
	if (const Ptr<Candy> candy = data.record<Candy>())
		m_widget_candy_info->populate(candy);
	else if (const std::shared_ptr<CandyDefinition> definition = data.record<CandyDefinition>())
		m_widget_candy_info->populate(definition);
	else if (const std::shared_ptr<RewardDefinitionCandy> reward = data.record<RewardDefinitionCandy>())
		m_widget_candy_info->populate(reward);
}

void FlyoffCandyBox::populate(const engine::Value& data)
{
	const CandyBoxType type = data.get_if_enum<CandyBoxType>().value_or(CandyBoxType::Invalid);
	if (m_icon && type != CandyBoxType::Invalid) m_icon->set_sprite(SpriteHelper::get_sprite_name(type));
}

} // namespace game
