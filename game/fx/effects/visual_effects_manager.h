// Spawns short particle effects by type and takes them back into their pools.
#pragma once

#include "engine/values/math.h"
#include "game/base/manager_singleton.h"
#include "game/base/scene_node.h"
#include "game/fx/effects/visual_effects_resource_id.h"
#include "game/util/ptr.h"

#include <vector>

namespace game {

class VisualEffects;

// Every spawn returns the effect, or null if there is no such effect. A duration override is in seconds; 0
// keeps the effect's own life span.
class VisualEffectsManager : public ManagerSingleton<VisualEffectsManager> {
	COMPONENT(VisualEffectsManager, ManagerSingleton<VisualEffectsManager>)
	FIELDS(m_resource_ids, m_resource_ids_maturation)

	static void setup();
	static void shutdown();

	// ---- At a world position of the UI camera. The effect is drawn above screens, popups and fly-offs.
	static VisualEffects* spawn(VisualEffectType type, engine::Vec3 position, float duration_override = 0);
	static VisualEffects* spawn(const ResourceID* resource_id, engine::Vec3 position,
	                            float duration_override = 0);

	// ---- Below an object. The effect moves with it, shares its depth and clipping, and ends when it hides.
	static VisualEffects* spawn(VisualEffectType type, SceneNode parent, float duration_override = 0);
	static VisualEffects* spawn(const VisualEffectMaturationResourceID* entry, SceneNode parent,
	                            float duration_override = 0);
	static VisualEffects* spawn_maturation(VisualEffectType visual_effect_type, SceneNode parent,
	                                       float duration_override = 0);
	static VisualEffects* spawn_maturation(LineageType lineage_type, double maturation_time,
	                                       SceneNode parent);

	// An effect that was neither spawned here nor is in a pool is destroyed.
	static void return_to_pool(VisualEffects* visual_effect);
	static void pool_all_visual_effects();

private:
	static void reset_parents();

	std::vector<Ptr<VisualEffectsResourceID>> m_resource_ids;
	std::vector<Ptr<VisualEffectMaturationResourceID>> m_resource_ids_maturation; // highest threshold first

	static inline std::vector<engine::Ref<VisualEffects>> s_spawned_visual_effects;
	static inline std::vector<engine::Ref<VisualEffects>> s_pending_visual_effects; // still below their node
	static inline engine::RoutineSlot s_wait_to_reset_parent;
};

} // namespace game
