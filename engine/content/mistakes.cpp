#include "engine/content/mistakes.h"

#include "engine/core/log.h"

#include <algorithm>

namespace engine {

static std::vector<std::string>& mistakes()
{
	static auto& all = *new std::vector<std::string>;
	return all;
}

void report_mistake(ContentPlace place, const std::string& message)
{
	std::string text = std::string(place.file) + ":" + std::to_string(place.line) + ": " + message;
	if (std::ranges::find(mistakes(), text) != mistakes().end()) return;
	mistakes().push_back(text);
	log_error(std::move(text));
}

const std::vector<std::string>& content_mistakes() { return mistakes(); }
void forget_content_mistakes() { mistakes().clear(); }

} // namespace engine
