#include "engine/audio/synthesizer.h"

#include "engine/audio/sound_recipe.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <list>
#include <numbers>
#include <utility>

namespace engine {

namespace {

constexpr float RATE = SoundSamples::RATE;
constexpr int BLOCK = 32; // samples between updates of slowly changing parameters

struct Stereo {
	std::vector<float> left, right;

	explicit Stereo(float seconds = 0) : left(std::size_t(std::lround(seconds * RATE))), right(left.size()) {}
};

float frequency_of(float note) { return 440 * std::exp2((note - 69) / 12); }

// Decay envelope: falls from 1 to 0, quickly at first.
float fading(float progress)
{
	constexpr float STEEPNESS = 5;
	static const float rest = std::exp(-STEEPNESS);
	return progress >= 1 ? 0 : (std::exp(-STEEPNESS * progress) - rest) / (1 - rest);
}

class Chance {
public:
	explicit Chance(std::uint32_t seed) : m_state(seed * 2654435761u + 1) {}
	float draw() // from -1 to 1
	{
		m_state ^= m_state << 13;
		m_state ^= m_state >> 17;
		m_state ^= m_state << 5;
		return float(std::int32_t(m_state)) / 2147483648.0f;
	}

private:
	std::uint32_t m_state;
};

float part_of_turn(float phase) { return phase - float(int(phase)); } // of a positive one; floor() costs more

constexpr int SINE_SIZE = 2048;
const std::array<float, SINE_SIZE + 1> SINE = [] {
	std::array<float, SINE_SIZE + 1> values;
	for (int i = 0; i <= SINE_SIZE; ++i) values[i] = float(std::sin(2 * std::numbers::pi * i / SINE_SIZE));
	return values;
}();

float sine(float phase)
{
	const float place = (phase >= 0 ? part_of_turn(phase) : 1 - part_of_turn(-phase)) * SINE_SIZE;
	const int index = std::min(int(place), SINE_SIZE - 1);
	return SINE[index] + (SINE[index + 1] - SINE[index]) * (place - float(index));
}

// Smooths a waveform's discontinuity to reduce aliasing in high notes.
float corner(float phase, float step)
{
	if (phase < step) {
		const float x = phase / step;
		return x + x - x * x - 1;
	}
	if (phase > 1 - step) {
		const float x = (phase - 1) / step;
		return x * x + x + x + 1;
	}
	return 0;
}

// A filter whose cutoff can change while it runs.
class Filter {
public:
	void tune(float note, float resonance)
	{
		const float edge = std::clamp(frequency_of(note), 20.0f, RATE * 0.45f);
		const float g = std::tan(std::numbers::pi_v<float> * edge / RATE);
		m_damping = 1 / resonance;
		m_a = 1 / (1 + g * (g + m_damping));
		m_b = g * m_a;
		m_c = g * m_b;
	}
	float low(float in) { return pass(in), m_low; }
	float high(float in) { return pass(in), in - m_damping * m_band - m_low; }
	float band(float in) { return pass(in), m_damping * m_band; }

private:
	void pass(float in)
	{
		const float rest = in - m_second;
		m_band = m_a * m_first + m_b * rest;
		m_low = m_second + m_b * m_first + m_c * rest;
		m_first = 2 * m_band - m_first;
		m_second = 2 * m_low - m_second;
	}

	float m_damping = 1, m_a = 0, m_b = 0, m_c = 0;
	float m_first = 0, m_second = 0, m_band = 0, m_low = 0;
};

// The three formants of each vowel, in semitones.
constexpr float VOWELS[5][3] = {{79, 86, 100}, {71, 94, 100}, {62, 97, 102}, {70, 80, 99}, {63, 77, 98}};

// A note of one layer. Times are in seconds.
struct Tone {
	const SoundLayer* layer = nullptr;
	float start = 0, length = 0, transpose = 0;
	float gain = 1, pan = 0;
	std::uint32_t seed = 0; // of its noise, so that no two notes hiss alike
};

// Renders one tone through its oscillators and filters.
class Voice {
public:
	explicit Voice(const Tone& tone)
	    : m_layer(*tone.layer),
	      m_transpose(tone.transpose),
	      m_held(std::max(tone.length, m_layer.attack)),
	      m_left(tone.gain * std::sqrt((1 - tone.pan) / 2)),
	      m_right(tone.gain * std::sqrt((1 + tone.pan) / 2)),
	      m_chance(tone.seed)
	{
		m_length =
		    m_layer.sustain > 0 ? m_held + m_layer.release : m_layer.attack + m_layer.hold + m_layer.decay;
		m_loudness = loudness_at(0);
	}

