// The file format of Preferences and ProtectedStore: one record per line, with tab-separated fields.
#pragma once

#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

using StoredRecord = std::vector<std::string>; // its fields

// Appends one record. Fields are escaped, so they may contain any text.
void append_record(std::string& out, std::initializer_list<std::string_view> fields);
// Returns nullopt if a line has the wrong number of fields or the text is truncated.
std::optional<std::vector<StoredRecord>> parse_records(std::string_view text, size_t fields);

// Renames a corrupt file so that it is not overwritten, and logs that.
void set_aside(const std::string& path);

} // namespace engine
