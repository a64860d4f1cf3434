// One contestant on the leaderboard.
#pragma once

#include "game/ui/lists/widget_scrollable.h"
#include "game/util/ptr.h"

namespace engine {
class UITexture;
}

namespace game {

class TournamentContestant;

// The player's own row is highlighted, and has an arrow if the player has moved since last seeing the
// standings.
class WidgetScrollableTournamentContestant : public WidgetScrollable {
	COMPONENT(WidgetScrollableTournamentContestant, WidgetScrollable)
	FIELDS(m_label_display_name, m_label_profit_per_second, m_label_percentile, m_sprite_delta_down,
	       m_sprite_delta_up, m_sprite_highlight, m_texture_portrait_default, m_texture_portrait_friend,
	       m_default_portraits)

	Entry Data() const override;
	void populate(const Entry& data) override; // Anything but a TournamentContestant dismisses the row.
	void refresh() override;

protected:
	void start_coroutines() override { load_picture(); }

private:
	void show_own_marks();
	void pick_default_portrait();
	void load_picture();
	engine::Routine picture_routine();
	void show_portrait(bool is_friend);

	Label m_label_display_name;
	Label m_label_profit_per_second;
	Label m_label_percentile;
	engine::Ref<engine::SceneObject> m_sprite_delta_down;
	engine::Ref<engine::SceneObject> m_sprite_delta_up;
	engine::Ref<engine::SceneObject> m_sprite_highlight;
	engine::Ref<engine::UITexture> m_texture_portrait_default;
	engine::Ref<engine::UITexture> m_texture_portrait_friend;
	std::vector<std::string> m_default_portraits; // texture names, of which the contestant's name picks one

	Ptr<TournamentContestant> m_contestant;
	engine::RoutineSlot m_coroutine_picture;
};

} // namespace game
