/*
 * Converts between XML text and a tree of XmlElement, with pugixml doing the parsing and printing.
 * Both parsing functions go through read(), which turns a parse error into an exception.
 * indented_xml() never builds XmlElements but prints the parsed document itself, so it keeps
 * things that XmlElement has no place for, such as comments.
 */
#include "engine/system/xml.h"

#include <pugixml.hpp>
#include <sstream>
#include <stdexcept>

namespace engine {

static pugi::xml_document read(std::string_view xml, unsigned options)
{
	pugi::xml_document document;
	const auto result = document.load_buffer(xml.data(), xml.size(), options);
	if (!result) throw std::invalid_argument(std::string("XML: ") + result.description());
	return document;
}

static XmlElement element_of(const pugi::xml_node& node)
{
	// text() finds the first text or CDATA among the children and gives an empty string if there
	// is none; later pieces are not read.
	XmlElement element{node.name(), node.text().get()};
	for (const pugi::xml_attribute& attribute : node.attributes())
		element.attributes.emplace_back(attribute.name(), attribute.value());
	for (const pugi::xml_node& child : node.children())
		if (child.type() == pugi::node_element) element.children.push_back(element_of(child));
	return element;
}

static void append(pugi::xml_node parent, const XmlElement& element)
{
	pugi::xml_node node = parent.append_child(element.name.c_str());
	for (const auto& [name, value] : element.attributes)
		node.append_attribute(name.c_str()).set_value(value.c_str());
	// Text is written ahead of the child elements, and an empty one adds no node.
	if (!element.text.empty()) node.text().set(element.text.c_str());
	for (const XmlElement& child : element.children) append(node, child);
}

XmlElement parse_xml(std::string_view xml, bool keeps_blank_texts)
{
	// Keeps a blank text only where it is the sole content of its element: <a> </a> keeps its
	// space, while line breaks between child elements are dropped.
	const unsigned blanks = keeps_blank_texts ? pugi::parse_ws_pcdata_single : 0;
	// The document is a temporary that lives until the end of this statement, long enough for
	// element_of() to copy all strings out of it.
	return element_of(read(xml, pugi::parse_escapes | pugi::parse_cdata | blanks).document_element());
}

std::string to_xml(const XmlElement& element)
{
	pugi::xml_document document;
	append(document, element);
	std::ostringstream text;
	document.save(text, "", pugi::format_raw | pugi::format_no_declaration);
	return text.str();
}

std::string indented_xml(std::string_view xml, int32_t indentation)
{
	std::ostringstream text;
	// parse_full also keeps comments, processing instructions and the doctype. A declaration in
	// the source stays, but none is added.
	read(xml, pugi::parse_full)
	    .save(text, std::string(size_t(indentation), ' ').c_str(),
	          pugi::format_indent | pugi::format_no_declaration);
	return text.str();
}

} // namespace engine
