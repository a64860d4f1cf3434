// An encrypted file of purchase records in the internal storage folder.
#pragma once

#include "engine/values/value.h"
#include "framework/runtime/crypto/simple_encoded_int.h"

#include <string>
#include <vector>

namespace hadrix {

// The records are a JSON list, encrypted with RC4 under a random key that is kept in the preferences. A
// record type provides to_map() and from_map().
class IAPFile {
public:
	explicit IAPFile(std::string name);

	// A damaged file is set aside and reads as empty.
	template<class Record> std::vector<Record> read()
	{
		std::vector<Record> records;
		for (const engine::Value& value : read_list())
			if (const auto* const map = value.get_if<engine::ValueMap>())
				records.push_back(Record::from_map(*map));
		return records;
	}

	// Returns true once both the key and the file are on disk.
	template<class Record> bool write(const std::vector<Record>& records)
	{
		engine::ValueList list;
		for (const Record& record : records) list.emplace_back(record.to_map());
		return write_list(list);
	}

private:
	engine::ValueList read_list();
	bool write_list(const engine::ValueList& list);
	std::string path() const;
	std::string key_id() const { return "IAP::" + m_name; }

	std::string m_name;
	SimpleEncodedInt m_key;
};

} // namespace hadrix
