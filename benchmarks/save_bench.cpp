// Measures the main thread's share of saving 20,000 values, and the cost of values written every frame.
#include "benchmarks/bench.h"
#include "engine/system/files.h"
#include "game/save/saved.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>

using game::SaveSystem;

static double milliseconds(auto&& work)
{
	const auto start = std::chrono::steady_clock::now();
	work();
	return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

BENCH(save)
{
	char folder[] = "/tmp/save_bench.XXXXXX";
	if (!mkdtemp(folder)) return;
	engine::set_data_folder(folder);
	for (int i = 0; i < 5000; ++i) {
		char key[64];
		std::snprintf(key, sizeof key, "Animal::%08XLevel", unsigned(i));
		SaveSystem::set_int(key, i);
		SaveSystem::set_float(key, float(i));
		SaveSystem::set_double(key, i);
		SaveSystem::set_string(key, "f3a9c0de-7d1b-4a55-9a3e-0c5d6e7f8a9b");
	}
	double best = 1e9;
	for (int i = 0; i < 40; ++i) {
		SaveSystem::increment_int("Bench::Round", 1);
		best = std::min(best, milliseconds([] { SaveSystem::save_game_state(); }));
		SaveSystem::finish_writing();
	}
	game::Saved<double> time{"Main::PlayTimeSeconds"};
	const double writes = milliseconds([&] {
		for (int i = 0; i < 1'000'000; ++i) time += 0.016;
	});
	std::printf("Save of 20,000 values    main thread  %.2f ms (at most 5)\n", best);
	std::printf("  writing a field                      %.1f ns\n", writes);
	engine::delete_recursively(folder);
}
