// Ids of saved objects that come and go: each lies in a slot, whose number is its id for ever.
#pragma once

#include "game/app/save_system.h"
#include "game/util/hex_texts.h"

#include <vector>

namespace game::QuibHelper {

// The id and the index of a free slot, a new one when all are taken. The number of slots is saved under the
// key. Objects and ids go side by side; a free slot holds none.
template<class Object>
std::string get_available_hex(std::vector<Object>& objects, std::vector<std::string>& hexes,
                              const std::string& save_key_num, int32_t& index)
{
	index = -1;
	if (save_key_num.empty()) return {};
	size_t slot = 0;
	while (slot < objects.size() && objects[slot]) ++slot;
	if (slot == objects.size()) {
		objects.emplace_back();
		hexes.push_back(StringHelper::to_hex(int32_t(slot)));
		SaveSystem::set_int(save_key_num, int32_t(objects.size()));
	}
	index = int32_t(slot);
	return hexes[slot];
}

} // namespace game::QuibHelper
