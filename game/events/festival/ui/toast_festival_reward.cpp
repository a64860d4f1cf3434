#include "game/events/festival/ui/toast_festival_reward.h"

#include "game/enums/ui_source.h"
#include "game/events/festival/festival_manager.h"
#include "game/events/festival/ui/screen_festival_objectives.h"
#include "game/ui/managers/screen_manager.h"

namespace game {

bool ToastFestivalReward::is_relevant()
{
	if (m_remaining_wait > 0) return true;
	return (FestivalManager::IsActive() || FestivalManager::IsConcluding()) &&
	       FestivalManager::NumRewardsReady() > 0;
}

void ToastFestivalReward::on_click()
{
	ToastBase::on_click();
	ScreenManager::show<ScreenFestivalObjectives>({UISource::ToastFestivalReward});
}

} // namespace game
