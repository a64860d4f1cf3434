// Playing tweens, tween controllers and particles, one or many. Whoever is missing is passed over.
#pragma once

#include "engine/core/living.h"
#include "engine/core/math.h"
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

// ---- Tweens. Times are seconds with the delay; one that never ends counts 0.
using Tweens = std::vector<Ref<engine::Tween>>;
float get_duration(Ref<engine::Tween> tween, bool include_delay = true);
float play(Ref<engine::Tween> tween, bool forward = true, bool reset = true); // rewinds only forward
void reset(Ref<engine::Tween> tween, bool is_relative); // to its beginning; relative: only then disables it
void skip(Ref<engine::Tween> tween);                    // to its end, if it has one
void sample(Ref<engine::Tween> tween, float value);
void stop(Ref<engine::Tween> tween);
// Turns the object by a tween that it gets if it has none; at once when there is no duration.
engine::TweenValues* begin_rotation(SceneNode node, float duration, engine::Vec3 from, engine::Vec3 to);

float get_duration(const Tweens& tweens); // the longest
float play(const Tweens& tweens, bool forward = true, bool reset = true, Ref<engine::Tween>* last = nullptr);
void reset(const Tweens& tweens, bool is_relative); // this and the next two from the last to the first
void skip(const Tweens& tweens);
void sample(const Tweens& tweens, float value);
void stop(const Tweens& tweens);
bool is_any_playing(const Tweens& tweens);
bool is_any_playing_once(const Tweens& tweens); // one that ends

// ---- Tween controllers
using TweenControllers = std::vector<Ref<TweenController>>;
float play(const TweenControllers& controllers, bool is_active_in_hierarchy); // true: only those
bool is_any_playing(const TweenControllers& controllers);
void reset(const TweenControllers& controllers);
void skip(const TweenControllers& controllers);
void stop(const TweenControllers& controllers);

// ---- Particles
using ParticleSystems = std::vector<Ref<engine::ParticleSystem>>;
float play(const ParticleSystems& systems); // the active ones from their beginning; until the last one fades
void stop(const ParticleSystems& systems, bool clear);
bool is_any_playing(const ParticleSystems& systems);

} // namespace UIHelper
} // namespace game
