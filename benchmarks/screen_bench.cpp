// A busy screen: what a frame costs before it is presented, beside a plain loop over as many quads.
#include "benchmarks/bench.h"
#include "engine/content/templates.h"
#include "engine/core/loop.h"
#include "engine/motion/tween_values.h"
#include "engine/render/atlas.h"
#include "engine/render/screen.h"
#include "engine/ui/label.h"
#include "engine/ui/particle_system.h"
#include "engine/ui/root.h"

#include <SDL.h>
#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <vector>

using namespace engine;

// Of this thread: neighbours on a busy machine don't count.
static double processor_milliseconds()
{
	timespec time{};
	clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
	return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

// The middle one of many frames.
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

static void copy_plainly(const Screen& screen, int quads, int frame)
{
	for (int i = 0; i < quads; ++i) {
		const SDL_Rect from{i % 30 * 60, 0, 50, 50};
		const SDL_FRect to{float((i * 37 + frame) % 700), float(i * 91 % 1200), 50, 50};
		SDL_RenderCopyF(screen.renderer(), screen.atlas().texture(), &from, &to);
	}
}

// Half of the labels say something else in every frame.
static void change_labels(const SceneObject& busy, int frame)
{
	const std::vector<UILabel*> labels = busy.all_in_children<UILabel>();
	for (size_t i = 0; i < labels.size(); i += 2)
		labels[i]->set_text(std::to_string(100'000 + frame * 37 + int(i) * 1013));
}

BENCH(screen)
{
	setenv("SDL_VIDEODRIVER", "dummy", 0);
	Screen screen("benchmark", 720, 1280);
	UIRoot& root = UIRoot::make(Loop::current().root());
	SceneObject& busy = Templates::instantiate("busy", root.object());
	busy.set_active(true);
	for (int frame = 0; frame < 180; ++frame) Loop::current().step(1 / 60.f); // until the particles are out

	const double whole = measure(screen, [&](int frame) {
		change_labels(busy, frame);
		Loop::current().step(1 / 60.f);
		root.draw_panels(screen);
		screen.hand_over();
	});
	const int quads = screen.quad_count(), calls = screen.draw_calls();
	const double plain = measure(screen, [&](int frame) { copy_plainly(screen, quads, frame); });
	std::printf("18 filled cells, %zu moving widgets, %d particles, %zu labels: %d quads in %d draw calls\n",
	            busy.all_in_children<TweenValues>().size(), busy.in_children<ParticleSystem>()->count(),
	            busy.all_in_children<UILabel>().size(), quads, calls);
	std::printf("  a frame        %.3f ms   (at most 1)\n", whole);
	std::printf("  a plain loop   %.3f ms   (the frame at most 3 times this: %.1f)\n", plain, whole / plain);
}
