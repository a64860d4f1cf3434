// The cost of the profit tick for a player who owns every species.
#include "app/program.h"
#include "benchmarks/bench.h"
#include "engine/core/loop.h"
#include "engine/system/files.h"
#include "engine/values/date.h"
#include "framework/runtime/device/framework_settings.h"
#include "game/animals/animal_definition.h"
#include "game/animals/animal_manager.h"
#include "game/app/main.h"
#include "game/economy/profit/profit_manager.h"
#include "game/enums/animal_source.h"

#include <cstdio>
#include <cstdlib>

using namespace game;

static constexpr float FRAME = 1 / 60.f;

static void advance_clock() { engine::Date::set_utc_now(engine::Date::utc_now().add_seconds(FRAME)); }

BENCH(profit)
{
	char folder[] = "/tmp/profit_bench.XXXXXX";
	if (!mkdtemp(folder)) return;
	engine::set_data_folder(folder);
	hadrix::FrameworkSettings::Instance().m_time_servers.clear();
	Program::start();
	while (!Main::IsGamePlayable()) {
		advance_clock();
		engine::Loop::current().step(FRAME);
	}
	for (const Ptr<AnimalDefinition>& definition : AnimalManager::get_definitions())
		AnimalManager::create_animal(definition, AnimalSource::UnitTest);

	constexpr int NUM_FRAMES = 6000;
	double total = 0;
	for (int frame = 0; frame < NUM_FRAMES; ++frame) {
		advance_clock();
		Main::update_times();
		const double start = processor_milliseconds();
		ProfitManager::tick();
		total += processor_milliseconds() - start;
	}
	std::printf("The profit tick of %d animals: %.4f ms a frame (at most 0.05)\n",
	            AnimalManager::NumAnimals(), total / NUM_FRAMES);
	engine::Loop::current().close();
	engine::delete_recursively(folder);
}
