// Shows a rarity or a range of rarities as a badge, stars, an icon, a frame and labels.
#pragma once

#include "game/enums/rarity.h"
#include "game/ui/widgets/widget_enum_display.h"

namespace engine {
class UIGrid;
}

namespace game {

class WidgetImage;

class WidgetRarity : public WidgetEnumDisplay<Rarity> {
	class Display : public EnumDisplay<Rarity> {
		RECORD(Display, EnumDisplayBase)
		FIELDS(m_rarities)
		const std::vector<game::Rarity>& Values() const override { return m_rarities; }
		using EnumDisplay::set_text;
		void set_text(game::Rarity value) override;

	private:
		std::vector<game::Rarity> m_rarities;
	};

	COMPONENT(WidgetRarity, WidgetEnumDisplay<game::Rarity>)
	FIELDS(m_rarity, m_displays, m_rarity_stars, m_grid_stars, m_label, m_label_flavor, m_icon, m_frame,
	       m_icon_prefix, m_frame_prefix, m_is_icon_small, m_is_frame_small, m_is_icon_suffix_string,
	       m_is_frame_suffix_string, m_sets_tone)

	game::Rarity Rarity() const { return m_rarity; } // the minimum of the range
	bool IsFrame() const { return bool(m_frame); }
	void populate(game::Rarity rarity) { populate(rarity, rarity); } // Invalid dismisses it
	void populate(game::Rarity rarity_min, game::Rarity rarity_max);
	void refresh_grid();

protected:
	std::vector<EnumDisplay<game::Rarity>*> Displays() override { return all_of(m_displays); }
	void cache_value() override { m_value = m_rarity; }
	void on_enable() override;

private:
	void refresh_tone();

	game::Rarity m_rarity = game::Rarity::Invalid;
	game::Rarity m_rarity_max = game::Rarity::Invalid;
	std::vector<Display> m_displays;
	std::vector<engine::Ref<engine::SceneObject>> m_rarity_stars;
	engine::Ref<engine::UIGrid> m_grid_stars;
	engine::Ref<engine::UILabel> m_label;
	engine::Ref<engine::UILabel> m_label_flavor;
	engine::Ref<WidgetImage> m_icon;
	engine::Ref<WidgetImage> m_frame;
	std::string m_icon_prefix;
	std::string m_frame_prefix;
	bool m_is_icon_small = false;
	bool m_is_frame_small = false;
	bool m_is_icon_suffix_string = false;  // sprite suffix is the rarity's name, not its number
	bool m_is_frame_suffix_string = false; // sprite suffix is the rarity's name, not its number
	bool m_sets_tone = false;              // gives the nearest toned object the tone of the maximum rarity
};

} // namespace game
