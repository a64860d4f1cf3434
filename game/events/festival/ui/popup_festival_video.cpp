#include "game/events/festival/ui/popup_festival_video.h"

#include "game/enums/ui_source.h"
#include "game/rewards/reward_base.h"
#include "game/ui/managers/popup_manager.h"

namespace game {

void PopupFestivalVideo::show(const Arguments& arguments)
{
	m_reward = QuibHelper::get<RewardBase>(arguments);
	PopupBase::show(arguments);
}

void PopupFestivalVideo::show(const Ptr<RewardBase>& reward) { show(Arguments{reward}); }

void PopupFestivalVideo::on_show_start()
{
	PopupBase::on_show_start();
	if (!m_reward) dismiss(UISource::NullReference);
}

bool PopupFestivalVideo::on_incent_complete(game::IncentType, int32_t points)
{
	if (points < 1 || !m_reward) return false;
	PopupManager::queue_reward(m_reward, /*is_animated=*/true, UISourceVideo());
	return true;
}

} // namespace game
