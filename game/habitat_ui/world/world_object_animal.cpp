/*
 * Runs the behaviour of one animal model: idling, blinking, wandering, being dragged, and the
 * triggers that go with its animations. An ambient pass plays an idle, waits it out, may insert a
 * variation, then picks a free spot and walks there; arrival schedules the next pass a frame
 * later. These steps share routine slots that stop_walking_routines empties, and some animations
 * call it themselves, so the order of playing and starting matters. Enabled models share a static
 * list, which the overlap tests search.
 */
#include "game/habitat_ui/world/world_object_animal.h"

#include "engine/core/loop.h"
#include "engine/core/random.h"
#include "engine/motion/state_machine.h"
#include "engine/ui/touch/drag_item.h"
#include "engine/ui/widget.h"
#include "game/animals/animal.h"
#include "game/animals/animal_definition.h"
#include "game/base/scene_helpers.h"
#include "game/board/candy.h"
#include "game/board/ui/widget_candy.h"
#include "game/events/lucky/lucky_event_manager.h"
#include "game/fx/animation/animation_helper.h"
#include "game/fx/effects/visual_effects.h"
#include "game/fx/effects/visual_effects_manager.h"
#include "game/ui/helpers/ui_helper_layout.h"
#include "game/util/quib_helper.h"
#include "game/util/weighted_object.h"

#include <algorithm>
#include <cmath>

