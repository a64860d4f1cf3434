// Claims a pending level-up and presents what it brought.
#pragma once

#include "game/enums/system_type.h"
#include "game/enums/ui_source.h"
#include "game/ui/base/screen_base.h"
#include "game/util/ptr.h"

namespace engine {
class UIGrid;
}

namespace game {

class RewardBundle;
class TweenController;
class WidgetReward;

// Opening the screen grants the rewards. It then fills its slots one by one, first with the rewards and then
// with the unlocked features, and takes no input until that is done.
class ScreenPlayerLevelUp : public ScreenBase {
	COMPONENT(ScreenPlayerLevelUp, ScreenBase)
	FIELDS(m_label_level, m_widgets_reward, m_grid_rewards, m_tween_controllers, m_tween_tap_to_close,
	       m_delay_rewards, m_delay_rewards_special)
	ACTIONS(on_screen_click, skip)

	void on_screen_click() { dismiss(UISource::ScreenPlayerLevelUpButtonScreen); }
	bool navigate_backwards() override; // Refuses while another level-up is pending.
	void skip();                        // Ends the entrance and the pauses between the slots.
	void reset();

protected:
	void on_show_start() override;

private:
	engine::Routine populate_routine();
	engine::Routine rewards_routine();
	engine::Routine systems_routine();
	engine::Routine wait_routine(float seconds);

	Label m_label_level;
	List<WidgetReward> m_widgets_reward;
	engine::Ref<engine::UIGrid> m_grid_rewards;
	List<TweenController> m_tween_controllers; // the entrance
	engine::Ref<engine::Tween> m_tween_tap_to_close;
	float m_delay_rewards = 0;         // Seconds after each reward.
	float m_delay_rewards_special = 0; // Seconds after each unlocked feature.

	Ptr<RewardBundle> m_reward_bundle;
	std::vector<SystemType> m_system_types;
	bool m_is_skipped = false;
	engine::RoutineSlot m_coroutine_populate;
};

} // namespace game
