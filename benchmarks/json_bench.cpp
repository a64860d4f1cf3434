// The framework's JSON codec beside nlohmann-json, on a server reply of about 1 MB.
#include "benchmarks/bench.h"
#include "engine/core/random.h"
#include "framework/runtime/text/json_utility.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <nlohmann/json.hpp>

using namespace engine;
using hadrix::JSONUtility;

static std::string server_reply()
{
	Random random(1);
	ValueList players;
	for (int i = 0; i < 4200; ++i) {
		ValueList scores;
		for (int k = 0; k < 5; ++k) scores.push_back(random.range(0, 1'000'000));
		players.push_back(ValueMap{{"player_id", "f3a9c0de-" + std::to_string(random.next())},
		                           {"name", i % 3 ? "Marigold the Badger" : "Zoë Þórsdóttir"},
		                           {"level", i % 90},
		                           {"is_friend", i % 7 == 0},
		                           {"guild", nullptr},
		                           {"rating", random.range(0, 100'000) / 64.0},
		                           {"latitude", random.next_double() * 180 - 90},
		                           {"last_seen", "2024-11-05 14:03:09"},
		                           {"scores", std::move(scores)}});
	}
	return *JSONUtility::encode_json(ValueMap{{"status", "ok"}, {"players", std::move(players)}});
}

// The best of several runs, in milliseconds.
template<class F> static double best_time(F&& work)
{
	double best = 1e9;
	for (int i = 0; i < 40; ++i) {
		const auto start = std::chrono::steady_clock::now();
		work();
		best = std::min(
		    best,
		    std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
	}
	return best;
}

BENCH(json)
{
	const std::string text = server_reply();
	const Value value = JSONUtility::decode_json(text);
	const auto other = nlohmann::json::parse(text);
	std::printf("JSON of %zu KB         ours  nlohmann\n", text.size() / 1024);
	std::printf("  reading (ms)      %6.2f  %8.2f\n", best_time([&] { JSONUtility::decode_json(text); }),
	            best_time([&] { (void)nlohmann::json::parse(text); }));
	std::printf("  writing (ms)      %6.2f  %8.2f\n", best_time([&] { JSONUtility::encode_json(value); }),
	            best_time([&] { (void)other.dump(-1, ' ', true); }));
}
