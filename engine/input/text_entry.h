// Keyboard editing of one line of text.
#pragma once

#include "engine/input/input.h"

#include <string>
#include <string_view>

namespace engine {

// An entry is open from construction until Return, Escape, close() or the opening of another entry, and
// receives all keyboard input meanwhile. To restore the previous text on cancel, the owner must keep a copy.
class TextEntry {
public:
	enum class Status { Visible, Done, Canceled, LostFocus };

	explicit TextEntry(std::string text = {}, size_t max_characters = 0); // 0 means no limit
	~TextEntry() { close(Status::LostFocus); }
	TextEntry(const TextEntry&) = delete;
	TextEntry& operator=(const TextEntry&) = delete;
	static TextEntry* current(); // the open entry, or null

	Status status() const { return m_status; }
	const std::string& text() const { return m_text; }
	size_t caret() const { return m_caret; } // byte offset into text()
	void set_text(std::string text);         // moves the caret to the end
	// Until the next key, the whole text is selected: typing replaces it, and Backspace or Delete clears it.
	void select_all() { m_is_all_selected = !m_text.empty(); }
	bool is_all_selected() const { return m_is_all_selected; }
	void close(Status status); // does nothing when it is closed

	// A filter returns the character to insert for a typed one, or 0 to drop it. Null admits all.
	using Filter = char32_t (*)(char32_t typed);
	void set_filter(Filter filter) { m_filter = filter; }
	// Inserts the text without its control characters. `is_composed` says that an input method is still
	// composing it: the next call replaces it, but it stays if the entry closes before.
	void type(std::string_view text, bool is_composed = false);
	void press(Key key);
	// Tells input methods where the caret is, in view units. They list their candidates below it.
	void set_place(Vec2 units);

private:
	size_t character_before() const;
	size_t character_after() const;

	std::string m_text;
	size_t m_caret = 0;
	size_t m_composed = 0; // how many bytes before the caret are still being composed
	size_t m_max_characters;
	bool m_is_all_selected = false;
	Filter m_filter = nullptr;
	Status m_status = Status::Visible;
};

} // namespace engine
