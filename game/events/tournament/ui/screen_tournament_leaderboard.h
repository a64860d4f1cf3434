// The player's standing in the tournament, among friends or in the world, and the prize that it earns.
// Dormant.
#pragma once

#include "game/events/tournament/tournament_contestant.h"
#include "game/ui/lists/screen_scrollable.h"

namespace engine {
class UIGrid;
}

namespace game {

class WidgetScrollableTournamentContestant;
class WidgetTournamentLeague;
class WidgetTournamentReward;
struct TournamentLeaderboard;

// The friends are in the scrolling list; the global tab has fixed rows. The button of the open tab is the
// unavailable one.
class ScreenTournamentLeaderboard : public ScreenScrollable {
	COMPONENT(ScreenTournamentLeaderboard, ScreenScrollable)
	FIELDS(m_widget_button_friends, m_widget_button_global, m_display_active, m_display_connecting,
	       m_display_concluding, m_display_default, m_display_facebook, m_display_friends, m_display_global,
	       m_display_is_reward_claimed, m_display_no_data, m_display_percentile_top_one, m_label_concluding,
	       m_label_congrats, m_label_reward, m_label_timer, m_grid_global,
	       m_widget_contestant_percentile_above, m_widget_contestant_percentile_below,
	       m_widgets_contestant_global, m_widget_reward_next, m_widget_reward_current, m_widget_league)
	ACTIONS(on_animals_click, on_friends_click, on_global_click, on_rewards_click)

	static constexpr float TIME_OUT = 20; // seconds of waiting for the server, after which the screen closes

	void refresh() override;
	void on_animals_click();
	void on_friends_click();
	void on_global_click();
	void on_rewards_click();

protected:
	void on_show_start() override;
	void add_listeners() override;
	bool SnapOnRefresh() const override { return false; }
	Entries build_data() override;
	double get_timer_seconds(Label label) override;

private:
	using Display = engine::Ref<engine::SceneObject>;
	using Row = WidgetScrollableTournamentContestant;

	bool is_open() const { return object().active_in_hierarchy() && !IsDismissInProgress(); }
	void request_standings();
	engine::Routine connecting_routine();
	void on_leaderboard_result(const Ptr<TournamentLeaderboard>& leaderboard);
	void select_tab(bool is_friends);
	void populate_friends();
	void populate_global();
	void populate_global_rows(const TournamentLeaderboard& leaderboard);
	void refresh_rewards();
	void on_tournament_state_changed_listener();

	engine::Ref<WidgetButton> m_widget_button_friends;
	engine::Ref<WidgetButton> m_widget_button_global;
	Display m_display_active;
	Display m_display_connecting;
	Display m_display_concluding;
	Display m_display_default;  // while logged in to Facebook
	Display m_display_facebook; // while not logged in
	Display m_display_friends;
	Display m_display_global;
	Display m_display_is_reward_claimed;
	Display m_display_no_data;
	std::vector<Display> m_display_percentile_top_one;
	Label m_label_concluding;
	Label m_label_congrats;
	Label m_label_reward;
	Label m_label_timer;
	engine::Ref<engine::UIGrid> m_grid_global;
	engine::Ref<Row> m_widget_contestant_percentile_above;
	engine::Ref<Row> m_widget_contestant_percentile_below;
	List<Row> m_widgets_contestant_global;
	engine::Ref<WidgetTournamentReward> m_widget_reward_next;
	List<WidgetTournamentReward> m_widget_reward_current;
	engine::Ref<WidgetTournamentLeague> m_widget_league;

	Ptr<TournamentLeaderboard> m_leaderboard; // null until the server has replied
	TournamentContestants m_contestants_friends;
	bool m_is_friends_tab_open = false;
	float m_time_out_counter = 0; // seconds
	engine::RoutineSlot m_coroutine_connecting;
};

} // namespace game
