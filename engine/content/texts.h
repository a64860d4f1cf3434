// What the player reads, by key and language: texts/LANGUAGE.xml or texts/LANGUAGE/*.xml of any feature.
//	<texts><text key="PHRASE_COLLECT" text="Collect"/></texts>
#pragma once

#include "engine/core/event.h"
#include "engine/core/value.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Texts {
public:
	// The text of a key in the player's language, else in English. A key without a text gives itself, and is
	// reported once.
	static const std::string& get(const std::string& key);
	static const std::string* find(std::string_view key); // none when there is none
	// With its numbered places filled, "{0} of {1}".
	static std::string format(const std::string& key, const ValueList& values);

	static const std::string& language() { return s_language; }
	static void set_language(const std::string& language); // "en", "pt-BR"
	static std::vector<std::string> languages();           // those that have a folder
	static Event<>& on_language_changed_event();

private:
	static inline std::string s_language = "en";
};

} // namespace engine
