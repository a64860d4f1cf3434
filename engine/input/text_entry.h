// A line of text that the keyboard writes.
#pragma once

#include "engine/input/input.h"

#include <string>
#include <string_view>

namespace engine {

// Open from its construction until Return, Escape, close() or the opening of another one. While one is open,
// the keyboard belongs to it. What stood there before is for its owner to keep.
class TextEntry {
public:
	enum class Status { Visible, Done, Canceled, LostFocus };

	explicit TextEntry(std::string text = {}, size_t max_characters = 0); // 0: any number
	~TextEntry() { close(Status::LostFocus); }
	TextEntry(const TextEntry&) = delete;
	TextEntry& operator=(const TextEntry&) = delete;
	static TextEntry* current(); // the open one

	Status status() const { return m_status; }
	const std::string& text() const { return m_text; }
	size_t caret() const { return m_caret; } // a byte of the text
	void set_text(std::string text);         // and the caret behind it
	void close(Status status);               // does nothing when it is closed

	void type(std::string_view text); // what can't be seen is left out
	void press(Key key);

private:
	size_t character_before() const;
	size_t character_after() const;

	std::string m_text;
	size_t m_caret = 0, m_max_characters;
	Status m_status = Status::Visible;
};

} // namespace engine