	// Adds the tone to the samples from `begin` on, a multiple of BLOCK. The next call continues it. Returns
	// false when it has ended.
	bool add_to(Stereo& out, std::size_t begin)
	{
		const std::size_t length = std::size_t(m_length * RATE);
		for (std::size_t block = begin; block < out.left.size() && m_done < length;
		     block += BLOCK, m_done += BLOCK) {
			const float time = float(m_done) / RATE;
			look_ahead(time, m_loudness);
			const float next = loudness_at(time + BLOCK / RATE);
			const float slope = (next - m_loudness) / BLOCK;
			Block samples;
			make_waves(samples);
			filter(samples);
			float loudness = m_loudness;
			const std::size_t count =
			    std::min({length - m_done, out.left.size() - block, std::size_t(BLOCK)});
			for (std::size_t i = 0; i < count; ++i, loudness += slope) {
				const float sample = samples[i] * m_tremolo * loudness;
				out.left[block + i] += sample * m_left;
				out.right[block + i] += sample * m_right;
			}
			m_loudness = next;
		}
		return m_done < length;
	}

private:
	float loudness_at(float time) const
	{
		const float after_attack = std::min(time, m_layer.sustain > 0 ? m_held : time) - m_layer.attack;
		const float rise = m_layer.attack > 0 ? std::min(time / m_layer.attack, 1.0f) : 1;
		const float fade =
		    fading(std::max(after_attack - m_layer.hold, 0.0f) / std::max(m_layer.decay, 0.001f));
		if (m_layer.sustain <= 0) return rise * fade;
		const float level = m_layer.sustain + (1 - m_layer.sustain) * fade;
		return rise * level * fading(std::max(time - m_held, 0.0f) / std::max(m_layer.release, 0.001f));
	}

	void look_ahead(float time, float loudness)
	{
		const float progress = time / m_length;
		float note = m_layer.pitch.at(progress) + m_transpose;
		if (m_layer.vibrato_depth > 0)
			note += m_layer.vibrato_depth * std::min(time * 8, 1.0f) * sine(time * m_layer.vibrato_rate);
		if (m_layer.jitter > 0) {
			m_tremble += (m_chance.draw() - m_tremble) * 0.2f;
			note += m_layer.jitter * m_tremble * 2;
		}
		m_step = std::min(frequency_of(note) / RATE, 0.45f);
		m_bend = m_layer.fm_depth * loudness / (2 * std::numbers::pi_v<float>);
		m_tremolo = 1 - m_layer.tremolo_depth * (0.5f + 0.5f * sine(time * m_layer.tremolo_rate));

		// Cutoffs follow half of the transposition, so that high notes do not turn dull or low ones shrill.
		const float shift = m_transpose / 2;
		const auto moves = [time](const SoundSlide& slide) { return slide.keys.size() > (time > 0 ? 1 : 0); };
		if (moves(m_layer.low)) m_low.tune(m_layer.low.at(progress) + shift, m_layer.resonance);
		if (moves(m_layer.high)) m_high.tune(m_layer.high.at(progress) + shift, m_layer.resonance);
		if (moves(m_layer.band)) m_band.tune(m_layer.band.at(progress) + shift, m_layer.resonance);
		if (moves(m_layer.vowel)) shape_mouth(m_layer.vowel.at(progress), m_layer.throat + shift);
	}

	void shape_mouth(float vowel, float throat)
	{
		const int from = std::clamp(int(vowel), 0, 3);
		for (int i = 0; i < 3; ++i) {
			const float note =
			    VOWELS[from][i] + (VOWELS[from + 1][i] - VOWELS[from][i]) * (vowel - float(from));
			m_mouth[i].tune(note + throat, 5);
		}
	}

