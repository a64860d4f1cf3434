#include "engine/input/text_entry.h"

#include "engine/render/view.h"
#include "engine/values/utf8.h"

#include <SDL.h>

namespace engine {

static TextEntry* s_current = nullptr;

// Turns the platform's text input on or off (on-screen keyboard, input methods).
static void show_keyboard(bool is_shown)
{
	if (!SDL_WasInit(SDL_INIT_VIDEO)) return;
	if (!is_shown) return SDL_StopTextInput();
	SDL_StartTextInput();
	// An entry that closes during a composition keeps the composed text. The input method may send the same
	// text only now, so it is dropped.
	SDL_PumpEvents();
	SDL_FlushEvent(SDL_TEXTINPUT);
}

TextEntry::TextEntry(std::string text, size_t max_characters) : m_max_characters(max_characters)
{
	if (s_current) s_current->close(Status::LostFocus);
	s_current = this;
	set_text(std::move(text));
	show_keyboard(true);
}

TextEntry* TextEntry::current() { return s_current; }

void TextEntry::set_text(std::string text)
{
	m_text = std::move(text);
	m_caret = m_text.size();
	m_composed = 0;
	m_is_all_selected = false;
}

void TextEntry::close(Status status)
{
	if (s_current != this) return;
	s_current = nullptr;
	m_status = status;
	show_keyboard(false);
}

void TextEntry::set_place(Vec2 units)
{
	constexpr float LINE_HEIGHT = 48; // in view units
	int width = 0, height = 0;        // in the desktop's points, of which each may be several pixels
	SDL_GetWindowSize(SDL_GetKeyboardFocus(), &width, &height);
	const View window({float(width), float(height)});
	const Vec2 top = window.to_screen(units + Vec2{0, LINE_HEIGHT / 2});
	const SDL_Rect line{int(top.x), height - int(top.y), 1, int(LINE_HEIGHT * window.scale())};
	SDL_SetTextInputRect(&line);
}

void TextEntry::type(std::string_view text, bool is_composed)
{
	m_caret -= m_composed;
	m_text.erase(m_caret, m_composed);
	m_composed = 0;
	size_t count = count_characters(m_text);
	while (!text.empty()) {
		const char32_t typed = next_character(text);
		const char32_t character = m_filter ? m_filter(typed) : typed;
		if (character < U' ' || character == 0x7F) continue;
		if (m_is_all_selected) {
			set_text({});
			count = 0;
		}
		if (m_max_characters && count >= m_max_characters) return;
		std::string bytes;
		append_utf8(bytes, character);
		m_text.insert(m_caret, bytes);
		m_caret += bytes.size();
		if (is_composed) m_composed += bytes.size();
		++count;
	}
}

static bool is_inside_character(const std::string& text, size_t byte)
{
	return byte < text.size() && (text[byte] & 0xC0) == 0x80;
}

size_t TextEntry::character_before() const
{
	size_t byte = m_caret;
	if (byte) do
			--byte;
		while (byte && is_inside_character(m_text, byte));
	return byte;
}

size_t TextEntry::character_after() const
{
	size_t byte = m_caret;
	if (byte < m_text.size()) do
			++byte;
		while (is_inside_character(m_text, byte));
	return byte;
}

void TextEntry::press(Key key)
{
	const bool closes = key == Key::Return || key == Key::KeypadEnter || key == Key::Escape;
	if (m_composed && !closes) return; // The input method has yet to send the result of its composition.
	const bool clears = m_is_all_selected && (key == Key::Backspace || key == Key::Delete);
	m_is_all_selected = false;
	if (clears) return set_text({});
	switch (key) {
	case Key::Return:
	case Key::KeypadEnter: return close(Status::Done);
	case Key::Escape: return close(Status::Canceled);
	case Key::Backspace: {
		const size_t from = character_before();
		m_text.erase(from, m_caret - from);
		m_caret = from;
		return;
	}
	case Key::Delete: m_text.erase(m_caret, character_after() - m_caret); return;
	case Key::Left: m_caret = character_before(); return;
	case Key::Right: m_caret = character_after(); return;
	case Key::Home: m_caret = 0; return;
	case Key::End: m_caret = m_text.size(); return;
	case Key::Menu:
	case Key::RightControl: return;
	}
}

} // namespace engine
