#include "game/economy/ui/toast_vip_video.h"

#include "engine/ui/label.h"
#include "game/ads/ui/popup_video_incent.h"
#include "game/economy/player/vip_manager.h"
#include "game/enums/incent_type.h"
#include "game/enums/ui_source.h"
#include "game/rewards/reward_kinds.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/managers/popup_manager.h"

namespace game {

bool ToastVIPVideo::is_relevant()
{
	if (RemainingWait() > 0) return true;
	if (!VIPManager::IsIncentAvailable()) return false;
	if (m_incent_reward) return true;

	m_incent_reward = VIPManager::create_reward(IncentType::Video);
	if (!m_incent_reward) return false;
	const bool is_points = m_incent_reward->CurrencyType() == CurrencyType::VIP;
	UIHelper::set_loc(m_label, is_points ? "LABEL_VIP_POINTS_FREE" : "LABEL_VIP_TIME_FREE");
	return true;
}

void ToastVIPVideo::on_click()
{
	ToastBase::on_click();
	PopupManager::show<PopupVideoVIP>({std::exchange(m_incent_reward, nullptr), UISource::ToastVIPVideo});
}

} // namespace game
