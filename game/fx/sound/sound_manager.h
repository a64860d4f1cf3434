// Plays all sound effects, animal voices and music.
#pragma once

#include "engine/values/curve.h"
#include "game/base/manager_singleton.h"
#include "game/enums/sound_type.h"
#include "game/enums/sound_type_animal.h"
#include "game/util/ptr.h"

#include <map>
#include <vector>

namespace engine {
class AudioSource;
}

namespace game {

class Animal;
class Mutex;
class SoundItem;
class SoundItemAnimal;
class SoundItemBase;

ENUM(MusicState, Stopped = 0, Playing = 1, Paused = 2, FadingIn = 3, FadingOut = 4, Ducking = 5, Ducked = 6,
     Lifting = 7)

// Effects, loops and voices each have a pool of players; the music has one player. Delays are in seconds. A
// type without an entry, such as Invalid, plays nothing.
class SoundManager : public ManagerSingleton<SoundManager> {
	COMPONENT(SoundManager, ManagerSingleton<SoundManager>)
	FIELDS(m_sounds, m_sounds_animal, m_sources, m_sources_animal, m_sources_looping, m_music_source,
	       m_music_fade_in_curve, m_music_fade_in_duration, m_music_fade_out_curve, m_music_fade_out_duration,
	       m_music_ducked_modifier, m_music_ducking_curve, m_music_ducking_duration, m_music_lifting_curve,
	       m_music_lifting_duration)

	static constexpr size_t MAX_NUM_AUDIO_PLAYER = 16; // in each pool
	static constexpr const char* MUTE_MUSIC_SAVE_KEY = "SoundManager::MuteMusic";
	static constexpr const char* MUTE_SFX_SAVE_KEY = "SoundManager::MuteSFX";

	static void setup();
	static void add_listeners();
	static void remove_listeners() { stop_listening(); }
	static void prepare_long_sounds(); // has them made in the background, so that none comes late

	// ---- Effects and voices. A request made while the game is paused is dropped.
	static void play_sound(SoundType sound_type, float delay = 0, float pitch = 1);
	static void play_sound(const std::vector<SoundType>& sound_types, float delay = 0, float pitch = 1);
	static void play_sound(SoundTypeAnimal sound_type_animal, float delay = 0);
	// With `unique`, does nothing if that loop is already playing.
	static void play_sound_looping(SoundType sound_type, bool unique, float delay = 0);
	static void play_sound_acquired(const Ptr<Animal>& animal); // the fanfare of its rarity
	static void stop_sound(SoundType sound_type);
	static Mutex& MutexAnimalSound(); // no voices start while it is latched

	// ---- Look-ups. They return null or 0 for a type without an entry.
	static SoundItem* get_sound(SoundType sound_type);
	static SoundItemAnimal* get_sound(SoundTypeAnimal sound_type_animal);
	// Return the first player that was last given the sound. It may have finished playing.
	static engine::AudioSource* get_audio_player(SoundType sound_type, bool looping);
	static engine::AudioSource* get_audio_player(SoundTypeAnimal sound_type_animal);
	static float get_duration(SoundType sound_type); // seconds
	static float get_default_volume(SoundType sound_type);

	// ---- Music. Only one delayed stop, pause, duck or lift is pending; each call here cancels it.
	static void play_music(SoundType sound_type, bool fade_in, float delay, bool loop);
	static float stop_music(bool fade_out, float delay = 0); // returns the seconds until it is silent
	static void pause_music(bool fade_out, float delay = 0);
	static void duck_music(float delay = 0); // not counted: the first lift restores the volume
	static void lift_music(float delay = 0);
	static bool is_playing(SoundType sound_type); // on the music player
	static game::MusicState MusicState() { return s_music_state; }

	// ---- Muting
	static bool MuteMusic();
	static void set_MuteMusic(bool is_muted);
	static bool MuteSFX();
	static void set_MuteSFX(bool is_muted);
	static float VolumeMusic() { return MuteMusic() ? 0 : 1; }
	static float VolumeSFX() { return MuteSFX() ? 0 : 1; }
	static void suspend_audio(); // mutes music, effects and loops without changing the saved flags
	static void restore_audio(); // applies the saved flags again

private:
	using Source = engine::Ref<engine::AudioSource>;
	struct PooledPlayer {
		Source source;
		engine::Ref<SoundItemBase> item = {}; // the one it was last given
	};
	using Pool = std::vector<PooledPlayer>;
	struct Transition;

	static engine::Routine play_sound_routine(SoundType sound_type, float delay, float pitch, bool looping);
	static engine::Routine play_voice_routine(SoundTypeAnimal sound_type_animal, float delay);
	static PooledPlayer* get_next_available_audio_player(Pool& pool);
	static engine::AudioSource* find_player(const Pool& pool, const SoundItemBase* item);
	static void stop_audio_player(engine::AudioSource& player);
	static void set_muted(const Pool& pool, bool is_muted);
	static void toggle_audio_player(engine::AudioSource* player, bool pause);
	static void toggle_world_sounds(bool pause);
	static void on_main_pause_listener() { toggle_world_sounds(/*pause=*/true); }
	static void on_main_unpause_listener() { toggle_world_sounds(/*pause=*/false); }
	static void on_application_pause_listener();
	static void on_application_resume_listener();

	static engine::AudioSource* music_source();
	static float music_volume();
	static engine::Routine play_music_routine(engine::Ref<SoundItem> item, bool fade_in, float delay);
	static void fade_out_music(game::MusicState end_state, bool fade_out);
	static void start_transition(Transition transition);
	static engine::Routine transition_routine(Transition transition);

	std::vector<engine::Ref<SoundItem>> m_sounds;
	std::vector<engine::Ref<SoundItemAnimal>> m_sounds_animal;
	std::vector<Source> m_sources;
	std::vector<Source> m_sources_animal;
	std::vector<Source> m_sources_looping;

	// Curves map the progress to a blend, both from 0 to 1. Durations are in seconds.
	Source m_music_source;
	engine::Curve m_music_fade_in_curve;
	float m_music_fade_in_duration = 0;
	engine::Curve m_music_fade_out_curve;
	float m_music_fade_out_duration = 0;
	float m_music_ducked_modifier = 1;
	engine::Curve m_music_ducking_curve;
	float m_music_ducking_duration = 0;
	engine::Curve m_music_lifting_curve;
	float m_music_lifting_duration = 0;

	static inline std::map<SoundType, engine::Ref<SoundItem>> s_sounds;
	static inline std::map<SoundTypeAnimal, engine::Ref<SoundItemAnimal>> s_sounds_animal;
	static inline Pool s_audio_players;
	static inline Pool s_audio_players_animal;
	static inline Pool s_audio_players_looping;
	static inline std::map<const engine::AudioSource*, float>
	    s_audio_player_pause_times; // seconds into the clip
	static inline Mutex* s_mutex_animal_sound = nullptr;

	static inline engine::Ref<SoundItemBase> s_current_music;
	static inline game::MusicState s_music_state = game::MusicState::Stopped;
	static inline bool s_music_fade_out = false; // of the pending delayed stop or pause
	static inline int32_t s_music_transition_routine_id = 0;
	static inline engine::RoutineSlot s_wait_to_adjust_music;
	static inline engine::RoutineSlot s_play_music_routine;
	static inline engine::RoutineSlot s_music_transition_routine;
};

} // namespace game
