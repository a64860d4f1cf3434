// The entries of the sound manager's tables.
#pragma once

#include "game/base/validation_behavior.h"
#include "game/enums/sound_type.h"
#include "game/enums/sound_type_animal.h"
#include "game/resources/resource_id.h"

#include <memory>
#include <string>
#include <vector>

namespace engine {
class AudioClip;
}

namespace game {

// Content names a clip by its name in the sound library.
class SoundItemBase : public ValidationBehavior {
	COMPONENT(SoundItemBase, ValidationBehavior)
	FIELDS(m_audio_clip, m_volume)

	using AudioClip = std::shared_ptr<const engine::AudioClip>;

	bool IsCustomNamed() const override { return true; }
	virtual AudioClip Clip(); // the clip to play next, or null; a subclass may return another on each call
	float Volume() const { return m_volume; }
	void set_Volume(float volume) { m_volume = volume; }
	double LastPlayTime() const { return m_last_play_time; } // seconds of frame time
	void set_LastPlayTime(double time) { m_last_play_time = time; }

private:
	std::string m_audio_clip;
	float m_volume = 1;
	double m_last_play_time = 0;
};

// A sound effect or a tune.
class SoundItem : public SoundItemBase {
	COMPONENT(SoundItem, SoundItemBase)
	FIELDS(m_sound_type, m_delay_between_plays, m_pause_with_world)

	game::SoundType SoundType() const { return m_sound_type; }
	float DelayBetweenPlays() const { return m_delay_between_plays; }
	bool PauseWithWorld() const { return m_pause_with_world; }

protected:
	void on_wake() override;

private:
	game::SoundType m_sound_type = game::SoundType::Invalid;
	float m_delay_between_plays = 0; // the least seconds between two starts; 0 is no limit
	bool m_pause_with_world = false;
};

// An animal's voice.
class SoundItemAnimal : public SoundItemBase {
	COMPONENT(SoundItemAnimal, SoundItemBase)
	FIELDS(m_sound_type)

	game::SoundTypeAnimal SoundTypeAnimal() const { return m_sound_type; }

private:
	game::SoundTypeAnimal m_sound_type = game::SoundTypeAnimal::Invalid;
};

// Draws one of its clips on every call.
class SoundItemRandom : public SoundItem {
	COMPONENT(SoundItemRandom, SoundItem)
	FIELDS(m_audio_clips)

	AudioClip Clip() override;

private:
	std::vector<std::string> m_audio_clips;
};

// Loads its clip at first use. A failed load is tried again on the next call.
class SoundItemResource : public SoundItem {
	COMPONENT(SoundItemResource, SoundItem)
	FIELDS(m_resource_id)

	AudioClip Clip() override;

private:
	ResourceID m_resource_id;
	AudioClip m_audio_clip;
};

// Returns its clips in turn. It has no sound type, so it cannot be an entry of the manager's tables.
class SoundItemSequential : public SoundItemBase {
	COMPONENT(SoundItemSequential, SoundItemBase)
	FIELDS(m_audio_clips)

	AudioClip Clip() override;

private:
	std::vector<std::string> m_audio_clips;
	AudioClip m_current_sound;
	size_t m_index = 0; // of the next clip
};

} // namespace game
