#include "engine/motion/animation.h"

#include "engine/motion/clip.h"
#include "engine/objects/scene_object.h"

#include <algorithm>
#include <cmath>

namespace engine {

// ---- Its clips

const std::vector<std::unique_ptr<AnimationState>>& Animation::states()
{
	if (std::exchange(m_has_own_clips, true)) return m_states;
	for (AnimationClip* clip : object().get_all<AnimationClip>()) add_clip(*clip);
	for (const Ref<AnimationClip>& clip : m_clips)
		if (clip) add_clip(*clip);
	return m_states;
}

void Animation::add_clip(AnimationClip& clip)
{
	if (!state(clip.name())) m_states.push_back(std::make_unique<AnimationState>(clip));
}

AnimationState* Animation::state(std::string_view name)
{
	const auto at =
	    std::ranges::find(states(), name, [](const auto& state) { return std::string_view(state->name); });
	return at != m_states.end() ? at->get() : nullptr;
}

void Animation::set_clip(AnimationClip* clip) { m_clip = clip; }

AnimationClip* Animation::clip()
{
	if (!m_clip && !states().empty()) m_clip = m_states[0]->clip;
	return m_clip.get();
}

void Animation::set_wrap(AnimationState::Wrap wrap)
{
	for (const auto& state : states()) state->wrap = wrap;
}

// ---- Playing

static void start(AnimationState& state, float weight)
{
	if (std::exchange(state.is_enabled, true)) return;
	state.weight = weight;
	if (state.speed < 0 && state.time == 0) state.time = state.length();
}

static void end(AnimationState& state)
{
	state.is_enabled = false;
	state.time = state.weight = 0;
}

bool Animation::play() { return clip() && play(clip()->name()); }

bool Animation::play(std::string_view name)
{
	AnimationState* const played = state(name);
	if (!played) return false;
	for (const auto& other : m_states)
		if (other.get() != played && other->layer == played->layer) end(*other);
	start(*played, 1);
	played->fade(1, 0);
	return true;
}

void Animation::fade_to(AnimationState& state, float seconds)
{
	for (const auto& other : m_states)
		if (other.get() != &state && other->is_enabled && other->layer == state.layer)
			other->fade(0, seconds);
	start(state, 0);
	state.fade(1, seconds);
}

bool Animation::cross_fade(std::string_view name, float seconds)
{
	AnimationState* const next = state(name);
	if (next) fade_to(*next, seconds);
	return next;
}

bool Animation::blend(std::string_view name, float weight, float seconds)
{
	AnimationState* const blended = state(name);
	if (!blended) return false;
	start(*blended, 0);
	blended->fade(weight, seconds);
	return true;
}

Ref<AnimationState> Animation::cross_fade_queued(std::string_view name, float seconds, bool starts_now)
{
	AnimationState* const known = state(name);
	if (!known || !known->clip) return nullptr;
	AnimationState& queued = *m_states.emplace_back(std::make_unique<AnimationState>(*known->clip));
	queued.name += " - queued";
	queued.is_passing = true;
	queued.layer = known->layer;
	queued.speed = known->speed;
	m_queue.insert(starts_now ? m_queue.begin() : m_queue.end(), {&queued, seconds, starts_now});
	return &queued;
}

// Returns whether the clip ends within so many seconds. A looping or frozen clip never ends.
static bool ends_within(const AnimationState& state, float seconds)
{
	if (state.is_looping() || state.speed == 0) return false;
	const float left = state.speed > 0 ? state.length() - state.time : state.time;
	return left <= seconds * std::abs(state.speed);
}

void Animation::start_queued()
{
	if (m_queue.empty()) return;
	const Queued next = m_queue.front();
	const bool is_free = std::ranges::all_of(m_states, [&](const auto& s) {
		return !next.state || !s->is_enabled || s->layer != next.state->layer ||
		       ends_within(*s, next.seconds);
	});
	if (!is_free && !next.starts_now) return;
	m_queue.erase(m_queue.begin());
	if (next.state) fade_to(*next.state, next.seconds);
}

void Animation::stop()
{
	m_queue.clear();
	for (const auto& state : m_states) end(*state);
}

void Animation::stop(std::string_view name)
{
	const auto is_named = [name](const AnimationState& state) { // a queued copy has a name of its own
		return state.name == name || (state.clip && state.clip->name() == name);
	};
	std::erase_if(m_queue, [&](const Queued& queued) { return queued.state && is_named(*queued.state); });
	for (const auto& state : m_states)
		if (is_named(*state)) end(*state);
}

void Animation::rewind()
{
	for (const auto& state : m_states) state->time = 0;
}

void Animation::rewind(std::string_view name)
{
	if (AnimationState* const rewound = state(name)) rewound->time = 0;
}

bool Animation::is_playing() { return is_enabled() && !playing().empty(); }

bool Animation::is_playing(std::string_view name)
{
	const AnimationState* const asked = state(name);
	return is_enabled() && asked && asked->is_enabled;
}

// ---- Frames

std::vector<AnimationState*> Animation::playing()
{
	std::vector<AnimationState*> all;
	for (const auto& state : states())
		if (state->is_enabled) all.push_back(state.get());
	return all;
}

void Animation::sample() { m_mixer.apply(playing()); }

void Animation::on_enable()
{
	if (m_plays_by_itself) play();
}

void Animation::on_frame(float delta)
{
	start_queued();
	for (AnimationState* state : playing()) state->advance(delta);
	sample();
	end_finished();
}

void Animation::end_finished()
{
	for (const auto& state : m_states) {
		const bool is_over =
		    !state->is_looping() &&
		    (state->speed > 0 ? state->time >= state->length() : state->speed < 0 && state->time <= 0);
		if (state->is_enabled && (is_over || (state->weight <= 0 && !state->is_fading()))) end(*state);
	}
	std::erase_if(m_states, [&](const auto& state) {
		const bool waits = std::ranges::find(m_queue, Ref(state.get()), &Queued::state) != m_queue.end();
		return state->is_passing && !state->is_enabled && !waits;
	});
}

} // namespace engine
