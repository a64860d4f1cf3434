// A finished quest's crate on its way across the screen.
#pragma once

#include "game/hud/flyoffs/flyoff_base.h"

namespace game {

class WidgetReward;

class FlyoffQuestComplete : public FlyoffBase {
	COMPONENT(FlyoffQuestComplete, FlyoffBase)
	FIELDS(m_widget_reward)

	void populate(const engine::Value& data) override; // the reward's TierType

private:
	engine::Ref<WidgetReward> m_widget_reward;
};

} // namespace game
