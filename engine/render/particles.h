// Particle effects: a few numbers that describe them, and what runs them.
#pragma once

#include "engine/core/curve.h"
#include "engine/core/math.h"

#include <cstdint>
#include <string>
#include <vector>

namespace engine {

class DrawList;
struct Image;
struct Place;

// Lengths are units of the view, times seconds. A span is the least and the greatest of what chance may draw.
struct Effect {
	struct Span {
		float least = 0, greatest = 0;
	};

	std::string name;
	std::vector<const Image*> images; // one by chance for each particle
	float delay = 0, duration = 1;    // when particles begin to come, and for how long
	bool is_looping = false;
	float rate = 0; // particles a second
	int burst = 0;  // particles at once, at each beginning
	Span life{1, 1};
	Span size{32, 32};
	Span speed, direction{0, 360}; // degrees, 0 to the right, counter-clockwise
	Span turn, spin;               // degrees, and degrees a second
	float gravity = 0;             // downwards, units a second and second
	float drag = 0;                // part of the speed that is lost in the first second
	Vec2 area;                     // of the box in which they begin
	Color color, color_end;        // from birth to death
	Curve growth;                  // of the size, over a life from 0 to 1; none: it stays
	Curve fade;                    // of the alpha, likewise

	float length() const { return delay + duration + life.greatest; } // until the last one is gone
};

// One running effect. The same seed always gives the same particles, so it can be set to any time.
class Particles {
public:
	explicit Particles(const Effect* effect = nullptr, uint32_t seed = 1) : m_effect(effect), m_seed(seed) {}

	void play();                           // one that is over begins anew
	void stop() { m_is_emitting = false; } // those that are out finish their course
	void clear() { m_particles.clear(); }
	void set_time(float time); // as if it had played from its beginning
	void advance(float delta);

	const Effect* effect() const { return m_effect; }
	float time() const { return m_time; }
	bool is_playing() const { return m_is_emitting || !m_particles.empty(); }
	bool is_emitting() const { return m_is_emitting; }
	int count() const { return int(m_particles.size()); }
	void draw(DrawList& list, const Place& place, Color color = {}) const;

private:
	struct Particle {
		float born, life;
		uint32_t chance;
	};
	void emit(float from, float to);
	void add(float born);

	const Effect* m_effect;
	std::vector<Particle> m_particles;
	uint32_t m_seed, m_born = 0;
	float m_time = 0;
	bool m_is_emitting = false, m_has_run = false; // has run: since its time was set
};

} // namespace engine
