#include "platform/overlay.h"

#include "engine/content/templates.h"
#include "engine/core/loop.h"
#include "engine/input/input.h"
#include "engine/ui/root.h"

#include <vector>

namespace platform {

static std::vector<engine::Ref<Overlay>> s_open; // oldest first

engine::SceneObject* Overlay::instantiate(const std::string& template_name)
{
	const engine::Ref<engine::UIRoot> root = engine::Loop::current().root().in_children<engine::UIRoot>();
	return root ? &engine::Templates::instantiate(template_name, root->object()) : nullptr;
}

Overlay* Overlay::newest()
{
	std::erase_if(s_open,
	              [](const engine::Ref<Overlay>& overlay) { return !overlay || !overlay->is_enabled(); });
	return s_open.empty() ? nullptr : s_open.back().get();
}

void Overlay::show()
{
	engine::Event<>& input_ready = engine::Input::current().on_update_event;
	input_ready.remove<&take_back_key>();
	input_ready.add<&take_back_key>();
	object().set_active(true);
	s_open.emplace_back(this);
}

void Overlay::close()
{
	object().set_active(false);
	object().destroy();
}

void Overlay::take_back_key()
{
	Overlay* const overlay = newest();
	if (overlay && engine::Input::current().take_release(engine::Key::Escape)) overlay->on_back_key();
}

} // namespace platform
