// The form in which this folder's stores keep their entries: one a line, its fields apart by tabs.
#pragma once

#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

using StoredRecord = std::vector<std::string>; // its fields

// Any text can be a field.
void append_record(std::string& out, std::initializer_list<std::string_view> fields);
// None when a line has another number of fields or the text is cut off.
std::optional<std::vector<StoredRecord>> parse_records(std::string_view text, size_t fields);

// For a file that can't be used: keeps it under another name, so that nothing overwrites it, and says so.
void set_aside(const std::string& path);

} // namespace engine
