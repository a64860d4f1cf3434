// Offers a reward for watching a video. Dormant.
#pragma once

#include "game/enums/ui_source.h"
#include "game/ui/base/popup_base.h"
#include "game/util/ptr.h"

namespace game {

class RewardBase;

// Shown with the reward.
class PopupFestivalVideo : public PopupBase {
	COMPONENT(PopupFestivalVideo, PopupBase)

	void show(const Arguments& arguments) override;
	void show(const Ptr<RewardBase>& reward);

	game::IncentType IncentTypeVideo() const override { return game::IncentType::VideoFestivalRewardBundle; }
	UISource UISourceVideo() const override { return UISource::PopupFestivalVideoButtonWatchVideo; }
	bool on_incent_complete(game::IncentType type, int32_t points) override;

protected:
	void on_show_start() override;

private:
	Ptr<RewardBase> m_reward; // kept after the dismissal, because the video ends later
};

} // namespace game
