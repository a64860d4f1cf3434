#include "game/util/class_tests.h"

namespace game::QuibHelper {

using engine::ClassEntry;
using engine::ClassRegistry;

static bool is_below(std::string_view name, std::string_view base)
{
	const ClassEntry* entry = ClassRegistry::find(name);
	while (entry && entry->name != base) entry = ClassRegistry::find(entry->base);
	return entry;
}

bool is_assignable(std::string_view class_a, std::string_view class_b)
{
	return !class_a.empty() &&
	       (class_a == class_b || is_below(class_a, class_b) || is_below(class_b, class_a));
}

std::vector<std::string_view> get_types(std::string_view class_name)
{
	std::vector<std::string_view> names;
	for (const ClassEntry* entry : ClassRegistry::all())
		if ((entry->add_to || entry->make) && is_below(entry->name, class_name)) names.push_back(entry->name);
	return names;
}

} // namespace game::QuibHelper
