// Components that play authored particle systems without game code.
#pragma once

#include "game/base/validation_behavior.h"
#include "game/fx/animation/random_branch.h"

#include <vector>

namespace engine {
class ParticleSystem;
}

namespace game {

// Plays branches of particle systems one after another, drawn by weight. It stops when no branch can be
// drawn.
class ParticleEffectRandom : public hadrix::CoroutineBehaviour {
	COMPONENT(ParticleEffectRandom, hadrix::CoroutineBehaviour)
	FIELDS(m_branches, m_play_on_enable)
	ACTIONS(play_random, stop)

	class ParticleEffectBranch : public RandomBranch {
		RECORD(ParticleEffectBranch, RandomBranch)
		FIELDS(m_node, m_delay_override)

		float DelayOverride() const { return m_delay_override; }
		float play(); // restarts the particle systems and returns their natural length in seconds

	private:
		engine::Ref<engine::SceneObject> m_node; // holds the particle systems
		float m_delay_override = 0;              // seconds until the next play; 0 selects the natural length
		std::vector<engine::Ref<engine::ParticleSystem>> m_particle_systems; // found at first use
	};

	void play_random();
	void stop() { stop_routines(); } // particles that are playing finish

protected:
	void on_enable() override;

private:
	std::vector<ParticleEffectBranch> m_branches;
	bool m_play_on_enable = true;
	ParticleEffectBranch* m_current_branch = nullptr; // kept while the component is disabled
	engine::RoutineSlot m_wait_to_play;
};

// Lists particle systems with their start sizes. Particles already follow the scale of their object, so there
// is nothing to rescale.
class ParticleEffectScaler : public ValidationBehavior {
	COMPONENT(ParticleEffectScaler, ValidationBehavior)
	FIELDS(m_particle_systems, m_start_sizes)
	ACTIONS(rescale_particles)

	void rescale_particles() {}

private:
	std::vector<engine::Ref<engine::ParticleSystem>> m_particle_systems;
	std::vector<float> m_start_sizes;
};

} // namespace game
