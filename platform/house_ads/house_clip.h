// The rewarded video of the desktop: a short film made of the game's own pictures.
#pragma once

#include "engine/core/function.h"
#include "platform/overlay.h"

#include <cstddef>
#include <string>
#include <vector>

namespace engine {
class UIBasicSprite;
class UILabel;
} // namespace engine

namespace platform {

// Plays the template's stories in turn, one for each video. It closes by itself at the end.
class HouseClip : public Overlay {
	COMPONENT(HouseClip, Overlay)
	FIELDS(m_stories, m_label_countdown, m_bar)
	ACTIONS(on_close_click, on_cue)
	static constexpr float SECONDS = 5;

	void play(std::function<void(bool is_watched)> on_closed);
	void on_close_click() { finish(/*is_watched=*/false); }
	void on_cue(const std::string& object_name); // activates a part of the story, such as a burst of stars

protected:
	void on_frame(float delta) override;
	void on_back_key() override { on_close_click(); }

private:
	void refresh();
	void finish(bool is_watched);

	std::vector<engine::Ref<engine::SceneObject>> m_stories;
	engine::Ref<engine::UILabel> m_label_countdown;
	engine::Ref<engine::UIBasicSprite> m_bar;
	std::function<void(bool)> m_on_closed;
	float m_elapsed = 0; // seconds

	static inline size_t s_plays = 0;
};

} // namespace platform
