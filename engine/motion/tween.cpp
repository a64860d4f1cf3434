#include "engine/motion/tween.h"

#include <algorithm>
#include <cmath>

namespace engine {

float Tween::play_time() const
{
	return m_style == Style::Once ? std::max(0.f, m_duration) + std::max(0.f, m_delay) : 0;
}

// A tween starts disabled unless it plays automatically or play() was already called.
void Tween::on_wake()
{
	if (!m_was_played && !m_plays_by_itself) set_enabled(false);
}

void Tween::set_plays_by_itself(bool plays)
{
	m_plays_by_itself = plays;
	if (plays) set_enabled(true);
}

void Tween::on_enable()
{
	if (m_plays_by_itself && !m_was_played) ResetToBeginning();
	m_is_running = true;
}

float Tween::play(bool forward, bool reset)
{
	m_direction = forward ? 1 : -1;
	m_wait = m_delay;
	m_is_running = m_was_played = true;
	if (forward && reset) ResetToBeginning();
	set_enabled(true);
	return play_time();
}

void Tween::ResetToBeginning()
{
	m_direction = 1;
	m_wait = m_delay;
	sample(0, false);
}

void Tween::sample(float factor, bool is_finished)
{
	m_factor = std::clamp(factor, 0.f, 1.f);
	OnUpdate(m_curve.empty() ? m_factor : m_curve.evaluate(m_factor), is_finished);
}

void Tween::skip()
{
	if (m_style != Style::Once) return;
	sample(1, true);
	stop();
}

void Tween::on_frame(float delta)
{
	if (!m_is_running) return;
	const float waited = std::min(m_wait, delta);
	m_wait -= waited;
	if (m_wait > 0) return;
	const float step = m_duration > 0 ? (delta - waited) / m_duration : 1;
	const float factor = m_factor + m_direction * step;
	if (m_style == Style::Once) {
		const bool is_over = m_direction > 0 ? factor >= 1 : factor <= 0;
		sample(factor, is_over);
		if (is_over) finish();
		return;
	}
	if (m_style == Style::Loop) return sample(factor - std::floor(factor), false);
	const float way =
	    std::fmod((m_direction > 0 ? m_factor : 2 - m_factor) + step, 2.f); // there and back is 2
	m_direction = way < 1 ? 1 : -1;
	sample(way < 1 ? way : 2 - way, false);
}

void Tween::finish()
{
	m_is_running = false;
	if (!m_plays_by_itself) set_enabled(false);
	m_on_finished();
}

float play(const std::vector<Ref<Tween>>& tweens, bool forward, bool reset, Ref<Tween>* last)
{
	float longest = 0;
	Ref<Tween> longest_one;
	for (const Ref<Tween>& tween : tweens) {
		if (!tween) continue;
		const float time = tween->play(forward, reset);
		if (longest_one && time <= longest) continue;
		longest = time;
		longest_one = tween;
	}
	if (last) *last = longest_one;
	return longest;
}

} // namespace engine
