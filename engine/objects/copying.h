// Copies of scene objects and records through their authored fields.
#pragma once

#include <memory>

namespace engine {

class Record;
class SceneObject;

SceneObject& copy_object(const SceneObject& source, SceneObject& into);
// Returns `source` itself if the registry cannot create its class.
std::shared_ptr<Record> copy_record(const std::shared_ptr<Record>& source);

} // namespace engine
