// Keeps a model in front of, behind or level with pieces of the interface.
#pragma once

#include "engine/core/function.h"
#include "game/enums/queue_position.h"
#include "game/habitat_ui/world/render_queue_target.h"

#include <optional>

namespace engine {
class Material;
}

namespace game {

// Reads the render queues of its targets every frame and, when the result changes, applies it to its own
// renderers and widgets.
class RenderQueueModifier : public ValidationBehavior {
	COMPONENT(RenderQueueModifier, ValidationBehavior)
	FIELDS(m_renderers, m_widgets, m_queue_position, m_target)

	using Callback = std::function<void(int32_t /*queue*/)>; // Called whenever a new queue is applied.

	const std::vector<engine::Ref<engine::Renderer>>& Renderers() const { return m_renderers; }
	void set_target(RenderQueueTarget* target, QueuePosition position, Callback callback = {});
	// An empty list also makes the modifier forget its widgets for good.
	void set_target(const RenderQueueTargets& targets, QueuePosition position, Callback callback = {});

protected:
	void on_enable() override;
	void on_late_frame(float /*delta*/) override { update_queue(); }

private:
	void assign_targets(const RenderQueueTargets& targets);
	engine::Material& material_of(engine::Renderer& renderer) const;
	int32_t fold(int32_t a, int32_t b) const;
	int32_t get_queue(const RenderQueueTarget* target) const;
	void update_queue();

	std::vector<engine::Ref<engine::Renderer>> m_renderers;
	std::vector<engine::Ref<engine::UIWidget>> m_widgets;
	QueuePosition m_queue_position = QueuePosition::Front;
	engine::Ref<RenderQueueTarget> m_target; // The authored target; later the last one that had a queue.

	Callback m_callback;
	int32_t m_render_queue_last = -1;
	std::optional<RenderQueueTargets> m_targets; // Absent until targets are first set.
	bool m_is_instance_material = false;
};

} // namespace game
