// The root of the UI hierarchy.
#pragma once

#include "engine/core/event.h"
#include "engine/ui/panel.h"

namespace engine {

class Screen;

// Scales view units to world units so that the UI camera sees the whole view. Runs layout every frame, and
// draws once a screen is set.
class UIRoot : public UIPanel {
	COMPONENT(UIRoot, UIPanel)

public:
	static UIRoot& make(SceneObject& parent);

	static constexpr int MANUAL_HEIGHT = 1280; // height of the view, in view units
	void set_screen(Screen* screen) { m_screen = screen; }
	Screen* screen() const { return m_screen; }
	void draw_frame(Screen& screen);
	void draw_panels(Screen& screen);    // the caller begins and ends the screen's frame
	Event<Screen&> on_draw_panels_event; // for drawing besides panels; render queues decide the order

protected:
	void on_wake() override;

private:
	void on_layout();
	void on_draw();
	Screen* m_screen = nullptr;
};

} // namespace engine