namespace game {

using engine::Vec3;

static float random_between(float min, float max) { return engine::Random::global().range(min, max); }

// ---- What it shows

bool WorldObjectAnimal::accepts(game::AnimalCategory category, game::AnimalType type) const
{
	return !m_animal && !m_definition && category == m_animal_category && type == m_animal_type;
}

void WorldObjectAnimal::assign(const Ptr<game::Animal>& animal)
{
	if (!animal || !accepts(animal->AnimalCategory(), animal->AnimalType())) return;
	m_animal = animal;
	m_can_play_idle_variation = true;
}

void WorldObjectAnimal::assign(const Ptr<AnimalDefinition>& definition)
{
	if (!definition || !accepts(definition->AnimalCategory(), definition->AnimalType())) return;
	m_definition = definition;
	m_can_play_idle_variation = true;
}

game::HabitatType WorldObjectAnimal::HabitatType() const
{
	return m_animal ? m_animal->HabitatType() : game::HabitatType::Invalid;
}

// ---- Life

void WorldObjectAnimal::on_enable()
{
	WorldObjectBase::on_enable();
	// The list holds bare pointers, so on_disable has to take the model out again before it can go
	// away.
	s_world_objects.push_back(this);
	set_draggable(m_is_draggable); // The drag item forgets this when it is disabled.
}

void WorldObjectAnimal::on_disable()
{
	std::erase(s_world_objects, this);
	WorldObjectBase::on_disable();
}

void WorldObjectAnimal::return_to_pool(bool send_to_recycling)
{
	m_animal.reset();
	m_definition.reset();
	WorldObjectBase::return_to_pool(send_to_recycling);
}

void WorldObjectAnimal::on_collider_changed()
{
	if (m_drag_drop_item) m_drag_drop_item->on_collider_changed();
	if (m_coroutine_ambient && is_interecting_any_other()) wait_to_start_ambient_behavior();
}

void WorldObjectAnimal::on_render_queue_changed(int32_t queue)
{
	if (m_ui_widget) m_ui_widget->set_depth(queue);
}

// ---- Animation

float WorldObjectAnimal::play_animation(AnimationType type)
{
	const float duration = WorldObjectBase::play_animation(type);
	if (!m_animator) return duration;
	switch (type) {
	case AnimationType::FeedWait:
		AnimationHelper::set_trigger(m_animator, ANIMATION_TRIGGER_FEED);
		// FeedWait, Affection and Celebrate hold the animal in place, so pending walks and idles
		// must not replace them. Idle and Walk leave the routines running, because those routines
		// play them.
		stop_walking_routines();
		set_direction(Direction::Right);
		break;
	case AnimationType::Idle: AnimationHelper::set_trigger(m_animator, ANIMATION_TRIGGER_IDLE); break;
	case AnimationType::Affection:
		AnimationHelper::set_trigger(m_animator, ANIMATION_TRIGGER_AFFECTION);
		stop_walking_routines();
		VisualEffectsManager::spawn(VisualEffectType::AnimalAffection, Top());
		break;
	case AnimationType::Celebrate:
		AnimationHelper::set_trigger(m_animator, ANIMATION_TRIGGER_CELEBRATE);
		stop_walking_routines();
		break;
	default: break;
	}
	start_blinking();
	return duration;
}

void WorldObjectAnimal::start_blinking()
{
	// A pending blink is kept, so a run of animations does not push it back. With limits of 2 and
	// 5 the delay is 2 to 5 seconds; a maximum below the minimum turns blinking off.
	if (m_wait_to_blink || m_blink_interval_max == 0 || m_blink_interval_max < m_blink_interval_min) return;
	if (!IsActive()) return;
	const float delay = random_between(m_blink_interval_min, m_blink_interval_max);
	m_wait_to_blink.call(this, engine::after(delay), [this] {
		AnimationHelper::set_trigger(m_animator, ANIMATION_TRIGGER_BLINK);
		start_blinking();
	});
}

void WorldObjectAnimal::play_animation_feed_wait()
{
	const Ptr<Candy> candy = WidgetCandy::CurrentCandy();
	if (!m_animal || !candy) return;
	set_direction(Direction::Right);
	play_animation(m_animal->accepts(candy) ? AnimationType::FeedWait : AnimationType::Idle);
}

SoundTypeAnimal WorldObjectAnimal::get_sound_type(AnimationType type) const
{
	if (type == AnimationType::Celebrate) return m_sound_type_celebrate;
	if (type == AnimationType::Affection) return m_sound_type_affection;
	const auto definition = AnimationHelper::get(m_animations, type);
	if (!definition) return SoundTypeAnimal::Invalid;
	const std::string state = definition->Name();
	// The action is what follows the last underscore: a state named Cat_IdleVariationA gives
	// IdleVariationA. Without an underscore rfind returns npos, adding 1 wraps it to 0, and the
	// whole name is compared.
	const std::string action = state.substr(state.rfind('_') + 1);
	if (action == "Affection") return m_sound_type_affection;
	if (action == "Celebrate") return m_sound_type_celebrate;
	if (action == "IdleVariationA") return m_sound_type_idle_variation_a;
	if (action == "IdleVariationB") return m_sound_type_idle_variation_b;
	return action == "Sleep" ? m_sound_type_sleep : SoundTypeAnimal::Invalid;
}

// ---- Idling

static bool is_party_time() { return LuckyEventManager::is_active(LuckyEventType::AnimalProfit); }

Ptr<AnimationDefinition> WorldObjectAnimal::get_idle() const
{
	return AnimationHelper::get(m_animations,
	                            is_party_time() ? AnimationType::Celebrate : AnimationType::Idle);
}

Ptr<AnimationDefinition> WorldObjectAnimal::get_idle_or_variation() const
{
	if (is_party_time()) return get_idle();
	std::vector<Ptr<AnimationDefinition>> choices;
	for (const auto& definition : m_animations)
		if (definition && definition->IsIdleOrVariation()) choices.push_back(definition);
	WeightedObjectHelper::cache_weights(choices);
	return WeightedObjectHelper::get_random_weighted_entry(choices);
}

void WorldObjectAnimal::start_idling()
{
	const Ptr<AnimationDefinition> idle = get_idle();
	if (!IsActive() || !idle) return;
	// Played before the timer is set: during the profit event the idle is Celebrate, which stops
	// m_wait_to_idle and would cancel a timer set earlier.
	const float duration = play_animation(idle);
	m_wait_to_idle.call(this, engine::after(duration), [this] { start_idling(); });
}

// Blinking and the feed boost sparkles have their own slots and carry on.
void WorldObjectAnimal::stop_walking_routines()
{
	m_coroutine_pathing.stop();
	m_coroutine_idle.stop();
	m_coroutine_ambient.stop();
	m_wait_to_idle.stop();
	m_wait_to_start_ambient.stop();
}

void WorldObjectAnimal::stop_pathing()
{
	stop_walking_routines();
	start_idling();
}

// ---- Ambient behaviour

void WorldObjectAnimal::start_ambient_behavior()
{
	if (!IsActive()) return;
	// Otherwise a walk to the socket would go on in the idle pose, and its end could stop this behaviour.
	m_coroutine_pathing.stop();
	m_wait_to_idle.stop();
	m_coroutine_idle.stop();
	m_coroutine_feed_boost.start(this, feed_boost_routine());
	const Ptr<AnimationDefinition> idle = get_idle();
	if (!idle) return m_coroutine_ambient.stop();
	// The idle is played before the routine starts, because Celebrate stops the ambient routine.
	const float duration = play_animation(idle);
	m_coroutine_ambient.start(this, ambient_routine(idle, duration));
}

void WorldObjectAnimal::wait_to_start_ambient_behavior()
{
	// The frame in between lets a walk that reports its arrival finish first, since
	// start_ambient_behavior stops the slot in which that walk runs.
	if (IsActive())
		m_wait_to_start_ambient.call(this, engine::next_frame, [this] { start_ambient_behavior(); });
}

engine::Routine WorldObjectAnimal::ambient_routine(Ptr<AnimationDefinition> idle, float idle_duration)
{
	co_await engine::after(idle_duration);
	if (!is_interecting_any_other()) {
		m_coroutine_idle.start(this, idle_routine(idle));
		co_await engine::until_over(m_coroutine_idle);
	}
	// Has to come last, as start_pathing stops the slot in which this routine runs.
	start_pathing();
}

engine::Routine WorldObjectAnimal::idle_routine(Ptr<AnimationDefinition> idle)
{
	const float duration = idle->get_random_duration();
	if (duration <= 0) co_return;
	const Ptr<AnimationDefinition> variation = m_can_play_idle_variation ? get_idle_or_variation() : idle;
	if (!variation || variation == idle) {
		co_await engine::after(duration);
		co_return;
	}
	const float variation_duration = variation->get_random_duration();
	// The variation starts at a random point: in a stay of 6 seconds, a variation of 4 begins
	// after 0 to 2 seconds. If the variation is the longer one, the stay grows beyond its drawn
	// length.
	co_await engine::after(random_between(0, std::abs(duration - variation_duration)));
	play_animation(variation);
	co_await engine::after(variation_duration);
	// The profit event may have begun or ended meanwhile. Celebrate stops this routine, so it is left to a
	// new pass of the ambient behaviour.
	if (is_party_time()) co_return start_ambient_behavior();
	play_animation(get_idle());
}

engine::Routine WorldObjectAnimal::feed_boost_routine()
{
	// A model showing just a definition gets no sparkles. With 3.5 seconds left, effects appear at
	// 3.5, 2.5 and 1.5, and the check at 0.5 ends the loop.
	while (m_animal && m_animal->SecondsRemainingFeedBoost() > 1) {
		// Beside the model, so that whatever covers the animal covers its sparkles too.
		UIHelper::set_parent(VisualEffectsManager::spawn(VisualEffectType::AnimalFeedBoost, Top()), Parent());
		co_await engine::after(1);
	}
}

// ---- Walking

void WorldObjectAnimal::set_x(float x) { QuibHelper::set_x(this, x, /*is_local=*/false); }

// If min exceeds max the result is min, where std::clamp would be undefined: x 5 with a range of 3
// to 1 gives 3.
static float clamp_to_range(float x, float min, float max) { return std::max(min, std::min(x, max)); }

void WorldObjectAnimal::set_path(float x, float pathing_min, float pathing_max)
{
	m_pathing_min = pathing_min;
	m_pathing_max = pathing_max;
	// Moves the model at once instead of walking it, so that it starts inside the range that
	// walk_routine demands.
	set_x(clamp_to_range(x, pathing_min, pathing_max));
}

bool WorldObjectAnimal::is_interecting_any_other(Vec3 center) const
{
	const engine::Bounds box{center, ColliderSize()};
	return std::ranges::any_of(s_world_objects, [&](const WorldObjectAnimal* other) {
		return other != this && other->is_intersecting(box);
	});
}

void WorldObjectAnimal::evaluate_position()
{
	if (!m_coroutine_ambient && !is_playing(AnimationType::FeedWait) && is_interecting_any_other())
		start_pathing();
}

void WorldObjectAnimal::start_pathing()
{
	stop_walking_routines();
	if (!IsActive()) return;
	const Vec3 position = Position();
	// Tries random spots until one is free and at a suitable distance. From x 10 with distance
	// limits of 2 and 5, spots from 5 to 8 and from 12 to 15 qualify. If the attempts run out,
	// another ambient pass begins instead.
	for (int32_t attempt = 0; attempt < PATH_ATTEMPTS; ++attempt) {
		const Vec3 target{random_between(m_pathing_min, m_pathing_max), position.y, 0};
		const float distance = (target - position).length();
		if (is_interecting_any_other(target)) continue;
		if (distance < m_path_distance_min || distance > m_path_distance_max) continue;
		const Callback on_arrival = [](WorldObjectAnimal* animal) {
			animal->wait_to_start_ambient_behavior();
			on_world_object_animal_pathing_complete_event(animal);
		};
		return m_coroutine_pathing.start(this, walk_routine(target.x, m_path_speed, {on_arrival}));
	}
	wait_to_start_ambient_behavior();
}

void WorldObjectAnimal::path_to_x(float x, std::vector<Callback> callbacks)
{
	if (Current() == this) return;
	stop_walking_routines();
	// An inactive animal drops the callbacks without calling them, as a dragged one does, so a
	// caller must not count on them.
	if (!IsActive()) return;
	const float target = clamp_to_range(x, m_pathing_min, m_pathing_max);
	const float width = m_pathing_max - m_pathing_min;
	// Longer walks go faster: in a range of 0 to 10, going from 2 to 7 covers half of it and gives
	// 1 + 0.5 = 1.5 units per second. A width of 0 is replaced by 1 to avoid dividing by zero.
	const float speed = PATH_SPEED_TO_X + std::abs(target - Position().x) / (width == 0 ? 1 : width);
	m_coroutine_pathing.start(this, walk_routine(target, speed, std::move(callbacks)));
}

engine::Routine WorldObjectAnimal::walk_routine(float target, float speed, std::vector<Callback> callbacks)
{
	// World positions are derived from local ones, so a model at the end of its range may be a hair outside.
	constexpr float TOLERANCE = 1e-5f;
	const auto is_in_range = [this](float x) {
		return x >= m_pathing_min - TOLERANCE && x <= m_pathing_max + TOLERANCE;
	};
	// A target outside the range skips the walk, yet the callbacks still run.
	if (is_in_range(target)) {
		if (is_playing(AnimationType::Celebrate)) {
			play_animation(AnimationType::Idle);
			co_await engine::after(2);
		}
		play_animation(AnimationType::Walk);
		co_await engine::next_frame;

		// From here x is tracked locally instead of being read back, so rounding in the world
		// position cannot spoil the comparison with target.
		float x = Position().x;
		const bool is_rightwards = x < target;
		set_direction(is_rightwards ? Direction::Right : Direction::Left);
		if (speed < 0) speed = 1;
		while (is_in_range(x)) {
			// The last step ends on the target: overshooting could leave the range, from where no walk
			// starts.
			const float step = engine::Loop::current().time().delta * speed;
			x = is_rightwards ? std::min(x + step, target) : std::max(x - step, target);
			set_x(x);
			// The exact comparison holds because min and max return target itself once a step
			// reaches it. At 1.5 units per second, a frame of 0.02 seconds moves the model 0.03
			// units.
			if (x == target) break;
			co_await engine::next_frame;
		}
	}
	QuibHelper::exec(std::move(callbacks), this);
}

// ---- Touch

void WorldObjectAnimal::set_draggable(bool is_draggable)
{
	m_is_draggable = is_draggable;
	if (m_drag_drop_item) m_drag_drop_item->set_interactable(is_draggable);
}

void WorldObjectAnimal::on_click() { on_world_object_animal_click_event(this); }

void WorldObjectAnimal::on_drag_drop_start()
{
	// Set before the event so that handlers can ask for Current; from here on path_to_x ignores
	// this animal.
	s_current = this;
	stop_walking_routines();
	play_animation(AnimationType::Idle);
	on_world_object_animal_drag_drop_start_event(this);
}

void WorldObjectAnimal::on_drag_drop_end()
{
	// Cleared before the event, as path_to_x refuses the current animal and a handler may want to
	// send it somewhere. Handlers must use the argument, because Current is null by then.
	s_current = nullptr;
	on_world_object_animal_drag_drop_end_event(this);
}

} // namespace game
