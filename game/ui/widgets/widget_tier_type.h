// The tier of a reward: a badge or an icon, and how many rewards it holds.
#pragma once

#include "game/enums/tier_type.h"
#include "game/ui/widgets/widget_enum_display.h"

namespace game {

class WidgetImage;

class WidgetTierType : public WidgetEnumDisplay<TierType> {
	class Display : public EnumDisplay<TierType> {
		RECORD(Display, EnumDisplayBase)
		FIELDS(m_tier_types)
		const std::vector<game::TierType>& Values() const override { return m_tier_types; }
		using EnumDisplay::set_text;
		void set_text(game::TierType value) override;

	private:
		std::vector<game::TierType> m_tier_types;
	};

	COMPONENT(WidgetTierType, WidgetEnumDisplay<game::TierType>)
	FIELDS(m_tier_type, m_displays, m_icon, m_icon_prefix, m_is_icon_small, m_is_icon_suffix_string,
	       m_label_num_rewards, m_sets_tone)

	game::TierType TierType() const { return m_tier_type; }
	void populate(game::TierType tier_type, const std::string& text = {});
	// Shows the tier of a reward bundle or a bundle product.
	template<class Bundle> void populate(const std::shared_ptr<Bundle>& bundle)
	{
		populate(bundle ? bundle->TierType() : game::TierType::Invalid);
	}

protected:
	std::vector<EnumDisplay<game::TierType>*> Displays() override { return all_of(m_displays); }
	void cache_value() override { m_value = m_tier_type; }
	void on_enable() override;

private:
	game::TierType m_tier_type = game::TierType::Invalid;
	std::vector<Display> m_displays;
	engine::Ref<WidgetImage> m_icon;
	std::string m_icon_prefix;
	bool m_is_icon_small = false;
	bool m_is_icon_suffix_string = false; // sprite suffix is the tier's name, not its number
	engine::Ref<engine::UILabel> m_label_num_rewards;
	bool m_sets_tone = false; // switches its object's tone, or the nearest one around, to the tier's
};

} // namespace game
