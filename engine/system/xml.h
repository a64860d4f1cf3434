// XML texts for people.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

// Each element on a line of its own, nested ones indented by so many spaces a level. Throws when it is no
// XML.
std::string indented_xml(std::string_view xml, int32_t indentation);

} // namespace engine
