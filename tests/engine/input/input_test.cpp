// Touches, keys and text entry.
#include "engine/core/loop.h"
#include "engine/input/input.h"
#include "engine/input/text_entry.h"
#include "engine/render/view.h"

#include <SDL.h>
#include <doctest/doctest.h>

using namespace engine;

static Input& input() { return Input::current(); }
// Runs a frame, then returns the first letter of the touch's phase (Began, Moved, Stationary, Ended or
// Canceled), or "-" without a touch.
static std::string next_phase()
{
	Loop::current().step(0.1f);
	const auto& touch = input().touch();
	return touch ? std::string(1, "BMSEC"[int(touch->phase)]) : "-";
}

TEST_CASE("each touch reports its beginning and its end in separate frames, even if both arrive within one")
{
	input().press({0, 0});
	input().move({10, 0});
	input().move({20, 0});
	input().release();
	input().press({30, 0});
	input().cancel();
	CHECK(next_phase() == "B");
	CHECK(input().touch()->position == View::main().to_screen({0, 0}));
	CHECK(next_phase() == "E");
	CHECK(input().touch()->position == View::main().to_screen({20, 0}));
	CHECK(next_phase() == "B");
	CHECK(next_phase() == "C");
	CHECK(next_phase() == "-");

	input().press({0, 0});
	CHECK(next_phase() == "B");
	CHECK(next_phase() == "S");
	input().move({1, 0});
	CHECK(next_phase() == "M");
	CHECK(input().idle_time() == 0);
}

TEST_CASE("window events become touches and keys, and only the left mouse button touches")
{
	SDL_Event event{};
	event.type = SDL_MOUSEBUTTONDOWN;
	event.button.button = SDL_BUTTON_RIGHT;
	input().take(event);
	CHECK(next_phase() == "-");
	event.button.button = SDL_BUTTON_LEFT;
	event.button.x = 100;
	event.button.y = 80;
	input().take(event);
	CHECK(next_phase() == "B");
	CHECK(input().touch()->position == Vec2{100, View::main().window().y - 80});

	input().key(Key::Escape, true); // It cancels the touch, and the game hears nothing of it.
	input().key(Key::Escape, false);
	CHECK(next_phase() == "C");
	CHECK(next_phase() == "-");
	CHECK_FALSE(input().was_released(Key::Escape));

	event = {};
	event.type = SDL_KEYDOWN;
	event.key.keysym.sym = SDLK_ESCAPE;
	input().take(event);
	next_phase();
	CHECK_FALSE(input().was_released(Key::Escape));
	event.type = SDL_KEYUP;
	input().take(event);
	next_phase();
	CHECK(input().was_released(Key::Escape));
	next_phase();
	CHECK_FALSE(input().was_released(Key::Escape));
}

TEST_CASE("a text entry edits whole characters, and the keys that it uses are not reported to the game")
{
	TextEntry entry("Zoé", 5);
	const auto tap = [](Key key) {
		input().key(key, true);
		input().key(key, false);
	};
	input().type("a\nbc"); // the line break is dropped, and c exceeds the limit of 5
	tap(Key::Home);
	tap(Key::Delete);
	tap(Key::End);
	tap(Key::Left);
	tap(Key::Left);
	tap(Key::Backspace);
	input().type("€");
	tap(Key::Escape);
	next_phase();
	CHECK(entry.text() == "o€ab");
	CHECK(entry.status() == TextEntry::Status::Canceled);
	CHECK_FALSE(input().was_released(Key::Escape)); // the key cancels the entry, but closes no popup

	for (const Key key : {Key::Backspace, Key::Delete}) {
		TextEntry selected("Zoé");
		selected.select_all();
		tap(key);
		next_phase();
		CHECK(selected.text().empty());
	}

	TextEntry second, third;
	CHECK(second.status() == TextEntry::Status::LostFocus);
	tap(Key::KeypadEnter);
	next_phase();
	CHECK(third.status() == TextEntry::Status::Done);
	tap(Key::Return);
	next_phase();
	CHECK(input().was_released(Key::Return));
}

static SDL_Event text_event(uint32_t type, const char* text)
{
	SDL_Event event{};
	event.type = type;
	if (type == SDL_TEXTEDITING_EXT)
		event.editExt.text = SDL_strdup(text);
	else
		SDL_strlcpy(type == SDL_TEXTINPUT ? event.text.text : event.edit.text, text, sizeof(event.text.text));
	return event;
}

TEST_CASE("a text entry shows what an input method composes, and keeps it when it closes")
{
	const auto take = [](uint32_t type, const char* text) {
		input().take(text_event(type, text));
		next_phase();
	};
	TextEntry entry("은 크다");
	entry.press(Key::Home);
	for (const char* const composed : {"ㄱ", "고", "곰"}) take(SDL_TEXTEDITING, composed);
	CHECK(entry.text() == "곰은 크다");
	take(SDL_TEXTEDITING, "");
	CHECK(entry.text() == "은 크다");
	take(SDL_TEXTEDITING_EXT, "とらのこどもたちのとらじろう");
	CHECK(entry.text() == "とらのこどもたちのとらじろう은 크다");
	input().key(Key::End, true); // ends the composition, but arrives before its result
	input().key(Key::End, false);
	take(SDL_TEXTINPUT, "虎次郎");
	take(SDL_TEXTEDITING, "");
	CHECK(entry.text() == "虎次郎은 크다");
	take(SDL_TEXTEDITING, "님");
	input().key(Key::Return, true);
	input().key(Key::Return, false);
	take(SDL_TEXTINPUT, "님");
	CHECK(entry.text() == "虎次郎님은 크다");
}

