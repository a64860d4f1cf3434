/*
 * Turns calls made from animation clips into vibration, visual effects, particles, sounds and
 * authored callbacks. The handlers do not call each other and need no order of calls; they work
 * from the fields of their own component. The two marker components at the end run the base
 * class's wake step and then destroy themselves.
 */
#include "game/fx/animation/animation_events.h"

#include "engine/ui/particle_system.h"
#include "game/app/main.h"
#include "game/base/layer_definitions.h"
#include "game/fx/effects/visual_effects_manager.h"
#include "game/fx/sound/sound_manager.h"
#include "game/ui/helpers/ui_helper_places.h"
#include "platform/device_utilities/device_utilities.h"

namespace game {

void AnimEventHandheldVibrate::handheld_vibrate()
{
	if (Main::VibrationOn()) platform::DeviceUtilities::instance().vibrate();
}

engine::SceneObject* AnimEventVisualEffect::AnimEventDefinitionVisualEffect::SpawnOrigin() const
{
	return m_transform_spawn_origin.get();
}

void AnimEventVisualEffect::AnimEventDefinitionVisualEffect::set_SpawnOrigin(engine::SceneObject* origin)
{
	m_transform_spawn_origin = origin;
}

void AnimEventVisualEffect::play_anim_event_visual_effect(int32_t index)
{
	if (index < 0 || index >= int32_t(m_visual_effect_definition.size())) return;
	AnimEventDefinitionVisualEffect& definition = m_visual_effect_definition[size_t(index)];
	if (definition.VisualEffectType() == VisualEffectType::Invalid) return;
	// The fallback is stored in the definition, so later calls find it as the origin.
	if (!definition.SpawnOrigin()) definition.set_SpawnOrigin(&object());
	// Effects at a position are seen by the UI camera, but the origin may stand in the world.
	const UIHelper::Spot origin = definition.SpawnOrigin();
	VisualEffectsManager::spawn(
	    definition.VisualEffectType(),
	    engine::convert(origin.point(), origin.camera(), UIHelper::get_ui_camera(LayerDefinitions::UI())));
}

void AnimationListener::play_particle_system()
{
	// The sound is requested even without a particle system.
	if (m_particle_system) m_particle_system->play();
	SoundManager::play_sound(m_sound_type);
}

void AnimationEventHandler::trigger_event(const std::string& event_name)
{
	// Only the copy is filtered, so the component's own list stays complete for the next event.
	engine::CallbackList named = m_events;
	std::erase_if(named.entries(),
	              [&](const engine::CallbackEntry& entry) { return entry.action != event_name; });
	named();
}

void AnimationRoot::on_wake()
{
	ValidationBehavior::on_wake();
	destroy();
}

void AnimationNode::on_wake()
{
	ValidationBehavior::on_wake();
	destroy();
}

} // namespace game