	using Block = std::array<float, BLOCK>;

	// Per-sample state is copied to locals, because the compiler must assume that the output aliases the
	// members.
	template<class F> void each_phase(Block& samples, F wave)
	{
		float phase = m_phase;
		const float step = m_step;
		for (float& sample : samples) {
			phase = part_of_turn(phase + step);
			sample = wave(phase, phase < 0.5f ? phase + 0.5f : phase - 0.5f, step);
		}
		m_phase = phase;
	}

	void make_waves(Block& samples)
	{
		switch (m_layer.wave) {
		case SoundWave::Noise:
			for (float& sample : samples) sample = m_chance.draw();
			break;
		case SoundWave::Triangle:
			each_phase(samples, [](float, float half, float) { return 4 * std::abs(half - 0.5f) - 1; });
			break;
		case SoundWave::Square:
			each_phase(samples, [](float phase, float half, float step) {
				return 0.7f * ((phase < 0.5f ? 1 : -1) + corner(phase, step) - corner(half, step));
			});
			break;
		case SoundWave::Saw:
			each_phase(samples,
			           [](float phase, float, float step) { return 2 * phase - 1 - corner(phase, step); });
			break;
		case SoundWave::Sine:
			if (m_layer.fm_depth > 0)
				make_bent_sines(samples);
			else
				each_phase(samples, [](float phase, float, float) { return sine(phase); });
		}
	}

	void make_bent_sines(Block& samples)
	{
		float bending = m_bending;
		each_phase(samples,
		           [&bending, ratio = m_layer.fm_ratio, bend = m_bend](float phase, float, float step) {
			           bending = part_of_turn(bending + step * ratio);
			           return sine(phase + bend * sine(bending));
		           });
		m_bending = bending;
	}

	void filter(Block& samples)
	{
		const auto pass = [&samples](Filter& kept, float (Filter::*kind)(float)) {
			Filter filter = kept;
			for (float& sample : samples) sample = (filter.*kind)(sample);
			kept = filter;
		};
		if (!m_layer.low.empty()) pass(m_low, &Filter::low);
		if (!m_layer.high.empty()) pass(m_high, &Filter::high);
		if (!m_layer.band.empty()) pass(m_band, &Filter::band);
		if (m_layer.vowel.empty()) return;
		std::array<Filter, 3> mouth = m_mouth;
		for (float& sample : samples)
			sample = 1.6f * mouth[0].band(sample) + mouth[1].band(sample) + 0.5f * mouth[2].band(sample);
		m_mouth = mouth;
	}

	const SoundLayer& m_layer;
	float m_transpose, m_held, m_left, m_right;
	float m_length = 0, m_loudness = 0;
	std::size_t m_done = 0; // samples
	Chance m_chance;
	float m_phase = 0, m_step = 0;
	float m_bending = 0, m_bend = 0;
	float m_tremble = 0, m_tremolo = 1;
	Filter m_low, m_high, m_band;
	std::array<Filter, 3> m_mouth;
};

// Lists the tones of a recipe and of all that it contains.
class Score {
public:
	explicit Score(const SoundRecipe& recipe) { add(recipe, {}); }
	std::vector<Tone> tones;

private:
	void add(const SoundRecipe& recipe, const Tone& note)
	{
		for (const SoundLayer& layer : recipe.layers) add(layer, note);
		for (const SoundNotes& part : recipe.notes)
			for (const SoundNote& inner : part.notes)
				add(*part.instrument,
				    {nullptr, note.start + inner.start, inner.length, note.transpose + inner.pitch - 60,
				     note.gain * part.gain * inner.gain, note.pan + part.pan});
	}

	void add(const SoundLayer& layer, const Tone& note)
	{
		float gain = note.gain * layer.gain;
		for (int i = 0; i < layer.repeat; ++i, gain *= layer.fade) {
			const float start = note.start + layer.delay + float(i) * layer.every;
			const float transpose = note.transpose + float(i) * layer.step;
			const float pan = note.pan + layer.pan;
			if (layer.spread > 0) {
				add({&layer, start, note.length, transpose - layer.spread / 2, gain * 0.7f, pan - 0.7f});
				add({&layer, start, note.length, transpose + layer.spread / 2, gain * 0.7f, pan + 0.7f});
			} else {
				add({&layer, start, note.length, transpose, gain, pan});
			}
		}
	}

