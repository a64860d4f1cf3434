// The banner of the desktop: a strip at the upper or lower edge of the view.
#pragma once

#include "engine/core/function.h"
#include "engine/objects/component.h"
#include "engine/objects/scene_object.h"

namespace platform {

class HouseBanner : public engine::Component {
	COMPONENT(HouseBanner, engine::Component)
	FIELDS(m_strip_top, m_strip_bottom)
	ACTIONS(on_click)

	// The banner is hidden until its object is activated. Returns null when the game has no interface root.
	static HouseBanner* make(bool is_at_top, std::function<void()> on_clicked);
	void on_click();

private:
	engine::Ref<engine::SceneObject> m_strip_top;
	engine::Ref<engine::SceneObject> m_strip_bottom;
	std::function<void()> m_on_clicked;
};

} // namespace platform
