#include "engine/ui/root.h"

#include "engine/core/loop.h"
#include "engine/render/screen.h"
#include "engine/render/view.h"
#include "engine/ui/layout/layout.h"
#include "engine/ui/panel.h"
#include "engine/ui/ui_camera.h"

namespace engine {

UIRoot& UIRoot::make(SceneObject& parent)
{
	SceneObject& object = parent.add_child("UI Root");
	object.layer = Layer::UI;
	return object.add<UIRoot>();
}

void UIRoot::on_wake()
{
	set_size({View::WIDTH, View::HEIGHT});
	object().set_scale(2.f / MANUAL_HEIGHT);
	Loop::current().on_layout_event.add<&UIRoot::on_layout>(this);
	Loop::current().on_draw_event.add<&UIRoot::on_draw>(this);
}

void UIRoot::on_layout() { UILayout::update(); }

void UIRoot::on_draw()
{
	if (m_screen) draw_frame(*m_screen);
}

void UIRoot::draw_frame(Screen& screen)
{
	screen.begin_frame();
	draw_panels(screen);
	screen.end_frame();
}

void UIRoot::draw_panels(Screen& screen)
{
	on_draw_panels_event(screen);
	for (UIPanel* const panel : UIPanel::all()) panel->draw(screen);
}

} // namespace engine
