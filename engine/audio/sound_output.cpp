#include "engine/audio/sound_output.h"

#include "engine/audio/audio_clip.h"
#include "engine/audio/synthesizer.h"
#include "engine/core/log.h"
#include "engine/core/loop.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <algorithm>
#include <condition_variable>
#include <deque>
#include <map>
#include <mutex>
#include <thread>

namespace engine {

// Two threads make samples, so that a long tune does not hold up a tap.
struct SynthesisQueue {
	struct Product {
		std::shared_ptr<const AudioClip> clip; // keeps the clip alive so that its address is not reused
		ALuint buffer = 0;                     // 0 until the samples are ready
	};

	SynthesisQueue()
	{
		for (std::thread& worker : workers) worker = std::thread([this] { work(); });
	}

	~SynthesisQueue()
	{
		{
			std::lock_guard lock(mutex);
			is_closing = true;
		}
		wake.notify_all();
		for (std::thread& worker : workers) worker.join();
		for (auto& [clip, product] : products)
			if (product.buffer) alDeleteBuffers(1, &product.buffer);
	}

	void work()
	{
		std::unique_lock lock(mutex);
		while (true) {
			wake.wait(lock, [this] { return is_closing || !orders.empty(); });
			if (is_closing) return;
			Product& product = *orders.front();
			orders.pop_front();
			lock.unlock();
			const ALuint buffer = make(*product.clip);
			lock.lock();
			product.buffer = buffer;
		}
	}

	static ALuint make(const AudioClip& clip)
	{
		const SoundSamples samples = synthesize(clip.recipe());
		ALuint buffer = 0;
		alGenBuffers(1, &buffer);
		alBufferData(buffer, samples.channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16,
		             samples.values.data(), ALsizei(samples.values.size() * sizeof(samples.values[0])),
		             SoundSamples::RATE);
		return buffer;
	}

	std::mutex mutex; // guards all below
	std::condition_variable wake;
	std::map<const AudioClip*, Product> products;
	std::deque<Product*> orders;
	bool is_closing = false;
	std::thread workers[2];
};

SoundVoice::~SoundVoice() { alDeleteSources(1, &m_source); }

void SoundVoice::set(float volume, float pitch, bool is_looping)
{
	alSourcef(m_source, AL_GAIN, volume);
	alSourcef(m_source, AL_PITCH, pitch);
	alSourcei(m_source, AL_LOOPING, is_looping);
}

void SoundVoice::set_position(float seconds) { alSourcef(m_source, AL_SEC_OFFSET, seconds); }

float SoundVoice::position() const
{
	float seconds = 0;
	alGetSourcef(m_source, AL_SEC_OFFSET, &seconds);
	return seconds;
}

bool SoundVoice::is_playing() const
{
	ALint state = AL_STOPPED;
	alGetSourcei(m_source, AL_SOURCE_STATE, &state);
	return state == AL_PLAYING;
}

SoundOutput& SoundOutput::current()
{
	static SoundOutput output;
	return output;
}

SoundOutput::SoundOutput() = default;
SoundOutput::~SoundOutput() { close(); }

bool SoundOutput::open()
{
	if (is_open() || use(alcOpenDevice(nullptr), nullptr)) return true;
	log_message("There is no sound card: the game is silent.");
	return false;
}

bool SoundOutput::open_loopback()
{
	close();
	const auto open_device = reinterpret_cast<LPALCLOOPBACKOPENDEVICESOFT>(
	    alcGetProcAddress(nullptr, "alcLoopbackOpenDeviceSOFT"));
	// clang-format off
	static constexpr ALCint ATTRIBUTES[] = {
	    ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT,
	    ALC_FORMAT_TYPE_SOFT, ALC_SHORT_SOFT,
	    ALC_FREQUENCY, SoundSamples::RATE,
	    ALC_OUTPUT_LIMITER_SOFT, ALC_FALSE,
	    0};
	// clang-format on
	return open_device && use(open_device(nullptr), ATTRIBUTES);
}

void SoundOutput::render(std::span<int16_t> samples)
{
	ALCdevice* const device = static_cast<ALCdevice*>(m_device);
	reinterpret_cast<LPALCRENDERSAMPLESSOFT>(alcGetProcAddress(device, "alcRenderSamplesSOFT"))(
	    device, samples.data(), ALCsizei(samples.size() / 2));
}

bool SoundOutput::use(void* opened, const int* attributes)
{
	ALCdevice* const device = static_cast<ALCdevice*>(opened);
	ALCcontext* const context = device ? alcCreateContext(device, attributes) : nullptr;
	if (!context || !alcMakeContextCurrent(context)) {
		if (context) alcDestroyContext(context);
		if (device) alcCloseDevice(device);
		return false;
	}
	m_device = device;
	m_context = context;
	m_synthesis = std::make_unique<SynthesisQueue>();
	Loop::current().on_pause_event.add<&SoundOutput::set_paused>();
	return true;
}

// Audio pauses while the window is minimised.
void SoundOutput::set_paused(bool is_paused)
{
	ALCdevice* const device = static_cast<ALCdevice*>(current().m_device);
	if (!device || !alcIsExtensionPresent(device, "ALC_SOFT_pause_device")) return;
	const auto function = is_paused ? "alcDevicePauseSOFT" : "alcDeviceResumeSOFT";
	reinterpret_cast<LPALCDEVICEPAUSESOFT>(alcGetProcAddress(device, function))(device);
}

void SoundOutput::close()
{
	if (!is_open()) return;
	Loop::current().on_pause_event.remove<&SoundOutput::set_paused>();
	m_synthesis.reset();
	alcMakeContextCurrent(nullptr);
	alcDestroyContext(static_cast<ALCcontext*>(m_context));
	alcCloseDevice(static_cast<ALCdevice*>(m_device));
	m_context = m_device = nullptr;
}

bool SoundOutput::is_connected() const
{
	ALCint is_connected = ALC_TRUE;
	ALCdevice* device = static_cast<ALCdevice*>(m_device);
	if (device && alcIsExtensionPresent(device, "ALC_EXT_disconnect"))
		alcGetIntegerv(device, ALC_CONNECTED, 1, &is_connected);
	return device && is_connected;
}

bool SoundOutput::prepare(const std::shared_ptr<const AudioClip>& clip, bool is_wanted_now)
{
	if (!is_open() || !clip) return false;
	std::lock_guard lock(m_synthesis->mutex);
	auto& orders = m_synthesis->orders;
	auto [entry, is_new] = m_synthesis->products.try_emplace(clip.get());
	SynthesisQueue::Product& product = entry->second;
	if (is_new) {
		product.clip = clip;
		orders.push_back(&product);
		m_synthesis->wake.notify_one();
	}
	if (product.buffer) return true;
	const auto order = std::find(orders.begin(), orders.end(), &product);
	if (is_wanted_now && order != orders.end()) std::rotate(orders.begin(), order, order + 1);
	return false;
}

std::unique_ptr<SoundVoice> SoundOutput::start(const AudioClip& clip, float position, float volume,
                                               float pitch, bool is_looping)
{
	ALuint buffer = 0, source = 0;
	{
		std::lock_guard lock(m_synthesis->mutex);
		buffer = m_synthesis->products[&clip].buffer;
	}
	alGenSources(1, &source);
	if (!source) return nullptr;
	auto voice = std::make_unique<SoundVoice>(source);
	alSourcei(source, AL_BUFFER, ALint(buffer));
	voice->set(volume, pitch, is_looping);
	voice->set_position(position);
	alSourcePlay(source);
	return voice;
}

} // namespace engine
