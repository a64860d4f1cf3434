// The board at its busiest under the fullest habitat, in the running game: what a frame costs before it is
// presented.
#include "app/program.h"
#include "benchmarks/bench.h"
#include "benchmarks/running_game.h"
#include "engine/core/loop.h"
#include "engine/input/input.h"
#include "engine/render/atlas.h"
#include "engine/render/camera.h"
#include "engine/render/screen.h"
#include "engine/ui/root.h"
#include "engine/ui/ui_camera.h"
#include "framework/runtime/device/framework_settings.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/app/main.h"
#include "game/board/board_manager.h"
#include "game/board/board_socket.h"
#include "game/board/candy.h"
#include "game/board/candy_manager.h"
#include "game/board/queue_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <thread>

using namespace game;
using engine::Loop;

static engine::Vec2 place_of(size_t socket)
{
	const engine::SceneObject& object = HUD::Bottom()->Board()->sockets()[socket]->object();
	return engine::UICamera::of(object.layer).world_to_view(object.world_position()).xy();
}

static void refill(int socket_index)
{
	BoardSocket* const socket = BoardManager::get_socket(socket_index);
	BoardManager::remove(std::dynamic_pointer_cast<Candy>(socket->BoardObject()));
	BoardManager::create_candy(socket, CandyManager::get_definition(14 + socket_index / 2),
	                           CandySource::Tutorial);
}

// In every round, five candies merge in the same frame with the candies beside them. Once their animations
// are over, new candies take the places, one a frame: a player cannot buy or open them faster.
static void keep_busy(int frame)
{
	constexpr int ROUND = 40, FIRST_REFILL = 25, NUM_CANDIES = 10;
	const int step = frame % ROUND, refilled = step - FIRST_REFILL;
	if (refilled >= 0 && refilled < NUM_CANDIES) refill(refilled);
	for (int i = 0; step == 0 && i < NUM_CANDIES; i += 2)
		BoardManager::move_object(BoardManager::get_socket(i)->BoardObject(),
		                          BoardManager::get_socket(i + 1));
}

// Measures the queue's slowest operation: a candy pushed off a full board goes to the head, and every other
// entry moves up by one position.
static void measure_long_queue()
{
	const auto definition = CandyManager::get_definition(12);
	QueueManager::enqueue(definition, 990 - QueueManager::NumQueued(), CandySource::Reward);
	const double start = processor_milliseconds();
	QueueManager::enqueue(definition, CandySource::Enqueue);
	const double time = processor_milliseconds() - start;
	std::printf("One more at the head of a queue of 990 candies: %.3f ms\n", time);
}

// Visits each habitat for the first time and reports the worst frame of all these changes.
static void measure_habitat_changes(engine::UIRoot& root, engine::Screen& screen)
{
	double worst = 0;
	for (const HabitatType habitat_type : LineageManager::ActiveHabitatTypes())
		for (int frame = 0; frame < 60; ++frame) {
			const double start = processor_milliseconds();
			screen.begin_frame();
			if (frame == 0) HabitatManager::set_active_habitat(habitat_type);
			step_frame();
			root.draw_panels(screen);
			// The frame is not presented: in software that would take minutes, and it is not measured.
			worst = std::max(worst, processor_milliseconds() - start);
		}
	std::printf("Changing habitat: the worst frame %.3f ms (at most 8)\n", worst);
}

// Rasterising is never timed, but in software it empties the processor's caches between the frames.
static void measure_busy_board(engine::UIRoot& root, engine::Screen& screen, bool is_rasterised)
{
	FrameTimes times;
	for (int frame = 0; frame < 800; ++frame) {
		const float way = float(frame) / 20;
		engine::Input::current().move({std::sin(way) * 250, -200 + std::cos(way) * 80});
		screen.begin_frame();
		const double start = processor_milliseconds();
		keep_busy(frame);
		step_frame();
		root.draw_panels(screen);
		times.add(processor_milliseconds() - start);
		if (is_rasterised)
			screen.end_frame();
		else
			std::this_thread::sleep_for(std::chrono::milliseconds(16));
	}
	std::printf("  %-24s %.3f ms a frame, one in a hundred above %.3f ms (at most 1), the worst %.3f ms\n",
	            is_rasterised ? "rasterised in software" : "idle between frames", times.median(),
	            times.percentile_99(), times.worst());
}

BENCH(board)
{
	const BenchFolder folder;
	hadrix::FrameworkSettings::Instance().m_time_servers.clear();
	Program::start();
	while (!Program::advance_to_habitat()) step_frame();
	PlayerManager::set_Level(30);
	PlayerManager::on_player_level_changed_event(1, 30);
	PlayerManager::refresh();
	fill_habitats();
	for (int i = 0; i < BoardManager::NumSockets(); ++i)
		BoardManager::create_candy(BoardManager::get_socket(i), CandyManager::get_definition(12 + i % 8),
		                           CandySource::Tutorial);
	engine::Screen screen(720, 1280);
	screen.atlas().make_sprites_in_background(); // as a window does
	engine::UIRoot& root = *Loop::current().root().in_children<engine::UIRoot>();
	for (int i = 0; i < 60; ++i) {
		step_frame();
		root.draw_frame(screen);
	}
	measure_habitat_changes(root, screen);
	HabitatManager::set_active_habitat(HabitatType::ForestAutumn); // Five animals, and leaves in the air.
	for (int i = 0; i < 120; ++i) {
		step_frame();
		root.draw_frame(screen);
	}

	if (!ScreenHabitat::IsScreenIdle())
		std::printf("The habitat is covered; the figures below mean nothing.\n");
	std::printf("Five animals over a board of %d cells, five merges at once and a candy in the hand:\n",
	            BoardManager::NumSockets());
	engine::Input::current().press(place_of(17));
	measure_busy_board(root, screen, /*is_rasterised=*/true);
	measure_busy_board(root, screen, /*is_rasterised=*/false);
	measure_long_queue();
	Loop::current().close();
}
