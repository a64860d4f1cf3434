// XML parsing, writing and pretty-printing.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// An element has either child elements or text.
struct XmlElement {
	std::string name;
	std::string text = {};
	std::vector<XmlElement> children = {};
};
XmlElement parse_xml(std::string_view xml); // throws on malformed XML
std::string to_xml(const XmlElement& element);

// Pretty-prints XML with one element per line and `indentation` spaces per level. Throws on malformed XML.
std::string indented_xml(std::string_view xml, int32_t indentation);

} // namespace engine
