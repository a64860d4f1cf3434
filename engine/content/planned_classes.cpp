#include "engine/content/planned_classes.h"

#include "engine/content/mistakes.h"
#include "engine/content/resources.h"
#include "engine/core/class.h"

#include <set>
#include <sstream>

namespace engine {

static std::set<std::string, std::less<>> read_list()
{
	constexpr std::string_view PATH = "planned_classes.txt";
	std::set<std::string, std::less<>> classes;
	std::istringstream lines(load_text(std::string(PATH)).value_or(""));
	int number = 0;
	for (std::string line; std::getline(lines, line);) {
		++number;
		if (line.empty() || line.starts_with('#')) continue;
		if (ClassRegistry::find(line))
			report_mistake({PATH, number}, line + " exists: take it off this list");
		else
			classes.insert(line);
	}
	return classes;
}

bool is_planned_class(std::string_view name)
{
	static const auto& classes = *new std::set<std::string, std::less<>>(read_list());
	return classes.contains(name);
}

} // namespace engine
