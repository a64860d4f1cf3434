// Timed routines: functions that can wait, hosted by components.
#pragma once

#include "engine/core/function.h"
#include "engine/core/living.h"

#include <coroutine>
#include <cstdint>
#include <exception>
#include <utility>

namespace engine {

class Component;

// What a routine waits for: a moment of the frame, after some seconds of scaled time.
// Immutable, so that one may serve many routines.
struct Wait {
	enum Phase : uint8_t { Update, FixedStep, EndOfFrame } phase = Update;
	double seconds = 0;
};
inline constexpr Wait next_frame{}, next_fixed_step{Wait::FixedStep}, end_of_frame{Wait::EndOfFrame};
Wait after(double seconds); // rounded to hundredths; none or less is the next frame

// Names a started routine, for whoever wants to know whether it still runs. Turns false
// once that has ended, failed or was stopped: an input lock taken for it lapses then.
class RoutineHandle {
public:
	explicit operator bool() const;
	void stop();
	bool operator==(const RoutineHandle&) const = default;

private:
	friend class Scheduler;
	uint64_t m_run = 0;
};

// A function that can wait. It does nothing until a component starts it, and then runs
// at once up to its first wait.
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

	// Runs to the next wait; false once the routine has ended. When it is stopped on the
	// way, it still runs to its next co_await, but nothing behind that.
	bool step(const bool& is_stopped);
	bool is_orphaned() const;     // it, or one that it waits for, has lost its object
	void rethrow_failure() const; // does nothing when it has not failed
	Wait wait() const;

private:
	Frame m_frame;
};
Routine until(std::function<bool()> condition); // asked once a frame, from the next one on
Routine as_long_as(std::function<bool()> condition);
Routine until_over(RoutineHandle routine); // however it ends

struct Routine::promise_type {
	Id self; // the object whose operation it is: without that it cannot go on
	Wait wait;
	Routine* inner = nullptr; // the routine this one is waiting for, living in its awaiter
	const bool* is_stopped = nullptr;
	std::exception_ptr failure;

	bool can_go_on() const; // neither stopped nor without its object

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
		// Its first steps run at once.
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

// A handle that owns its routine: starting another replaces it, and it ends with the
// slot. The host may be another component than the one that holds the slot.
class RoutineSlot : public RoutineHandle {
public:
	RoutineSlot() = default;
	~RoutineSlot() { stop(); }
	RoutineSlot(const RoutineSlot&) = delete;
	RoutineSlot& operator=(const RoutineSlot&) = delete;

	void start(Component* host, Routine routine);
	// A delayed call replaces a pending one. A refused one (no action, no active host) leaves that as it was.
	void call(Component* host, Wait when, std::function<void()> action);
};

} // namespace engine

// A routine outlives the call that made it: what it is given must be its own.
template<class Self, class... P> struct std::coroutine_traits<engine::Routine, Self, P...> {
	static_assert((!std::is_reference_v<P> && ...), "pass the parameters of a routine by value");
	static constexpr bool IS_LAMBDA = !requires { sizeof(Self); }; // which has no size within its own body
	static_assert(!IS_LAMBDA, "a routine outlives the lambda and its captures: write a function");
	using promise_type = engine::Routine::promise_type;
};
