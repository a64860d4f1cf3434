// The prize of one percentile bucket, optionally with the button that claims it.
#pragma once

#include "game/ui/base/widget_base.h"
#include "game/util/ptr.h"

namespace game {

class TournamentReward;
class WidgetTournamentPercentile;

class WidgetTournamentReward : public WidgetBase {
	COMPONENT(WidgetTournamentReward, WidgetBase)
	FIELDS(m_widget_button_claim, m_widget_percentile, m_widgets_reward, m_label_title)
	ACTIONS(on_claim_click)

	const Ptr<game::TournamentReward>& TournamentReward() const { return m_tournament_reward; }
	void populate(const Ptr<game::TournamentReward>& reward); // null dismisses the widget
	void refresh() override;
	void on_claim_click(); // works only on the leaderboard screen, which it closes afterwards

private:
	bool is_claimable() const;
	engine::Routine claim_routine();
	float show_flyoffs(); // returns the seconds until the last one has landed

	engine::Ref<WidgetButton> m_widget_button_claim;
	engine::Ref<WidgetTournamentPercentile> m_widget_percentile;
	List<WidgetReward> m_widgets_reward;
	Label m_label_title;

	Ptr<game::TournamentReward> m_tournament_reward;
	engine::RoutineSlot m_coroutine_claim;
};

} // namespace game
