#include "game/fx/sound/sound_manager.h"

#include "engine/audio/audio_clip.h"
#include "engine/audio/audio_source.h"
#include "engine/audio/sound_output.h"
#include "engine/core/loop.h"
#include "game/animals/animal.h"
#include "game/app/main.h"
#include "game/enums/rarity.h"
#include "game/fx/sound/sound_item.h"
#include "game/save/save_system.h"
#include "game/ui/base/mutex.h"

#include <algorithm>

namespace game {

using engine::AudioSource;
using hadrix::CoroutineHelper;

static double frame_time() { return engine::Loop::current().time().now; }

static bool ducks_music(SoundType type)
{
	return type >= SoundType::EventReward_00 && type <= SoundType::EventReward_04;
}

void SoundManager::setup()
{
	add_listeners();
	for (const auto& item : Data()->m_sounds)
		if (item->SoundType() != SoundType::Invalid) s_sounds[item->SoundType()] = item;
	for (const auto& item : Data()->m_sounds_animal)
		if (item->SoundTypeAnimal() != SoundTypeAnimal::Invalid)
			s_sounds_animal[item->SoundTypeAnimal()] = item;

	const auto make_pool = [](const std::vector<Source>& sources) {
		Pool pool;
		pool.reserve(MAX_NUM_AUDIO_PLAYER);
		for (const Source& source : sources) pool.push_back({source});
		return pool;
	};
	s_audio_players = make_pool(Data()->m_sources);
	s_audio_players_animal = make_pool(Data()->m_sources_animal);
	s_audio_players_looping = make_pool(Data()->m_sources_looping);
	restore_audio();
}

void SoundManager::prepare_long_sounds()
{
	constexpr float LONG = 2.5f; // seconds. Shorter ones are made within two frames.
	for (const auto& [type, item] : s_sounds)
		if (get_duration(type) >= LONG) engine::SoundOutput::current().prepare(item->Clip());
}

// ---- Effects. Each request has a routine of its own, so that it cannot cancel an earlier delayed one.

void SoundManager::play_sound(SoundType sound_type, float delay, float pitch)
{
	if (Main::IsPaused() || !Data() || !get_sound(sound_type)) return;
	Data()->start_routine(play_sound_routine(sound_type, delay, pitch, /*looping=*/false));
}

void SoundManager::play_sound(const std::vector<SoundType>& sound_types, float delay, float pitch)
{
	for (const SoundType sound_type : sound_types) play_sound(sound_type, delay, pitch);
}

void SoundManager::play_sound_looping(SoundType sound_type, bool unique, float delay)
{
	const SoundItem* const item = get_sound(sound_type);
	if (Main::IsPaused() || !Data() || !item) return;
	const auto is_playing_it = [item](const PooledPlayer& player) {
		return player.item.get() == item && player.source->is_playing();
	};
	if (unique && std::ranges::any_of(s_audio_players_looping, is_playing_it)) return;
	Data()->start_routine(play_sound_routine(sound_type, delay, /*pitch=*/1, /*looping=*/true));
}

void SoundManager::play_sound_acquired(const Ptr<Animal>& animal)
{
	const Rarity rarity = animal ? animal->Rarity() : Rarity::Invalid;
	if (rarity < Rarity::Common || rarity > Rarity::Legendary) return;
	play_sound(SoundType(int32_t(SoundType::EventReward_00) + int32_t(rarity) - int32_t(Rarity::Common)));
}

engine::Routine SoundManager::play_sound_routine(SoundType sound_type, float delay, float pitch, bool looping)
{
	const engine::Ref<SoundItem> item = get_sound(sound_type);
	if (!item || !item->Clip()) co_return;
	if (delay > 0) co_await CoroutineHelper::get_yield(delay);

	const float gap = item->DelayBetweenPlays();
	if (gap > 0 && frame_time() - item->LastPlayTime() < gap) co_return;
	PooledPlayer* const player =
	    get_next_available_audio_player(looping ? s_audio_players_looping : s_audio_players);
	if (!player) co_return;

	player->item = item;
	AudioSource& source = *player->source;
	source.set_looping(looping);
	source.set_clip(item->Clip());
	source.set_volume(item->Volume());
	source.set_pitch(pitch);
	if (!item->PauseWithWorld() || !Main::IsPaused()) {
		item->set_LastPlayTime(frame_time());
		source.play();
	}
	if (ducks_music(sound_type)) {
		duck_music();
		lift_music(get_duration(sound_type));
	}
}

void SoundManager::stop_sound(SoundType sound_type)
{
	const SoundItem* const item = get_sound(sound_type);
	if (!item) return;
	for (const Pool* pool : {&s_audio_players_looping, &s_audio_players})
		for (const PooledPlayer& player : *pool) {
			if (player.item.get() != item) continue;
			stop_audio_player(*player.source);
			player.source->set_clip(nullptr);
		}
}

// ---- Voices

Mutex& SoundManager::MutexAnimalSound()
{
	if (!s_mutex_animal_sound) s_mutex_animal_sound = new Mutex(Data()); // lives as long as the process
	return *s_mutex_animal_sound;
}

void SoundManager::play_sound(SoundTypeAnimal sound_type_animal, float delay)
{
	if (Main::IsPaused() || !Data() || MutexAnimalSound().IsLocked()) return;
	Data()->start_routine(play_voice_routine(sound_type_animal, delay));
}

engine::Routine SoundManager::play_voice_routine(SoundTypeAnimal sound_type_animal, float delay)
{
	const engine::Ref<SoundItemAnimal> item = get_sound(sound_type_animal);
	if (!item || !item->Clip()) co_return;
	if (delay > 0) co_await CoroutineHelper::get_yield(delay);

	if (MutexAnimalSound().IsLocked()) co_return;
	PooledPlayer* const player = get_next_available_audio_player(s_audio_players_animal);
	if (!player) co_return;

	player->item = item;
	item->set_LastPlayTime(frame_time());
	AudioSource& source = *player->source;
	source.set_looping(false);
	source.set_clip(item->Clip());
	source.set_volume(item->Volume());
	source.play();
}

// ---- Players

// Returns the first free player, stopped. If all are busy the pool grows; a full pool gives up the player
// with the shortest clip. Returns null for an empty pool.
SoundManager::PooledPlayer* SoundManager::get_next_available_audio_player(Pool& pool)
{
	if (pool.empty()) return nullptr;
	auto chosen = std::ranges::find_if(pool, [](const PooledPlayer& player) {
		const AudioSource& source = *player.source;
		const bool is_busy = source.is_playing() || s_audio_player_pause_times.contains(&source);
		return !player.item || !source.clip() || !is_busy;
	});
	if (chosen == pool.end() && pool.size() >= MAX_NUM_AUDIO_PLAYER)
		chosen = std::ranges::min_element(
		    pool, {}, [](const PooledPlayer& player) { return player.source->clip()->length(); });
	if (chosen == pool.end())
		chosen = pool.insert(pool.end(), {&pool.front().source->object().add<AudioSource>()});

	stop_audio_player(*chosen->source);
	chosen->source->set_muted(MuteSFX());
	chosen->source->set_play_on_wake(false);
	return &*chosen;
}

void SoundManager::stop_audio_player(AudioSource& player)
{
	player.stop();
	s_audio_player_pause_times.erase(&player);
}

AudioSource* SoundManager::find_player(const Pool& pool, const SoundItemBase* item)
{
	for (const PooledPlayer& player : pool)
		if (item && player.item.get() == item) return player.source.get();
	return nullptr;
}

// ---- Look-ups

SoundItem* SoundManager::get_sound(SoundType sound_type)
{
	const auto found = s_sounds.find(sound_type);
	return found != s_sounds.end() ? found->second.get() : nullptr;
}

SoundItemAnimal* SoundManager::get_sound(SoundTypeAnimal sound_type_animal)
{
	const auto found = s_sounds_animal.find(sound_type_animal);
	return found != s_sounds_animal.end() ? found->second.get() : nullptr;
}

AudioSource* SoundManager::get_audio_player(SoundType sound_type, bool looping)
{
	return find_player(looping ? s_audio_players_looping : s_audio_players, get_sound(sound_type));
}

AudioSource* SoundManager::get_audio_player(SoundTypeAnimal sound_type_animal)
{
	return find_player(s_audio_players_animal, get_sound(sound_type_animal));
}

float SoundManager::get_duration(SoundType sound_type)
{
	SoundItem* const item = get_sound(sound_type);
	const SoundItem::AudioClip clip = item ? item->Clip() : nullptr;
	return clip ? clip->length() : 0;
}

float SoundManager::get_default_volume(SoundType sound_type)
{
	const SoundItem* const item = get_sound(sound_type);
	return item ? item->Volume() : 0;
}

// ---- Muting. Each flag is stored under the other one's key; existing saves rely on that.

bool SoundManager::MuteMusic() { return SaveSystem::get_bool(MUTE_SFX_SAVE_KEY); }
bool SoundManager::MuteSFX() { return SaveSystem::get_bool(MUTE_MUSIC_SAVE_KEY); }

void SoundManager::set_MuteMusic(bool is_muted)
{
	SaveSystem::set_bool(MUTE_SFX_SAVE_KEY, is_muted);
	if (AudioSource* const music = music_source()) music->set_muted(is_muted);
}

void SoundManager::set_MuteSFX(bool is_muted)
{
	SaveSystem::set_bool(MUTE_MUSIC_SAVE_KEY, is_muted);
	for (const Pool* pool : {&s_audio_players, &s_audio_players_animal, &s_audio_players_looping})
		set_muted(*pool, is_muted);
}

void SoundManager::set_muted(const Pool& pool, bool is_muted)
{
	for (const PooledPlayer& player : pool)
		if (player.source) player.source->set_muted(is_muted);
}

void SoundManager::suspend_audio()
{
	set_muted(s_audio_players_looping, true);
	set_muted(s_audio_players, true);
	if (AudioSource* const music = music_source()) music->set_muted(true);
}

void SoundManager::restore_audio()
{
	set_MuteMusic(MuteMusic());
	set_MuteSFX(MuteSFX());
}

// ---- Pausing

void SoundManager::toggle_audio_player(AudioSource* player, bool pause)
{
	constexpr float END_MARGIN = 0.01f; // seconds
	if (!player || !player->clip()) return;
	if (pause) {
		if (!player->is_playing()) return;
		player->pause();
		s_audio_player_pause_times[player] = player->position();
	} else if (const auto paused = s_audio_player_pause_times.extract(player)) {
		player->set_position(std::max(0.f, std::min(paused.mapped(), player->clip()->length() - END_MARGIN)));
		player->play();
	}
}

void SoundManager::toggle_world_sounds(bool pause)
{
	for (const Pool* pool : {&s_audio_players_looping, &s_audio_players})
		for (const PooledPlayer& player : *pool) {
			const auto item = dynamic_cast<const SoundItem*>(player.item.get());
			if (item && item->PauseWithWorld()) toggle_audio_player(player.source.get(), pause);
		}
}

void SoundManager::on_application_pause_listener() { toggle_audio_player(music_source(), /*pause=*/true); }

void SoundManager::on_application_resume_listener()
{
	if (s_music_state != MusicState::Stopped) toggle_audio_player(music_source(), /*pause=*/false);
}

} // namespace game
