// The music player: starting, stopping, fading and ducking.
#include "engine/audio/audio_source.h"
#include "engine/core/loop.h"
#include "game/fx/sound/sound_item.h"
#include "game/fx/sound/sound_manager.h"

#include <algorithm>

namespace game {

using engine::AudioSource;
using enum MusicState;

// A change of the music's volume and state.
struct SoundManager::Transition {
	// Held while the volume is moving. A change without a duration skips it and goes straight to
	// the end state.
	game::MusicState start_state;
	// Set once the volume has arrived. Stopped and Paused also halt the player at that point.
	game::MusicState end_state;
	float volume;   // at the end
	float duration; // seconds
	engine::Curve curve;
};

AudioSource* SoundManager::music_source() { return Data() ? Data()->m_music_source.get() : nullptr; }

// The tune's authored volume, not the player's present one, which may be in the middle of a fade.
// Without a current tune it is 1.
float SoundManager::music_volume() { return s_current_music ? s_current_music->Volume() : 1; }

bool SoundManager::is_playing(SoundType sound_type)
{
	const AudioSource* const music = music_source();
	SoundItem* const item = get_sound(sound_type);
	// Compares clips rather than types, so two types that share a clip both count as playing.
	return music && music->is_playing() && item && music->clip() == item->Clip();
}

// ---- Starting

void SoundManager::play_music(SoundType sound_type, bool fade_in, float delay, bool loop)
{
	AudioSource* const music = music_source();
	SoundItem* const item = get_sound(sound_type);
	if (!music || !item) return;
	// A repeated request leaves a running tune alone, even its loop flag and a ducked volume. A
	// tune that is fading out is let through, so that the request brings it back.
	if (is_playing(sound_type) && s_music_state != FadingOut) return;
	s_current_music = item;
	music->set_looping(loop);
	start_coroutine(play_music_routine(item, fade_in, delay), s_play_music_routine);
}

engine::Routine SoundManager::play_music_routine(engine::Ref<SoundItem> item, bool fade_in, float delay)
{
	// A stop, pause, duck or lift still waiting was meant for the earlier music and would
	// otherwise hit the new tune.
	s_wait_to_adjust_music.stop();
	if (delay > 0) co_await hadrix::CoroutineHelper::get_yield(delay);
	const SoundItem::AudioClip clip = item->Clip();
	// Nothing has touched the player's clip, volume or state yet, so a missing clip leaves those
	// as they were.
	if (!clip) co_return;

	AudioSource& music = *Data()->m_music_source;
	music.set_clip(clip);
	// The transition starts from whatever volume the player has, so a fade from silence needs 0
	// here. During a fade-out the volume is kept, and the music rises again from where it is.
	if ((fade_in && s_music_state == Stopped) || s_music_state == Paused) music.set_volume(0);
	if (!music.is_playing()) {
		stop_audio_player(music); // A paused tune begins anew, or with its next stretch.
		music.play();
	}
	// If the state is already Playing, `transition_routine` skips the fade even with `fade_in`,
	// and the new tune takes its volume at once.
	start_transition({FadingIn, Playing, item->Volume(), fade_in ? Data()->m_music_fade_in_duration : 0,
	                  Data()->m_music_fade_in_curve});
	co_await engine::until_over(s_music_transition_routine);
}

// ---- Stopping and pausing

float SoundManager::stop_music(bool fade_out, float delay)
{
	s_wait_to_adjust_music.stop();
	const float fade_duration = fade_out && Data() ? Data()->m_music_fade_out_duration : 0;
	if (delay > 0) {
		// The callback captures nothing, so the flag travels in a static. One is enough because
		// stop and pause share a single waiting slot.
		s_music_fade_out = fade_out;
		wait_to_call([] { stop_music(s_music_fade_out); }, s_wait_to_adjust_music, delay);
		// With a delay of 2 s and a fade of 1.5 s this returns 3.5.
		return delay + fade_duration;
	}
	if (s_music_state == Stopped) return 0;
	fade_out_music(Stopped, fade_out);
	return fade_duration;
}

void SoundManager::pause_music(bool fade_out, float delay)
{
	s_wait_to_adjust_music.stop();
	if (delay > 0) {
		s_music_fade_out = fade_out;
		return wait_to_call([] { pause_music(s_music_fade_out); }, s_wait_to_adjust_music, delay);
	}
	// Music that is already stopped stays stopped and cannot become Paused.
	if (s_music_state != Stopped && s_music_state != Paused) fade_out_music(Paused, fade_out);
}

void SoundManager::fade_out_music(game::MusicState end_state, bool fade_out)
{
	s_current_music = nullptr;
	if (!Data()) return;
	start_transition({FadingOut, end_state, 0, fade_out ? Data()->m_music_fade_out_duration : 0,
	                  Data()->m_music_fade_out_curve});
}

// ---- Ducking

void SoundManager::duck_music(float delay)
{
	s_wait_to_adjust_music.stop();
	if (delay > 0) return wait_to_call([] { duck_music(); }, s_wait_to_adjust_music, delay);
	// Ducking and Ducked are left out, so a second duck does not lower the volume further. A
	// fade-out is not interrupted either.
	if (!Data() || (s_music_state != Playing && s_music_state != FadingIn && s_music_state != Lifting))
		return;
	// Based on the tune's own volume, so ducking halfway through a fade-in ends at the same level:
	// a volume of 0.8 with a modifier of 0.5 gives 0.4.
	start_transition({Ducking, Ducked, music_volume() * Data()->m_music_ducked_modifier,
	                  Data()->m_music_ducking_duration, Data()->m_music_ducking_curve});
}

void SoundManager::lift_music(float delay)
{
	s_wait_to_adjust_music.stop();
	if (delay > 0) return wait_to_call([] { lift_music(); }, s_wait_to_adjust_music, delay);
	// FadingOut is accepted too: a lift turns a fade-out around before it reaches its end.
	if (!Data() || (s_music_state != FadingOut && s_music_state != Ducking && s_music_state != Ducked))
		return;
	start_transition(
	    {Lifting, Playing, music_volume(), Data()->m_music_lifting_duration, Data()->m_music_lifting_curve});
}

// ---- Transitions

void SoundManager::start_transition(Transition transition)
{
	start_coroutine(transition_routine(std::move(transition)), s_music_transition_routine);
}

engine::Routine SoundManager::transition_routine(Transition transition)
{
	const Source music = music_source();
	if (!music) co_return;
	// The newest transition owns the volume and the state. An older one finds a different id after
	// its next frame and leaves without writing either.
	const int32_t id = ++s_music_transition_routine_id;
	const engine::FrameTime& time = engine::Loop::current().time();
	double start_time = time.now;
	const float start_volume = music->volume();

	// Also skipped when the state is already the wanted one; the volume is then set directly
	// below.
	if (s_music_state != transition.end_state && transition.duration > 0) {
		s_music_state = transition.start_state;
		for (float progress = 0; progress < 1;
		     progress = float(time.now - start_time) / transition.duration) {
			if (music->is_waiting()) start_time = time.now; // A fade begins when the music can be heard.
			const float blend = std::clamp(transition.curve.evaluate(progress), 0.f, 1.f);
			// Fading from 0.8 to 0 over 2 s, after 0.5 s the progress is 0.25. If the curve gives
			// 0.25 as well, the volume is 0.6.
			music->set_volume(engine::lerp(start_volume, transition.volume, blend));
			co_await engine::next_frame;
			if (id != s_music_transition_routine_id) co_return;
		}
	}
	s_music_state = transition.end_state;
	// The loop ends without drawing progress 1, so the exact final volume is set here.
	music->set_volume(transition.volume);
	if (s_music_state == Stopped) stop_audio_player(*music);
	if (s_music_state == Paused) {
		music->pause();
		s_audio_player_pause_times.erase(music.get()); // restoring the window must not resume it
	}
}

} // namespace game
