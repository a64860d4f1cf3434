#include "engine/ui/shot.h"

#include "engine/content/templates.h"
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/render/screen.h"
#include "engine/ui/root.h"

namespace engine {

bool save_shot(const std::string& template_name, const std::string& png_path, int width, int height)
{
	if (!Templates::exists(template_name)) {
		log_error("There is no template " + template_name + ".");
		return false;
	}
	Screen screen(width * Screen::SHOT_OVERSAMPLING, height * Screen::SHOT_OVERSAMPLING);
	screen.has_letter_box = true;
	UIRoot& root = UIRoot::make(Loop::current().root());
	Templates::instantiate(template_name, root.object()).set_active(true);
	for (int frame = 0; frame < 96; ++frame) Loop::current().step(1 / 60.f); // until its entrance is over
	// Lets pictures be rendered at their final scale.
	for (int frame = 0; frame < 4; ++frame) root.draw_panels(screen);
	root.draw_frame(screen);
	root.object().destroy();
	Loop::current().step(0);
	return screen.save_picture(png_path, Screen::SHOT_OVERSAMPLING);
}

} // namespace engine
