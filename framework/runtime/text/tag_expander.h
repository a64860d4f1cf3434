// Puts texts in the place of tags such as ${name}.
#pragma once

#include "engine/core/function.h"

#include <map>
#include <string>
#include <string_view>

namespace hadrix {

class TagExpander {
public:
	void set_replacement(std::string_view key, std::string value);
	std::string get_replacement(std::string_view key) const; // empty for an unknown one
	// Tags with unknown names stay.
	std::string expand(std::string_view to_expand) const;

private:
	std::map<std::string, std::string, std::less<>> m_name_translate;
};

} // namespace hadrix
