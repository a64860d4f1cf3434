#include "game/util/class_tests.h"

namespace game::QuibHelper {

using engine::ClassEntry;
using engine::ClassRegistry;

bool is_assignable(std::string_view class_a, std::string_view class_b)
{
	return !class_a.empty() &&
	       (ClassRegistry::is_a(class_a, class_b) || ClassRegistry::is_a(class_b, class_a));
}

// The match is symmetric, so base classes that can be instantiated are listed too.
std::vector<std::string_view> get_types(std::string_view class_name)
{
	std::vector<std::string_view> names;
	for (const ClassEntry* entry : ClassRegistry::all())
		if ((entry->add_to || entry->make) && is_assignable(entry->name, class_name))
			names.push_back(entry->name);
	return names;
}

} // namespace game::QuibHelper
