// Copies of scene objects and records through their authored fields.
#pragma once

#include <memory>

namespace engine {

class SceneObject;

SceneObject& copy_object(const SceneObject& source, SceneObject& into);

} // namespace engine
