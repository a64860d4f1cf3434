// Whether somebody sits before the game.
#pragma once

namespace engine {
class UIRoot;
}

namespace platform {

engine::UIRoot* root_in_window(); // the top of the interface; none in runs without a window

} // namespace platform
