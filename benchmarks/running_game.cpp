#include "benchmarks/running_game.h"

#include "benchmarks/bench.h"
#include "engine/core/loop.h"
#include "engine/render/screen.h"
#include "engine/system/files.h"
#include "engine/system/http.h"
#include "engine/ui/root.h"
#include "engine/values/date.h"
#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/board/board_manager.h"
#include "game/board/candy.h"
#include "game/board/candy_manager.h"
#include "game/habitat_ui/habitat/widget_habitat_complete.h"

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <stdexcept>
#include <thread>

using namespace game;
using engine::Loop;

BenchFolder::BenchFolder()
{
	if (!mkdtemp(m_path.data())) throw std::runtime_error("no temporary folder can be made");
	engine::set_data_folder(m_path);
	setenv("SDL_VIDEODRIVER", "dummy", 0);
}

BenchFolder::~BenchFolder()
{
	engine::LocalHosts::wait_until_idle();
	engine::delete_recursively(m_path);
}

void FrameTimes::add(double time) { m_sorted.insert(std::ranges::upper_bound(m_sorted, time), time); }

void FrameTimes::add(const FrameTimes& other)
{
	for (const double time : other.m_sorted) add(time);
}

void step_frame()
{
	engine::Date::set_utc_now(engine::Date::utc_now().add_seconds(1 / 60.0));
	Loop::current().step(1 / 60.f);
}

FrameTimes run_frames(engine::Screen& screen, int count, const std::function<void(int)>& prepare)
{
	engine::UIRoot& root = *Loop::current().root().in_children<engine::UIRoot>();
	FrameTimes times;
	for (int frame = 0; frame < count; ++frame) {
		screen.begin_frame();
		const double start = processor_milliseconds();
		if (prepare) prepare(frame);
		step_frame();
		root.draw_panels(screen);
		times.add(processor_milliseconds() - start);
		std::this_thread::sleep_for(std::chrono::milliseconds(2)); // for the threads that load and paint
	}
	return times;
}

void fill_habitats()
{
	EggManager::set_ActiveObjective(nullptr); // The meals would fill the board with eggs.
	while (BoardManager::remove(BoardManager::get_egg(), HabitatType::Invalid)) {}
	const auto celebration = Loop::current().root().in_children<WidgetHabitatComplete>();
	for (const HabitatType habitat_type : LineageManager::ActiveHabitatTypes()) {
		HabitatManager::acquire_habitat(habitat_type);
		celebration->set_viewed(habitat_type, true);
		AnimalManager::create_animals(HabitatManager::get_animal_types(habitat_type), AnimalSource::Debug);
		for (const Ptr<Animal>& animal : HabitatManager::get_animals(habitat_type)) {
			animal->assign_feed_goal(12);
			animal->feed(BoardManager::create_candy(CandyManager::get_definition(20), CandySource::Tutorial));
			animal->assign_feed_goal(12);
		}
	}
}
