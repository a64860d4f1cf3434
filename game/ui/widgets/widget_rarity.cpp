#include "game/ui/widgets/widget_rarity.h"

#include "engine/ui/label.h"
#include "engine/ui/layout/grid.h"
#include "game/rules/rarity_rules.h"
#include "game/text/sprite_helper.h"
#include "game/text/string_cache.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_layout.h"
#include "game/ui/helpers/ui_helper_looks.h"
#include "game/ui/helpers/ui_helper_tones.h"
#include "game/ui/widgets/widget_image.h"

namespace game {

void WidgetRarity::Display::set_text(game::Rarity value)
{
	set_text(StringCache::DISPLAY_NAMES_RARITY[value]);
}

void WidgetRarity::populate(game::Rarity rarity_min, game::Rarity rarity_max)
{
	WidgetEnumDisplay::populate(rarity_max);
	if (rarity_min == INVALID || rarity_max == INVALID) return dismiss();
	m_rarity = rarity_min;
	m_rarity_max = rarity_max;
	if (m_icon)
		m_icon->set_sprite(
		    SpriteHelper::get_sprite_name(m_rarity, m_icon_prefix, m_is_icon_small, m_is_icon_suffix_string));
	if (m_frame)
		m_frame->set_sprite(SpriteHelper::get_sprite_name(m_rarity, m_frame_prefix, m_is_frame_small,
		                                                  m_is_frame_suffix_string));

	const std::string least = std::to_string(EnumHelper::get_int(m_rarity));
	const std::string most = std::to_string(EnumHelper::get_int(m_rarity_max));
	UIHelper::set_value(m_label, least == most ? least : least + "-" + most);
	UIHelper::set_value(m_label_flavor, StringCache::DISPLAY_NAMES_RARITY_FLAVOR[m_rarity_max]);
	UIHelper::set_color(m_label_flavor, m_rarity_max);
	refresh_grid();
	refresh_tone();
	show();
}

// A rarity that was authored and never populated needs its stars and its tone too.
void WidgetRarity::on_enable()
{
	WidgetEnumDisplay::on_enable();
	if (m_value == INVALID || m_rarity == INVALID) return;
	refresh_grid();
	refresh_tone();
}

void WidgetRarity::refresh_tone()
{
	if (m_sets_tone) UIHelper::set_tone(&object(), m_value);
}

void WidgetRarity::refresh_grid()
{
	if (!m_grid_stars) return;
	const size_t count = size_t(EnumHelper::to_int(m_rarity));
	for (size_t i = 0; i < m_rarity_stars.size(); ++i)
		if (m_rarity_stars[i]) m_rarity_stars[i]->set_active(i < count);
	UIHelper::reposition(m_grid_stars);
}

} // namespace game
