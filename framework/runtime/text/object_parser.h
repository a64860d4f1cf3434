// Converts engine::Value to concrete types. Never throws: a failed conversion gives a default value.
#pragma once

#include "engine/objects/field.h"
#include "engine/values/value.h"

#include <string>
#include <string_view>

namespace hadrix {

// Each type has is_*(), try_convert_to_*() and *_or_default(). Numbers in strings are parsed independently of
// the locale. Developer builds log failures if show_errors is set.
class ObjectParser {
public:
	using Value = engine::Value;
	using Date = engine::Date;

	// These tests do not predict the conversions: a number fails is_string(), for example, but
	// converts to a string.
	static bool is_bool(const Value& obj);
	static bool is_string(const Value& obj);
	static bool is_int(const Value& obj);
	static bool is_double(const Value& obj);
	static bool is_float(const Value& obj);
	static bool is_date_time(const Value& obj);
	template<engine::NamedEnum E> static bool is_enum(const Value& obj)
	{
		// The type of E{} selects the table; the work is done by the private overload, which is
		// not a template.
		return is_enum(obj, enum_table(E{}));
	}

	// On failure these return false and set `value` to zero, an empty string or the default Date.
	static bool try_convert_to_bool(const Value& obj, bool& value, bool show_errors = true);
	static bool try_convert_to_string(const Value& obj, std::string& value, bool show_errors = true);
	static bool try_convert_to_int(const Value& obj, int32_t& value, bool show_errors = true);
	static bool try_convert_to_double(const Value& obj, double& value, bool show_errors = true);
	static bool try_convert_to_float(const Value& obj, float& value, bool show_errors = true);
	// An empty string_format means the formats that Date::parse() accepts by itself; otherwise the
	// text must fit the given one.
	static bool try_convert_to_date_time(const Value& obj, Date& value, std::string_view string_format = {},
	                                     bool show_errors = true);
	template<engine::NamedEnum E>
	static bool try_convert_to_enum(const Value& obj, E& value, bool show_errors = true)
	{
		const auto member = to_enum(obj, enum_table(E{}), "try_convert_to_enum", show_errors);
		// A failure gives E(0), whether or not the enum has a member with that value.
		value = E(member.value_or(0));
		return member.has_value();
	}
	// T is a type that engine::Value can hold, or a std::shared_ptr to a record.
	template<class T> static bool try_convert_to_type(const Value& obj, T& value, bool show_errors = true)
	{
		// Unlike the functions above, this converts nothing: T must be what the Value holds, so
		// the text "5" does not become an int32_t.
		std::optional<T> held =
		    to_type<T>(obj, "try_convert_to_object", "try_convert_to_object<T>:", show_errors);
		// T needs a default constructor for the failure case.
		value = held ? std::move(*held) : T{};
		return held.has_value();
	}

	static bool bool_or_default(const Value& obj, bool default_value = false, bool show_errors = true);
	static std::string string_or_default(const Value& obj, std::string default_value = {},
	                                     bool show_errors = true);
	static int32_t int_or_default(const Value& obj, int32_t default_value = 0, bool show_errors = true);
	static double double_or_default(const Value& obj, double default_value = 0, bool show_errors = true);
	static float float_or_default(const Value& obj, float default_value = 0, bool show_errors = true);
	static Date date_time_or_default(const Value& obj, Date default_value = {},
	                                 std::string_view string_format = {}, bool show_errors = true);
	// The default passes through int32_t on its way to the result, so its number has to fit that
	// type.
	template<engine::NamedEnum E>
	static E enum_or_default(const Value& obj, E default_value = {}, bool show_errors = true)
	{
		return E(
		    to_enum(obj, enum_table(E{}), "enum_or_default", show_errors).value_or(int32_t(default_value)));
	}
	// Looks up the held value as try_convert_to_type() does, without converting it. An empty Value
	// gives the default too.
	template<class T>
	static T type_or_default(const Value& obj, T default_value = {}, bool show_errors = true)
	{
		return to_type<T>(obj, "type_or_default", "type_or_default: ", show_errors)
		    .value_or(std::move(default_value));
	}

private:
	static bool is_enum(const Value& obj, const engine::EnumTable& table);
	// Takes the table as an argument so that one compiled function serves all enum types. Returns
	// nullopt if no member matches.
	static std::optional<int32_t> to_enum(const Value& obj, const engine::EnumTable& table,
	                                      std::string_view operation, bool show_errors);
	static void report_type(const Value& obj, std::string_view operation, std::string_view heading,
	                        std::string_view type);

	// Copies a T out of the Value, which stays unchanged. This is a struct because function
	// templates cannot be partially specialized, as the case for shared_ptr requires.
	template<class T> struct Held {
		static std::optional<T> in(const Value& obj)
		{
			const T* held = obj.get_if<T>();
			return held ? std::optional(*held) : std::nullopt;
		}
	};
	// record<R>() returns the pointer itself instead of a pointer to the held value. A null result
	// becomes nullopt here, so a successful lookup never yields a null pointer.
	template<class R> struct Held<std::shared_ptr<R>> {
		static std::optional<std::shared_ptr<R>> in(const Value& obj)
		{
			auto held = obj.record<R>();
			return held ? std::optional(std::move(held)) : std::nullopt;
		}
	};
	// Only the lookup and the type name depend on T. The logging is left to report_type(), which
	// also checks for a developer build, so show_errors alone is enough here.
	template<class T>
	static std::optional<T> to_type(const Value& obj, std::string_view operation, std::string_view heading,
	                                bool show_errors)
	{
		auto held = Held<T>::in(obj);
		if (!held && show_errors) report_type(obj, operation, heading, engine::type_name<T>());
		return held;
	}
};

} // namespace hadrix
