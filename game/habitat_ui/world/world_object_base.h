// Base of the models that stand among the interface: animals and sceneries.
#pragma once

#include "engine/core/function.h"
#include "engine/ui/touch/box_collider.h"
#include "game/base/scene_node.h"
#include "game/enums/animation_type.h"
#include "game/enums/direction.h"
#include "game/enums/queue_position.h"
#include "game/fx/animation/animation_definition.h"
#include "game/habitat_ui/world/render_queue_target.h"
#include "game/resources/resource_base.h"
#include "game/util/ptr.h"

namespace engine {
class AnimationStateMachine;
class Tween;
class UIPanel;
} // namespace engine

namespace game {

class RenderQueueModifier;

// A pooled model with anchor points, a table of animations, a facing direction and material effects. It can
// be placed under any parent on the World or UI layer. Every part of its template is optional.
class WorldObjectBase : public ResourceBase {
	COMPONENT(WorldObjectBase, ResourceBase)
	FIELDS(m_animator, m_collider, m_render_queue_modifier, m_renderers, m_animations, m_sounds,
	       m_tweens_enlarge, m_tweens_shrink, m_transform_scale)

	static constexpr float BRIGHTEN_DURATION = 0.5f; // seconds

	virtual void refresh() {}
	void return_to_pool(bool send_to_recycling) override;

	// ---- Geometry of the collider, in world space. Without a collider all anchors are the position.
	engine::Vec3 Center() const { return anchor(0, 0); }
	engine::Vec3 Top() const { return anchor(0, 1); }
	engine::Vec3 Bottom() const { return anchor(0, -1); }
	engine::Vec3 Left() const { return anchor(-1, 0); }
	engine::Vec3 Right() const { return anchor(1, 0); }
	engine::Vec3 ColliderSize() const;
	engine::Bounds Bounds() const;
	bool is_intersecting(engine::Vec3 point) const; // Both forms ignore z.
	bool is_intersecting(const engine::Bounds& bounds) const;

	// ---- The object's own node
	engine::Vec3 Position() const { return object().world_position(); }
	void set_Position(engine::Vec3 position) { object().set_world_position(position); }
	engine::Vec3 LocalPosition() const { return object().position(); }
	void set_LocalPosition(engine::Vec3 position) { object().set_position(position); }
	engine::SceneObject* Parent() const { return object().parent(); }
	void set_Parent(engine::SceneObject& parent) { object().set_parent(parent); }
	engine::Quaternion Rotation() const { return object().world().rotation; }
	void set_Rotation(engine::Quaternion rotation);
	engine::Vec3 Scale() const { return object().scale(); }
	void set_Scale(engine::Vec3 scale) { object().set_scale(scale); }

	// ---- Animation. Playing returns the duration in seconds, or 0 if nothing plays.
	virtual float play_animation(AnimationType type);
	float play_animation(const Ptr<AnimationDefinition>& definition);
	void wait_to_play_animation(AnimationType type, float delay);
	// Stays true until another animation is played or the model is hidden.
	virtual bool is_playing(AnimationType type) const;
	bool is_playing_any_animation() const;
	void play_sound(AnimationType type);

	// ---- Facing, size and look
	Direction Facing() const { return m_direction; }
	void set_direction(Direction direction);
	void enlarge();
	void shrink();
	// A fade only starts from full darkness or full brightness.
	void set_brightness(bool is_bright, bool is_instant);
	void set_brightness(float value);
	void set_color(const engine::Color& color); // A fill colour: its alpha says how much it covers.

	// ---- Placement. The model takes the parent's layer and is drawn in front of the targets. After a change
	// of layer, the new collider and render queue arrive one frame later.
	void set_parent(engine::UIPanel* panel); // Keeps the model where it is seen.
	void set_parent(engine::SceneObject* parent) { set_parent(parent, RenderQueueTargets(), true); }
	void set_parent(SceneNode parent, RenderQueueTarget* target, bool reset_locals);
	void set_parent(SceneNode parent, const RenderQueueTargets& targets, bool reset_locals);
	// Like set_parent, but a model that is already under the parent keeps its pose.
	void set_layer(SceneNode parent, RenderQueueTarget* target);
	void set_layer(SceneNode parent, const RenderQueueTargets& targets);
	void set_render_target(RenderQueueTarget* target, QueuePosition position);
	void set_render_target(const RenderQueueTargets& targets, QueuePosition position);
	void wait_to_center(std::function<void()> action); // Calls it in the next frame; replaces a pending call.
	void stop_wait_to_center() { m_wait_to_center.stop(); }

protected:
	void on_wake() override;
	void on_disable() override;
	virtual void on_collider_changed() {}
	virtual void on_render_queue_changed(int32_t /*queue*/) {}
	bool IsActive() const { return object().active_in_hierarchy(); }

	engine::Ref<engine::AnimationStateMachine> m_animator;
	std::vector<Ptr<AnimationDefinition>> m_animations;

private:
	using Tweens = std::vector<engine::Ref<engine::Tween>>;

	void capture_collider();
	engine::Collider* collider() const;
	engine::Vec3 anchor(float side_x, float side_y) const;
	void clear_animation_bools();
	bool IsEnlarged() const;
	void add_scale_tween(Tweens& tweens, float from, float to);
	const std::vector<engine::Ref<engine::Renderer>>& renderers() const;
	engine::Routine fade_brightness(bool is_bright);
	void change_layer(int32_t layer, const RenderQueueTargets& targets);
	bool destroy_unfit_collider(int32_t layer);

	// ---- Authored
	engine::Ref<engine::BoxCollider> m_collider; // Exists on the World layer only.
	engine::Ref<RenderQueueModifier> m_render_queue_modifier;
	std::vector<engine::Ref<engine::Renderer>> m_renderers; // If empty, the modifier's are used.
	std::vector<Ptr<AnimationSoundDefinition>> m_sounds;
	Tweens m_tweens_enlarge;
	Tweens m_tweens_shrink;
	engine::Ref<engine::SceneObject> m_transform_scale; // Authored facing left; mirrored to face right.

	// ---- Captured on waking
	engine::Vec3 m_collider_center;
	engine::Vec3 m_collider_size;
	engine::Vec3 m_default_position_left;
	engine::Vec3 m_default_scale_left;
	engine::Vec3 m_default_position_right;
	engine::Vec3 m_default_scale_right;

	engine::Ref<engine::BoxCollider2D> m_collider_2D; // Exists on the UI layer only.
	AnimationType m_animation_type_pending = AnimationType::Invalid;
	float m_brightness = 0;
	Direction m_direction = Direction::Left;
	engine::RoutineSlot m_coroutine_brightness;
	engine::RoutineSlot m_wait_to_center;
	engine::RoutineSlot m_wait_to_set_layer;
	engine::RoutineSlot m_wait_to_play_animation;
};

} // namespace game
