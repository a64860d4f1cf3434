// Reads typed values from decoded maps, such as server replies.
#pragma once

#include "framework/runtime/text/object_parser.h"

#include <map>
#include <span>

namespace hadrix {

// A nullable, non-owning reference to a map. Converts from a map, a pointer, a std::optional or an
// engine::Value.
class MaybeMap {
public:
	// Binds to a map without copying it. A temporary map passed as an argument lives until the
	// call ends, but a MaybeMap kept longer would dangle.
	MaybeMap(const engine::ValueMap& map) : m_map(&map) {}
	MaybeMap(const engine::ValueMap* map) : m_map(map) {}
	// An empty optional becomes null; otherwise the pointer leads into the optional itself, which
	// must not be reset meanwhile.
	MaybeMap(const std::optional<engine::ValueMap>& map) : m_map(map ? &*map : nullptr) {}
	// A Value for which get_if() gives null is treated like a missing map, so a nested value can
	// be passed on without testing its type first.
	MaybeMap(const engine::Value& value) : m_map(value.get_if<engine::ValueMap>()) {}

	explicit operator bool() const { return m_map; }
	// Test the reference first: a null map must not be dereferenced.
	const engine::ValueMap* operator->() const { return m_map; }

private:
	const engine::ValueMap* m_map;
};

// The conversions of ObjectParser for one key of a map. A missing map or key counts as a failed conversion.
class DictionaryExtensions {
public:
	using Date = engine::Date;
	using Key = std::string_view;

	// In these getters show_errors covers both the lookup and the conversion. With false, a
	// missing key is not logged and shows in the result.
	static bool try_get_bool(MaybeMap dict, Key key, bool& value, bool show_errors = true);
	static bool try_get_string(MaybeMap dict, Key key, std::string& value, bool show_errors = true);
	static bool try_get_int(MaybeMap dict, Key key, int32_t& value, bool show_errors = true);
	static bool try_get_double(MaybeMap dict, Key key, double& value, bool show_errors = true);
	static bool try_get_float(MaybeMap dict, Key key, float& value, bool show_errors = true);
	static bool try_get_date_time(MaybeMap dict, Key key, Date& value, std::string_view string_format = {},
	                              bool show_errors = true);
	template<engine::NamedEnum E>
	static bool try_get_enum(MaybeMap dict, Key key, E& value, bool show_errors = true)
	{
		const engine::Value& found = find(dict, key, "try_get_enum", show_errors);
		return ObjectParser::try_convert_to_enum(found, value, show_errors);
	}
	template<class T> static bool try_get_type(MaybeMap dict, Key key, T& value, bool show_errors = true)
	{
		const engine::Value& found = find(dict, key, "try_get_type", show_errors);
		return ObjectParser::try_convert_to_type(found, value, show_errors);
	}

	// Pass show_errors = false for a key that may be absent, or each read without it logs a
	// warning in developer builds.
	static bool bool_or_default(MaybeMap dict, Key key, bool default_value = false, bool show_errors = true);
	static std::string string_or_default(MaybeMap dict, Key key, std::string default_value = {},
	                                     bool show_errors = true);
	static int32_t int_or_default(MaybeMap dict, Key key, int32_t default_value = 0, bool show_errors = true);
	static double double_or_default(MaybeMap dict, Key key, double default_value = 0,
	                                bool show_errors = true);
	static float float_or_default(MaybeMap dict, Key key, float default_value = 0, bool show_errors = true);
	static Date date_time_or_default(MaybeMap dict, Key key, Date default_value = {},
	                                 std::string_view string_format = {}, bool show_errors = true);
	// If the caller gives no default_value, the fallback is the enum's value 0, even if no
	// enumerator has that number.
	template<engine::NamedEnum E>
	static E enum_or_default(MaybeMap dict, Key key, E default_value = {}, bool show_errors = true)
	{
		const engine::Value& found = find(dict, key, "value_or_default_enum", show_errors);
		return ObjectParser::enum_or_default(found, default_value, show_errors);
	}
	// T must be default-constructible if the caller leaves out default_value.
	template<class T>
	static T type_or_default(MaybeMap dict, Key key, T default_value = {}, bool show_errors = true)
	{
		const engine::Value& found = find(dict, key, "value_or_default_type", show_errors);
		return ObjectParser::type_or_default(found, std::move(default_value), show_errors);
	}

	// These overloads map the stored string to an enum value through the caller's lookup table.
	template<class E> using Lookup = std::map<std::string, E, std::less<>>;
	// The table must use the comparator std::less<>; a std::map with the default one is another
	// type and is not accepted.
	template<class E>
	static bool try_get_enum(MaybeMap dict, Key key, const Lookup<E>& lookup_dict, E& value,
	                         bool show_errors = true)
	{
		const E* found = look_up(dict, key, lookup_dict, "try_get_enum", show_errors);
		// A failure overwrites the caller's value with E{}, so a default set beforehand is lost;
		// enum_or_default() returns one instead.
		value = found ? *found : E{};
		return found;
	}
	template<class E>
	static E enum_or_default(MaybeMap dict, Key key, const Lookup<E>& lookup_dict, E default_value,
	                         bool show_errors = true)
	{
		const E* found = look_up(dict, key, lookup_dict, "value_or_default_enum", show_errors);
		return found ? *found : default_value;
	}

	static bool contains_all_keys(MaybeMap dict, std::span<const engine::Value> keys);

private:
	// Returns an empty Value if the key is missing. It reports that itself and clears show_errors, so that
	// the caller does not report it again.
	static const engine::Value& find(MaybeMap dict, Key key, std::string_view operation, bool& show_errors);
	static void report(std::string_view operation, std::string_view message, std::string_view subject,
	                   bool show_errors);

	template<class E>
	static const E* look_up(MaybeMap dict, Key key, const Lookup<E>& lookup, std::string_view operation,
	                        bool show_errors)
	{
		// An empty table is reported before the map is examined, so a missing key is then not
		// mentioned.
		if (lookup.empty()) {
			report(operation, "lookup was null!", {}, show_errors);
			return nullptr;
		}
		std::string text;
		// If the key is missing, find() clears this method's copy of show_errors, which keeps the
		// conversion below quiet.
		const engine::Value& value = find(dict, key, operation, show_errors);
		if (!ObjectParser::try_convert_to_string(value, text, show_errors)) return nullptr;
		// The match is exact: with a table holding only "gold", a stored "Gold" is reported and
		// gives null.
		const auto found = lookup.find(text);
		// Points into the caller's table; both callers copy the value at once.
		if (found != lookup.end()) return &found->second;
		report(operation, "Lookup Key not found in lookup dictionary: ", text, show_errors);
		return nullptr;
	}
};

} // namespace hadrix
