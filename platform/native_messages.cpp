#include "platform/native_messages.h"

#include "engine/core/loop.h"
#include "engine/core/main_thread.h"

#include <utility>

namespace platform {

static void deliver(const std::string& object_name, const std::string& action, const std::string& argument)
{
	const engine::SceneObject* const receiver = engine::Loop::current().root().find(object_name);
	if (!receiver) return;
	for (engine::Component* const component : receiver->get_all<engine::Component>())
		if (component->run_action(action, argument)) return;
}

void send_native_message(std::string object_name, std::string action, std::string argument)
{
	engine::call_on_main_thread([object_name = std::move(object_name), action = std::move(action),
	                             argument = std::move(argument)] { deliver(object_name, action, argument); });
}

} // namespace platform
