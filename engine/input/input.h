// What the player does: one finger, a wheel and a keyboard, as one state a frame.
#pragma once

#include "engine/core/event.h"
#include "engine/core/function.h"
#include "engine/core/math.h"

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

// The main button of the mouse is the finger; its other buttons do nothing. Events are taken in order at
// the start of a frame. Once the finger was put down or lifted, the rest waits for the next frame, so that
// every touch is seen at its beginning and at its end, however slow the frames are.
class Input {
public:
	static Input& current();

	// ---- This frame
	const std::optional<Touch>& touch() const { return m_touch; }
	Vec2 pointer() const { return m_pointer; } // where the finger is, or was last
	float wheel() const { return m_wheel; }    // in notches, upwards
	bool was_released(Key key) const { return m_released & bit(key); }
	float idle_time() const { return m_idle_time; } // seconds without any of it

	// ---- Areas that no hit test looks beneath, by key. Their edges belong to them.
	void block(const std::string& key, const Rect& screen_area);
	void unblock(std::string_view key);
	bool is_blocked(Vec2 screen_point) const;

	// ---- What happens: from the window, or from a test in units of the view
	std::function<bool(SDL_Event&)> source; // hands over the platform's next event; false when there is none
	void take(const SDL_Event& event);      // closing and minimising the window quits and pauses
	void take_events();                     // all that the source has
	void press(Vec2 units);
	void move(Vec2 units);
	void release();
	void cancel(); // the finger is gone, and nothing was clicked
	void scroll(float notches);
	void key(Key key, bool is_down);
	void type(std::string text);

	void update();           // begins the frame; the loop does it
	Event<> on_update_event; // the state of this frame stands

private:
	struct InputEvent {
		enum Kind : uint8_t { Press, Move, Release, Cancel, Wheel, KeyDown, KeyUp, Text } kind;
		Vec2 position{};
		float notches = 0;
		Key key = Key::Escape;
		std::string text{};
	};
	static constexpr uint32_t bit(Key key) { return 1u << unsigned(key); }
	void take_waiting();
	void apply(const InputEvent& input_event);
	void end_touch(TouchPhase phase);

	std::deque<InputEvent> m_waiting;
	std::optional<Touch> m_touch;
	Vec2 m_pointer;
	float m_wheel = 0, m_idle_time = 0;
	uint32_t m_released = 0;
	uint32_t m_typed = 0; // keys that went down into a text: their release is nobody else's
	std::vector<std::pair<std::string, Rect>> m_blocked;
};

} // namespace engine
