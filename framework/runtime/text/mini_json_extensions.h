// The usual way to read and write JSON.
#pragma once

#include "framework/runtime/text/json_utility.h"

namespace hadrix {

class MiniJsonExtensions {
public:
	template<class T> static std::optional<std::string> to_json(const T& map_or_list)
	{
		return JSONUtility::encode_json(map_or_list);
	}
	// These return nullopt if the text is malformed or its top-level value has another type.
	static std::optional<engine::ValueMap> dictionary_from_json(std::string_view json);
	static std::optional<engine::ValueList> list_from_json(std::string_view json);
	static std::optional<engine::ValueMap> hash_table_from_json(std::string_view json)
	{
		return dictionary_from_json(json);
	}
	static std::optional<engine::ValueList> array_list_from_json(std::string_view json)
	{
		return list_from_json(json);
	}

	static bool is_numeric_type(const engine::Value& obj) { return obj.is_number(); }
};

} // namespace hadrix
