// Plays effects that belong together: tweens, particles and a sound.
#pragma once

#include "game/base/validation_behavior.h"
#include "game/enums/sound_type.h"

#include <map>
#include <vector>

namespace engine {
class ParticleSystem;
class Tween;
} // namespace engine

namespace game {

class TweenController : public ValidationBehavior {
	COMPONENT(TweenController, ValidationBehavior)
	FIELDS(m_settings)

	// One group of effects with its own delay.
	class Settings : public engine::Record {
		RECORD(Settings, engine::Record)
		FIELDS(m_sound_type, m_particles, m_tweens, m_forward, m_reset, m_particle_clear,
		       m_particle_set_inactive, m_play_on_enable, m_play_on_enable_once, m_delay, m_delay_sound)

		float Delay() const { return m_delay; }
		bool Reset() const { return m_reset; }
		bool IsPlayOnEnable() const { return m_play_on_enable || m_play_on_enable_once; }
		bool IsPlayOnEnableOnce() const { return m_play_on_enable_once; }
		float Duration() const; // seconds, including the delay
		bool HasPlayed() const { return m_has_played; }
		void set_HasPlayed(bool has_played) { m_has_played = has_played; }

		void play();
		void reset();
		void skip();
		void stop();
		void sample(float value);
		void stop_particles();
		void init();
		void on_disable();
		bool is_playing() const;
		bool contains(const engine::Component* tween_or_particles) const;

	private:
		friend class TweenController;
		void set_particles_active(bool is_active);
		SoundType m_sound_type = SoundType::Invalid;
		std::vector<engine::Ref<engine::ParticleSystem>> m_particles;
		std::vector<engine::Ref<engine::Tween>> m_tweens;
		bool m_forward = true;
		bool m_reset = true;
		bool m_particle_clear = false;       // clear the particles when stopping
		bool m_particle_set_inactive = true; // keep the particle objects inactive until played
		bool m_play_on_enable = false;
		bool m_play_on_enable_once = false;
		float m_delay = 0;       // seconds
		float m_delay_sound = 0; // seconds
		bool m_has_played = false;
	};

	float play(bool is_on_enable = false); // returns the longest duration started, in seconds
	void reset();
	void skip();
	void stop();
	void sample(float value);
	bool is_playing() const;
	float get_duration() const; // the longest group, in seconds
	float get_duration(size_t index) const;
	size_t NumSettings() const { return m_settings.size(); }
	bool contains(const engine::Component* tween_or_particles) const;

protected:
	void on_wake() override;
	void on_enable() override;
	void on_disable() override;

private:
	template<class F> void each_from_last(F call); // first cancels the delayed starts
	std::vector<Settings> m_settings;
	std::map<size_t, engine::RoutineSlot> m_waiting; // delayed starts, by group index
};

// Marks an object whose tweens other components play. It has no behaviour.
class TweenPlayer : public engine::Component {
	COMPONENT(TweenPlayer, engine::Component)
};

} // namespace game
