// The player's level badge and the progress towards the next level.
#pragma once

#include "game/economy/ui/widget_currency.h"
#include "game/util/ptr.h"

namespace game {

class Quest;
class WidgetPlayer;

// While experience arrives, an animated bar and a percentage replace the resting bar for a few seconds.
class WidgetCurrencyXP : public WidgetCurrency {
	COMPONENT(WidgetCurrencyXP, WidgetCurrency)
	FIELDS(m_widget_player, m_widget_label_percentage, m_widget_progress_bar_xp_animated,
	       m_widget_progress_bar_xp_default, m_progress_bar_xp_animated)

protected:
	void add_listeners() override;
	void on_show_start() override;
	void update_progress_bar(double xp) override;
	void update_immediate() override;
	void update_widgets() override;

private:
	void on_currency_xp_changed_listener();
	void on_quest_progress_listener(const Ptr<Quest>& quest);
	engine::Routine arrival_routine();
	void toggle_arrival_display(bool is_arriving);

	engine::Ref<WidgetPlayer> m_widget_player;
	engine::Ref<WidgetBase> m_widget_label_percentage;
	engine::Ref<WidgetBase> m_widget_progress_bar_xp_animated;
	engine::Ref<WidgetBase> m_widget_progress_bar_xp_default;
	engine::Ref<engine::UIBasicSprite> m_progress_bar_xp_animated;

	float m_duration = 0; // Seconds for which the arrival display still lasts.
	engine::RoutineSlot m_coroutine_arrival;
};

} // namespace game
