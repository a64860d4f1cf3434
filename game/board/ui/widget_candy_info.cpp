#include "game/board/ui/widget_candy_info.h"

#include "engine/ui/label.h"
#include "game/board/candy.h"
#include "game/board/candy_manager.h"
#include "game/board/ui/flyoff_candy.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/rewards/reward_kinds.h"
#include "game/shop/products/candies/product_candy.h"
#include "game/ui/widgets/widget_image.h"
#include "game/util/math_helper_quib.h"

namespace game {

void WidgetCandyInfo::clear()
{
	m_candy.reset();
	m_definition.reset();
	m_amount = 0;
}

void WidgetCandyInfo::populate(const std::shared_ptr<game::Candy>& candy, int32_t amount,
                               bool is_tween_skipped)
{
	clear();
	if (!candy) return dismiss();
	m_candy = candy;
	show_definition(candy->Definition(), amount, is_tween_skipped);
}

void WidgetCandyInfo::populate(const std::shared_ptr<CandyDefinition>& definition, int32_t amount,
                               bool is_tween_skipped)
{
	clear();
	if (!definition) return dismiss();
	m_definition = definition;
	show_definition(definition, amount, is_tween_skipped);
}

void WidgetCandyInfo::populate(int32_t candy_level, int32_t amount, bool is_tween_skipped)
{
	populate(CandyManager::get_definition(candy_level), amount, is_tween_skipped);
}

void WidgetCandyInfo::populate(const ProductCandy* product, bool is_tween_skipped)
{
	populate(product ? product->Definition() : nullptr, 1, is_tween_skipped);
}

void WidgetCandyInfo::populate(const std::shared_ptr<RewardCandy>& reward, bool is_tween_skipped)
{
	populate(reward ? reward->CandyDefinition() : nullptr,
	         reward ? MathHelperQuib::to_int(reward->Amount()) : 0, is_tween_skipped);
}

void WidgetCandyInfo::populate(const std::shared_ptr<RewardCandyLevel>& reward, bool is_tween_skipped)
{
	populate(reward ? reward->CandyDefinition() : nullptr, /*amount=*/0, is_tween_skipped);
}

void WidgetCandyInfo::populate(const std::shared_ptr<RewardDefinitionCandy>& definition,
                               bool is_tween_skipped)
{
	const bool is_fixed = definition && !definition->IsRandomValue();
	populate(RewardCandy::get_level(definition.get()),
	         is_fixed ? MathHelperQuib::to_int(definition->MaxValue()) : 1, is_tween_skipped);
	if (definition && !is_fixed) show_amount(definition->get_value_range(/*is_comma_formatted=*/true));
}

void WidgetCandyInfo::show_amount(const std::string& text)
{
	if (m_label_amount) m_label_amount->set_text(text);
	if (m_display_amount) m_display_amount->set_active(!text.empty());
}

void WidgetCandyInfo::populate(const std::shared_ptr<RewardDefinitionCandyLevel>& definition,
                               bool is_tween_skipped)
{
	populate(RewardCandyLevel::get_level(definition.get()), /*amount=*/1, is_tween_skipped);
}

void WidgetCandyInfo::show_definition(const std::shared_ptr<CandyDefinition>& definition, int32_t amount,
                                      bool is_tween_skipped)
{
	m_amount = amount;
	show_amount(amount >= 2 ? "x" + std::to_string(amount) : "");
	if (m_label_level) m_label_level->set_text(definition ? std::to_string(definition->Level()) : "0");
	if (m_icon_candy) m_icon_candy->set_sprite(definition ? definition->SpriteName() : "");
	show(is_tween_skipped);
}

float WidgetCandyInfo::show_flyoffs(float delay, SceneNode end)
{
	const auto definition = m_candy ? m_candy->Definition() : m_definition;
	return definition ? FlyoffManager::show_flyoffs<FlyoffCandy>(definition, m_amount, delay, this, end) : 0;
}

} // namespace game
