// Adapts the field of view of the camera on its object to the window's aspect ratio.
#pragma once

#include "engine/objects/component.h"

namespace engine {
class UICamera;
}

namespace game {

// The camera keeps the horizontal angle that its default field of view gives on a reference screen: 9:16 in
// horizontal mode, 16:9 in vertical mode.
class FieldOfView : public engine::Component {
	COMPONENT(FieldOfView, engine::Component)
	FIELDS(m_default_fov_horizontal, m_default_fov_vertical, m_is_horzontal, m_is_vertial)
	ACTIONS(update_fov)

	static constexpr float ASPECT_RATIO_HORIZONTAL = 1.7777778f;
	static constexpr float ASPECT_RATIO_VERTICAL = 0.5625f;

	void update_fov();

protected:
	void on_wake() override;
	void on_enable() override { update_fov(); }

private:
	float m_default_fov_horizontal = 0; // degrees
	float m_default_fov_vertical = 0;
	bool m_is_horzontal = false; // wins if both are set
	bool m_is_vertial = false;
	engine::Ref<engine::UICamera> m_camera;
};

} // namespace game
