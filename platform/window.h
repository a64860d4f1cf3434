// Access to the game window, if there is one.
#pragma once

namespace engine {
class UIRoot;
}

namespace platform {

engine::UIRoot* root_in_window(); // the UI root; null in headless runs

} // namespace platform
