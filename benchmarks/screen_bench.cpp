// A busy screen: what a frame costs before it is presented, beside a plain loop that draws the same quads.
#include "benchmarks/bench.h"
#include "benchmarks/running_game.h"
#include "engine/content/templates.h"
#include "engine/core/loop.h"
#include "engine/motion/tween.h"
#include "engine/render/atlas.h"
#include "engine/render/draw_list.h"
#include "engine/render/screen.h"
#include "engine/ui/label.h"
#include "engine/ui/particle_system.h"
#include "engine/ui/root.h"

#include <SDL.h>
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <vector>

using namespace engine;

// The median over many frames.
template<class Work> static double measure(Screen& screen, Work&& work)
{
	constexpr int FRAMES = 400;
	std::vector<double> times;
	for (int frame = 0; frame < FRAMES; ++frame) {
		screen.begin_frame();
		const double start = processor_milliseconds();
		work(frame);
		times.push_back(processor_milliseconds() - start);
		SDL_RenderFlush(screen.renderer());
	}
	std::ranges::nth_element(times, times.begin() + FRAMES / 2);
	return times[FRAMES / 2];
}

// What a plain loop needs to draw one of the quads.
struct Copy {
	SDL_Rect from;
	SDL_FRect to;
	double turn; // degrees, clockwise
	SDL_Color color;
	SDL_RendererFlip flip;
};

static std::vector<Copy> copies_of(const Screen& screen)
{
	const float size = float(screen.atlas().size());
	std::vector<Copy> copies;
	const std::vector<Vertex>& vertices = screen.vertices();
	for (size_t i = 0; i < vertices.size(); i += 4) {
		const Vertex &a = vertices[i], &b = vertices[i + 1], &c = vertices[i + 2], &d = vertices[i + 3];
		const float width = std::hypot(b.x - a.x, b.y - a.y), height = std::hypot(c.x - a.x, c.y - a.y);
		const Vec2 middle{(a.x + d.x) / 2, (a.y + d.y) / 2};
		const int flip = (b.u < a.u ? SDL_FLIP_HORIZONTAL : 0) | (c.v < a.v ? SDL_FLIP_VERTICAL : 0);
		copies.push_back(
		    {{int(std::min(a.u, b.u) * size), int(std::min(a.v, c.v) * size),
		      std::max(1, int(std::abs(b.u - a.u) * size)), std::max(1, int(std::abs(c.v - a.v) * size))},
		     {middle.x - width / 2, middle.y - height / 2, width, height},
		     std::atan2(b.y - a.y, b.x - a.x) * 180 / M_PI,
		     {uint8_t(a.color), uint8_t(a.color >> 8), uint8_t(a.color >> 16), uint8_t(a.color >> 24)},
		     SDL_RendererFlip(flip)});
	}
	return copies;
}

static void draw_plainly(const Screen& screen, const std::vector<Copy>& copies)
{
	SDL_Renderer* const renderer = screen.renderer();
	SDL_Texture* const texture = screen.atlas().texture();
	for (const Copy& copy : copies) {
		SDL_SetTextureColorMod(texture, copy.color.r, copy.color.g, copy.color.b);
		SDL_SetTextureAlphaMod(texture, copy.color.a);
		if (copy.turn == 0 && copy.flip == SDL_FLIP_NONE)
			SDL_RenderCopyF(renderer, texture, &copy.from, &copy.to);
		else
			SDL_RenderCopyExF(renderer, texture, &copy.from, &copy.to, copy.turn, nullptr, copy.flip);
	}
}

// A quarter of the labels say something else in every frame.
static void change(const std::vector<UILabel*>& labels, int frame)
{
	for (size_t i = 0; i < labels.size(); i += 4)
		labels[i]->set_text(std::to_string(100'000 + frame * 37 + int(i) * 1013));
}

BENCH(screen)
{
	setenv("SDL_VIDEODRIVER", "offscreen", 0); // OpenGL, as in the game's window, without a display
	const BenchFolder folder;                  // The player's own folder would decide how the window opens.
	Screen screen("benchmark", 720, 1280);
	UIRoot& root = UIRoot::make(Loop::current().root());
	SceneObject& busy = Templates::instantiate("busy", root.object());
	busy.set_active(true);
	for (int frame = 0; frame < 180; ++frame) Loop::current().step(1 / 60.f); // until the particles are out

	const std::vector<UILabel*> labels = busy.all_in_children<UILabel>();
	const double whole = measure(screen, [&](int frame) {
		change(labels, frame);
		Loop::current().step(1 / 60.f);
		root.draw_panels(screen);
		screen.hand_over();
	});
	const std::vector<Copy> copies = copies_of(screen);
	const int calls = screen.draw_calls();
	const double plain = measure(screen, [&](int) { draw_plainly(screen, copies); });
	std::printf("18 filled cells, %td moving widgets, %d particles, %zu labels: %zu quads in %d draw calls\n",
	            std::ranges::count_if(busy.all_in_children<Tween>(), &Tween::is_playing),
	            busy.in_children<ParticleSystem>()->count(), labels.size(), copies.size(), calls);
	std::printf("  a frame        %.3f ms   (at most 1)\n", whole);
	std::printf("  a plain loop   %.3f ms   (the frame at most 3 times this: %.1f)\n", plain, whole / plain);
}
