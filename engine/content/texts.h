// Localised texts by key, read from texts/LANGUAGE.xml or texts/LANGUAGE/*.xml of every content folder.
//	<texts><text key="PHRASE_COLLECT" text="Collect"/></texts>
#pragma once

#include "engine/core/event.h"
#include "engine/values/value.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Texts {
public:
	// Returns the text in the player's language, falling back to English. An unknown key is reported once and
	// returned as the text.
	static const std::string& get(const std::string& key);
	static const std::string* find(std::string_view key); // null if the key has no text
	// Like find(), but returns null where find() falls back to English.
	static const std::string* find_translated(std::string_view key);
	// Returns the text with its numbered placeholders filled in: "{0} of {1}". A fraction gets the player's
	// decimal mark.
	static std::string format(const std::string& key, const ValueList& values);

	static const std::string& language() { return s_language; }
	static void set_language(const std::string& language); // "en", "pt-BR"
	static std::vector<std::string> languages();           // those that have texts
	static Event<>& on_language_changed_event();

private:
	static inline std::string s_language = "en";
};

} // namespace engine
