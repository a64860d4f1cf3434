// Classes that content names but that are not implemented yet. Their elements are drawn without behaviour,
// and their fields and actions are not checked. content/planned_classes.txt lists one per line; never add to
// it.
#pragma once

#include <string_view>

namespace engine {

bool is_planned_class(std::string_view name);

} // namespace engine
