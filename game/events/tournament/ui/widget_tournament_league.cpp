/*
 * Shows a league by writing its tier and sub-tier into groups of labels and setting a cup sprite
 * chosen by tier.
 */
#include "game/events/tournament/ui/widget_tournament_league.h"

#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "game/events/tournament/tournament_leauge.h"
#include "game/text/string_cache.h"
#include "game/ui/helpers/ui_helper_labels.h"

namespace game {

const std::map<TierType, std::string> WidgetTournamentLeague::SPRITE_NAMES = {
    {TierType::Bronze, "IconTournamentLeagueBronze"},
    {TierType::Silver, "IconTournamentLeagueSilver"},
    {TierType::Gold, "IconTournamentLeagueGold"},
    {TierType::Platinum, "IconTournamentLeaguePlatinum"},
};

void WidgetTournamentLeague::show(const Ptr<TournamentLeauge>& league)
{
	// Comes before the check, so the widget appears even when there is no valid league to fill it
	// with.
	show();
	if (!league || !league->IsValid()) return;
	UIHelper::set_value(m_labels_display_name, league->TierType(), league->SubTier());
	UIHelper::set_value(m_labels_sub_tier, StringCache::DISPLAY_NAMES_SUB_TIER[league->SubTier()]);
	UIHelper::set_value(m_labels_tier_type, StringCache::DISPLAY_NAMES_TIER_TYPE[league->TierType()]);
	// A tier missing from the map is no error: the labels still change, while the sprites keep
	// their former cup.
	const auto name = SPRITE_NAMES.find(league->TierType());
	for (const auto& sprite : m_sprites)
		if (sprite && name != SPRITE_NAMES.end()) sprite->set_sprite_name(name->second);
}

} // namespace game
