#include "game/ui/widgets/widget_tier_type.h"

#include "game/rewards/reward_manager.h"
#include "game/text/sprite_helper.h"
#include "game/text/string_cache.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_tones.h"
#include "game/ui/widgets/widget_image.h"

namespace game {

void WidgetTierType::Display::set_text(game::TierType value)
{
	set_text(StringCache::DISPLAY_NAMES_TIER_TYPE[value]);
}

void WidgetTierType::populate(game::TierType tier_type, const std::string& text)
{
	WidgetEnumDisplay::populate(tier_type, text);
	m_tier_type = tier_type;
	if (m_sets_tone) UIHelper::set_tone(&object(), tier_type);
	if (m_icon)
		m_icon->set_sprite(SpriteHelper::get_sprite_name(tier_type, m_icon_prefix, m_is_icon_small,
		                                                 m_is_icon_suffix_string));
	const int32_t num_rewards = RewardManager::get_num_rewards(tier_type);
	UIHelper::set_value(m_label_num_rewards, num_rewards < 1 ? std::string() : std::to_string(num_rewards));
}

void WidgetTierType::on_enable()
{
	WidgetEnumDisplay::on_enable();
	if (m_sets_tone && m_value != INVALID) UIHelper::set_tone(&object(), m_value);
}

} // namespace game
