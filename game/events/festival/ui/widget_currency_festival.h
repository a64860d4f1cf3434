// The counter of festival currency, which also shows the progress and the reward of the step in progress.
#pragma once

#include "game/economy/ui/widget_currency.h"

namespace game {

class WidgetReward;

class WidgetCurrencyFestival : public WidgetCurrency {
	COMPONENT(WidgetCurrencyFestival, WidgetCurrency)
	FIELDS(m_widget_reward)

protected:
	void update_progress_bar(double value) override;
	void update_widgets() override;
	void on_enable() override;
	void add_listeners() override;

private:
	void on_num_rewards_ready_changed_listener();

	engine::Ref<WidgetReward> m_widget_reward; // optional
};

} // namespace game
