// Particle effects: their parameters and their simulation.
#pragma once

#include "engine/values/curve.h"
#include "engine/values/math.h"

#include <cstdint>
#include <string>
#include <vector>

namespace engine {

class DrawList;
struct Image;
struct Place;

// The parameters of an effect. Lengths are in view units, times in seconds. A Span is a random range.
struct Effect {
	struct Span {
		float least = 0, greatest = 0;
	};

	std::string name;
	std::vector<const Image*> images; // each particle picks one at random
	float delay = 0, duration = 1;    // start and length of the emission
	bool is_looping = false;
	bool is_settled = false; // a looping effect starts as if it had been running for long
	float rate = 0;          // particles per second
	int burst = 0;           // particles emitted at the start of each cycle
	Span life{1, 1};
	Span size{32, 32};
	Span speed, direction{0, 360}; // degrees, 0 to the right, counter-clockwise
	Span turn, spin;               // degrees, and degrees per second
	float gravity = 0;             // downwards, units per second squared
	float drag = 0;                // fraction of the speed that is lost in the first second
	Vec2 area;                     // size of the box in which particles spawn
	Color color, color_end;        // from birth to death
	Curve growth;                  // size factor over a life from 0 to 1; constant if empty
	Curve fade;                    // alpha factor over the same range

	float length() const { return delay + duration + life.greatest; } // until the last particle dies
};

// One running effect. The same seed always gives the same particles, so it can be set to any time.
class Particles {
public:
	explicit Particles(const Effect* effect = nullptr, uint32_t seed = 1) : m_effect(effect), m_seed(seed) {}

	void play();                           // Restarts the effect if it has finished.
	void stop() { m_is_emitting = false; } // Existing particles live on.
	void clear() { m_particles.clear(); }
	void set_time(float time); // Jumps to that many seconds after the start.
	void advance(float delta);

	const Effect* effect() const { return m_effect; }
	float time() const { return float(m_time); }
	bool is_playing() const { return m_is_emitting || !m_particles.empty(); }
	bool is_emitting() const { return m_is_emitting; }
	int count() const { return int(m_particles.size()); }
	void draw(DrawList& list, const Place& place, Color color = {}) const;

private:
	struct Particle {
		double born;
		float life;
		uint32_t chance;
	};
	void emit(double from, double to);
	void add(double born);

	const Effect* m_effect;
	std::vector<Particle> m_particles;
	uint32_t m_seed, m_born = 0;
	double m_time = 0; // a float would lose the short frames of an effect that runs for hours
	bool m_is_emitting = false, m_has_run = false; // m_has_run: advanced since the time was set
};

} // namespace engine
