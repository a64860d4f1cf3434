/*
 * Turns fields into lines of text and back. Writing escapes backslashes, tabs and newlines inside
 * a field, so a raw tab or newline is always a separator. Parsing can therefore split the text
 * first and undo the escapes field by field.
 */
#include "engine/system/records.h"

#include "engine/core/log.h"
#include "engine/system/files.h"

#include <cstring>

namespace engine {

void append_record(std::string& out, std::initializer_list<std::string_view> fields)
{
	const char* separator = "";
	for (const std::string_view field : fields) {
		out += separator;
		separator = "\t";
		for (const char c : field) {
			// A field of a, tab, b is written as the four characters a\tb, and one backslash
			// becomes two.
			if (c == '\\')
				out += "\\\\";
			else if (c == '\t')
				out += "\\t";
			else if (c == '\n')
				out += "\\n";
			else
				out += c;
		}
	}
	out += '\n';
}

static std::string read_field(std::string_view text)
{
	std::string field;
	for (size_t i = 0; i < text.size(); ++i) {
		const bool is_escaped = text[i] == '\\' && i + 1 < text.size();
		const char c = is_escaped ? text[++i] : text[i];
		field += !is_escaped ? c : c == 't' ? '\t' : c == 'n' ? '\n' : c;
	}
	return field;
}

std::optional<std::vector<StoredRecord>> parse_records(std::string_view text, size_t fields)
{
	std::vector<StoredRecord> records;
	while (!text.empty()) {
		const size_t end = text.find('\n');
		// Each record ends with a newline, so a rest without one was cut off. An empty text is
		// valid and gives no records.
		if (end == std::string_view::npos) return {};
		std::string_view line = text.substr(0, end);
		text.remove_prefix(end + 1);
		StoredRecord& record = records.emplace_back();
		for (size_t tab; (tab = line.find('\t')) != std::string_view::npos; line.remove_prefix(tab + 1))
			record.push_back(read_field(line.substr(0, tab)));
		// What follows the last tab is a field even when it is empty: two tabs always make three
		// fields.
		record.push_back(read_field(line));
		if (record.size() != fields) return {};
	}
	return records;
}

void set_aside(const std::string& path)
{
	const bool is_kept = move_file(path, path + ".damaged");
	log_error(path + " can't be used and is " +
	          (is_kept ? "set aside" : std::string("left: ") + std::strerror(errno)));
}

} // namespace engine
