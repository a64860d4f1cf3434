// The source of all random numbers. Each draw may name a stream (seed_type).
#pragma once

#include "engine/core/random.h"

#include <cstdint>
#include <map>
#include <string>
#include <string_view>

namespace hadrix {

// A stream that was given a seed has a sequence of its own, which no other draw disturbs. The empty name and
// unknown names draw from the generator of the whole process.
class RandomHelper {
public:
	static void set_random_seed(std::string_view seed_type, int32_t seed); // restarts an existing stream
	static void reset_random_seed(std::string_view seed_type);
	static void clear_random_seed(std::string_view seed_type);
	static void clear_all_seeds() { SeedStates().clear(); }

	static int32_t random(int32_t min, int32_t max, std::string_view seed_type = {}); // excludes max
	static float random(float min, float max, std::string_view seed_type = {});       // includes min and max
	static double random(double min, double max, std::string_view seed_type = {});    // excludes max
	static float random_percent(std::string_view seed_type = {});                     // 0 to 1 inclusive
	static bool chance_check(float chance, std::string_view seed_type = {});
	static bool chance_check(double chance, std::string_view seed_type = {});

private:
	struct SeedInfo {
		engine::Random uniform;
		engine::Random doubles; // advances independently of `uniform`
		int32_t seed;
	};
	using Streams = std::map<std::string, SeedInfo, std::less<>>;
	static Streams& SeedStates();
	static engine::Random& generator(std::string_view seed_type, engine::Random SeedInfo::* kind);
};

} // namespace hadrix
