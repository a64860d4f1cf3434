#include "engine/objects/living.h"

#include <typeinfo>
#include <utility>

namespace engine {

NullReference::NullReference(const char* where) : runtime_error(std::string("nothing there: ") + where) {}

void throw_null_reference(const char* where) { throw NullReference(where); }

namespace {

struct Places {
	std::vector<uint32_t> generations, free_indices;
};

// Never freed, because static objects still use it during program exit.
Places& places()
{
	static Places& all = *new Places;
	return all;
}

} // namespace

Living::Living()
{
	auto& [generations, free_indices] = places();
	if (free_indices.empty()) {
		free_indices.push_back(uint32_t(generations.size()));
		generations.push_back(1);
		s_generations = generations.data();
	}
	m_id = {free_indices.back(), generations[free_indices.back()]};
	free_indices.pop_back();
}

void Living::die()
{
	if (m_id == Id{}) return;
	++places().generations[m_id.index];
	places().free_indices.push_back(std::exchange(m_id, {}).index);
}

std::string Living::describe() const { return typeid(*this).name(); }

} // namespace engine
