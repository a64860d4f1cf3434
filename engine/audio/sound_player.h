// Plays one clip at a time. The owner drives it with advance(), so it behaves the same with a sound card,
// without one, and in tests with simulated time. Main thread only.
#pragma once

#include <map>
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

	void play();  // resumes from position(); restarts if already playing
	void pause(); // keeps the position and counts as not playing
	void stop();  // also rewinds, and a tune with several beginnings goes to the next one
	bool is_playing() const { return m_is_playing; }
	bool is_waiting() const; // it plays, but is not heard before its samples are made
	void advance(float seconds);

	const Clip& clip() const { return m_audio_clip; }
	void set_clip(Clip clip); // Another clip stops playback. A tune remembers its next beginning.
	float position() const { return m_position; }
	void set_position(float seconds);
	float volume() const { return m_volume; }
	void set_volume(float volume);
	float pitch() const { return m_pitch; }
	void set_pitch(float pitch); // playback speed factor, which also shifts the pitch
	bool is_looping() const { return m_loop; }
	void set_looping(bool is_looping);
	bool is_muted() const { return m_mute; }
	void set_muted(bool is_muted); // playback continues while muted

protected:
	float m_volume = 1;
	float m_pitch = 1;
	bool m_loop = false;
	bool m_mute = false;

private:
	void follow_voice();
	void keep_time(float seconds);
	void tune_voice();
	float safe_volume() const;
	float safe_pitch() const;

	Clip m_audio_clip;
	float m_position = 0;
	bool m_is_playing = false;
	std::unique_ptr<SoundVoice> m_voice;     // null while muted or not playing on the device
	std::map<Clip, float> m_next_beginnings; // of the tunes it has played that have several
};

} // namespace engine
