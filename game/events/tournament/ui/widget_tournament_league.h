// The cup and the name of a league.
#pragma once

#include "game/enums/tier_type.h"
#include "game/ui/base/widget_base.h"
#include "game/util/ptr.h"

namespace engine {
class UISprite;
}

namespace game {

class TournamentLeauge;

class WidgetTournamentLeague : public WidgetBase {
	COMPONENT(WidgetTournamentLeague, WidgetBase)
	FIELDS(m_labels_display_name, m_labels_sub_tier, m_labels_tier_type, m_sprites)

	static const std::map<TierType, std::string> SPRITE_NAMES; // Bronze to Platinum only

	using WidgetBase::show;
	void
	show(const Ptr<TournamentLeauge>& league); // keeps its texts and sprites for null or an invalid league

private:
	Labels m_labels_display_name;
	Labels m_labels_sub_tier;
	Labels m_labels_tier_type;
	List<engine::UISprite> m_sprites;
};

} // namespace game
