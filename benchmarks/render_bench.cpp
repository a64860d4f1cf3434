// A busy screen: what building it and handing it over costs, beside a plain loop over the same quads.
#include "benchmarks/bench.h"
#include "engine/render/atlas.h"
#include "engine/render/draw_list.h"
#include "engine/render/look.h"
#include "engine/render/particles.h"
#include "engine/render/screen.h"
#include "engine/render/text_layout.h"

#include <SDL.h>
#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <vector>

using namespace engine;

static constexpr int FRAMES = 400;

// The middle one of all frames, in milliseconds.
template<class Work> static double measure(Screen& screen, Work&& work)
{
	std::vector<double> times;
	for (int frame = 0; frame < FRAMES; frame++) {
		screen.begin_frame();
		const auto start = std::chrono::steady_clock::now();
		work(frame);
		times.push_back(
		    std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
		SDL_RenderFlush(SDL_GetRenderer(screen.window()));
	}
	std::nth_element(times.begin(), times.begin() + FRAMES / 2, times.end());
	return times[FRAMES / 2];
}

// 18 cells with candies and levels, 30 moving pictures, 230 particles, 21 texts that change every frame.
static void build(DrawList& list, Particles& particles, int frame)
{
	static const Image *s_socket = Look::main().image("socket"), *s_candy = Look::main().image("candy"),
	                   *s_badge = Look::main().image("badge_purple"), *s_coin = Look::main().image("coin");
	static const TextStyle *s_body = Look::main().style("body"), *s_small = Look::main().style("badge");
	static const TextLayout s_level("7", s_small);
	for (int i = 0; i < 18; i++) {
		const Vec2 middle{float(i % 6) * 106 - 265, float(i / 6) * -106 - 100};
		list.image(s_socket, {middle, {0.5f, 0.5f}, 0, 0.5f}, {202, 202});
		list.image(s_candy, {middle}, {90, 90});
		list.image(s_badge, {middle + Vec2{35, -35}}, {32, 32});
		list.text(s_level, {middle + Vec2{35, -35}});
	}
	for (int i = 0; i < 30; i++) {
		const float way = float(frame) / 40 + float(i);
		list.image(s_coin, {{std::sin(way) * 300, std::cos(way * 1.3f) * 500}, {1.1f, 1.1f}, way * 20},
		           {64, 64});
	}
	for (int i = 0; i < 21; i++) {
		char text[32];
		std::snprintf(text, sizeof text, "%d coins", 100000 + frame * 37 + i * 1013);
		list.text(TextLayout(text, s_body), {{float(i % 3) * 220 - 220, 600 - float(i / 3) * 40}});
	}
	particles.draw(list, {});
}

static void copy_plainly(SDL_Renderer* renderer, SDL_Texture* texture, int quads, int frame)
{
	for (int i = 0; i < quads; i++) {
		const SDL_Rect from{i % 30 * 60, 0, 50, 50};
		const SDL_FRect to{float((i * 37 + frame) % 700), float(i * 91 % 1200), 50, 50};
		SDL_RenderCopyF(renderer, texture, &from, &to);
	}
}

BENCH(render)
{
	setenv("SDL_VIDEODRIVER", "dummy", 0);
	Screen screen("benchmark", 720, 1280);
	SDL_Renderer* renderer = SDL_GetRenderer(screen.window());
	Effect effect;
	effect.images = {Look::main().image("star")};
	effect.rate = 230;
	effect.is_looping = true;
	effect.speed = {100, 400};
	Particles particles(&effect);
	particles.set_time(2);

	DrawList list;
	const double building = measure(screen, [&](int frame) {
		list.begin(screen);
		build(list, particles, frame);
	});
	const double handing = measure(screen, [&](int) {
		screen.draw(list);
		screen.hand_over();
	});
	const int quads = list.quad_count();
	const double plain =
	    measure(screen, [&](int frame) { copy_plainly(renderer, screen.atlas().texture(), quads, frame); });
	std::printf("%d quads in %d draw calls: building %.3f ms, handing over %.3f ms; the plain loop %.3f ms\n",
	            quads, screen.draw_calls(), building, handing, plain);
}
