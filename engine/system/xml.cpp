#include "engine/system/xml.h"

#include <pugixml.hpp>
#include <sstream>
#include <stdexcept>

namespace engine {

std::string indented_xml(std::string_view xml, int32_t indentation)
{
	pugi::xml_document document;
	const auto result = document.load_buffer(xml.data(), xml.size(), pugi::parse_full);
	if (!result) throw std::invalid_argument(std::string("XML: ") + result.description());
	std::ostringstream text;
	document.save(text, std::string(size_t(indentation), ' ').c_str(),
	              pugi::format_indent | pugi::format_no_declaration);
	return text.str();
}

} // namespace engine