	void add(Tone tone)
	{
		tone.pan = std::clamp(tone.pan, -1.0f, 1.0f);
		tone.seed = std::uint32_t(tones.size() + 1);
		tones.push_back(tone);
	}
};

// Returns the sample at which a tone begins, on the grid of blocks.
std::size_t first_sample(float start)
{
	return std::size_t(std::lround(std::max(start, 0.0f) * RATE / BLOCK)) * BLOCK;
}

// Delays the samples, piece after piece.
class DelayLine {
public:
	explicit DelayLine(std::size_t size) : m_samples(std::max<std::size_t>(size, 1)) {}
	float oldest() const { return m_samples[m_place]; }
	void replace_oldest(float sample)
	{
		m_samples[m_place] = sample;
		if (++m_place == m_samples.size()) m_place = 0;
	}

private:
	std::vector<float> m_samples;
	std::size_t m_place = 0;
};

// The echo and the reverb of one side, left (0) or right (1). The reverb is that of a small room: feedback
// delays followed by two diffusing stages.
class Space {
public:
	Space(const SoundRecipe& recipe, int side)
	    : m_echo(std::size_t(recipe.echo_time * RATE)), m_echo_gain(recipe.echo_gain), m_room(recipe.room)
	{
		for (const int wall : {1557, 1617, 1491, 1422}) m_walls.emplace_back(std::size_t(wall + side * 23));
		for (const int blur : {225, 556}) m_blurs.emplace_back(std::size_t(blur + side * 23));
	}

	void add_to(std::vector<float>& samples)
	{
		if (m_echo_gain > 0)
			for (float& sample : samples) m_echo.replace_oldest(sample += m_echo.oldest() * m_echo_gain);
		if (m_room > 0) add_room(samples);
	}

private:
	void add_room(std::vector<float>& samples)
	{
		std::vector<float> echoes(samples.size());
		for (Wall& wall : m_walls) {
			Wall kept =
			    std::move(wall); // a local, because the compiler must assume that the samples alias it
			for (std::size_t i = 0; i < samples.size(); ++i) {
				const float heard = kept.line.oldest();
				echoes[i] += heard;
				kept.soft = heard * 0.6f + kept.soft * 0.4f;
				kept.line.replace_oldest(samples[i] + kept.soft * 0.8f);
			}
			wall = std::move(kept);
		}
		for (DelayLine& blur : m_blurs)
			for (float& echo : echoes) {
				const float heard = blur.oldest();
				blur.replace_oldest(echo + heard * 0.5f);
				echo = heard - echo * 0.5f;
			}
		for (std::size_t i = 0; i < samples.size(); ++i) samples[i] += echoes[i] * m_room * 0.5f;
	}

	struct Wall {
		explicit Wall(std::size_t size) : line(size) {}
		DelayLine line;
		float soft = 0;
	};

