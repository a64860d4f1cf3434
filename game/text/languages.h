// The languages of the game, in the order in which the settings list them.
#pragma once

#include <string_view>

namespace game {

struct Language {
	std::string_view name;        // as it is saved
	std::string_view code;        // of the file in content/texts/; also begins the device's locale
	std::string_view display_key; // of the text with the language's own name
};

inline constexpr Language LANGUAGES[] = {
    {"German", "de", "LANGUAGE_GERMAN"},
    {"English", "en", "LANGUAGE_ENGLISH"},
    {"Spanish", "es", "LANGUAGE_SPANISH"},
    {"French", "fr", "LANGUAGE_FRENCH"},
    {"Italian", "it", "LANGUAGE_ITALIAN"},
    {"Dutch", "nl", "LANGUAGE_DUTCH"},
    {"Norwegian", "nb", "LANGUAGE_NORWEGIAN"},
    {"Portuguese", "pt", "LANGUAGE_PORTUGUESE"},
    {"Russian", "ru", "LANGUAGE_RUSSIAN"},
    {"Swedish", "sv", "LANGUAGE_SWEDISH"},
    {"Chinese (Simplified)", "zh-Hans", "LANGUAGE_CHINESE_SIMPLIFIED"},
    {"Chinese (Traditional)", "zh-Hant", "LANGUAGE_CHINESE_TRADITIONAL"},
    {"Japanese", "ja", "LANGUAGE_JAPANESE"},
    {"Korean", "ko", "LANGUAGE_KOREAN"},
};

} // namespace game
