// The step that teaches selling a candy when the board is stuck.
#pragma once

#include "game/tutorials/tutorial_interaction.h"
#include "game/util/ptr.h"

namespace engine {
class TweenValues;
}

namespace game {

class Candy;
class WidgetCandy;

// Lifts a candy and ends at any sale. The candy can only be sold meanwhile.
class TutorialCandySell : public TutorialInteraction {
	COMPONENT(TutorialCandySell, TutorialInteraction)
	FIELDS(m_tween_prompt)

protected:
	virtual Ptr<Candy> get_candy(); // by default the lowest on the board
	void add_listeners() override;
	void on_dismiss_start() override;
	void on_show_start() override;
	engine::SceneObject* get_target_transform() override;

private:
	void hide_tween_prompt();
	void play_tween_prompt();

	engine::Ref<engine::TweenValues> m_tween_prompt;
	Ptr<Candy> m_candy;
	engine::Ref<WidgetCandy> m_widget_candy;
};

// Repeatable, but shown in full only SHOW_LIMIT times. After that only its hint appears.
class TutorialCandySell_00 : public TutorialCandySell {
	COMPONENT(TutorialCandySell_00, TutorialCandySell)
	FIELDS(m_cooldown_duration)

	static constexpr const char* SAVE_KEY_SHOW_COUNT = "TutorialCandySell_00::ShowCount";
	static constexpr int32_t SHOW_LIMIT = 1;

	static int32_t ShowCount();
	static void register_step();
	static void show_tutorial(); // tries again later if the cooldown runs or the player is busy
	static void start_cooldown(float duration); // seconds; ignored while the cooldown runs

protected:
	void on_dismiss_start() override;
	void on_show_start() override;

private:
	float m_cooldown_duration = 0; // seconds
};

} // namespace game
