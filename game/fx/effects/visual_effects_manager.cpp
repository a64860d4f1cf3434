#include "game/fx/effects/visual_effects_manager.h"

#include "engine/render/look.h"
#include "engine/ui/particle_system.h"
#include "game/hud/flyoffs/flyoff_manager.h"

namespace game {

void VisualEffectsManager::spawn(VisualEffectType type, SceneNode at)
{
	if (at) spawn(type, at->world_position());
}

// Those that have faded are used again.
static engine::ParticleSystem& idle_particles(engine::SceneObject& panel)
{
	for (const auto& child : panel.children())
		if (const auto particles = child->get<engine::ParticleSystem>();
		    particles && !particles->is_playing())
			return *particles;
	engine::ParticleSystem& made = panel.add_child("Effect").add<engine::ParticleSystem>();
	made.set_size({});
	return made;
}

void VisualEffectsManager::spawn(VisualEffectType type, engine::Vec3 place)
{
	engine::SceneObject* const panel = FlyoffManager::get_transform(FlyoffDepth::UI);
	const std::string name(engine::name_of(type));
	if (!panel || !engine::Look::main().find_effect(name)) return;
	engine::ParticleSystem& particles = idle_particles(*panel);
	particles.object().set_world_position(place);
	particles.set_effect(name);
	particles.play();
}

} // namespace game
