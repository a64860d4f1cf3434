// Routines: coroutines that wait for frames or time and are hosted by components.
#pragma once

#include "engine/core/function.h"
#include "engine/objects/living.h"

#include <coroutine>
#include <cstdint>
#include <exception>
#include <utility>

namespace engine {

class Component;

// What a routine awaits: a phase of the frame, after a delay in seconds of scaled time. It holds no state, so
// routines can share one.
struct Wait {
	enum Phase : uint8_t { Update, FixedStep, EndOfFrame } phase = Update;
	double seconds = 0;
};
inline constexpr Wait next_frame{}, next_fixed_step{Wait::FixedStep}, end_of_frame{Wait::EndOfFrame};
Wait after(double seconds); // rounded to 0.01 s; zero or less waits for the next frame

// Refers to a started routine. Converts to false once the routine has finished, failed or been stopped.
class RoutineHandle {
public:
	explicit operator bool() const;
	void stop();
	bool operator==(const RoutineHandle&) const = default;

private:
	friend class Scheduler;
	uint64_t m_run = 0;
};

// A coroutine. It does nothing until a component starts it, and then runs immediately up to its first wait.
class [[nodiscard]] Routine {
public:
	struct promise_type;
	using Frame = std::coroutine_handle<promise_type>;

	explicit Routine(Frame frame) : m_frame(frame) {}
	Routine(Routine&& other) noexcept : m_frame(std::exchange(other.m_frame, {})) {}
	~Routine()
	{
		if (m_frame) m_frame.destroy();
	}

	// Runs to the next wait and returns false if the routine has finished. A routine that is stopped while it
	// runs continues to its next co_await and is never resumed.
	bool step(const bool& is_stopped);
	bool is_orphaned() const;     // true if its object, or that of a routine it awaits, was destroyed
	void rethrow_failure() const; // does nothing when it has not failed
	Wait wait() const;

private:
	Frame m_frame;
};
// Polls the condition once per frame, starting with the next frame.
Routine until(std::function<bool()> condition);
Routine as_long_as(std::function<bool()> condition);
Routine until_over(RoutineHandle routine); // waits until the routine finishes, fails or is stopped

struct Routine::promise_type {
	Id self; // the object whose method this is; the routine ends when that is destroyed
	Wait wait;
	Routine* inner = nullptr; // the routine this one is waiting for, living in its awaiter
	const bool* is_stopped = nullptr;
	std::exception_ptr failure;

	bool can_go_on() const; // true unless it was stopped or its object was destroyed

	promise_type() = default;
	template<class... P> promise_type(const Living& object, const P&...) : self(object.id()) {}
	Routine get_return_object() { return Routine{Frame::from_promise(*this)}; }
	std::suspend_always initial_suspend() noexcept { return {}; }
	std::suspend_always final_suspend() noexcept { return {}; }
	void return_void() {}
	void unhandled_exception() { failure = std::current_exception(); }

	std::suspend_always await_transform(Wait w)
	{
		wait = w;
		return {};
	}
	struct Inner {
		Routine routine;
		promise_type& outer;
		// Runs the inner routine immediately, up to its first wait.
		bool await_ready()
		{
			return outer.can_go_on() && !routine.step(*outer.is_stopped) && outer.can_go_on();
		}
		void await_suspend(Frame) { outer.inner = &routine; }
		void await_resume() { routine.rethrow_failure(); }
	};
	Inner await_transform(Routine r) { return {std::move(r), *this}; }
	Inner await_transform(RoutineHandle started) { return {until_over(started), *this}; }
};

// A handle that owns its routine: starting another one or destroying the slot stops it. The host need not be
// the component that holds the slot.
class RoutineSlot : public RoutineHandle {
public:
	RoutineSlot() = default;
	~RoutineSlot() { stop(); }
	RoutineSlot(const RoutineSlot&) = delete;
	RoutineSlot& operator=(const RoutineSlot&) = delete;

	void start(Component* host, Routine routine);
	// Schedules a delayed call, replacing the pending one. If the action is empty or the host is not active,
	// does nothing and keeps the pending call.
	void call(Component* host, Wait when, std::function<void()> action);
};

} // namespace engine

// A routine outlives the call that created it, so reference parameters and lambda captures are rejected.
template<class Self, class... P> struct std::coroutine_traits<engine::Routine, Self, P...> {
	static_assert((!std::is_reference_v<P> && ...), "pass the parameters of a routine by value");
	// A closure type is incomplete inside its own body.
	static constexpr bool IS_LAMBDA = !requires { sizeof(Self); };
	static_assert(!IS_LAMBDA, "a routine outlives the lambda and its captures: write a function");
	using promise_type = engine::Routine::promise_type;
};
