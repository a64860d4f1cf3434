// Classes that data names before they are written. They are drawn without behaviour, and nothing that
// belongs to them is reported. content/planned_classes.txt lists them, a name a line; it only shrinks.
#pragma once

#include <string_view>

namespace engine {

bool is_planned_class(std::string_view name);

} // namespace engine
