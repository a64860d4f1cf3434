#include "engine/audio/sound_output.h"

#include "engine/audio/audio_clip.h"
#include "engine/audio/sound_recipe.h"
#include "engine/audio/synthesizer.h"
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/core/main_thread.h"
#include "engine/system/job_queue.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <dlfcn.h>
#include <utility>

namespace engine {

// Each kind of background work has a queue of its own, so that neither a long sound nor a slow driver holds
// up a tune. In lockstep the work is done at once.
struct MakingSounds {};
struct MakingTunes {};
struct OpeningCards {};

template<class Task> static void in_background(std::function<void()> job)
{
	is_lockstep() ? job() : JobQueue::of<Task>().add(std::move(job));
}

static ALuint make_buffer(const SoundSamples& samples)
{
	ALuint buffer = 0;
	alGenBuffers(1, &buffer);
	alBufferData(buffer, samples.channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, samples.values.data(),
	             ALsizei(samples.values.size() * sizeof(samples.values[0])), SoundSamples::RATE);
	return buffer;
}

// Makes the buffer on a background thread. Returns 0 if the main thread has closed the device meanwhile.
static ALuint make_buffer(const SoundSamples& samples, void* context)
{
	const auto use_in_this_thread =
	    reinterpret_cast<PFNALCSETTHREADCONTEXTPROC>(alcGetProcAddress(nullptr, "alcSetThreadContext"));
	if (!use_in_this_thread(static_cast<ALCcontext*>(context))) return 0;
	const ALuint buffer = make_buffer(samples);
	use_in_this_thread(nullptr);
	return buffer;
}

// ---- Voices

// A tune that is made while it plays, half a second at a time. The background thread uses only the
// synthesizer, and may outlive the voice.
struct SoundVoice::Tune {
	static constexpr std::size_t PIECES_AHEAD = 4;

	// A job makes several pieces, because each job may have to start a thread. Every piece is handed over as
	// soon as it is made.
	static void order_pieces(const std::shared_ptr<Tune>& tune)
	{
		tune->is_waiting = true;
		in_background<MakingTunes>([tune] {
			for (std::size_t i = 0; i < PIECES_AHEAD; ++i)
				call_on_main_thread([tune, piece = tune->synthesizer.next_piece()]() mutable {
					tune->pieces.push_back(std::move(piece));
				});
			call_on_main_thread([tune] { tune->is_waiting = false; });
		});
	}

