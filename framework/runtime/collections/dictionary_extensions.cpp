/*
 * Reads typed values in two steps: find() looks the key up, and ObjectParser converts what was
 * found. For a missing map or key, find() hands out an empty Value, which then goes through the
 * same conversion and fails there, so the getters need no branch of their own. The steps share
 * show_errors by reference, so that a problem reported by the lookup is not reported again by the
 * conversion.
 */
#include "framework/runtime/collections/dictionary_extensions.h"

#include "engine/core/developer_build.h"
#include "engine/core/log.h"

#include <algorithm>

namespace hadrix {

using engine::Date;
using engine::Value;

// Message and subject are joined without a separator, so a message that takes a subject ends in a
// colon and a space, as in "Key not found in dictionary: score".
void DictionaryExtensions::report(std::string_view operation, std::string_view message,
                                  std::string_view subject, bool show_errors)
{
	if (!show_errors || !engine::is_developer_build()) return;
	engine::log_warning("DictionaryExtensions: " + std::string(operation) + ": " + std::string(message) +
	                    std::string(subject));
}

const Value& DictionaryExtensions::find(MaybeMap dict, Key key, std::string_view operation, bool& show_errors)
{
	// The reference points into the caller's map and is valid only as long as that entry.
	if (const Value* found = dict ? dict->find(key) : nullptr) return *found;
	if (dict)
		report(operation, "Key not found in dictionary: ", key, show_errors);
	else
		report(operation, "dictionary was null!", {}, show_errors);
	// Cleared after the report, which would otherwise stay silent.
	show_errors = false;
	// Static, because the returned reference must outlive this call.
	static const Value nothing;
	return nothing;
}

bool DictionaryExtensions::try_get_bool(MaybeMap dict, Key key, bool& value, bool show_errors)
{
	// The lookup needs its own statement: as a nested argument it might run after show_errors was
	// read, and one missing key could be reported twice.
	const Value& found = find(dict, key, "try_get_bool", show_errors);
	return ObjectParser::try_convert_to_bool(found, value, show_errors);
}
bool DictionaryExtensions::try_get_string(MaybeMap dict, Key key, std::string& value, bool show_errors)
{
	const Value& found = find(dict, key, "try_get_string", show_errors);
	return ObjectParser::try_convert_to_string(found, value, show_errors);
}
bool DictionaryExtensions::try_get_int(MaybeMap dict, Key key, int32_t& value, bool show_errors)
{
	const Value& found = find(dict, key, "try_get_int", show_errors);
	return ObjectParser::try_convert_to_int(found, value, show_errors);
}
bool DictionaryExtensions::try_get_double(MaybeMap dict, Key key, double& value, bool show_errors)
{
	const Value& found = find(dict, key, "try_get_double", show_errors);
	return ObjectParser::try_convert_to_double(found, value, show_errors);
}
bool DictionaryExtensions::try_get_float(MaybeMap dict, Key key, float& value, bool show_errors)
{
	const Value& found = find(dict, key, "try_get_float", show_errors);
	return ObjectParser::try_convert_to_float(found, value, show_errors);
}
bool DictionaryExtensions::try_get_date_time(MaybeMap dict, Key key, Date& value,
                                             std::string_view string_format, bool show_errors)
{
	const Value& found = find(dict, key, "try_get_date_time", show_errors);
	return ObjectParser::try_convert_to_date_time(found, value, string_format, show_errors);
}

bool DictionaryExtensions::bool_or_default(MaybeMap dict, Key key, bool default_value, bool show_errors)
{
	// The log names the operation value_or_default_bool, not bool_or_default; the other default
	// getters follow the same pattern.
	const Value& found = find(dict, key, "value_or_default_bool", show_errors);
	return ObjectParser::bool_or_default(found, default_value, show_errors);
}
std::string DictionaryExtensions::string_or_default(MaybeMap dict, Key key, std::string default_value,
                                                    bool show_errors)
{
	const Value& found = find(dict, key, "value_or_default_string", show_errors);
	return ObjectParser::string_or_default(found, std::move(default_value), show_errors);
}
int32_t DictionaryExtensions::int_or_default(MaybeMap dict, Key key, int32_t default_value, bool show_errors)
{
	const Value& found = find(dict, key, "value_or_default_int", show_errors);
	return ObjectParser::int_or_default(found, default_value, show_errors);
}
double DictionaryExtensions::double_or_default(MaybeMap dict, Key key, double default_value, bool show_errors)
{
	const Value& found = find(dict, key, "value_or_default_double", show_errors);
	return ObjectParser::double_or_default(found, default_value, show_errors);
}
float DictionaryExtensions::float_or_default(MaybeMap dict, Key key, float default_value, bool show_errors)
{
	const Value& found = find(dict, key, "value_or_default_float", show_errors);
	return ObjectParser::float_or_default(found, default_value, show_errors);
}
Date DictionaryExtensions::date_time_or_default(MaybeMap dict, Key key, Date default_value,
                                                std::string_view string_format, bool show_errors)
{
	const Value& found = find(dict, key, "value_or_default_date_time", show_errors);
	return ObjectParser::date_time_or_default(found, default_value, string_format, show_errors);
}

bool DictionaryExtensions::contains_all_keys(MaybeMap dict, std::span<const Value> keys)
{
	// A null map gives false even for an empty list of keys, while an existing map then gives
	// true. Keys are compared by their text, and the search stops at the first one missing.
	return dict && std::ranges::all_of(keys, [&](const Value& key) { return dict->contains(key.text()); });
}

} // namespace hadrix
