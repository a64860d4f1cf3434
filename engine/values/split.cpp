#include "engine/values/split.h"

namespace engine {

std::vector<std::string> split(std::string_view text, std::string_view separator)
{
	std::vector<std::string> parts;
	for (size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + separator.size()))
		parts.emplace_back(text.substr(0, end));
	parts.emplace_back(text);
	return parts;
}

std::string join(const std::vector<std::string>& parts, std::string_view separator)
{
	std::string text;
	for (size_t i = 0; i < parts.size(); ++i) text.append(i == 0 ? "" : separator).append(parts[i]);
	return text;
}

} // namespace engine
