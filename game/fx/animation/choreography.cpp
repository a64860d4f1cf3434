#include "game/fx/animation/choreography.h"

#include "engine/motion/tween.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "framework/runtime/lifecycle/coroutine_helper.h"
#include "framework/runtime/numbers/random_helper.h"
#include "game/app/main.h"
#include "game/fx/sound/sound_manager.h"
#include "game/resources/attach_resource.h"
#include "game/ui/helpers/ui_helper_looks.h"
#include "game/ui/helpers/ui_helper_motion.h"
#include "game/ui/widgets/widget_image.h"

#include <algorithm>
#include <cmath>

namespace game {

using hadrix::CoroutineHelper;
using hadrix::RandomHelper;

static constexpr const char* PATH_FINISHED_ACTION = "on_path_finished";
static constexpr float DESTROY_DELAY = 1; // seconds

void Choreography::Options::copy(const Options& other)
{
	if (this == &other) return;
	std::vector<Options> sub_options = other.SubOptions.empty() ? SubOptions : other.SubOptions;
	*this = Options(other); // the other may be one of the SubOptions that this replaces
	SubOptions = std::move(sub_options);
}

void Choreography::Options::reset() { *this = {}; }

// ---- Starting

void Choreography::play(std::function<void()> on_flight_end)
{
	m_options.reset();
	if (on_flight_end) m_options.BezierOptions.OnFinishedEvent.add(std::move(on_flight_end));
	play(m_options);
}

void Choreography::play(const game::BezierPath::Options& bezier_options)
{
	m_options = {.BezierOptions = bezier_options};
	play(m_options);
}

void Choreography::play(const Options& options)
{
	stop_phase_waits(); // an earlier run that is still landing must not finish this one
	m_is_playing = m_is_finish_due = true;
	object().set_active(true);
	reset_to_begining(options);
	m_show_routine.start(this, show_routine());
}

void Choreography::reset_to_begining()
{
	m_options.reset();
	reset_to_begining(m_options);
}

void Choreography::reset_to_begining(const Options& options)
{
	m_options.copy(options);
	m_options.BezierOptions.clear_event(this, PATH_FINISHED_ACTION);
	refresh_contents();
	for (const Tweens* tweens : {&m_tweens_land, &m_tweens_path, &m_tweens_show})
		UIHelper::reset(*tweens, /*is_relative=*/true);
	m_bezier->reset_to_beginning(m_options.BezierOptions);
	reset_target();
}

void Choreography::refresh_contents()
{
	if (m_label) {
		if (!m_options.Text.empty()) m_label->set_text(m_options.Text);
		m_label->set_alpha(m_options.Text.empty() ? 0 : 1);
	}
	if (m_icon && !m_options.SpriteName.empty()) {
		m_icon->set_sprite(m_options.SpriteName);
		UIHelper::set_alpha(m_icon->Sprite(), 1);
	}
	if (m_widget_attach) QuibHelper::attach_resource(m_options.WidgetID, m_widget_attach);
}

void Choreography::reset_target()
{
	engine::SceneObject* const target = m_bezier->Target();
	if (!target) return;
	if (show_delay() > 0) target->set_active(false);
	if (m_random_rotation != 0) {
		const float tilt =
		    RandomHelper::random(std::min(m_random_rotation, 0.f), std::max(m_random_rotation, 0.f));
		target->set_rotation(target->local().rotation * engine::Quaternion::from_euler({0, 0, tilt}));
	}
	if (m_min_scale != 1 && m_max_scale != 1)
		target->set_scale(RandomHelper::random(m_min_scale, m_max_scale));
}

// ---- The phases of a run

engine::Routine Choreography::show_routine()
{
	co_await CoroutineHelper::get_yield(show_delay());
	on_show();
	play_sub_choreographies();
	if (const float duration = UIHelper::play(m_tweens_show); duration > 0)
		CoroutineHelper::wait_to_call(this, [this] { play_path(); }, m_wait_to_play_path, duration);
	else
		play_path();
}

void Choreography::on_show()
{
	engine::SceneObject* const target = m_bezier->Target();
	if (target && !target->active_in_hierarchy()) target->set_active(true);
}

void Choreography::play_sub_choreographies()
{
	for (size_t i = 0; i < m_sub_choreography.size(); ++i)
		if (const auto sub = m_sub_choreography[i])
			sub->play(i < m_options.SubOptions.size() ? m_options.SubOptions[i] : Options());
}

void Choreography::play_path()
{
	SoundManager::play_sound(m_on_bezier_play_sound);
	m_options.BezierOptions.OnFinishedEvent.add(this, PATH_FINISHED_ACTION);
	m_bezier->play(m_options.BezierOptions);
	UIHelper::play(m_tweens_path);

	engine::SceneObject* const target = m_bezier->Target();
	if (m_random_rotation == 0 || !target) return;
	// Angles from -180 to 180, so that a clockwise tilt does not straighten out through a full turn.
	const auto shortest = [](float degrees) { return std::remainder(degrees, 360.f); };
	const engine::Vec3 tilt = target->euler();
	UIHelper::begin_rotation(target, m_bezier->Duration(),
	                         {shortest(tilt.x), shortest(tilt.y), shortest(tilt.z)}, {});
}

void Choreography::on_path_finished()
{
	if (!m_is_playing || m_show_routine) return; // an earlier callback has skipped or restarted the run
	SoundManager::play_sound(m_on_bezier_finish_sound);
	if (const float duration = UIHelper::play(m_tweens_land); duration > 0)
		CoroutineHelper::wait_to_call(this, [this] { on_landed(); }, m_wait_for_land, duration);
	else
		on_finished();
}

void Choreography::on_landed()
{
	engine::SceneObject* const target = m_bezier->Target();
	if (target && (m_hide_target_after_land || m_options.HideTargetAfterLand)) target->set_active(false);
	on_finished();
}

bool Choreography::on_finished()
{
	m_is_playing = false;
	if (IsPlaying() || !std::exchange(m_is_finish_due, false)) return false;
	if (m_options.DestroyOnFinish) {
		// Main hosts the wait, because a subclass may deactivate this object as soon as it has finished.
		const auto destroy = [doomed = engine::Ref(&object())] {
			if (doomed) doomed->destroy();
		};
		CoroutineHelper::wait_to_call(Main::Data(), destroy, DESTROY_DELAY);
	}
	m_options.reset();
	on_finished_event(this);
	return true;
}

// ---- Skipping

void Choreography::stop_phase_waits()
{
	m_show_routine.stop();
	m_wait_to_play_path.stop();
	m_wait_for_land.stop();
}

void Choreography::skip()
{
	stop_phase_waits();
	m_wait_to_skip.stop();
	// The flag stays set meanwhile, so that the last sub-choreography does not finish this one early.
	m_is_playing = true;
	for (const auto& sub : std::vector(m_sub_choreography))
		if (sub) sub->skip();
	m_is_playing = false;
	for (const Tweens* tweens : {&m_tweens_show, &m_tweens_path, &m_tweens_land}) UIHelper::stop(*tweens);
	m_bezier->clear_event(this, PATH_FINISHED_ACTION);
	m_bezier->skip();
	on_finished();
}

void Choreography::wait_to_skip(float delay)
{
	CoroutineHelper::wait_to_call(this, [this] { skip(); }, m_wait_to_skip, delay);
}

// ---- Queries

float Choreography::calculate_duration(const Options*) const
{
	return show_delay() + UIHelper::get_duration(m_tweens_show) + UIHelper::get_duration(m_tweens_land) +
	       (m_bezier ? m_bezier->Duration() : 0);
}

bool Choreography::IsPlaying() const
{
	return m_is_playing ||
	       std::ranges::any_of(m_sub_choreography, [](const auto& sub) { return sub && sub->IsPlaying(); });
}

bool Choreography::contains(const engine::Tween* tween) const
{
	for (const Tweens* tweens : {&m_tweens_show, &m_tweens_path, &m_tweens_land})
		for (const auto& each : *tweens)
			if (each && each.get() == tween) return true;
	return false;
}

// ---- Listeners

void Choreography::add_listeners()
{
	remove_listeners();
	listen<&Choreography::on_finished_listener>(on_finished_event);
	listen<&Choreography::on_destroy_listener>(on_destroy_event);
}

void Choreography::remove_listeners() { stop_listening(); }

void Choreography::on_finished_listener(Choreography* finished)
{
	if (m_is_playing || !object().active_in_hierarchy()) return;
	if (std::ranges::count(m_sub_choreography, finished, &engine::Ref<Choreography>::get) > 0) on_finished();
}

void Choreography::on_destroy_listener(Choreography* destroyed)
{
	std::erase_if(m_sub_choreography, [&](const auto& sub) { return sub.get() == destroyed; });
}

void Choreography::on_enable()
{
	ResourceBase::on_enable();
	add_listeners();
}

void Choreography::on_disable() { remove_listeners(); }

void Choreography::on_destroy()
{
	remove_listeners();
	on_destroy_event(this);
}

} // namespace game
