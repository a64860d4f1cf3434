#include "game/fx/effects/visual_effects.h"

#include "engine/ui/particle_system.h"
#include "game/app/main.h"
#include "game/base/scene_helpers.h"
#include "game/fx/sound/sound_manager.h"
#include "game/ui/helpers/ui_helper_motion.h"

#include <algorithm>

namespace game {

// ---- Plain effects

bool VisualEffects::on_spawned(float duration_override)
{
	start_particles(duration_override);
	if (LifeSpan() <= 0) return false;
	SoundManager::play_sound(m_sound_type_spawn);
	m_is_playing = true;
	wait_to_complete();
	return true;
}

void VisualEffects::set_Parent(SceneNode parent)
{
	if (parent) object().set_parent(*parent);
}

void VisualEffects::start_particles(float duration_override)
{
	const float natural_length = UIHelper::play(m_particle_systems);
	set_LifeSpan(duration_override > 0 ? duration_override : m_life_span > 0 ? m_life_span : natural_length);
}

void VisualEffects::wait_to_complete()
{
	hadrix::CoroutineHelper::wait_to_call(this, [this] { on_complete(); }, m_wait_to_complete, LifeSpan());
}

void VisualEffects::on_complete()
{
	if (!std::exchange(m_is_playing, false)) return;
	stop_routines();
	UIHelper::stop(m_particle_systems, /*clear=*/true);
	on_visual_effects_complete_event(this);
}

// ---- Looping effects

bool VisualEffectsLooping::on_spawned(float duration_override)
{
	start_particles(duration_override);
	m_is_playing = true;
	return true;
}

void VisualEffectsLooping::stop()
{
	UIHelper::stop(m_particle_systems, /*clear=*/false);
	if (m_is_playing) wait_to_complete();
}

bool VisualEffectsLooping::resume()
{
	if (!m_is_playing) return false;
	stop_routines();
	const auto is_emitting = [](const auto& system) { return system && system->is_emitting(); };
	if (std::ranges::none_of(m_particle_systems, is_emitting)) UIHelper::play(m_particle_systems);
	return true;
}

// ---- Time-scaled effects

bool VisualEffectsTimeScaled::on_spawned(float duration_override)
{
	m_current_time = 0;
	float longest_life = 0, longest_emission = 0;
	for (const auto& system : m_particle_systems) {
		if (!QuibHelper::is_active(system)) continue;
		system->hold_at(0);
		longest_life = std::max(longest_life, system->start_lifetime() + system->start_delay());
		longest_emission = std::max(longest_emission, system->duration());
	}
	set_LifeSpan(longest_life + longest_emission);
	if (duration_override > 0) m_time_scale = LifeSpan() / duration_override;
	m_is_playing = true;
	return true;
}

void VisualEffectsTimeScaled::on_frame(float delta)
{
	if (Main::IsPaused() || !m_is_playing) return;
	m_current_time += delta * m_time_scale;
	for (const auto& system : m_particle_systems)
		if (system && system->time() < system->duration() + system->start_delay() + system->start_lifetime())
			system->hold_at(m_current_time);
	if (m_current_time >= LifeSpan()) on_complete();
}

} // namespace game
