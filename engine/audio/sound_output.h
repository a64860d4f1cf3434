// The audio output device. While it is closed or missing, sound players advance silently. All calls come from
// the main thread. Sound cards are opened and samples are made in the background, so no call waits for
// either.
#pragma once

#include <cstddef>
#include <cstdint>
#include <deque>
#include <map>
#include <memory>
#include <span>
#include <vector>

namespace engine {

class AudioClip;

// One sound playing on the device. Destroying the voice fades it out within 50 ms.
class SoundVoice {
public:
	~SoundVoice();
	SoundVoice(const SoundVoice&) = delete;
	SoundVoice& operator=(const SoundVoice&) = delete;

	void set(float volume, float pitch, bool is_looping);
	void advance();          // Call it in every frame: a tune is made while it plays.
	bool has_begun() const;  // false while the beginning of a tune is being made
	bool is_playing() const; // false once the clip has ended
	bool is_lost() const;    // true once its device has gone
	float position() const;  // seconds

private:
	friend class SoundOutput;
	struct Tune;
	SoundVoice(unsigned source, int device) : m_source(source), m_device(device) {}

	unsigned m_source;
	int m_device; // the number of the device that it plays on
	bool m_is_looping = false;
	std::shared_ptr<Tune> m_tune; // null if the device has all samples of the clip
};

class SoundOutput {
public:
	static SoundOutput& current();
	~SoundOutput();

	// Opens the sound card in the background. Tries again every few seconds while there is none, and after it
	// was unplugged. OpenAL chooses its driver at the first try: a sound server that is started later than
	// the game is not found.
	void open();
	// Opens a device that plays nothing and mixes only when render() asks. It has no limiter, so overloads
	// show.
	bool open_loopback();
	void render(std::span<int16_t> samples); // interleaved stereo, at the rate of the synthesizer
	void close();
	bool is_open() const { return m_device != nullptr; }

	// Queues the clip's samples to be made in the background, after those of the sounds that are due. Without
	// a device they wait for one. Does nothing for a tune, whose samples are made while it plays.
	void prepare(std::shared_ptr<const AudioClip> clip);

	// Plays the clip. Returns null if no voice is free, or while the samples are being made: the caller tries
	// again in the next frame. A tune starts at once.
	std::unique_ptr<SoundVoice> start(const std::shared_ptr<const AudioClip>& clip, float position,
	                                  float volume, float pitch, bool is_looping);

private:
	friend class SoundVoice;
	struct Card {
		void* device;
		void* context;
	};
	struct Sound {
		std::shared_ptr<const AudioClip> clip; // keeps the clip alive so that its address is not reused
		unsigned buffer = 0;                   // 0 while the device does not have the samples
		std::size_t size = 0;                  // bytes
		uint64_t last_start = 0;               // number of the start
	};
	struct FadingSource {
		unsigned source;
		std::vector<unsigned> buffers; // to be deleted with the source
		float seconds;                 // until it is deleted
	};

	SoundOutput();
	static Card open_card(void* device, const int* attributes);
	static void close_card(Card card);
	void use(Card card);
	Card give_up_card();
	bool is_connected() const;

	static void on_frame();
	static void on_pause(bool is_paused);
	void look_for_card(Card lost); // first closes `lost`, an unplugged card, if there is one
	void receive_card(Card card);
	void make(const std::shared_ptr<const AudioClip>& clip);
	void receive(const AudioClip& clip, unsigned buffer, std::size_t size);
	void forget_old_sounds();
	void delete_faded_sources(float seconds);

	void* m_device = nullptr;
	void* m_context = nullptr;
	int m_num_devices = 0; // opened so far; the number of the latest one
	bool m_wants_card = false;
	bool m_is_looking = false;      // a background thread is opening a sound card
	bool m_is_silence_told = false; // the log's latest message says that there is no sound card
	float m_seconds_to_look = 0;    // until the next try to open one

	std::map<const AudioClip*, Sound> m_sounds;
	std::deque<std::shared_ptr<const AudioClip>> m_wishes; // to be prepared
	int m_num_being_made = 0;
	std::size_t m_size = 0; // bytes of all buffers
	uint64_t m_num_starts = 0;
	std::vector<FadingSource> m_fading;
};

} // namespace engine
