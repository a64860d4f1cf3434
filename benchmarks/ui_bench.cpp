// A busy screen of widgets: what a whole frame of theirs costs before it is presented.
#include "benchmarks/bench.h"
#include "engine/content/templates.h"
#include "engine/core/loop.h"
#include "engine/render/screen.h"
#include "engine/ui/label.h"
#include "engine/ui/particle_system.h"
#include "engine/ui/root.h"
#include "engine/ui/sprite.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <cstdlib>

using namespace engine;

// The middle one of many frames, in milliseconds.
template<class Work> static double measure(UIRoot& root, Screen& screen, Work&& work)
{
	constexpr int FRAMES = 400;
	std::vector<double> times;
	for (int frame = 0; frame < FRAMES; ++frame) {
		screen.begin_frame();
		const auto start = std::chrono::steady_clock::now();
		work(frame);
		Loop::current().step(1 / 60.f);
		root.draw_panels(screen);
		times.push_back(
		    std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
		screen.end_frame();
	}
	std::ranges::nth_element(times, times.begin() + FRAMES / 2);
	return times[FRAMES / 2];
}

BENCH(widgets)
{
	setenv("SDL_VIDEODRIVER", "dummy", 0);
	Screen screen(720, 1280);
	UIRoot& root = UIRoot::make(Loop::current().root());
	Templates::instantiate("play", root.object()).set_active(true);
	const double resting = measure(root, screen, [](int) {});

	SceneObject& panel = root.object().add_child("Busy");
	panel.add<UIPanel>().set_depth(50);
	std::vector<SceneObject*> moving;
	std::vector<UILabel*> labels;
	for (int i = 0; i < 60; ++i) {
		UISprite& sprite = panel.add_child("Coin").add<UISprite>();
		sprite.set_sprite_name("coin");
		moving.push_back(&sprite.object());
	}
	for (int i = 0; i < 40; ++i) {
		labels.push_back(&panel.add_child("Label").add<UILabel>());
		labels.back()->set_size_from(UIWidget::SizeFrom::Content, UIWidget::SizeFrom::Content);
		labels.back()->object().set_position({float(i % 4) * 170 - 250, float(i / 4) * 50});
	}
	const auto play = [&](int frame) {
		for (size_t i = 0; i < moving.size(); ++i) {
			const float way = float(frame) / 40 + float(i);
			moving[i]->set_position({std::sin(way) * 300, std::cos(way * 1.3f) * 500});
		}
		for (size_t i = 0; i < labels.size(); ++i)
			if (frame == 0 || i < 20) labels[i]->set_text(std::to_string(frame * 37 + int(i) * 1013));
	};
	const double busy = measure(root, screen, play);
	std::printf(
	    "widgets: %.3f ms a frame while all rests, %.3f ms with 60 moving and 20 of 40 texts changing\n",
	    resting, busy);
}
