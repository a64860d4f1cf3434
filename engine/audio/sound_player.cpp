#include "engine/audio/sound_player.h"

#include "engine/audio/audio_clip.h"
#include "engine/audio/sound_output.h"
#include "engine/audio/sound_recipe.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {

SoundPlayer::SoundPlayer() = default;
SoundPlayer::~SoundPlayer() = default;

void SoundPlayer::play()
{
	if (m_is_playing) stop();
	if (!m_audio_clip) return;
	m_is_playing = true;
	advance(0);
}

void SoundPlayer::pause()
{
	if (m_voice && !m_voice->is_lost()) m_position = m_voice->position();
	m_voice.reset();
	m_is_playing = false;
}

void SoundPlayer::stop()
{
	m_voice.reset();
	m_is_playing = false;
	m_position = m_audio_clip ? m_audio_clip->recipe().next_beginning(m_position) : 0;
}

void SoundPlayer::advance(float seconds)
{
	if (!m_is_playing) return;
	SoundOutput& output = SoundOutput::current();
	if (m_voice && m_voice->is_lost()) m_voice.reset();
	if (!m_voice && output.is_open() && !m_mute) {
		m_voice = output.start(m_audio_clip, m_position, safe_volume(), safe_pitch(), m_loop);
		if (!m_voice) return; // begins as soon as its samples are made
	}
	if (m_voice)
		follow_voice();
	else
		keep_time(seconds);
}

void SoundPlayer::follow_voice()
{
	m_voice->advance();
	if (m_voice->is_playing())
		m_position = m_voice->position();
	else if (!m_voice->is_lost())
		stop();
}

bool SoundPlayer::is_waiting() const
{
	return m_is_playing && !m_mute && SoundOutput::current().is_open() && !(m_voice && m_voice->has_begun());
}

void SoundPlayer::keep_time(float seconds)
{
	const float length = m_audio_clip->length();
	m_position += seconds * safe_pitch();
	if (m_position < length) return;
	if (m_loop && length > 0)
		m_position = std::fmod(m_position, length);
	else
		stop();
}

void SoundPlayer::set_clip(Clip clip)
{
	if (clip == m_audio_clip) return;
	stop();
	if (m_audio_clip && !m_audio_clip->recipe().beginnings.empty())
		m_next_beginnings[m_audio_clip] = m_position;
	m_audio_clip = std::move(clip);
	const auto next = m_next_beginnings.find(m_audio_clip);
	m_position = next != m_next_beginnings.end() ? next->second : 0;
}

void SoundPlayer::set_position(float seconds)
{
	const float last = m_audio_clip ? std::max(m_audio_clip->length() - 0.001f, 0.0f) : 0;
	m_position = std::clamp(seconds, 0.0f, last);
	if (std::exchange(m_voice, nullptr)) advance(0);
}

void SoundPlayer::set_volume(float volume)
{
	m_volume = volume;
	tune_voice();
}

void SoundPlayer::set_pitch(float pitch)
{
	m_pitch = pitch;
	tune_voice();
}

void SoundPlayer::set_looping(bool is_looping)
{
	m_loop = is_looping;
	tune_voice();
}

void SoundPlayer::set_muted(bool is_muted)
{
	m_mute = is_muted;
	if (m_mute) m_voice.reset(); // It would go on making samples that nobody hears.
}

void SoundPlayer::tune_voice()
{
	if (m_voice) m_voice->set(safe_volume(), safe_pitch(), m_loop);
}

float SoundPlayer::safe_volume() const { return std::clamp(m_volume, 0.0f, 1.0f); }

float SoundPlayer::safe_pitch() const { return std::clamp(m_pitch, 0.01f, 10.0f); }

} // namespace engine
