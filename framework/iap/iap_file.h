// An encrypted list of purchase records in the internal storage folder.
#pragma once

#include "engine/values/value.h"

#include <array>
#include <optional>
#include <string>
#include <vector>

namespace hadrix {

// The list is kept in two files. Each has a checksum and its own key, so either can be read alone. A record
// type provides to_map() and from_map().
class IAPFile {
public:
	explicit IAPFile(std::string name) : m_name(std::move(name)) {}

	// Call it before the first write. A damaged file is set aside, and written anew from the other one.
	// Returns an empty list if neither can be read.
	template<class Record> std::vector<Record> read()
	{
		std::vector<Record> records;
		for (const engine::Value& value : read_list())
			if (const auto* const map = value.get_if<engine::ValueMap>())
				records.push_back(Record::from_map(*map));
		return records;
	}

	// Returns true once both files are on disk.
	template<class Record> bool write(const std::vector<Record>& records)
	{
		engine::ValueList list;
		for (const Record& record : records) list.emplace_back(record.to_map());
		return write_list(list);
	}

private:
	engine::ValueList read_list();
	bool write_list(const engine::ValueList& list);
	std::array<std::string, 2> paths() const;
	std::optional<engine::ValueList> parse(const std::string& content) const;

	std::string m_name;
	bool m_is_writable = true;
};

} // namespace hadrix
