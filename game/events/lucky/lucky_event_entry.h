// Parses the remote variables that give numbers to lucky events: "AutoMerge,30|CandyRush,Deluxe,4".
#pragma once

#include "game/enums/lucky_event_type.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace game {

// One entry of such a list. The field "Deluxe" makes it address the deluxe variant of its type.
struct LuckyEventEntry {
	static std::vector<LuckyEventEntry> parse(std::string_view text); // skips entries of unknown types

	// Return the entry's first or second number, or nothing if it is missing or does not parse.
	std::optional<int32_t> get_int() const;
	std::optional<double> get_double(size_t index = 0) const;

	LuckyEventType Type = LuckyEventType::Invalid;
	bool IsDeluxe = false;
	std::vector<std::string> Numbers;
};

} // namespace game
