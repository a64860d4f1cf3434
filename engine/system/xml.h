// XML parsing, writing and pretty-printing.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

// An element has either child elements or text.
struct XmlElement {
	std::string name;
	std::string text = {};
	std::vector<XmlElement> children = {};
	std::vector<std::pair<std::string, std::string>> attributes = {}; // name and value, in document order
};
// Returns the root element. Throws on malformed XML. A blank text is one that consists only of white space.
XmlElement parse_xml(std::string_view xml, bool keeps_blank_texts = true);
std::string to_xml(const XmlElement& element);

// Pretty-prints XML with one element per line and `indentation` spaces per level. Throws on malformed XML.
std::string indented_xml(std::string_view xml, int32_t indentation);

} // namespace engine
