/*
 * Picks a random index in proportion to weight. Each pick first refreshes the cached weights while
 * totalling them, then looks for a certain winner, and only then draws.
 */
#include "game/util/weighted_object.h"

#include "framework/runtime/numbers/random_helper.h"

#include <algorithm>

namespace game {

// Null objects and negative weights count as 0, so they cannot distort the total.
static int32_t weight_of(const IWeightedObject* object) { return object ? std::max(object->Weight(), 0) : 0; }

void WeightedObjectHelper::cache_weights(Objects objects)
{
	for (IWeightedObject* object : objects)
		if (object) object->cache_weight();
}

int64_t WeightedObjectHelper::get_total_weight(Objects objects)
{
	cache_weights(objects);
	int64_t total = 0;
	for (const IWeightedObject* object : objects) total += weight_of(object);
	return total;
}

int32_t WeightedObjectHelper::get_random_index(Objects objects)
{
	const int64_t total = get_total_weight(objects);
	if (total == 0) return -1;
	const auto certain = std::ranges::find_if(
	    objects, [](const IWeightedObject* object) { return weight_of(object) >= WEIGHT_MAX; });
	if (certain != objects.end()) return int32_t(certain - objects.begin());

	int64_t rest = int64_t(hadrix::RandomHelper::random(0.0, double(total)));
	// With weights 2, 0, 3 a draw of 3 falls to 1, stays 1, then drops to -2: index 2.
	for (size_t i = 0; i < objects.size(); ++i)
		if ((rest -= weight_of(objects[i])) < 0) return int32_t(i);
	return -1;
}

} // namespace game