	DelayLine m_echo;
	float m_echo_gain, m_room;
	std::vector<Wall> m_walls;
	std::vector<DelayLine> m_blurs;
};

void fold_end_into_beginning(std::vector<float>& samples, std::size_t length)
{
	for (std::size_t i = length; i < samples.size(); ++i) samples[i % length] += samples[i];
	samples.resize(length);
}

void fade_end(std::vector<float>& samples)
{
	const std::size_t count = std::min(samples.size() / 10, std::size_t(0.05f * RATE));
	for (std::size_t i = 0; i < count; ++i) samples[samples.size() - 1 - i] *= float(i) / float(count);
}

// Perceived loudness is that of the loudest 0.1 s, with the lowest frequencies discounted.
float loudness(const Stereo& sound)
{
	const std::size_t window = std::size_t(0.1f * RATE);
	float loudest = 0, sum = 0, left = 0, right = 0;
	for (std::size_t i = 0; i < sound.left.size(); ++i) {
		left += (sound.left[i] - left) * 0.03f;
		right += (sound.right[i] - right) * 0.03f;
		const float high_left = sound.left[i] - left, high_right = sound.right[i] - right;
		sum += high_left * high_left + high_right * high_right;
		if ((i + 1) % window == 0 || i + 1 == sound.left.size()) {
			loudest = std::max(loudest, sum);
			sum = 0;
		}
	}
	return std::sqrt(loudest / float(2 * window));
}

// Soft clipping: the result stays below 1.
float soften(float sample)
{
	constexpr float KNEE = 0.6f, ROOM = 0.35f;
	const float size = std::abs(sample);
	return size <= KNEE ? sample : std::copysign(KNEE + ROOM * std::tanh((size - KNEE) / ROOM), sample);
}

SoundSamples to_samples(const Stereo& sound, float gain, int channels)
{
	const auto number = [gain](float sample) {
		return std::int16_t(std::lround(soften(sample * gain) * 32767));
	};
	SoundSamples samples;
	samples.channels = channels;
	samples.values.reserve(sound.left.size() * std::size_t(samples.channels));
	for (std::size_t i = 0; i < sound.left.size(); ++i) {
		samples.values.push_back(number(sound.left[i]));
		if (samples.channels == 2) samples.values.push_back(number(sound.right[i]));
	}
	return samples;
}

} // namespace

SoundSamples synthesize(const SoundRecipe& recipe)
{
	constexpr float TARGET = 0.15f;
	const bool loops = recipe.loop_length > 0;
	Stereo sound(loops ? recipe.dry_length() + recipe.tail_length() : recipe.length());
	for (const Tone& tone : Score(recipe).tones) Voice(tone).add_to(sound, first_sample(tone.start));
	for (std::vector<float>* side : {&sound.left, &sound.right}) {
		Space(recipe, side == &sound.right).add_to(*side);
		if (loops)
			fold_end_into_beginning(*side, std::size_t(std::lround(recipe.loop_length * RATE)));
		else
			fade_end(*side);
	}
	return to_samples(sound, recipe.volume * TARGET / std::max(loudness(sound), 1e-6f),
	                  sound.left == sound.right ? 1 : 2);
}

struct TuneSynthesizer::State {
	State(const SoundRecipe& tune, float position)
	    : tones(Score(tune).tones),
	      loop(first_sample(tune.loop_length)),
	      pass(-std::int64_t(first_sample(position))),
	      left(tune, 0),
	      right(tune, 1)
	{
		std::ranges::stable_sort(tones, {}, &Tone::start);
		next = std::size_t(std::ranges::lower_bound(tones, position, {}, &Tone::start) - tones.begin());
	}

	void begin_tones(Stereo& sound)
	{
		while (!tones.empty()) {
			if (next == tones.size()) {
				next = 0;
				pass += loop;
			}
			const std::int64_t begin = pass + std::int64_t(first_sample(tones[next].start));
			if (begin >= std::int64_t(sound.left.size())) return;
			voices.emplace_back(tones[next++]);
			if (!voices.back().add_to(sound, std::size_t(std::max<std::int64_t>(begin, 0))))
				voices.pop_back();
		}
	}

	std::vector<Tone> tones; // in the order of their start
	std::size_t next = 0;    // the tone that begins next
	std::int64_t loop;       // samples
	std::int64_t pass;       // the sample, counted from the next piece, at which the present pass began
	std::list<Voice> voices; // the tones that are sounding
	Space left, right;
};

TuneSynthesizer::TuneSynthesizer(std::shared_ptr<const SoundRecipe> tune, float position)
    : m_tune(std::move(tune)), m_position(position)
{}

TuneSynthesizer::~TuneSynthesizer() = default;

SoundSamples TuneSynthesizer::next_piece()
{
	static_assert(PIECE % BLOCK == 0);
	if (!m_state) m_state = std::make_unique<State>(*m_tune, m_position);
	Stereo sound(float(PIECE) / RATE);
	m_state->voices.remove_if([&](Voice& voice) { return !voice.add_to(sound, 0); });
	m_state->begin_tones(sound);
	m_state->pass -= PIECE;
	m_state->left.add_to(sound.left);
	m_state->right.add_to(sound.right);
	return to_samples(sound, m_tune->volume, 2);
}

} // namespace engine
