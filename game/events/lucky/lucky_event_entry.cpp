/*
 * Splits a remote variable into entries of a type, a deluxe flag and the remaining fields as text.
 * Numbers are parsed when asked for, so one bad number does not discard its entry.
 */
#include "game/events/lucky/lucky_event_entry.h"

#include "game/text/list_texts.h"

#include <algorithm>

namespace game {

std::vector<LuckyEventEntry> LuckyEventEntry::parse(std::string_view text)
{
	std::vector<LuckyEventEntry> entries;
	for (const std::string& entry : StringHelper::split_list(text)) {
		const std::vector<std::string> fields = StringHelper::split_list_entry(entry);
		const auto type =
		    fields.empty() ? std::nullopt : StringHelper::parse_field<LuckyEventType>(fields[0]);
		// An unknown type drops this entry and leaves the rest of the list usable.
		if (!type) continue;
		const bool is_deluxe = std::ranges::count(fields, "Deluxe") > 0;
		// "CandyRush,Deluxe,4" skips two fields and "AutoMerge,30" skips one, leaving "4" and
		// "30". The word Deluxe therefore belongs directly after the type.
		entries.push_back({*type, is_deluxe, {fields.begin() + (is_deluxe ? 2 : 1), fields.end()}});
	}
	return entries;
}

std::optional<int32_t> LuckyEventEntry::get_int() const
{
	return Numbers.empty() ? std::nullopt : engine::parse_int(Numbers.front());
}

std::optional<double> LuckyEventEntry::get_double(size_t index) const
{
	return index < Numbers.size() ? engine::parse_double(Numbers[index]) : std::nullopt;
}

} // namespace game