namespace {
// Lets the input take its events from SDL's queue, as it does in a window.
struct EventQueue {
	EventQueue()
	{
		setenv("SDL_VIDEODRIVER", "dummy", /*overwrite=*/true);
		REQUIRE(SDL_InitSubSystem(SDL_INIT_VIDEO) == 0);
		input().source = [](SDL_Event& event) { return SDL_PollEvent(&event) != 0; };
	}
	~EventQueue()
	{
		input().source = {};
		SDL_QuitSubSystem(SDL_INIT_VIDEO);
	}
	void push(uint32_t type, const char* text)
	{
		SDL_Event event = text_event(type, text);
		SDL_PushEvent(&event);
	}
	void press(SDL_Keycode code, SDL_Scancode place = SDL_SCANCODE_UNKNOWN, uint16_t modifiers = 0)
	{
		SDL_Event event{};
		event.type = SDL_KEYDOWN;
		event.key.keysym = {place, code, modifiers, 0};
		SDL_PushEvent(&event);
	}
};
} // namespace

TEST_CASE("a text entry gets no late result of an input method, and no letter that is typed with Ctrl")
{
	EventQueue queue;
	queue.push(SDL_TEXTINPUT, "이"); // composed in an entry that has closed
	TextEntry entry;
	SDL_SetClipboardText("Том ");
	struct {
		SDL_Keycode letter;
		SDL_Scancode place;
		const char* typed;
	} const keys[] = {{SDLK_v, SDL_SCANCODE_V, ""},
	                  {SDLK_k, SDL_SCANCODE_V, ""}, // Dvorak
	                  {U'м', SDL_SCANCODE_V, "м"},
	                  {U'ф', SDL_SCANCODE_A, "ф"}};
	for (const auto& key : keys) {
		queue.press(key.letter, key.place, KMOD_LCTRL);
		if (*key.typed) queue.push(SDL_TEXTINPUT, key.typed);
		next_phase();
	}
	CHECK(entry.text() == "Том Том ");
}

TEST_CASE("Ctrl+Q quits, on Russian keyboards too")
{
	EventQueue queue;
	int num_wishes = 0;
	Loop::current().may_quit = [&] {
		++num_wishes;
		return false;
	};
	queue.press(SDLK_q, SDL_SCANCODE_Q);
	next_phase();
	CHECK(num_wishes == 0);
	queue.press(SDLK_q, SDL_SCANCODE_Q, KMOD_LCTRL);
	queue.press(U'й', SDL_SCANCODE_Q, KMOD_RCTRL);
	next_phase();
	CHECK(num_wishes == 2);
}

TEST_CASE("what an input method composes stands before the character or the paste that ends it")
{
	EventQueue queue;
	TextEntry entry;
	SDL_SetClipboardText("Tom");
	const auto compose = [&](const char* text) {
		queue.push(SDL_TEXTEDITING, text);
		next_phase();
	};
	const auto finish = [&](const char* text) {
		queue.push(SDL_TEXTINPUT, text);
		queue.push(SDL_TEXTEDITING, "");
		next_phase();
	};
	compose("아");
	queue.press(SDLK_SPACE);
	queue.push(SDL_TEXTINPUT, " ");
	finish("아");
	CHECK(entry.text() == "아 ");
	compose("곰");
	queue.press(SDLK_1);
	queue.push(SDL_TEXTINPUT, "1");
	queue.push(SDL_TEXTEDITING, ""); // Some input methods clear the composition first.
	finish("곰");
	CHECK(entry.text() == "아 곰1");
	compose("나");
	queue.press(SDLK_v, SDL_SCANCODE_V, KMOD_LCTRL);
	finish("나");
	CHECK(entry.text() == "아 곰1나Tom");
	compose("비");
	queue.press(SDLK_HOME);
	finish("비");
	CHECK(entry.text() == "아 곰1나Tom비");
	CHECK(entry.caret() == 0);
	for (const char* const digit : {"1", "2"}) { // typed within one frame
		queue.press(SDL_Keycode(*digit));
		queue.push(SDL_TEXTINPUT, digit);
	}
	next_phase();
	CHECK(entry.text() == "12아 곰1나Tom비");
	compose("하");
	queue.press(SDLK_LSHIFT); // for a doubled consonant, which begins the next syllable
	queue.push(SDL_TEXTINPUT, "하");
	compose("까");
	CHECK(entry.text() == "12하까아 곰1나Tom비");
}

TEST_CASE("a blocked area includes its edges, and blocking another one under the same name replaces it")
{
	input().block("a", {200, 200, 10, 10});
	CHECK(input().is_blocked({205, 210}));
	input().block("a", {0, 0, 80, 120});
	CHECK_FALSE(input().is_blocked({205, 205}));
	CHECK(input().is_blocked({15, 100}));
	input().unblock("a");
	CHECK_FALSE(input().is_blocked({15, 100}));
}
