// What folders of the engine have said about elements: for the loader.
#pragma once

#include "engine/content/element.h"

namespace engine {

const ElementKind* find_element_kind(std::string_view name);
void take_common_attributes(SceneObject& object, Attributes& attributes);
CallbackList* find_moment(SceneObject& object, std::string_view moment);

} // namespace engine
