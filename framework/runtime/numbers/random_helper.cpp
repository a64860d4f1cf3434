/*
 * Draws random numbers from named streams or, for names without a seed, from the process-wide
 * generator. Each draw that needs a generator looks its stream up by name, and a stream exists
 * from the time it is seeded until it is cleared.
 */
#include "framework/runtime/numbers/random_helper.h"

#include "framework/runtime/lifecycle/unit_test_mode.h"

namespace hadrix {

RandomHelper::Streams& RandomHelper::SeedStates()
{
	// Unit tests use a separate map, so their seeds don't disturb the normal streams.
	static Streams states, unit_test_states;
	return UnitTestManager::IsUnitTestingActive() ? unit_test_states : states;
}

engine::Random& RandomHelper::generator(std::string_view seed_type, engine::Random SeedInfo::* kind)
{
	Streams& streams = SeedStates();
	const auto stream = streams.find(seed_type);
	// The member pointer selects one of the stream's two generators. The reference points into the
	// map and is invalid once the stream is erased.
	return stream == streams.end() ? engine::Random::global() : stream->second.*kind;
}

void RandomHelper::set_random_seed(std::string_view seed_type, int32_t seed)
{
	// Refusing the empty name keeps unnamed draws on the process-wide generator.
	if (seed_type.empty()) return;
	const engine::Random begin{uint32_t(seed)};
	SeedStates().insert_or_assign(std::string(seed_type), SeedInfo{begin, begin, seed});
}

void RandomHelper::reset_random_seed(std::string_view seed_type)
{
	const auto stream = SeedStates().find(seed_type);
	// Starts the sequence again from the stored seed; an unknown name is ignored.
	if (stream != SeedStates().end()) set_random_seed(seed_type, stream->second.seed);
}

void RandomHelper::clear_random_seed(std::string_view seed_type)
{
	const auto stream = SeedStates().find(seed_type);
	if (stream != SeedStates().end()) SeedStates().erase(stream);
}

int32_t RandomHelper::random(int32_t min, int32_t max, std::string_view seed_type)
{
	return generator(seed_type, &SeedInfo::uniform).range(min, max);
}

float RandomHelper::random(float min, float max, std::string_view seed_type)
{
	return generator(seed_type, &SeedInfo::uniform).range(min, max);
}

double RandomHelper::random(double min, double max, std::string_view seed_type)
{
	return (max - min) * generator(seed_type, &SeedInfo::doubles).next_double() + min;
}

float RandomHelper::random_percent(std::string_view seed_type)
{
	return generator(seed_type, &SeedInfo::uniform).fraction();
}

bool RandomHelper::chance_check(float chance, std::string_view seed_type)
{
	// Certain outcomes are decided without a draw, so they don't advance the stream. The negated
	// comparison also catches NaN, which gives false.
	if (!(chance > 0) || chance >= 1) return chance >= 1;
	return random_percent(seed_type) < chance;
}

bool RandomHelper::chance_check(double chance, std::string_view seed_type)
{
	if (!(chance > 0) || chance >= 1) return chance >= 1;
	return random(0.0, 1.0, seed_type) < chance;
}

} // namespace hadrix
