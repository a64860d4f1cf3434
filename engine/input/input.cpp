#include "engine/input/input.h"

#include "engine/core/loop.h"
#include "engine/input/text_entry.h"
#include "engine/render/view.h"

#include <SDL.h>

#include <algorithm>

namespace engine {

Input& Input::current()
{
	static Input& input = *new Input;
	return input;
}

static void begin_frame() { Input::current().update(); }
static const auto s_hook = (Loop::current().on_events_event.add<&begin_frame>(), 0);

// ---- The state

void Input::take_events()
{
	for (SDL_Event event; source && source(event);) take(event);
}

void Input::update()
{
	take_events();
	m_wheel = 0;
	m_released = 0;
	if (m_touch && m_touch->is_over()) m_touch.reset();
	if (m_touch) m_touch->phase = TouchPhase::Stationary;

	const bool is_idle = m_waiting.empty() && !m_touch;
	m_idle_time = is_idle ? m_idle_time + Loop::current().time().unscaled_delta : 0;
	take_waiting();
	on_update_event();
}

bool Input::take_release(Key key) { return std::exchange(m_released, m_released & ~bit(key)) & bit(key); }

void Input::take_waiting()
{
	while (!m_waiting.empty()) {
		const InputEvent input_event = std::move(m_waiting.front());
		m_waiting.pop_front();
		apply(input_event);
		if (m_touch && (m_touch->phase == TouchPhase::Began || m_touch->is_over())) return;
	}
}

void Input::apply(const InputEvent& input_event)
{
	TextEntry* const entry = TextEntry::current();
	const uint32_t key = bit(input_event.key);
	switch (input_event.kind) {
	case InputEvent::Press:
		m_pointer = input_event.position;
		if (!m_touch) m_touch = Touch{TouchPhase::Began, m_pointer};
		return;
	case InputEvent::Move:
		if (m_touch && input_event.position != m_pointer)
			m_touch = Touch{TouchPhase::Moved, input_event.position};
		m_pointer = input_event.position;
		return;
	case InputEvent::Release: return end_touch(TouchPhase::Ended);
	case InputEvent::Cancel: return end_touch(TouchPhase::Canceled);
	case InputEvent::Wheel: m_wheel += input_event.notches; return;
	case InputEvent::KeyDown:
		if (!entry && !(m_touch && input_event.key == Key::Escape)) return;
		m_typed |= key;
		return entry ? entry->press(input_event.key) : end_touch(TouchPhase::Canceled);
	case InputEvent::KeyUp:
		if (!(m_typed & key)) m_released |= key;
		m_typed &= ~key;
		return;
	case InputEvent::Text:
	case InputEvent::Composition:
		if (entry) entry->type(input_event.text, input_event.kind == InputEvent::Composition);
		return;
	}
}

void Input::end_touch(TouchPhase phase)
{
	if (m_touch) m_touch->phase = phase;
}

// ---- Blocked areas

void Input::block(const std::string& key, const Rect& screen_area)
{
	unblock(key);
	m_blocked.emplace_back(key, screen_area);
}

void Input::unblock(std::string_view key)
{
	std::erase_if(m_blocked, [&](const auto& blocked) { return blocked.first == key; });
}

bool Input::is_blocked(Vec2 p) const
{
	return std::ranges::any_of(m_blocked, [&](const auto& blocked) {
		const Rect& r = blocked.second;
		return p.x >= r.x && p.y >= r.y && p.x <= r.x + r.width && p.y <= r.y + r.height;
	});
}

// ---- What happens

static Vec2 screen_point(Vec2 units) { return View::main().to_screen(units); }

void Input::press(Vec2 units) { m_waiting.push_back({InputEvent::Press, screen_point(units)}); }
void Input::move(Vec2 units) { m_waiting.push_back({InputEvent::Move, screen_point(units)}); }
void Input::release() { m_waiting.push_back({InputEvent::Release, {}}); }
void Input::cancel() { m_waiting.push_back({InputEvent::Cancel, {}}); }
void Input::scroll(float notches) { m_waiting.push_back({InputEvent::Wheel, {}, notches}); }
void Input::type(std::string text, bool is_composed)
{
	m_is_composing = is_composed && !text.empty();
	const auto kind = is_composed ? InputEvent::Composition : InputEvent::Text;
	m_waiting.push_back({kind, {}, 0, Key::Escape, std::move(text)});
}
void Input::key(Key key, bool is_down)
{
	m_waiting.push_back({is_down ? InputEvent::KeyDown : InputEvent::KeyUp, {}, 0, key, {}});
}

static std::optional<Key> known_key(SDL_Keycode code)
{
	switch (code) {
	case SDLK_ESCAPE:
	case SDLK_AC_BACK: return Key::Escape;
	case SDLK_MENU:
	case SDLK_APPLICATION: return Key::Menu;
	case SDLK_RCTRL: return Key::RightControl;
	case SDLK_RETURN: return Key::Return;
	case SDLK_KP_ENTER: return Key::KeypadEnter;
	case SDLK_BACKSPACE: return Key::Backspace;
	case SDLK_DELETE: return Key::Delete;
	case SDLK_LEFT: return Key::Left;
	case SDLK_RIGHT: return Key::Right;
	case SDLK_HOME: return Key::Home;
	case SDLK_END: return Key::End;
	default: return {};
	}
}

// Whether a letter's key is pressed with Ctrl. On a layout without Latin letters, that is the key in its
// place.
static bool is_with_control(const SDL_Keysym& pressed, SDL_Keycode letter, SDL_Scancode place)
{
	const bool is_latin = pressed.sym < 0x80;
	return pressed.mod & KMOD_CTRL && (is_latin ? pressed.sym == letter : pressed.scancode == place);
}

static bool is_full_screen_key(const SDL_Keysym& pressed)
{
	return pressed.sym == SDLK_F11 || (pressed.sym == SDLK_RETURN && pressed.mod & KMOD_ALT);
}

static void switch_full_screen(const SDL_KeyboardEvent& pressed)
{
	if (pressed.repeat) return;
	SDL_Window* const window = SDL_GetWindowFromID(pressed.windowID);
	const bool is_full = SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN;
	SDL_SetWindowFullscreen(window, is_full ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
}

static std::string clipboard()
{
	char* const held = SDL_GetClipboardText();
	const std::string text = held ? held : "";
	SDL_free(held);
	return text;
}

// A key that an input method does not use, such as the space bar in Korean, ends its composition. SDL reports
// that key and its character first and the composed text last. This function takes the composed text first.
void Input::take_composed(const SDL_Event& key)
{
	const bool has_character = !(key.key.keysym.sym & SDLK_SCANCODE_MASK); // unlike Shift and the arrows
	SDL_Event typed, composed{};
	const bool is_typed =
	    has_character && SDL_PeepEvents(&typed, 1, SDL_GETEVENT, SDL_TEXTINPUT, SDL_TEXTINPUT) > 0;
	while (composed.type != SDL_TEXTINPUT &&
	       SDL_PeepEvents(&composed, 1, SDL_GETEVENT, SDL_TEXTEDITING, SDL_TEXTINPUT) > 0)
		take(composed);
	if (is_typed) take(typed);
}

void Input::take(const SDL_Event& event)
{
	const auto at = [](int x, int y) { return View::main().from_mouse({float(x), float(y)}); };
	switch (event.type) {
	case SDL_MOUSEBUTTONDOWN:
		if (event.button.button == SDL_BUTTON_LEFT)
			m_waiting.push_back({InputEvent::Press, at(event.button.x, event.button.y)});
		return;
	case SDL_MOUSEMOTION: m_waiting.push_back({InputEvent::Move, at(event.motion.x, event.motion.y)}); return;
	case SDL_MOUSEBUTTONUP:
		if (event.button.button == SDL_BUTTON_LEFT) release();
		return;
	case SDL_MOUSEWHEEL: return scroll(event.wheel.preciseY);
	case SDL_TEXTINPUT: return type(event.text.text);
	case SDL_TEXTEDITING: return type(event.edit.text, /*is_composed=*/true);
	case SDL_TEXTEDITING_EXT: // what is too long for the former
		type(event.editExt.text, /*is_composed=*/true);
		return SDL_free(event.editExt.text);
	case SDL_KEYDOWN:
		if (m_is_composing)
			take_composed(event);
		else if (event.key.keysym.mod & KMOD_CTRL)
			SDL_FlushEvent(SDL_TEXTINPUT); // Letters that are not Latin are typed even while Ctrl is held.
		if (is_with_control(event.key.keysym, SDLK_v, SDL_SCANCODE_V)) return type(clipboard());
		if (is_with_control(event.key.keysym, SDLK_q, SDL_SCANCODE_Q)) return Loop::current().quit();
		if (is_full_screen_key(event.key.keysym)) return switch_full_screen(event.key);
		[[fallthrough]];
	case SDL_KEYUP:
		if (const auto known = known_key(event.key.keysym.sym)) key(*known, event.type == SDL_KEYDOWN);
		return;
	case SDL_WINDOWEVENT:
		if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST ||
		    event.window.event == SDL_WINDOWEVENT_MINIMIZED)
			cancel();
		if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) Loop::current().pause(true);
		if (event.window.event == SDL_WINDOWEVENT_RESTORED || event.window.event == SDL_WINDOWEVENT_MAXIMIZED)
			Loop::current().pause(false);
		return;
	case SDL_QUIT: return Loop::current().quit();
	}
}

} // namespace engine
