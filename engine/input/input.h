// Player input (one touch, the mouse wheel and the keyboard), sampled once per frame.
#pragma once

#include "engine/core/event.h"
#include "engine/core/function.h"
#include "engine/values/math.h"

#include <cstdint>
#include <deque>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

union SDL_Event;

namespace engine {

enum class TouchPhase : int32_t { Began, Moved, Stationary, Ended, Canceled };

struct Touch {
	TouchPhase phase = TouchPhase::Began;
	Vec2 position; // a screen point: pixels from the lower left corner of the window

	bool is_over() const { return phase == TouchPhase::Ended || phase == TouchPhase::Canceled; }
};

enum class Key : uint8_t {
	Escape, // also the back key of devices that have one
	Menu,
	RightControl,
	Return,
	KeypadEnter,
	Backspace,
	Delete,
	Left,
	Right,
	Home,
	End
};

// The primary mouse button acts as the touch; other buttons are ignored. Events are applied in order at the
// start of a frame. After a press or release, the remaining events wait for the next frame, so both phases of
// every touch are seen even at a low frame rate.
class Input {
public:
	static Input& current();

	// ---- This frame
	const std::optional<Touch>& touch() const { return m_touch; }
	Vec2 pointer() const { return m_pointer; } // current or last touch position
	float wheel() const { return m_wheel; }    // in notches; positive is up
	bool was_released(Key key) const { return m_released & bit(key); }
	bool take_release(Key key); // like was_released(), but later callers in this frame get false
	float idle_time() const { return m_idle_time; } // seconds since the last input

	// ---- Named screen areas in which hit tests find nothing. Their edges are inclusive.
	void block(const std::string& key, const Rect& screen_area);
	void unblock(std::string_view key);
	bool is_blocked(Vec2 screen_point) const;

	// ---- Feeding input: events from the window, or calls from tests in view units
	std::function<bool(SDL_Event&)> source; // polls the next platform event; returns false if there is none
	// A window close and Ctrl+Q quit the loop; minimising pauses it. F11 and Alt+Return switch to full screen
	// or back.
	void take(const SDL_Event& event);
	void take_events(); // takes every event that the source has waiting
	void press(Vec2 units);
	void move(Vec2 units);
	void release();
	void cancel(); // ends the touch without a click
	void scroll(float notches);
	void key(Key key, bool is_down);
	void type(std::string text, bool is_composed = false); // see TextEntry

	void update();           // called by the loop at the start of each frame
	Event<> on_update_event; // raised once this frame's input state is ready

private:
	struct InputEvent {
		enum Kind : uint8_t { Press, Move, Release, Cancel, Wheel, KeyDown, KeyUp, Text, Composition } kind;
		Vec2 position{};
		float notches = 0;
		Key key = Key::Escape;
		std::string text{};
	};
	static constexpr uint32_t bit(Key key) { return 1u << unsigned(key); }
	void take_composed(const SDL_Event& key);
	void take_waiting();
	void apply(const InputEvent& input_event);
	void end_touch(TouchPhase phase);

	std::deque<InputEvent> m_waiting;
	std::optional<Touch> m_touch;
	Vec2 m_pointer;
	float m_wheel = 0;
	float m_idle_time = 0;
	uint32_t m_released = 0;
	uint32_t m_typed = 0; // keys used by a text entry or to cancel a touch; was_released() ignores them
	bool m_is_composing = false; // whether the last text that was taken is still being composed
	std::vector<std::pair<std::string, Rect>> m_blocked;
};

} // namespace engine
