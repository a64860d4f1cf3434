/*
 * Looks up the app's ids in a JSON file that is chosen by the SKU in AppInfo. The file is decoded
 * once, at the first lookup, and the result serves the rest of the run. Entries are found by the
 * enumerator's name, not its number, so renaming an enumerator also changes the key it reads.
 */
#include "framework/runtime/device/app_ids.h"

#include "engine/content/resources.h"
#include "framework/runtime/device/app_info.h"
#include "framework/runtime/text/mini_json_extensions.h"

namespace hadrix {

static const engine::Value& entry(ValidAppIDs id)
{
	static const engine::Value s_ids = [] {
		const AppInfo* const app = AppInfo::Instance();
		const std::string sku = app ? app->DataSyncSKU() : std::string();
		// A file that cannot be loaded is decoded as empty text.
		return JSONUtility::decode_json(engine::load_text("data/AppIDs/" + sku + ".json").value_or(""));
	}();
	return s_ids[engine::name_of(id)];
}

std::optional<std::string> AppIDs::get_string_id(ValidAppIDs id)
{
	// An entry of another type, such as a list, also gives nullopt.
	const std::string* const text = entry(id).get_if<std::string>();
	return text ? std::optional(*text) : std::nullopt;
}

bool AppIDs::has_string_id_list(ValidAppIDs id) { return entry(id).get_if<engine::ValueList>(); }

std::vector<std::string> AppIDs::get_string_id_list(ValidAppIDs id)
{
	std::vector<std::string> ids;
	if (const auto* const list = entry(id).get_if<engine::ValueList>())
		for (const engine::Value& value : *list) ids.push_back(value.text());
	return ids;
}

} // namespace hadrix
