// What the benchmarks of the running game have in common.
#pragma once

#include "engine/core/function.h"

#include <string>
#include <vector>

namespace engine {
class Screen;
}

// An empty data folder for the game, deleted with this object. Also selects a video driver without a display.
class BenchFolder {
public:
	BenchFolder();
	~BenchFolder();

private:
	std::string m_path = "/tmp/tallowick-bench-XXXXXX";
};

// The processor time of some frames, in milliseconds.
class FrameTimes {
public:
	void add(double time);
	void add(const FrameTimes& other);
	double median() const { return m_sorted[m_sorted.size() / 2]; }
	double percentile_99() const { return m_sorted[m_sorted.size() * 99 / 100]; }
	double worst() const { return m_sorted.back(); }

private:
	std::vector<double> m_sorted;
};

void step_frame(); // one sixtieth of a second, also on the device's clock

// Steps and paints `count` frames, each after `prepare`, which counts as part of it. They are not presented.
FrameTimes run_frames(engine::Screen& screen, int count, const std::function<void(int frame)>& prepare = {});

// Gives the player every habitat with all its animals, each under a feed boost.
void fill_habitats();
