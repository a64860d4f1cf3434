// Pretty-prints XML and converts it to a tree of elements.
#pragma once

#include "engine/system/xml.h"

namespace hadrix {

class XmlExtensions {
public:
	enum class LoadOptions { None, PreserveWhitespace };

	// Returns the document's root element. Throws on malformed XML.
	static engine::XmlElement to_xdocument(std::string_view xml, LoadOptions options = LoadOptions::None)
	{
		return engine::parse_xml(xml, /*keeps_blank_texts=*/options == LoadOptions::PreserveWhitespace);
	}
	static std::string to_string(std::string_view xml, int32_t indentation)
	{
		return engine::indented_xml(xml, indentation);
	}
};

} // namespace hadrix
