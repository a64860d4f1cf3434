// The way to the sound card. Until it is opened, and where there is no card, sound players keep time in
// silence.
#pragma once

#include <memory>

namespace engine {

class AudioClip;
struct SynthesisQueue;

// One sound that is being heard. Its end silences it.
class SoundVoice {
public:
	explicit SoundVoice(unsigned source) : m_source(source) {}
	~SoundVoice();
	SoundVoice(const SoundVoice&) = delete;
	SoundVoice& operator=(const SoundVoice&) = delete;

	void set(float volume, float pitch, bool is_looping);
	void set_position(float seconds);
	float position() const;
	bool is_playing() const;

private:
	unsigned m_source;
};

class SoundOutput {
public:
	static SoundOutput& current();
	~SoundOutput();

	bool open(); // false without a sound card
	void close();
	bool is_open() const { return m_device != nullptr; }
	bool is_connected() const; // a headset may have been pulled out

	// Has the samples of a clip made in the background; true when they are there. What is wanted now goes
	// first.
	bool prepare(const std::shared_ptr<const AudioClip>& clip, bool is_wanted_now = false);

	// Plays a prepared clip; none when too many are being heard.
	std::unique_ptr<SoundVoice> start(const AudioClip& clip, float position, float volume, float pitch,
	                                  bool is_looping);

private:
	SoundOutput();
	static void set_paused(bool is_paused);

	void* m_device = nullptr;
	void* m_context = nullptr;
	std::unique_ptr<SynthesisQueue> m_synthesis; // while it is open
};

} // namespace engine