	TuneSynthesizer synthesizer;
	float length;                          // seconds
	float start;                           // where the first buffer begins, in seconds
	std::vector<ALuint> buffers = {};      // on the device, in the order in which they play
	std::vector<SoundSamples> pieces = {}; // finished, and not yet on the device
	bool is_waiting = false;               // the background thread is making more pieces
};

SoundVoice::~SoundVoice()
{
	if (is_lost()) return;
	alSourcef(m_source, AL_GAIN, 0); // The mixer turns the volume down gradually.
	constexpr float LONG_ENOUGH = 0.05f;
	SoundOutput::current().m_fading.push_back(
	    {m_source, m_tune ? std::move(m_tune->buffers) : std::vector<ALuint>(), LONG_ENOUGH});
}

void SoundVoice::set(float volume, float pitch, bool is_looping)
{
	if (is_lost()) return;
	m_is_looping = is_looping;
	alSourcef(m_source, AL_GAIN, volume);
	alSourcef(m_source, AL_PITCH, pitch);
	if (!m_tune) alSourcei(m_source, AL_LOOPING, is_looping);
}

void SoundVoice::advance()
{
	if (!m_tune || is_lost()) return;
	constexpr float PIECE_LENGTH = float(TuneSynthesizer::PIECE) / SoundSamples::RATE;
	ALint num_played = 0;
	alGetSourcei(m_source, AL_BUFFERS_PROCESSED, &num_played);
	std::vector<ALuint>& buffers = m_tune->buffers;
	if (num_played > 0) {
		alSourceUnqueueBuffers(m_source, num_played, buffers.data());
		alDeleteBuffers(num_played, buffers.data());
		buffers.erase(buffers.begin(), buffers.begin() + num_played);
		m_tune->start += float(num_played) * PIECE_LENGTH;
		if (m_is_looping) m_tune->start = std::fmod(m_tune->start, m_tune->length);
	}
	for (const SoundSamples& piece : std::exchange(m_tune->pieces, {})) {
		buffers.push_back(make_buffer(piece));
		alSourceQueueBuffers(m_source, 1, &buffers.back());
	}
	if (buffers.size() <= Tune::PIECES_AHEAD && !m_tune->is_waiting) Tune::order_pieces(m_tune);

	ALint state = AL_STOPPED;
	alGetSourcei(m_source, AL_SOURCE_STATE, &state);
	if (state != AL_PLAYING && !buffers.empty()) alSourcePlay(m_source); // also after a long frame
}

bool SoundVoice::has_begun() const { return !m_tune || !m_tune->buffers.empty(); }

float SoundVoice::position() const
{
	float seconds = 0;
	alGetSourcef(m_source, AL_SEC_OFFSET, &seconds);
	if (!m_tune) return seconds;
	seconds += m_tune->start;
	return m_is_looping ? std::fmod(seconds, m_tune->length) : seconds;
}

bool SoundVoice::is_playing() const
{
	if (m_tune) return m_is_looping || position() < m_tune->length;
	ALint state = AL_STOPPED;
	alGetSourcei(m_source, AL_SOURCE_STATE, &state);
	return state == AL_PLAYING;
}

bool SoundVoice::is_lost() const
{
	const SoundOutput& output = SoundOutput::current();
	return m_device != output.m_num_devices || !output.is_connected();
}

// ---- The device

SoundOutput& SoundOutput::current()
{
	static SoundOutput output;
	return output;
}

SoundOutput::SoundOutput() = default;
SoundOutput::~SoundOutput() { close(); }

SoundOutput::Card SoundOutput::open_card(void* opened, const int* attributes)
{
	ALCdevice* const device = static_cast<ALCdevice*>(opened);
	ALCcontext* const context = device ? alcCreateContext(device, attributes) : nullptr;
	if (device && !context) alcCloseDevice(device);
	return {context ? device : nullptr, context};
}

void SoundOutput::close_card(Card card)
{
	if (card.context) alcDestroyContext(static_cast<ALCcontext*>(card.context));
	if (card.device) alcCloseDevice(static_cast<ALCdevice*>(card.device));
}

void SoundOutput::open()
{
	close();
	setenv("ALSOFT_LOGLEVEL", "0", /*overwrite=*/false); // The library would report each try.
	m_wants_card = true;
	Loop::current().on_draw_event.add<&SoundOutput::on_frame>();
	look_for_card({});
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
	const Card card = open_device ? open_card(open_device(nullptr), ATTRIBUTES) : Card{};
	if (!card.device) return false;
	Loop::current().on_draw_event.add<&SoundOutput::on_frame>();
	use(card);
	return true;
}

void SoundOutput::render(std::span<int16_t> samples)
{
	ALCdevice* const device = static_cast<ALCdevice*>(m_device);
	reinterpret_cast<LPALCRENDERSAMPLESSOFT>(alcGetProcAddress(device, "alcRenderSamplesSOFT"))(
	    device, samples.data(), ALCsizei(samples.size() / 2));
}

void SoundOutput::close()
{
	m_wants_card = false;
	Loop::current().on_draw_event.remove<&SoundOutput::on_frame>();
	close_card(give_up_card());
}

void SoundOutput::use(Card card)
{
	m_device = card.device;
	m_context = card.context;
	++m_num_devices;
	alcMakeContextCurrent(static_cast<ALCcontext*>(m_context));
	Loop::current().on_pause_event.add<&SoundOutput::on_pause>();
	if (Loop::current().is_paused()) on_pause(true);
}

// Detaches the sound card and returns it to the caller, who must close it. The card's buffers are lost with
// it, so their sounds are queued to be made again.
SoundOutput::Card SoundOutput::give_up_card()
{
	if (!is_open()) return {};
	Loop::current().on_pause_event.remove<&SoundOutput::on_pause>();
	for (const auto& [key, sound] : std::exchange(m_sounds, {})) m_wishes.push_back(sound.clip);
	m_size = 0;
	m_fading.clear();
	alcMakeContextCurrent(nullptr);
	return {std::exchange(m_device, nullptr), std::exchange(m_context, nullptr)};
}

bool SoundOutput::is_connected() const
{
	ALCint is_connected = ALC_TRUE; // remains so if the driver cannot tell
	if (is_open()) alcGetIntegerv(static_cast<ALCdevice*>(m_device), ALC_CONNECTED, 1, &is_connected);
	return is_open() && is_connected;
}

void SoundOutput::on_frame()
{
	SoundOutput& output = current();
	const float seconds = Loop::current().time().unscaled_delta;
	if (output.is_open()) {
		output.delete_faded_sources(seconds);
		if (!output.is_connected()) return output.look_for_card(output.give_up_card());
		if (output.m_num_being_made > 0 || output.m_wishes.empty()) return;
		const std::shared_ptr<const AudioClip> clip = output.m_wishes.front();
		output.m_wishes.pop_front();
		if (!output.m_sounds.contains(clip.get())) output.make(clip);
	} else if (!output.m_is_looking && (output.m_seconds_to_look -= seconds) <= 0) {
		output.look_for_card({});
	}
}

// Audio pauses while the window is minimised.
void SoundOutput::on_pause(bool is_paused)
{
	ALCdevice* const device = static_cast<ALCdevice*>(current().m_device);
	if (!alcIsExtensionPresent(device, "ALC_SOFT_pause_device")) return;
	const auto function = is_paused ? "alcDevicePauseSOFT" : "alcDeviceResumeSOFT";
	reinterpret_cast<LPALCDEVICEPAUSESOFT>(alcGetProcAddress(device, function))(device);
}

static void ignore_alsa_error(const char*, int, const char*, int, const char*, ...) {}

// ALSA writes ten lines to the console whenever it finds no card. OpenAL loads it when it has no better
// choice.
static void silence_alsa()
{
	void* const alsa = dlopen("libasound.so.2", RTLD_LAZY | RTLD_NOLOAD);
	if (!alsa) return;
	using SetHandler = int (*)(decltype(&ignore_alsa_error));
	if (const auto set_handler = reinterpret_cast<SetHandler>(dlsym(alsa, "snd_lib_error_set_handler")))
		set_handler(&ignore_alsa_error);
	dlclose(alsa);
}

void SoundOutput::look_for_card(Card lost)
{
	m_is_looking = true;
	in_background<OpeningCards>([lost] {
		close_card(lost);
		const Card card = open_card(alcOpenDevice(nullptr), nullptr);
		if (!card.device) silence_alsa();
		call_on_main_thread([card] { current().receive_card(card); });
	});
}

void SoundOutput::receive_card(Card card)
{
	constexpr float PAUSE = 3; // seconds
	m_is_looking = false;
	m_seconds_to_look = PAUSE;
	if (!m_wants_card || is_open()) return close_card(card);
	if (card.device) use(card);
	const bool is_silent = !card.device;
	if (std::exchange(m_is_silence_told, is_silent) == is_silent) return;
	is_silent ? log_warning("There is no sound card: the game is silent until there is one.")
	          : log_message("There is a sound card now.");
}

// ---- Sounds

void SoundOutput::prepare(std::shared_ptr<const AudioClip> clip)
{
	if (!clip->recipe().is_tune) m_wishes.push_back(std::move(clip));
}

void SoundOutput::make(const std::shared_ptr<const AudioClip>& clip)
{
	++m_num_being_made;
	m_sounds[clip.get()].clip = clip;
	in_background<MakingSounds>([clip, device = m_num_devices, context = m_context] {
		const SoundSamples samples = synthesize(clip->recipe());
		const std::size_t size = samples.values.size() * sizeof(samples.values[0]);
		call_on_main_thread([clip, device, size, buffer = make_buffer(samples, context)] {
			--current().m_num_being_made;
			if (device == current().m_num_devices) current().receive(*clip, buffer, size);
		});
	});
}

void SoundOutput::receive(const AudioClip& clip, unsigned buffer, std::size_t size)
{
	const auto sound = m_sounds.find(&clip);
	if (sound == m_sounds.end()) return; // The device has been closed.
	sound->second.buffer = buffer;
	sound->second.size = size;
	sound->second.last_start = m_num_starts;
	m_size += sound->second.size;
	forget_old_sounds();
}

// Deletes the sounds that have not been heard for the longest time, except those that are playing.
void SoundOutput::forget_old_sounds()
{
	constexpr std::size_t LIMIT = 16 << 20; // bytes
	if (m_size <= LIMIT) return;
	std::vector<Sound*> sounds;
	for (auto& [key, sound] : m_sounds)
		if (sound.buffer) sounds.push_back(&sound);
	std::ranges::sort(sounds, {}, &Sound::last_start);
	for (const Sound* const sound : sounds) {
		if (m_size <= LIMIT) return;
		alGetError();
		alDeleteBuffers(1, &sound->buffer);
		if (alGetError() != AL_NO_ERROR) continue; // It is playing.
		m_size -= sound->size;
		m_sounds.erase(sound->clip.get());
	}
}

std::unique_ptr<SoundVoice> SoundOutput::start(const std::shared_ptr<const AudioClip>& clip, float position,
                                               float volume, float pitch, bool is_looping)
{
	const std::shared_ptr<const SoundRecipe> recipe(clip, &clip->recipe());
	const auto sound = m_sounds.find(clip.get());
	if (!recipe->is_tune && sound == m_sounds.end()) make(clip);
	if (!recipe->is_tune && (sound == m_sounds.end() || !sound->second.buffer)) return nullptr;

	ALuint source = 0;
	alGenSources(1, &source);
	if (!source) return nullptr;
	std::unique_ptr<SoundVoice> voice(new SoundVoice(source, m_num_devices));
	if (recipe->is_tune) {
		voice->m_tune.reset(
		    new SoundVoice::Tune{TuneSynthesizer(recipe, position), clip->length(), position});
		voice->set(volume, pitch, is_looping);
		voice->advance();
		return voice;
	}
	sound->second.last_start = ++m_num_starts;
	alSourcei(source, AL_BUFFER, ALint(sound->second.buffer));
	voice->set(volume, pitch, is_looping);
	alSourcef(source, AL_SEC_OFFSET, position);
	alSourcePlay(source);
	return voice;
}

void SoundOutput::delete_faded_sources(float seconds)
{
	std::erase_if(m_fading, [seconds](FadingSource& fading) {
		if ((fading.seconds -= seconds) > 0) return false;
		alDeleteSources(1, &fading.source);
		alDeleteBuffers(ALsizei(fading.buffers.size()), fading.buffers.data());
		return true;
	});
}

} // namespace engine
