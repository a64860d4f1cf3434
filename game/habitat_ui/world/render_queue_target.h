// Marks a piece of the interface that models are ordered against.
#pragma once

#include "game/base/validation_behavior.h"

#include <vector>

namespace engine {
class Renderer;
class UIWidget;
} // namespace engine

namespace game {

// Its render queue is that of its widget and its renderers; see RenderQueueModifier. In a template:
//	<box class="RenderQueueTarget" field="render_target ui_widget"/>
class RenderQueueTarget : public ValidationBehavior {
	COMPONENT(RenderQueueTarget, ValidationBehavior)
	FIELDS(m_renderers, m_ui_widget, m_use_instance_material)

	const std::vector<engine::Ref<engine::Renderer>>& Renderers() const { return m_renderers; }
	const engine::Ref<engine::UIWidget>& Widget() const { return m_ui_widget; }
	bool UseInstanceMaterial() const { return m_use_instance_material; }

private:
	std::vector<engine::Ref<engine::Renderer>> m_renderers;
	engine::Ref<engine::UIWidget> m_ui_widget;
	bool m_use_instance_material = false;
};

using RenderQueueTargets = std::vector<engine::Ref<RenderQueueTarget>>;

} // namespace game
