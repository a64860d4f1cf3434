/*
 * Works out a render queue from the queues of a set of targets and gives it to its own renderers
 * and widgets. Setting targets filters them and applies a queue at once; after that the late frame
 * repeats the calculation and writes again when the result differs from the last one applied.
 * NO_QUEUE stands for a target that is null, inactive or has nothing to read a queue from, and
 * fold lets it take no part.
 */
#include "game/habitat_ui/world/render_queue_modifier.h"

#include "engine/objects/scene_object.h"
#include "engine/ui/renderer.h"

#include <algorithm>

namespace game {

static constexpr int32_t NO_QUEUE = -1;

void RenderQueueModifier::on_enable()
{
	ValidationBehavior::on_enable();
	// Forgetting the last queue makes the next calculation write to the renderers and widgets
	// again, even if the number has not changed.
	m_render_queue_last = NO_QUEUE;
	if (!m_targets) set_target(m_target.get(), m_queue_position);
}

void RenderQueueModifier::set_target(RenderQueueTarget* target, QueuePosition position, Callback callback)
{
	set_target(RenderQueueTargets{target}, position, std::move(callback));
}

void RenderQueueModifier::set_target(const RenderQueueTargets& targets, QueuePosition position,
                                     Callback callback)
{
	m_callback = std::move(callback);
	m_queue_position = position;
	assign_targets(targets);
	update_queue();
}

void RenderQueueModifier::assign_targets(const RenderQueueTargets& targets)
{
	m_is_instance_material = false;
	if (targets.empty()) m_widgets.clear();
	RenderQueueTargets kept;
	for (const auto& target : targets) {
		if (!target || !target->IsValidated() || std::ranges::find(kept, target) != kept.end()) continue;
		kept.push_back(target);
		// One target that asks for instance materials is enough: the flag then governs both
		// reading from the targets and writing to the own renderers.
		m_is_instance_material |= target->UseInstanceMaterial();
	}
	m_targets = std::move(kept);
}

engine::Material& RenderQueueModifier::material_of(engine::Renderer& renderer) const
{
	return m_is_instance_material ? renderer.material() : renderer.shared_material();
}

// Returns the queue that lies further in the wanted direction. A missing queue takes no part.
int32_t RenderQueueModifier::fold(int32_t a, int32_t b) const
{
	if (a == NO_QUEUE || b == NO_QUEUE) return std::max(a, b);
	return m_queue_position == QueuePosition::Back ? std::min(a, b) : std::max(a, b);
}

int32_t RenderQueueModifier::get_queue(const RenderQueueTarget* target) const
{
	if (!target || !target->object().active_in_hierarchy()) return NO_QUEUE;
	int32_t queue = target->Widget() ? target->Widget()->render_queue() : NO_QUEUE;
	for (const auto& renderer : target->Renderers())
		if (renderer) queue = fold(queue, material_of(*renderer).values().render_queue);
	return queue;
}

void RenderQueueModifier::update_queue()
{
	if (!m_targets) return;
	int32_t queue = NO_QUEUE;
	for (const auto& target : *m_targets) {
		const int32_t target_queue = get_queue(target.get());
		if (target_queue == NO_QUEUE) continue;
		queue = fold(queue, target_queue);
		m_target = target;
	}
	if (queue == NO_QUEUE) return;
	// With targets at 3000 and 3005, Front folds to 3005 and applies 3006, while Back folds to
	// 3000 and applies 2999.
	if (m_queue_position == QueuePosition::Front) ++queue;
	if (m_queue_position == QueuePosition::Back) --queue;
	if (queue == m_render_queue_last) return;

	for (const auto& renderer : m_renderers)
		if (renderer) material_of(*renderer).set_render_queue(queue);
	for (const auto& widget : m_widgets)
		if (widget) widget->set_render_queue(queue);
	m_render_queue_last = queue;
	if (m_callback) m_callback(queue);
}

} // namespace game
