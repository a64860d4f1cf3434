/*
 * Gives a model its shared behaviour: facing, size, animation, brightness and its place in the
 * scene. Waking records the authored pose and collider box, from which facing, scaling and rebuilt
 * colliders are later derived. Placements end in change_layer, which moves the subtree to the
 * layer, exchanges the 2D and 3D colliders, and hands the targets to the render queue modifier. A
 * new placement or animation stops the delayed one before it, so an outdated step cannot arrive
 * late.
 */
#include "game/habitat_ui/world/world_object_base.h"

#include "engine/core/loop.h"
#include "engine/motion/state_machine.h"
#include "engine/motion/tween_values.h"
#include "engine/ui/panel.h"
#include "engine/ui/renderer.h"
#include "engine/ui/touch/button.h"
#include "game/base/layer_definitions.h"
#include "game/base/scene_helpers.h"
#include "game/fx/animation/animation_helper.h"
#include "game/fx/sound/sound_manager.h"
#include "game/habitat_ui/world/render_queue_modifier.h"
#include "game/ui/helpers/ui_helper_layout.h"
#include "game/ui/helpers/ui_helper_motion.h"
#include "game/ui/helpers/ui_helper_places.h"

#include <algorithm>

namespace game {

using engine::Vec3;

static constexpr float ENLARGED_SCALE = 1.25f;
static constexpr float ENLARGE_DURATION = 0.25f; // seconds

// ---- Life

void WorldObjectBase::on_wake()
{
	ResourceBase::on_wake();
	capture_collider();
	if (!m_transform_scale) return;
	// The authored pose serves as the left-facing one, and negating x gives the right-facing one:
	// a position of (0.5, 2, 0) becomes (-0.5, 2, 0) and a scale of (1, 1, 1) becomes (-1, 1, 1).
	const Vec3 mirror{-1, 1, 1};
	m_default_position_left = m_transform_scale->position();
	m_default_scale_left = m_transform_scale->scale();
	m_default_position_right = m_default_position_left * mirror;
	m_default_scale_right = m_default_scale_left * mirror;
}

void WorldObjectBase::capture_collider()
{
	// Without a 3D collider the previous values stay. They have to outlive it, because
	// change_layer may destroy it and give its box to the replacement.
	if (!m_collider) return;
	m_collider_center = m_collider->center();
	m_collider_size = m_collider->size();
}

// The state machine starts again when the model is shown again, and must not resume what was cut short.
void WorldObjectBase::on_disable()
{
	clear_animation_bools();
	ResourceBase::on_disable();
}

void WorldObjectBase::return_to_pool(bool send_to_recycling)
{
	if (m_animator) m_animator->set_enabled(false);
	UIHelper::stop(m_tweens_enlarge);
	UIHelper::stop(m_tweens_shrink);
	// With the tweens stopped, this restores the unscaled size for the next use. Before waking,
	// the default poses have not been recorded, and applying them would overwrite the authored
	// ones.
	if (is_woken()) set_direction(Direction::Left);
	// A screen whose input is locked has switched these off, and cannot reach them once they have left it.
	QuibHelper::set_enabled<engine::Collider>(this, true, /*include_inactive=*/true);
	QuibHelper::set_enabled<engine::UIButton>(this, true, /*include_inactive=*/true);
	ResourceBase::return_to_pool(send_to_recycling);
}

// ---- Geometry

engine::Collider* WorldObjectBase::collider() const
{
	if (m_collider) return m_collider.get();
	return m_collider_2D.get();
}

// The sides run from -1 to 1, with 0 in the middle: a box centred on y 2 with a height of 4 gives
// y 4 for side_y 1 and y 0 for side_y -1. Without a collider the position itself is returned.
Vec3 WorldObjectBase::anchor(float side_x, float side_y) const
{
	if (!collider()) return Position();
	const engine::Bounds box = collider()->bounds();
	return box.center + Vec3{side_x * box.size.x / 2, side_y * box.size.y / 2, 0};
}

Vec3 WorldObjectBase::ColliderSize() const { return collider() ? collider()->bounds().size : Vec3{}; }

engine::Bounds WorldObjectBase::Bounds() const
{
	return collider() ? collider()->bounds() : engine::Bounds{Position(), m_collider_size};
}

bool WorldObjectBase::is_intersecting(Vec3 point) const
{
	return UIHelper::contains_2D(collider(), point.xy());
}

bool WorldObjectBase::is_intersecting(const engine::Bounds& bounds) const
{
	return UIHelper::contains_2D(collider(), bounds);
}

void WorldObjectBase::set_Rotation(engine::Quaternion rotation)
{
	engine::Pose pose = object().world();
	pose.rotation = rotation;
	object().set_world(pose);
}

// ---- Animation

void WorldObjectBase::clear_animation_bools()
{
	for (const auto& definition : m_animations)
		if (m_animator && definition && definition->ParamType() == StateMachineParamType::Bool)
			m_animator->set_bool(definition->Param(), false);
}

float WorldObjectBase::play_animation(AnimationType type)
{
	// An animation played now cancels one that was scheduled. The sound comes before the checks,
	// so it is requested even when there is no animator or definition to play.
	m_wait_to_play_animation.stop();
	play_sound(type);
	const auto first = AnimationHelper::get(m_animations, type);
	if (type == AnimationType::Invalid || !m_animator || !first) return 0;

	m_animator->set_enabled(true);
	clear_animation_bools();
	// Several definitions may share a type, and the parameter of each is set, but the returned
	// duration comes from first alone.
	for (const auto& definition : m_animations) {
		if (!definition || definition->AnimationType() != type) continue;
		if (definition->ParamType() == StateMachineParamType::Trigger)
			AnimationHelper::set_trigger(m_animator, definition->Param());
		else if (definition->ParamType() == StateMachineParamType::Bool)
			AnimationHelper::set_bool(m_animator, definition->Param(), true);
	}
	return first->get_random_duration();
}

float WorldObjectBase::play_animation(const Ptr<AnimationDefinition>& definition)
{
	return definition && IsActive() ? play_animation(definition->AnimationType()) : 0;
}

void WorldObjectBase::wait_to_play_animation(AnimationType type, float delay)
{
	if (type == AnimationType::Invalid || !IsActive()) return;
	m_animation_type_pending = type;
	m_wait_to_play_animation.call(this, engine::after(delay), [this] {
		play_animation(std::exchange(m_animation_type_pending, AnimationType::Invalid));
	});
}

bool WorldObjectBase::is_playing(AnimationType type) const
{
	if (type == AnimationType::Invalid || !m_animator) return false;
	const auto definition = AnimationHelper::get(m_animations, type);
	// Judged by the parameter and not by elapsed time: an animation with a bool counts as playing
	// until another one or on_disable clears it.
	return definition && AnimationHelper::get_bool(m_animator, definition->Param());
}

bool WorldObjectBase::is_playing_any_animation() const
{
	return std::ranges::any_of(
	    m_animations, [this](const auto& each) { return each && is_playing(each->AnimationType()); });
}

void WorldObjectBase::play_sound(AnimationType type)
{
	if (const auto sound = AnimationHelper::get(m_sounds, type))
		SoundManager::play_sound(sound->SoundTypeAnimal(), /*delay=*/0);
}

// ---- Facing and size

void WorldObjectBase::set_direction(Direction direction)
{
	if (!m_transform_scale) return;
	m_direction = direction;
	const bool is_left = direction == Direction::Left;
	m_transform_scale->set_scale(is_left ? m_default_scale_left : m_default_scale_right);
	m_transform_scale->set_position(is_left ? m_default_position_left : m_default_position_right);
}

// Compares y because mirroring changes the sign of x alone, so the left-facing default serves both
// directions. The caller must have checked m_transform_scale.
bool WorldObjectBase::IsEnlarged() const { return m_transform_scale->scale().y > m_default_scale_left.y; }

// `from` and `to` are multiples of the right-facing scale.
void WorldObjectBase::add_scale_tween(Tweens& tweens, float from, float to)
{
	// The tween is added to m_transform_scale once per list and then replayed by the callers. With
	// a default y scale of 2, enlarging runs from 2 to 2.5.
	engine::TweenValues& tween = m_transform_scale->add<engine::TweenValues>();
	tween.set_scale(m_default_scale_right * from, m_default_scale_right * to);
	tween.set_duration(ENLARGE_DURATION);
	tweens.push_back(&tween);
}

void WorldObjectBase::enlarge()
{
	if (!m_transform_scale || IsEnlarged()) return;
	if (m_tweens_enlarge.empty()) add_scale_tween(m_tweens_enlarge, 1, ENLARGED_SCALE);
	UIHelper::stop(m_tweens_shrink);
	UIHelper::play(m_tweens_enlarge);
}

void WorldObjectBase::shrink()
{
	UIHelper::stop(m_tweens_enlarge); // It may have started without having grown yet.
	if (!m_transform_scale || !IsEnlarged()) return;
	if (m_tweens_shrink.empty()) add_scale_tween(m_tweens_shrink, ENLARGED_SCALE, 1);
	UIHelper::play(m_tweens_shrink);
}

// ---- Materials

const std::vector<engine::Ref<engine::Renderer>>& WorldObjectBase::renderers() const
{
	return m_renderers.empty() && m_render_queue_modifier ? m_render_queue_modifier->Renderers()
	                                                      : m_renderers;
}

void WorldObjectBase::set_color(const engine::Color& color)
{
	for (const auto& renderer : renderers())
		if (renderer) renderer->material().set_fill_color(color);
}

void WorldObjectBase::set_brightness(float value)
{
	m_brightness = value;
	for (const auto& renderer : renderers()) {
		if (!renderer) continue;
		renderer->material().set_brightness(value);
		// Dimming also drains colour: a value of 0.25 gives a desaturation of 0.75, and 1 gives
		// none.
		renderer->material().set_desaturation(1 - value);
	}
}

void WorldObjectBase::set_brightness(bool is_bright, bool is_instant)
{
	m_coroutine_brightness.stop();
	// An inactive model takes the final value at once, since no fade can run on it.
	if (is_instant || !IsActive()) return set_brightness(is_bright ? 1.f : 0.f);
	if (m_brightness == (is_bright ? 0.f : 1.f))
		m_coroutine_brightness.start(this, fade_brightness(is_bright));
}

engine::Routine WorldObjectBase::fade_brightness(bool is_bright)
{
	// The first pass applies the starting value, as elapsed is still 0. A quarter of the way
	// through, brightening sets 0.25 and dimming 0.75. The clamp makes progress reach exactly 1,
	// on which the exit depends.
	for (float elapsed = 0;; elapsed += engine::Loop::current().time().delta) {
		co_await engine::next_frame;
		const float progress = std::min(1.f, elapsed / BRIGHTEN_DURATION);
		set_brightness(is_bright ? progress : 1 - progress);
		if (progress == 1) break;
	}
}

// ---- Placement

void WorldObjectBase::set_parent(engine::UIPanel* panel)
{
	set_parent(panel, RenderQueueTargets(), /*reset_locals=*/false);
}

void WorldObjectBase::set_parent(SceneNode parent, RenderQueueTarget* target, bool reset_locals)
{
	// A null target cancels the move altogether, unlike an empty list, which places the model
	// without targets.
	if (target) set_parent(parent, RenderQueueTargets{target}, reset_locals);
}

void WorldObjectBase::set_parent(SceneNode parent, const RenderQueueTargets& targets, bool reset_locals)
{
	if (!parent) return;
	// A change still waiting from an earlier placement would otherwise put the model back on the
	// old layer.
	m_wait_to_set_layer.stop();
	UIHelper::set_parent(this, parent, reset_locals);
	change_layer(parent->layer, targets);
}

void WorldObjectBase::set_layer(SceneNode parent, RenderQueueTarget* target)
{
	if (target) set_layer(parent, RenderQueueTargets{target});
}

void WorldObjectBase::set_layer(SceneNode parent, const RenderQueueTargets& targets)
{
	if (!parent) return;
	// A new parent resets the local pose, while staying under the same one changes just the layer.
	if (Parent() != parent.get()) return set_parent(parent, targets, /*reset_locals=*/true);
	m_wait_to_set_layer.stop();
	change_layer(parent->layer, targets);
}

// Returns true if there was a collider of the kind that does not belong on the layer.
bool WorldObjectBase::destroy_unfit_collider(int32_t layer)
{
	const auto destroy = [](auto& collider) {
		if (!collider) return false;
		collider->destroy();
		// Cleared at once, so that the second pass of change_layer finds nothing to destroy and
		// goes on.
		collider = nullptr;
		return true;
	};
	if (layer == LayerDefinitions::World()) return destroy(m_collider_2D);
	return layer == LayerDefinitions::UI() && destroy(m_collider);
}

void WorldObjectBase::change_layer(int32_t layer, const RenderQueueTargets& targets)
{
	if (layer < 0) return;
	object().set_active(true);
	if (!is_woken()) capture_collider(); // Under an inactive parent it would be gone before the object wakes.
	if (object().layer != layer)
		for (engine::SceneObject* const each : object().subtree()) each->layer = layer;

	// The old collider goes at the end of the frame. Under an inactive parent no routine can wait for that.
	if (destroy_unfit_collider(layer) && IsActive())
		return m_wait_to_set_layer.call(this, engine::next_frame,
		                                [=, this] { change_layer(layer, targets); });

	// The kind that suits the layer is added if missing and takes the recorded box below, so the
	// touch area survives the exchange.
	if (layer == LayerDefinitions::World() && !m_collider) m_collider = &object().add<engine::BoxCollider>();
	if (layer == LayerDefinitions::UI() && !m_collider_2D)
		m_collider_2D = &object().add<engine::BoxCollider2D>();
	// On a layer that is neither World nor UI no collider is made, and a model without one stops
	// here, before its targets are set.
	if (!collider()) return;

	// This replaces the callback of an earlier set_render_target with none, so
	// on_render_queue_changed is not called through it until set_render_target is used again.
	if (m_render_queue_modifier) m_render_queue_modifier->set_target(targets, QueuePosition::Front);
	if (m_collider)
		m_collider->set_box(m_collider_center, m_collider_size);
	else
		m_collider_2D->set_box({m_collider_center.xy(), 0}, {m_collider_size.xy(), 0});
	on_collider_changed();
}

void WorldObjectBase::set_render_target(RenderQueueTarget* target, QueuePosition position)
{
	// A null target becomes a list of one that the modifier filters out. It then has no targets,
	// and the last applied queue stays.
	set_render_target(RenderQueueTargets{target}, position);
}

void WorldObjectBase::set_render_target(const RenderQueueTargets& targets, QueuePosition position)
{
	if (!m_render_queue_modifier) return;
	m_render_queue_modifier->set_target(targets, position,
	                                    [this](int32_t queue) { on_render_queue_changed(queue); });
}

void WorldObjectBase::wait_to_center(std::function<void()> action)
{
	// An inactive model drops the action without calling it.
	if (IsActive()) m_wait_to_center.call(this, engine::next_frame, std::move(action));
}

} // namespace game
