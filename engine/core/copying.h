// Copies of scene objects and records through their authored fields.
#pragma once

#include <memory>

namespace engine {

class Record;
class SceneObject;

SceneObject& copy_object(const SceneObject& source, SceneObject& into);
std::shared_ptr<Record>
copy_record(const std::shared_ptr<Record>& source); // the same one when its class cannot be made

} // namespace engine
