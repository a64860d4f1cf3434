#include "game/fx/effects/visual_effects_manager.h"

#include "game/app/main.h"
#include "game/fx/effects/visual_effects.h"
#include "game/resources/resource_manager.h"
#include "game/ui/helpers/ui_helper_layout.h"
#include "game/ui/managers/ui_manager.h"

namespace game {

static constexpr size_t EXPECTED_EFFECTS = 100;

void VisualEffectsManager::setup()
{
	// Effects are authored in view units, which apply only inside the interface.
	UIHelper::set_parent(Main::TempObjContainer(), UIManager::SceneObject(), /*reset_locals=*/true);
	s_spawned_visual_effects.reserve(EXPECTED_EFFECTS);
	s_pending_visual_effects.reserve(EXPECTED_EFFECTS);
	listen<&return_to_pool>(VisualEffects::on_visual_effects_complete_event);
}

void VisualEffectsManager::shutdown()
{
	stop_listening();
	pool_all_visual_effects();
}

// ---- Spawning

VisualEffects* VisualEffectsManager::spawn(const ResourceID* resource_id, engine::Vec3 position,
                                           float duration_override)
{
	if (!resource_id) return nullptr;
	const engine::Ref<VisualEffects> effect = ResourceManager::create<VisualEffects>(
	    *resource_id, Main::TempObjContainer(), /*reset_transform=*/true);
	if (!effect) return nullptr;
	// An effect that is reused in the frame of its return must stay below the node it gets now.
	std::erase(s_pending_visual_effects, effect);
	effect->object().set_active(true);
	effect->set_Position(position);
	if (!effect->on_spawned(duration_override)) {
		effect->return_to_pool(/*send_to_recycling=*/false);
		return nullptr;
	}
	s_spawned_visual_effects.push_back(effect);
	return effect.get();
}

VisualEffects* VisualEffectsManager::spawn(VisualEffectType type, engine::Vec3 position,
                                           float duration_override)
{
	if (type == VisualEffectType::Invalid || !Data()) return nullptr;
	for (const auto& entry : Data()->m_resource_ids)
		if (entry->VisualEffectType() == type)
			return spawn(&entry->ResourceID(), position, duration_override);
	return nullptr;
}

VisualEffects* VisualEffectsManager::spawn(VisualEffectType type, SceneNode parent, float duration_override)
{
	if (!parent) return nullptr;
	VisualEffects* const effect = spawn(type, parent->world_position(), duration_override);
	UIHelper::set_parent(effect, parent, /*reset_locals=*/true);
	return effect;
}

VisualEffects* VisualEffectsManager::spawn(const VisualEffectMaturationResourceID* entry, SceneNode parent,
                                           float duration_override)
{
	if (!entry || !parent) return nullptr;
	VisualEffects* const effect = spawn(&entry->ResourceID(), parent->world_position(), duration_override);
	if (!effect) return nullptr;
	UIHelper::set_parent(effect, parent);
	effect->object().set_rotation({});
	return effect;
}

VisualEffects* VisualEffectsManager::spawn_maturation(VisualEffectType visual_effect_type, SceneNode parent,
                                                      float duration_override)
{
	if (visual_effect_type == VisualEffectType::Invalid || !Data()) return nullptr;
	for (const auto& entry : Data()->m_resource_ids_maturation)
		if (entry->VisualEffectType() == visual_effect_type)
			return spawn(entry.get(), parent, duration_override);
	return nullptr;
}

VisualEffects* VisualEffectsManager::spawn_maturation(LineageType lineage_type, double maturation_time,
                                                      SceneNode parent)
{
	if (lineage_type == LineageType::Invalid || !Data()) return nullptr;
	for (const auto& entry : Data()->m_resource_ids_maturation)
		if (entry->LineageType() == lineage_type && entry->MaturationThreshold() <= maturation_time)
			return spawn(entry.get(), parent);
	return nullptr;
}

// ---- Taking effects back

void VisualEffectsManager::return_to_pool(VisualEffects* visual_effect)
{
	if (!visual_effect) return;
	const engine::Ref<VisualEffects> effect = visual_effect;
	// A playing effect completes here and comes back through the listener, which does the whole return.
	effect->object().set_active(false);
	if (ResourceManager::is_in_pool(visual_effect)) return;

	// The manager is disabled while the scene is being destroyed.
	if (effect->Parent() != Main::TempObjContainer() && Data() && Data()->object().active_in_hierarchy()) {
		s_pending_visual_effects.push_back(effect);
		wait_to_call(&reset_parents, s_wait_to_reset_parent);
	}
	if (std::erase(s_spawned_visual_effects, effect) > 0)
		ResourceManager::return_to_pool(visual_effect, /*send_to_recycling=*/false);
	else
		effect->object().destroy();
}

void VisualEffectsManager::reset_parents()
{
	for (const auto& effect : s_pending_visual_effects)
		UIHelper::set_parent(effect, Main::TempObjContainer());
	s_pending_visual_effects.clear();
}

void VisualEffectsManager::pool_all_visual_effects()
{
	for (const auto& effect : std::vector(s_spawned_visual_effects)) return_to_pool(effect.get());
	s_spawned_visual_effects.clear();
}

} // namespace game
