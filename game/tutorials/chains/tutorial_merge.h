// The steps that teach merging.
#pragma once

#include "game/tutorials/tutorial_interaction.h"
#include "game/util/ptr.h"

namespace engine {
class TweenValues;
}

namespace game {

class BoardSocket;
class Candy;
class WidgetCandy;

// Lifts two equal candies. Ends at any merge, or when one of them leaves the board. The first candy can only
// be merged meanwhile.
class TutorialMerge : public TutorialInteraction {
	COMPONENT(TutorialMerge, TutorialInteraction)
	FIELDS(m_highlight, m_tween_prompt)

	const Ptr<Candy>& CandySource() const { return m_candies.first; }
	const Ptr<Candy>& CandyTarget() const { return m_candies.second; }

protected:
	using Candies = std::pair<Ptr<Candy>, Ptr<Candy>>;

	virtual Candies get_candies();
	void add_listeners() override;
	void on_dismiss_start() override;
	void on_show_start() override;
	engine::SceneObject* get_target_transform() override;
	void position_interaction() override;
	void revert_interaction() override;

private:
	void on_candy_removed_listener(BoardSocket& socket, const Ptr<Candy>& candy);
	void hide_tween_prompt();
	void play_tween_prompt();

	engine::Ref<engine::SceneObject> m_highlight; // becomes the parent of the second candy
	engine::Ref<engine::TweenValues> m_tween_prompt;

	Candies m_candies;
	engine::Ref<WidgetCandy> m_widget_candy_source;
	engine::Ref<WidgetCandy> m_widget_candy_target;
	LiftedControl m_lifted_candy_target;
};

// Repeatable: reminds an idle player of a pair on the board.
class TutorialMerge_00 : public TutorialMerge {
	COMPONENT(TutorialMerge_00, TutorialMerge)
	FIELDS(m_cooldown_duration)

	static void register_step();
	static void show_tutorial();
	static void start_cooldown(float duration); // seconds; ignored while the cooldown runs

protected:
	void on_dismiss_start() override;

private:
	float m_cooldown_duration = 0; // seconds
};

} // namespace game
