#include "platform/window.h"

#include "engine/core/loop.h"
#include "engine/render/screen.h"
#include "engine/ui/root.h"

namespace platform {

engine::UIRoot* root_in_window()
{
	engine::UIRoot* const root = engine::Loop::current().root().in_children<engine::UIRoot>().get();
	return root && root->screen() && root->screen()->window() ? root : nullptr;
}

} // namespace platform
