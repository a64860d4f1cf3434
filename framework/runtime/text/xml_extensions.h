// Pretty-prints XML.
#pragma once

#include "engine/system/xml.h"

namespace hadrix {

class XmlExtensions {
public:
	static std::string to_string(std::string_view xml, int32_t indentation)
	{
		return engine::indented_xml(xml, indentation);
	}
};

} // namespace hadrix
