#include "framework/runtime/text/tag_expander.h"

#include "engine/values/utf8.h"

namespace hadrix {

void TagExpander::set_replacement(std::string_view key, std::string value)
{
	if (!key.empty()) m_name_translate.insert_or_assign(std::string(key), std::move(value));
}

std::string TagExpander::get_replacement(std::string_view key) const
{
	const auto found = m_name_translate.find(key);
	return found != m_name_translate.end() ? found->second : std::string{};
}

std::string TagExpander::expand(std::string_view to_expand) const
{
	std::string expanded(to_expand);
	size_t open = to_expand.find("${");
	while (open != to_expand.npos) {
		const size_t close = to_expand.find('}', open);
		if (close == to_expand.npos) break;
		const auto found = m_name_translate.find(to_expand.substr(open + 2, close - open - 2));
		if (found != m_name_translate.end())
			engine::replace_all(expanded, to_expand.substr(open, close + 1 - open), found->second);
		open = to_expand.find("${", close);
	}
	return expanded;
}

} // namespace hadrix
