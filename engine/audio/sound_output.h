// The audio output device. While it is closed or missing, sound players advance silently.
#pragma once

#include <cstdint>
#include <memory>
#include <span>

namespace engine {

class AudioClip;
struct SynthesisQueue;

// One sound playing on the device. Destroying the voice stops it.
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
	// Opens a device that plays nothing and mixes only when render() asks. It has no limiter, so overloads
	// show.
	bool open_loopback();
	void render(std::span<int16_t> samples); // interleaved stereo, at the rate of the synthesizer
	void close();
	bool is_open() const { return m_device != nullptr; }
	bool is_connected() const; // false after the device was unplugged

	// Queues the clip for synthesis on a background thread. Returns true once its samples are ready.
	// `is_wanted_now` puts it at the front of the queue.
	bool prepare(const std::shared_ptr<const AudioClip>& clip, bool is_wanted_now = false);

	// Plays a prepared clip. Returns null if no voice is free.
	std::unique_ptr<SoundVoice> start(const AudioClip& clip, float position, float volume, float pitch,
	                                  bool is_looping);

private:
	SoundOutput();
	bool use(void* device, const int* attributes); // takes over the device; false if it is null or unusable
	static void set_paused(bool is_paused);

	void* m_device = nullptr;
	void* m_context = nullptr;
	std::unique_ptr<SynthesisQueue> m_synthesis; // null while the output is closed
};

} // namespace engine
