#include "app/refusal.h"

#include "engine/content/mistakes.h"
#include "engine/content/templates.h"
#include "engine/core/content_folder.h"
#include "engine/core/loop.h"
#include "engine/input/input.h"
#include "engine/input/real_time.h"
#include "engine/objects/scene_object.h"
#include "engine/render/screen.h"
#include "engine/system/message_box.h"
#include "engine/ui/label.h"
#include "engine/ui/root.h"

#include <memory>
#include <stdexcept>

namespace game {

using engine::Loop;

static std::unique_ptr<engine::Screen> open_window()
{
	try {
		return std::make_unique<engine::Screen>("Tallowick", 540, 960);
	} catch (const std::runtime_error&) {
		return nullptr;
	}
}

void Refusal::show(const std::string& reason)
{
	if (engine::content_folder().empty()) // The notice itself is content.
		return engine::show_message_box("Tallowick cannot start", reason);
	const std::unique_ptr<engine::Screen> screen = open_window();
	if (!screen) return;
	engine::Input::current().source = [&](SDL_Event& event) { return screen->next_event(event); };
	engine::UIRoot& root = engine::UIRoot::make(Loop::current().root());
	const size_t num_mistakes = engine::content_mistakes().size();
	engine::SceneObject& notice = engine::Templates::instantiate("Refusal", root.object());
	const engine::Ref<Refusal> refusal = notice.get<Refusal>();
	// A damaged file may be one of the notice's own, which could then be unreadable.
	if (!refusal || engine::content_mistakes().size() > num_mistakes)
		return engine::show_message_box("Tallowick cannot start", reason);
	refusal->m_label_reason->set_text(reason);
	notice.set_active(true);
	root.set_screen(screen.get());
	engine::RealTime::run();
	Loop::current().close();
}

void Refusal::on_close_click() { Loop::current().quit(); }

} // namespace game
