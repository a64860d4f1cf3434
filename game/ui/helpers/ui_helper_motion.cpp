/*
 * Starts, rewinds, finishes and queries tweens, tween controllers and particle systems for UI
 * code. Apart from playing a list of tweens, which the engine does itself, the list versions run
 * through three small helpers that pass over null entries, so callers may hand in lists with gaps.
 * For controllers and particles, playing a list returns the longest single duration, because the
 * items run side by side.
 */
#include "game/ui/helpers/ui_helper_motion.h"

#include "engine/motion/tween_values.h"
#include "engine/ui/particle_system.h"
#include "game/fx/animation/tween_controller.h"

#include <algorithm>
#include <ranges>

namespace game::UIHelper {

template<class T, class F> static void each(const std::vector<Ref<T>>& list, F call)
{
	for (const Ref<T>& item : list)
		if (item) call(*item);
}
// The order matters if two tweens in a list drive the same property: the entry nearer the front is
// applied last, so its value is the one that stays.
template<class T, class F> static void each_from_last(const std::vector<Ref<T>>& list, F call)
{
	for (const Ref<T>& item : std::views::reverse(list))
		if (item) call(*item);
}
template<class T, class F> static bool any(const std::vector<Ref<T>>& list, F is)
{
	return std::ranges::any_of(list, [&](const Ref<T>& item) { return item && is(*item); });
}

// ---- Tweens

float get_duration(Ref<engine::Tween> tween, bool include_delay)
{
	if (!tween || tween->style() != engine::Tween::Style::Once) return 0;
	return include_delay ? tween->play_time() : tween->duration();
}

float play(Ref<engine::Tween> tween, bool forward, bool reset)
{
	return tween ? tween->play(forward, reset) : 0;
}

void reset(Ref<engine::Tween> tween, bool is_relative)
{
	if (!tween) return;
	if (!is_relative) tween->stop();
	tween->ResetToBeginning();
	// This stop is unconditional, so with or without `is_relative` the tween is not left running
	// after the rewind.
	tween->stop();
}

void skip(Ref<engine::Tween> tween)
{
	if (tween) tween->skip();
}

void sample(Ref<engine::Tween> tween, float value)
{
	if (!tween) return;
	// The second argument turns true from 1 upwards: 0.5 passes false, 1 passes true. The stop
	// that follows keeps the tween from running on and overwriting the sampled value.
	tween->sample(value, value >= 1);
	tween->stop();
}

void stop(Ref<engine::Tween> tween)
{
	if (tween) tween->stop();
}

engine::TweenValues* begin_rotation(SceneNode node, float duration, engine::Vec3 from, engine::Vec3 to)
{
	if (!node) return nullptr;
	engine::TweenValues* tween = nullptr;
	// There is no break, so the last of several rotating tweens on the object is reused. Tweens
	// that move other values are left alone.
	for (engine::TweenValues* const each : node->get_all<engine::TweenValues>())
		if (each->moves_rotation()) tween = each;
	if (!tween) tween = &node->add<engine::TweenValues>();
	tween->set_duration(duration);
	// A reused tween may still carry a delay from its earlier use.
	tween->set_delay(0);
	tween->set_rotation(from, to);
	tween->play();
	// A tween without length is put at its end here, so the object has its target rotation before
	// the caller goes on.
	if (duration <= 0) sample(tween, 1);
	return tween;
}

float get_duration(const Tweens& tweens)
{
	float longest = 0;
	// The delay counts: a tween of 0.2 seconds after a delay of 0.5 outlasts one of 0.6 without a
	// delay.
	each(tweens, [&](engine::Tween& tween) { longest = std::max(longest, tween.play_time()); });
	return longest;
}

float play(const Tweens& tweens, bool forward, bool reset, Ref<engine::Tween>* last)
{
	return engine::play(tweens, forward, reset, last);
}

void reset(const Tweens& tweens, bool is_relative)
{
	// The pointer selects the overload for a single tween, so this is not a recursion.
	each_from_last(tweens, [&](engine::Tween& tween) { reset(&tween, is_relative); });
}
void skip(const Tweens& tweens)
{
	each_from_last(tweens, [](engine::Tween& tween) { tween.skip(); });
}
void sample(const Tweens& tweens, float value)
{
	each_from_last(tweens, [&](engine::Tween& tween) { sample(&tween, value); });
}
void stop(const Tweens& tweens)
{
	each(tweens, [](engine::Tween& tween) { tween.stop(); });
}

bool is_any_playing(const Tweens& tweens)
{
	return any(tweens, [](engine::Tween& tween) { return tween.is_playing(); });
}
bool is_any_playing_once(const Tweens& tweens)
{
	return any(tweens, [](engine::Tween& tween) {
		return tween.is_playing() && tween.style() == engine::Tween::Style::Once;
	});
}

// ---- Tween controllers

float play(const TweenControllers& controllers, bool is_active_in_hierarchy)
{
	float longest = 0;
	each(controllers, [&](TweenController& controller) {
		// Controllers passed over here do not lengthen the result either.
		if (!is_active_in_hierarchy || controller.object().active_in_hierarchy())
			longest = std::max(longest, controller.play());
	});
	return longest;
}

bool is_any_playing(const TweenControllers& controllers)
{
	return any(controllers, [](TweenController& controller) { return controller.is_playing(); });
}
void reset(const TweenControllers& controllers)
{
	each(controllers, [](TweenController& controller) { controller.reset(); });
}
void skip(const TweenControllers& controllers)
{
	each_from_last(controllers, [](TweenController& controller) { controller.skip(); });
}
void stop(const TweenControllers& controllers)
{
	each(controllers, [](TweenController& controller) { controller.stop(); });
}

// ---- Particles

float play(const ParticleSystems& systems)
{
	float longest = 0;
	each(systems, [&](engine::ParticleSystem& system) {
		if (!system.object().active_in_hierarchy()) return;
		// Going back to time zero makes a system that is still running start over instead of
		// carrying on.
		system.set_time(0);
		system.play();
		longest = std::max(longest, system.start_lifetime() + system.start_delay());
	});
	return longest;
}

void stop(const ParticleSystems& systems, bool clear)
{
	each(systems, [&](engine::ParticleSystem& system) { system.stop(clear); });
}

bool is_any_playing(const ParticleSystems& systems)
{
	return any(systems, [](engine::ParticleSystem& system) {
		// play() leaves systems on inactive objects out, and they do not count as playing here
		// either.
		return system.is_playing() && system.object().active_in_hierarchy();
	});
}

} // namespace game::UIHelper
