#include "game/fx/animation/pausable_animation.h"

#include "game/app/main.h"

namespace game {

void PausableAnimation::add_listeners()
{
	remove_listeners();
	listen<&PausableAnimation::on_main_pause_listener>(Main::on_main_pause_event);
	listen<&PausableAnimation::on_main_unpause_listener>(Main::on_main_unpause_event);
}

} // namespace game
