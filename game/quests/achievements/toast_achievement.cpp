/*
 * Shows the sprite of the first ready achievement and leads a tap to the achievements screen. The
 * manager is asked anew each time, so nothing about the achievement is kept here.
 */
#include "game/quests/achievements/toast_achievement.h"

#include "game/enums/ui_source.h"
#include "game/quests/achievements/achievement.h"
#include "game/quests/achievements/achievement_manager.h"
#include "game/quests/achievements/screen_achievements.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/widgets/widget_image.h"

namespace game {

// A wait still running is enough, so on_show_start can find no achievement and then leaves the
// sprite alone.
bool ToastAchievement::is_relevant() { return RemainingWait() > 0 || AchievementManager::get_first_ready(); }

void ToastAchievement::on_show_start()
{
	ToastBase::on_show_start();
	const Ptr<Achievement> achievement = AchievementManager::get_first_ready();
	if (achievement && m_widget_image) m_widget_image->set_sprite(achievement->Sprite());
}

void ToastAchievement::on_click()
{
	ToastBase::on_click();
	if (is_relevant()) ScreenManager::show<ScreenAchievements>({UISource::ToastAchievement});
}

} // namespace game
