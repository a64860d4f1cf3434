/*
 * Gives each object a slot index with the slot's current generation, and recycles the slot when
 * the object dies.
 */
#include "engine/core/living.h"

#include <typeinfo>
#include <utility>

namespace engine {

NullReference::NullReference(const char* where) : runtime_error(std::string("nothing there: ") + where) {}

Living::Living()
{
	if (s_free_indices.empty()) {
		s_free_indices.push_back(uint32_t(s_generations.size()));
		s_generations.push_back(1);
	}
	m_id = {s_free_indices.back(), s_generations[s_free_indices.back()]};
	s_free_indices.pop_back();
}

void Living::die()
{
	// An earlier die() has emptied the id, so the destructor's call does not free the slot twice.
	if (m_id == Id{}) return;
	// If slot 5 had generation 1 it now has 2, so old references holding {5, 1} no longer match.
	++s_generations[m_id.index];
	s_free_indices.push_back(std::exchange(m_id, {}).index);
}

std::string Living::describe() const { return typeid(*this).name(); }

} // namespace engine
