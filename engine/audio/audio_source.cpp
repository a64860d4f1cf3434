#include "engine/audio/audio_source.h"

#include "engine/audio/sound_library.h"
#include "engine/core/log.h"
#include "engine/core/loop.h"

namespace engine {

void AudioSource::on_wake()
{
	if (m_clip.empty() || clip()) return;
	set_clip(SoundLibrary::current().find(m_clip));
	if (!clip()) log_error(describe() + ": there is no sound " + m_clip);
}

void AudioSource::on_enable()
{
	if (m_play_on_wake) play();
}

// Sounds ignore the time scale.
void AudioSource::on_frame(float) { advance(Loop::current().time().unscaled_delta); }

void AudioSource::on_disable() { stop(); }

} // namespace engine
