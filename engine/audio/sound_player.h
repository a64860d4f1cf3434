// Plays one clip at a time. Whoever owns it lets its time pass with advance(); so it runs alike with a sound
// card, without one, and in tests that have no real time. Main thread only.
#pragma once

#include <memory>

namespace engine {

class AudioClip;
class SoundVoice;

class SoundPlayer {
public:
	using Clip = std::shared_ptr<const AudioClip>;

	SoundPlayer();
	~SoundPlayer();
	SoundPlayer(const SoundPlayer&) = delete;
	SoundPlayer& operator=(const SoundPlayer&) = delete;

	void play();  // goes on from position(); what is playing begins anew
	void pause(); // keeps the position and counts as not playing
	void stop();  // back to the beginning
	bool is_playing() const { return m_is_playing; }
	void advance(float seconds);

	const Clip& clip() const { return m_audio_clip; }
	void set_clip(Clip clip); // another clip stops it
	float position() const { return m_position; }
	void set_position(float seconds);
	float volume() const { return m_volume; }
	void set_volume(float volume);
	float pitch() const { return m_pitch; }
	void set_pitch(float pitch); // how fast it plays, and with it how high
	bool is_looping() const { return m_loop; }
	void set_looping(bool is_looping);
	bool is_muted() const { return m_mute; }
	void set_muted(bool is_muted); // goes on unheard

protected:
	float m_volume = 1;
	float m_pitch = 1;
	bool m_loop = false;
	bool m_mute = false;

private:
	void follow_voice();
	void keep_time(float seconds);
	void tune_voice();
	float audible_volume() const;
	float safe_pitch() const;

	Clip m_audio_clip;
	float m_position = 0;
	bool m_is_playing = false;
	std::unique_ptr<SoundVoice> m_voice; // none while nobody can hear it
};

} // namespace engine
