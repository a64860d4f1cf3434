/*
 * Fills the list with one entry per achievement in ascending sort order, and on showing puts the
 * view at the first one whose reward can be claimed. Each entry made in build_data wraps its
 * achievement, so the search in on_show_start reads the achievement's current state, not a copy of
 * it.
 */
#include "game/quests/achievements/screen_achievements.h"

#include "engine/ui/layout/grid.h"
#include "framework/runtime/device/platforms.h"
#include "game/quests/achievements/achievement.h"
#include "game/quests/achievements/achievement_manager.h"
#include "game/quests/achievements/widget_scrollable_achievement.h"
#include "game/social/game_social_manager.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_layout.h"
#include "game/util/collection_helper.h"
#include "game/util/sorting_helper.h"

namespace game {

using WidgetData = WidgetScrollableAchievement::WidgetData;

ScreenScrollable::Entries ScreenAchievements::build_data()
{
	IsDataDirty = false;
	Entries entries;
	for (const Ptr<Achievement>& achievement : AchievementManager::Achievements())
		entries.push_back(std::make_shared<WidgetData>(achievement));
	SortingHelper::sort(entries, SortType::SortOrder, /*ascending=*/true);
	return entries;
}

void ScreenAchievements::on_show_start()
{
	ScreenScrollable::on_show_start();
	refresh_scrollable_base(/*is_data_dirty=*/false);
	// Just one of the two displays is on; the grid is repositioned after both are switched.
	UIHelper::set_displayed(m_display_google_play, !hadrix::Platforms::IsiOS());
	UIHelper::set_displayed(m_display_ios, hadrix::Platforms::IsiOS());
	UIHelper::reposition(m_grid_buttons);
	if (!m_scroll_view_layout) return;
	// The static cast relies on build_data making nothing but WidgetData entries.
	const Entry ready = CollectionHelper::find(m_scroll_view_layout->Data(), [](const Entry& entry) {
		return static_cast<const WidgetData&>(*entry).Achievement->IsReady();
	});
	if (ready) snap_to_data(ready);
}

void ScreenAchievements::on_platform_click()
{
	// Without a login, this tap only asks for one and does not open the achievements view.
	if (GameSocialManager::IsLoggedIn())
		GameSocialManager::show_platform_achievements();
	else
		GameSocialManager::login();
}

} // namespace game
