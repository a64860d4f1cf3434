// A frame of a large scene without drawing: 5,000 objects, of which 500 have a component that updates, and
// 1,000 routines that wait.
#include "benchmarks/bench.h"
#include "engine/core/loop.h"

#include <algorithm>
#include <chrono>
#include <cstdio>

using namespace engine;

namespace {

struct Busy : Component {
	COMPONENT(Busy, Component)
	double seconds = 0;
	void on_frame(float delta) override { seconds += delta; }
};

struct Patient : Component {
	COMPONENT(Patient, Component)
	Routine wait_long() { co_await after(1e6); }
};

} // namespace

BENCH(kernel)
{
	SceneObject& scene = Loop::current().root().add_child("scene");
	for (int i = 0; i < 5000; ++i) {
		SceneObject& object = scene.add_child("object " + std::to_string(i));
		if (i % 10 == 0) object.add<Busy>();
		if (i % 5 != 0) continue;
		Patient& patient = object.add<Patient>();
		patient.start_routine(patient.wait_long());
	}
	Loop::current().step(1 / 60.f); // the one in which everything starts

	std::vector<double> frames(2000);
	for (double& frame : frames) {
		const auto start = std::chrono::steady_clock::now();
		Loop::current().step(1 / 60.f);
		frame = std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
	}
	std::ranges::sort(frames);
	std::printf("A frame of 5,000 objects (ms): %.4f, at worst %.4f\n", frames[frames.size() / 2],
	            frames.back());
	scene.destroy();
	Loop::current().step(1 / 60.f);
}
