// Plays tweens, tween controllers and particle systems, singly or in lists. Null entries are skipped.
#pragma once

#include "engine/objects/living.h"
#include "engine/values/math.h"
#include "game/base/scene_node.h"

#include <vector>

namespace engine {
class ParticleSystem;
class Tween;
class TweenValues;
} // namespace engine

namespace game {

class TweenController;

namespace UIHelper {

using engine::Ref;

// ---- Tweens. Durations are in seconds and include the delay; an endless tween counts as 0.
using Tweens = std::vector<Ref<engine::Tween>>;
float get_duration(Ref<engine::Tween> tween, bool include_delay = true);
// `reset` applies only when playing forward.
float play(Ref<engine::Tween> tween, bool forward = true, bool reset = true);
// Rewinds the tween and stops it. Unless `is_relative` is set, it is also stopped before the rewind.
void reset(Ref<engine::Tween> tween, bool is_relative);
void skip(Ref<engine::Tween> tween); // jumps to the end, if the tween has one
void sample(Ref<engine::Tween> tween, float value);
void stop(Ref<engine::Tween> tween);
// Rotates the object with a tween, adding one if needed. Without a duration it rotates immediately.
engine::TweenValues* begin_rotation(SceneNode node, float duration, engine::Vec3 from, engine::Vec3 to);

float get_duration(const Tweens& tweens); // the longest
float play(const Tweens& tweens, bool forward = true, bool reset = true, Ref<engine::Tween>* last = nullptr);
void reset(const Tweens& tweens, bool is_relative); // reset, skip and sample go through the list in reverse
void skip(const Tweens& tweens);
void sample(const Tweens& tweens, float value);
void stop(const Tweens& tweens);
bool is_any_playing(const Tweens& tweens);
bool is_any_playing_once(const Tweens& tweens); // ignores endless tweens

// ---- Tween controllers
using TweenControllers = std::vector<Ref<TweenController>>;
float play(const TweenControllers& controllers, bool is_active_in_hierarchy); // true skips inactive ones
bool is_any_playing(const TweenControllers& controllers);
void reset(const TweenControllers& controllers);
void skip(const TweenControllers& controllers);
void stop(const TweenControllers& controllers);

// ---- Particles
using ParticleSystems = std::vector<Ref<engine::ParticleSystem>>;
// Restarts the active systems. Returns the seconds until the last particle fades.
float play(const ParticleSystems& systems);
void stop(const ParticleSystems& systems, bool clear);
bool is_any_playing(const ParticleSystems& systems);

} // namespace UIHelper
} // namespace game
