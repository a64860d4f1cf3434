// A SoundPlayer as a component; an object may have several. It stops when it is disabled.
#pragma once

#include "engine/audio/sound_player.h"
#include "engine/objects/component.h"

#include <string>

namespace engine {

class AudioSource : public Component, public SoundPlayer {
	COMPONENT(AudioSource, Component)
	FIELDS(m_clip, m_volume, m_pitch, m_loop, m_mute, m_play_on_wake)

	void set_play_on_wake(bool play_on_wake) { m_play_on_wake = play_on_wake; }

protected:
	void on_wake() override;
	void on_enable() override;
	void on_frame(float delta) override;
	void on_disable() override;

private:
	std::string m_clip;          // name of the initial clip
	bool m_play_on_wake = false; // plays whenever it is enabled
};

} // namespace engine
