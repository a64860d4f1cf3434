// Components that let authored objects carry their own sound.
#pragma once

#include "engine/ui/touch/touch.h"
#include "framework/runtime/lifecycle/coroutine_behaviour.h"
#include "game/enums/sound_type.h"

namespace game {

// Plays one sound, once or looping, when it is enabled or asked to.
class SoundEffectController : public hadrix::CoroutineBehaviour {
	COMPONENT(SoundEffectController, hadrix::CoroutineBehaviour)
	FIELDS(m_sound_type, m_delay, m_loop, m_play_on_enable)
	ACTIONS(play, stop)

	void play(); // after the delay, at the earliest in the next frame; replaces a pending play
	void stop(); // ends the loop, also if another controller started it

protected:
	void on_enable() override;
	void on_disable() override { stop(); }

private:
	void play_now();

	SoundType m_sound_type = SoundType::Invalid;
	float m_delay = 0; // seconds
	bool m_loop = false;
	bool m_play_on_enable = false;
	engine::RoutineSlot m_wait_to_play;
};

// Plays a sound when the button or toggle on its object is clicked.
class ButtonSound : public engine::Component, public engine::TouchListener {
	COMPONENT(ButtonSound, engine::Component)
	FIELDS(m_click_sound)

	void OnClick() override;

private:
	SoundType m_click_sound = SoundType::UITap;
};

} // namespace game
