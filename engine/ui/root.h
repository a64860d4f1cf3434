// The top of the interface.
#pragma once

#include "engine/core/event.h"
#include "engine/ui/panel.h"

namespace engine {

class Screen;

// Scales the units of the view to the world, so that the interface camera sees all of it, and does the
// interface's part of each frame: layout, and drawing once there is a screen.
class UIRoot : public UIPanel {
	COMPONENT(UIRoot, UIPanel)

public:
	static UIRoot& make(SceneObject& parent);

	static constexpr int MANUAL_HEIGHT = 1280; // of the view, in units
	void set_screen(Screen* screen) { m_screen = screen; }
	Screen* screen() const { return m_screen; }
	void draw_frame(Screen& screen);
	void draw_panels(Screen& screen); // between its beginning and its end
	// Makes the pictures and letters of a new template, so that its first frame doesn't wait for them: about
	// a millisecond a picture. It may be inactive, but should stand where it will be shown.
	void prepare(SceneObject& object);
	Event<Screen&> on_draw_panels_event; // for what is drawn besides them; render queues decide the order

protected:
	void on_wake() override;

private:
	void on_layout();
	void on_draw();
	Screen* m_screen = nullptr;
};

} // namespace engine
