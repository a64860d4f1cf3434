#include "engine/render/particles.h"

#include "engine/render/draw_list.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace engine {

// Returns a random number from 0 to below 1, always the same one for a particle's `chance` and that quality.
static float pick(uint32_t chance, uint32_t quality)
{
	uint32_t x = chance * 0x9E3779B9u + quality * 0x85EBCA6Bu;
	x = (x ^ x >> 16) * 0x7FEB352Du;
	x = (x ^ x >> 15) * 0x846CA68Bu;
	return float((x ^ x >> 16) >> 8) / float(1 << 24);
}

static float pick(uint32_t chance, uint32_t quality, const Effect::Span& span)
{
	return lerp(span.least, span.greatest, pick(chance, quality));
}

static Vec2 turned(Vec2 v, float degrees)
{
	if (degrees == 0) return v;
	const float angle = degrees * std::numbers::pi_v<float> / 180;
	const float sine = std::sin(angle), cosine = std::cos(angle);
	return {v.x * cosine - v.y * sine, v.x * sine + v.y * cosine};
}

enum Quality : uint32_t { LIFE, SIZE, SPEED, DIRECTION, TURN, SPIN, ACROSS, UP, IMAGE };

void Particles::add(double born)
{
	const uint32_t chance = m_seed * 7919 + m_born++;
	m_particles.push_back({born, pick(chance, LIFE, m_effect->life), chance});
}

// Creates the particles that are due at a time in [from, to). Times are seconds since the effect started.
void Particles::emit(double from, double to)
{
	const Effect& e = *m_effect;
	const double length = std::max(e.duration, 0.01f);
	const double end = e.is_looping ? to : std::min(to, e.delay + length);
	const auto first = [&](double step) {
		const double index = std::ceil((from - e.delay) / step);
		return e.is_settled ? index : std::max(0.0, index);
	};
	if (e.burst > 0)
		for (double i = first(length); e.delay + i * length < end; i++)
			for (int k = 0; k < e.burst; k++) add(e.delay + i * length);
	if (e.rate <= 0) return;
	const double interval = 1 / double(e.rate);
	for (double i = first(interval); e.delay + i * interval < end; i++) add(e.delay + i * interval);
}

void Particles::play()
{
	if (!is_playing() && (m_has_run || m_time == 0)) set_time(0);
	m_is_emitting = true;
}

void Particles::advance(float delta)
{
	if (!m_effect || !is_playing()) return;
	m_has_run = true;
	const double before = m_time;
	m_time += delta;
	if (m_is_emitting) emit(before, m_time);
	std::erase_if(m_particles, [this](const Particle& p) { return m_time - p.born >= p.life; });
	if (!m_effect->is_looping && m_time >= m_effect->delay + m_effect->duration) m_is_emitting = false;
}

void Particles::set_time(float time)
{
	clear();
	m_has_run = false;
	m_time = time;
	m_born = 0;
	if (!m_effect) return;
	emit(m_effect->is_looping ? time - m_effect->life.greatest : 0, time);
	std::erase_if(m_particles, [this](const Particle& p) { return m_time - p.born >= p.life; });
}

void Particles::draw(DrawList& list, const Place& place, Color color) const
{
	if (!m_effect || m_effect->images.empty()) return;
	const Effect& e = *m_effect;
	const float largest = std::max(e.size.greatest, 0.01f); // one stamp serves all sizes
	std::vector<Stamp> stamps;
	for (const Image* const image : e.images)
		stamps.push_back(list.make_stamp(image, {largest, largest}, place.detail));
	// Drag makes the speed decay exponentially, at this rate a second.
	const float loss = -std::log(1 - std::clamp(e.drag, 0.f, 0.99f));
	for (const Particle& p : m_particles) {
		const auto chance = [&](Quality quality, const Effect::Span& span) {
			return pick(p.chance, quality, span);
		};
		const float age = float(m_time - p.born), part = age / p.life;
		const float way = loss > 0 ? (1 - std::exp(-loss * age)) / loss : age;
		Vec2 offset = turned({chance(SPEED, e.speed) * way, 0}, chance(DIRECTION, e.direction));
		offset.x += e.area.x * (pick(p.chance, ACROSS) - 0.5f);
		offset.y += e.area.y * (pick(p.chance, UP) - 0.5f) - e.gravity * age * age / 2;
		float scale = chance(SIZE, e.size) / largest;
		if (!e.growth.empty()) scale *= e.growth.evaluate(part);
		Color shade = lerp(e.color, e.color_end, part) * color;
		if (!e.fade.empty()) shade.a *= std::clamp(e.fade.evaluate(part), 0.f, 1.f);
		const Place where{place.position + turned(offset * place.scale, place.turn), place.scale * scale,
		                  place.turn + chance(TURN, e.turn) + chance(SPIN, e.spin) * age, place.detail};
		const auto image = size_t(pick(p.chance, IMAGE) * float(e.images.size()));
		list.image(stamps[image], where, shade);
	}
}

} // namespace engine
