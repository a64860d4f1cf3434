/*
 * Decodes JSON text and hands out its top-level value only if that is the requested container.
 */
#include "framework/runtime/text/mini_json_extensions.h"

namespace hadrix {

template<class T> static std::optional<T> decoded(std::string_view json)
{
	engine::Value value = JSONUtility::decode_json(json);
	// `value` is local, so the container can be moved out instead of copied.
	T* held = value.get_if<T>();
	return held ? std::optional(std::move(*held)) : std::nullopt;
}

std::optional<engine::ValueMap> MiniJsonExtensions::dictionary_from_json(std::string_view json)
{
	return decoded<engine::ValueMap>(json);
}

std::optional<engine::ValueList> MiniJsonExtensions::list_from_json(std::string_view json)
{
	return decoded<engine::ValueList>(json);
}

} // namespace hadrix
