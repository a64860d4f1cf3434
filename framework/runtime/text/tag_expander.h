// Replaces tags such as ${name} in a string.
#pragma once

#include "engine/core/function.h"

#include <map>
#include <string>
#include <string_view>

namespace hadrix {

class TagExpander {
public:
	void set_replacement(std::string_view key, std::string value);
	std::string get_replacement(std::string_view key) const; // empty for an unknown key
	// Returns the string with its tags replaced. Unknown tags are left unchanged.
	std::string expand(std::string_view to_expand) const;

private:
	std::map<std::string, std::string, std::less<>> m_name_translate;
};

} // namespace hadrix
