// Instances of the largest screens, built behind the loading picture so that opening one costs no long frame.
#pragma once

#include <string_view>

namespace engine {
class SceneObject;
}

namespace game {

// Leaves one inactive instance of each of those screens under `parent`. Their components do not wake.
void build_spare_screens(engine::SceneObject& parent);

// Returns the template's spare instance, moved under `parent`; if there is none, builds a new instance there.
engine::SceneObject& take_spare_or_instantiate(std::string_view name, engine::SceneObject& parent);

} // namespace game
