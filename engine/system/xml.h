// XML texts: as elements, and laid out for people.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// An element holds others, or a text.
struct XmlElement {
	std::string name, text = {};
	std::vector<XmlElement> children = {};
};
XmlElement parse_xml(std::string_view xml); // throws when it is no XML
std::string to_xml(const XmlElement& element);

// Each element on a line of its own, nested ones indented by so many spaces a level. Throws when it is no
// XML.
std::string indented_xml(std::string_view xml, int32_t indentation);

} // namespace engine
