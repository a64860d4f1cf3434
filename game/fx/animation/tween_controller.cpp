#include "game/fx/animation/tween_controller.h"

#include "engine/motion/tween.h"
#include "engine/ui/particle_system.h"
#include "framework/runtime/lifecycle/coroutine_helper.h"
#include "game/fx/sound/sound_manager.h"
#include "game/ui/helpers/ui_helper_motion.h"

#include <algorithm>
#include <functional>

namespace game {

// ---- One group

float TweenController::Settings::Duration() const { return m_delay + UIHelper::get_duration(m_tweens); }

void TweenController::Settings::set_particles_active(bool is_active)
{
	for (const auto& particles : m_particles)
		if (particles) particles->object().set_active(is_active);
}

void TweenController::Settings::play()
{
	set_particles_active(true);
	UIHelper::play(m_particles);
	UIHelper::play(m_tweens, m_forward, m_reset);
	m_has_played = true;
	if (m_sound_type != SoundType::Invalid) SoundManager::play_sound(m_sound_type, m_delay_sound, 1);
}

void TweenController::Settings::reset()
{
	m_has_played = false;
	UIHelper::reset(m_tweens, /*is_relative=*/true);
}

void TweenController::Settings::skip()
{
	m_has_played = true;
	UIHelper::skip(m_tweens);
	stop_particles();
}

void TweenController::Settings::stop()
{
	UIHelper::stop(m_tweens);
	stop_particles();
}

void TweenController::Settings::sample(float value) { UIHelper::sample(m_tweens, value); }

void TweenController::Settings::stop_particles()
{
	UIHelper::stop(m_particles, m_particle_clear);
	init();
}

void TweenController::Settings::init()
{
	if (m_particle_set_inactive) set_particles_active(false);
}

void TweenController::Settings::on_disable()
{
	if (!m_play_on_enable_once) m_has_played = false;
	stop_particles();
}

bool TweenController::Settings::is_playing() const { return UIHelper::is_any_playing_once(m_tweens); }

bool TweenController::Settings::contains(const engine::Component* tween_or_particles) const
{
	const auto is_it = [&](const auto& each) { return each && each.get() == tween_or_particles; };
	return std::ranges::any_of(m_tweens, is_it) || std::ranges::any_of(m_particles, is_it);
}

// ---- The controller

float TweenController::play(bool is_on_enable)
{
	object().set_active(true);
	float longest = 0;
	for (size_t i = 0; i < m_settings.size(); ++i) {
		Settings& group = m_settings[i];
		const bool is_wanted = group.m_play_on_enable_once ? !group.m_has_played : group.m_play_on_enable;
		if (is_on_enable && !is_wanted) continue;
		m_waiting[i].stop();
		longest = std::max(longest, group.Duration());
		if (group.m_delay == 0) {
			group.play();
			continue;
		}
		if (group.m_reset) group.reset();
		hadrix::CoroutineHelper::wait_to_call(
		    this, [this, i] { m_settings[i].play(); }, m_waiting[i], group.m_delay);
	}
	return longest;
}

template<class F> void TweenController::each_from_last(F call)
{
	m_waiting.clear();
	for (size_t i = m_settings.size(); i-- > 0;) call(m_settings[i]);
}

void TweenController::reset() { each_from_last(std::mem_fn(&Settings::reset)); }
void TweenController::skip() { each_from_last(std::mem_fn(&Settings::skip)); }
void TweenController::stop() { each_from_last(std::mem_fn(&Settings::stop)); }
void TweenController::sample(float value)
{
	object().set_active(true);
	each_from_last([&](Settings& group) { group.sample(value); });
}

bool TweenController::is_playing() const
{
	return std::ranges::any_of(m_settings, std::mem_fn(&Settings::is_playing));
}

float TweenController::get_duration() const
{
	float longest = 0;
	for (const Settings& group : m_settings) longest = std::max(longest, group.Duration());
	return longest;
}

float TweenController::get_duration(size_t index) const
{
	return index < m_settings.size() ? m_settings[index].Duration() : 0;
}

bool TweenController::contains(const engine::Component* tween_or_particles) const
{
	return std::ranges::any_of(m_settings,
	                           [&](const Settings& group) { return group.contains(tween_or_particles); });
}

void TweenController::on_wake()
{
	ValidationBehavior::on_wake();
	for (Settings& group : m_settings) group.init();
}

void TweenController::on_enable()
{
	ValidationBehavior::on_enable();
	play(/*is_on_enable=*/true);
}

void TweenController::on_disable()
{
	for (Settings& group : m_settings) group.on_disable();
}

} // namespace game
