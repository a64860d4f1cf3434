// The sockets of a habitat: where each of its animals stands.
#include "game/animals/habitats/habitat_manager.h"

#include "engine/values/format.h"
#include "game/animals/animal.h"
#include "game/animals/habitats/habitat_definition.h"
#include "game/util/collection_helper.h"
#include "game/util/enum_helper.h"

namespace game {

// Keeps a saved flag for each habitat socket and matches animals to the acquired ones. The
// questions build on each other: a socket is valid if the habitat's definition has it, acquired if
// its habitat is acquired too and its flag is set, and available if no animal stands in it. The
// changes go through these tests before they write, and the animal itself holds its socket index,
// so occupancy is found by searching the habitat's animals. After loading or acquiring a habitat,
// house_animals repairs whatever doesn't fit.
std::string HabitatManager::get_save_key(HabitatType habitat_type, int32_t index)
{
	if (index < 0 || index >= NUM_SOCKETS_MAX) return {};
	// This text is what finds a flag in the save, so changing its form would cut players off from
	// sockets they have acquired.
	return engine::format("HabitatManager::AcquiredSockets{0}{1:00}", EnumHelper::get_string(habitat_type),
	                      index);
}

// The saved flag of a socket; the index is below NUM_SOCKETS_MAX.
static Saved<bool>& acquired_flag(HabitatType habitat_type, int32_t index)
{
	// Flags are created on first use and never erased. A std::map keeps its elements in place, so
	// the returned references stay valid as more are added.
	static std::map<std::pair<HabitatType, int32_t>, Saved<bool>> s_flags;
	const std::pair socket(habitat_type, index);
	if (const auto flag = s_flags.find(socket); flag != s_flags.end()) return flag->second;

	const std::string key = HabitatManager::get_save_key(habitat_type, index);
	return s_flags.try_emplace(socket, key, HabitatManager::IS_SOCKET_ACQUIRED_BY_DEFAULT).first->second;
}

static int32_t count_sockets(HabitatType habitat_type, bool (*test)(HabitatType, int32_t))
{
	int32_t count = 0;
	for (int32_t index = 0; index < HabitatManager::get_num_sockets(habitat_type); ++index)
		count += test(habitat_type, index);
	return count;
}

// ---- Questions

int32_t HabitatManager::get_num_sockets(HabitatType habitat_type)
{
	const auto definition = get_definition(habitat_type);
	// An unknown habitat has 0 sockets, which makes every index invalid for it.
	return definition ? definition->NumSockets() : 0;
}

int32_t HabitatManager::get_num_sockets_acquired(HabitatType habitat_type)
{
	return count_sockets(habitat_type, &is_socket_acquired);
}

int32_t HabitatManager::get_num_sockets_empty(HabitatType habitat_type)
{
	return count_sockets(habitat_type, &is_socket_available);
}

int32_t HabitatManager::get_num_sockets_missing(HabitatType habitat_type)
{
	// In a habitat not yet acquired all sockets count as missing: 6 - 0 = 6.
	return get_num_sockets(habitat_type) - get_num_sockets_acquired(habitat_type);
}

bool HabitatManager::is_socket_valid(HabitatType habitat_type, int32_t index)
{
	return index >= 0 && index < get_num_sockets(habitat_type);
}

bool HabitatManager::is_socket_acquired(HabitatType habitat_type, int32_t index)
{
	// The order matters: the index is checked against both limits before acquired_flag is reached,
	// which relies on it.
	return is_acquired(habitat_type) && is_socket_valid(habitat_type, index) && index < NUM_SOCKETS_MAX &&
	       acquired_flag(habitat_type, index);
}

bool HabitatManager::is_socket_locked(HabitatType habitat_type, int32_t index)
{
	// The index isn't checked, so in a locked habitat even one without a socket counts as locked.
	return !is_socket_acquired(habitat_type, index) && is_locked(habitat_type);
}

bool HabitatManager::is_socket_acquirable(HabitatType habitat_type, int32_t index)
{
	return is_socket_valid(habitat_type, index) && is_socket_unlocked(habitat_type, index) &&
	       !is_socket_acquired(habitat_type, index);
}

bool HabitatManager::is_socket_acquirable(HabitatType habitat_type)
{
	// The parameter type of count_sockets picks the overload with an index, so this doesn't call
	// itself.
	return count_sockets(habitat_type, &is_socket_acquirable) > 0;
}

bool HabitatManager::is_socket_available(HabitatType habitat_type, int32_t index)
{
	return is_socket_acquired(habitat_type, index) && !get_animal(habitat_type, index);
}

Ptr<Animal> HabitatManager::get_animal(HabitatType habitat_type, int32_t index)
{
	if (index < 0) return nullptr; // An animal without a socket has the index -1.
	return CollectionHelper::find(get_animals(habitat_type),
	                              [=](const Ptr<Animal>& animal) { return animal->SocketIndex() == index; });
}

int32_t HabitatManager::get_empty_socket(HabitatType habitat_type)
{
	const int32_t num_sockets = get_num_sockets(habitat_type);
	// Equal numbers must pass, because the animal looking for a place may be counted already: with
	// 4 sockets and 4 animals, one of them unhoused, a socket can still be free.
	if (get_num_animals(habitat_type) > num_sockets) return -1;
	for (int32_t index = 0; index < num_sockets; ++index)
		if (is_socket_available(habitat_type, index)) return index;
	return -1;
}

HabitatManager::Socket HabitatManager::get_empty_socket(const std::vector<HabitatType>& habitat_types)
{
	// The order of the list is the order of preference; the first habitat with room wins.
	for (const HabitatType habitat : habitat_types)
		if (const int32_t index = get_empty_socket(habitat); index >= 0) return {habitat, index};
	return {};
}

HabitatManager::Socket HabitatManager::get_empty_socket()
{
	std::vector<HabitatType> all;
	for (const auto& member : engine::members_of<HabitatType>()) all.push_back(HabitatType(member.value));
	return get_empty_socket(all);
}

// ---- Changes

void HabitatManager::save_socket_acquired(HabitatType habitat_type, int32_t index)
{
	acquired_flag(habitat_type, index) = true;
}

bool HabitatManager::acquire_socket(HabitatType habitat_type, int32_t index)
{
	if (!is_acquired(habitat_type) || !is_socket_acquirable(habitat_type, index) || index >= NUM_SOCKETS_MAX)
		return false;
	save_socket_acquired(habitat_type, index);
	// Raised after the flag is set, so listeners that ask already find the socket acquired.
	on_habitat_socket_acquired_event(habitat_type, index);
	return true;
}

// An animal that stands in a socket already keeps it.
bool HabitatManager::assign_socket(const Ptr<Animal>& animal)
{
	// When the habitat is full the index is -1, which is_socket_available rejects, so the result
	// is false.
	return animal && animal->SocketIndex() < 0 &&
	       assign_socket(animal, get_empty_socket(animal->HabitatType()));
}

bool HabitatManager::assign_socket(const Ptr<Animal>& animal, int32_t index)
{
	return animal && is_socket_available(animal->HabitatType(), index) && animal->assign_socket_index(index);
}

void HabitatManager::swap_socket(Ptr<Animal> a, Ptr<Animal> b)
{
	if (!a || !b || a->HabitatType() != b->HabitatType()) return;
	const int32_t index_a = a->SocketIndex();
	const int32_t index_b = b->SocketIndex();
	// Both indexes are read and both sockets vacated before either is given out, so the two never
	// share one: 2 and 5 become 5 and 2.
	a->remove_socket_index();
	b->remove_socket_index();
	a->assign_socket_index(index_b);
	b->assign_socket_index(index_a);
	on_habitat_socket_swap_event(a, b);
}

// Gives a socket to every animal that lacks one of its own: those won before their habitat was acquired, and
// those whose saved socket does not exist or is shared.
void HabitatManager::house_animals(HabitatType habitat_type)
{
	const Animals animals = get_animals(habitat_type);
	for (const Ptr<Animal>& animal : animals) {
		const int32_t index = animal->SocketIndex();
		// Of two animals that share a socket, the one get_animal finds keeps it and the other is
		// released. In a habitat that isn't acquired every animal is released, and the second loop
		// finds no place for any.
		if (!is_socket_acquired(habitat_type, index) || get_animal(habitat_type, index) != animal)
			animal->remove_socket_index();
	}
	for (const Ptr<Animal>& animal : animals) assign_socket(animal);
}

} // namespace game
