/*
 * Fills the error display's options from a JSON file the first time they are needed. Instance()
 * creates the shared object and calls load_data(), which looks up each field under its own name
 * and hands the value to the take() overload for the field's type.
 */
#include "framework/runtime/diagnostics/error_display_options.h"

#include "engine/content/resources.h"
#include "framework/runtime/text/mini_json_extensions.h"

namespace hadrix {

ErrorDisplayOptions& ErrorDisplayOptions::Instance()
{
	// The object is never deleted, so code that runs during static destruction can still read it.
	static ErrorDisplayOptions& s_instance = []() -> ErrorDisplayOptions& {
		auto& options = *new ErrorDisplayOptions;
		options.load_data();
		return options;
	}();
	return s_instance;
}

static void take(const engine::Value& value, bool& field) { field = value.get_or(field); }
static void take(const engine::Value& value, float& field)
{
	if (value.is_number()) field = float(value.as_double());
}
static void take(const engine::Value& value, std::string& field)
{
	if (!value.is_nothing()) field = value.get_or(std::string());
}
static void take(const engine::Value& value, std::vector<std::string>& field)
{
	const auto* const list = value.get_if<engine::ValueList>();
	if (!list) return;
	// A list in the file replaces the current entries and is not added to them.
	field.clear();
	for (const engine::Value& entry : *list) field.push_back(entry.get_or(std::string()));
}

void ErrorDisplayOptions::load_data()
{
	const auto text = engine::load_text(std::string("data/") + OPTIONS_FILENAME + ".json");
	if (!text) return;
	const engine::Value options = JSONUtility::decode_json(*text);
// The macro makes the member's name the JSON key too, so renaming a member also changes the key it
// is read from.
#define TAKE(field) take(options[#field], field)
	TAKE(TargetEngineLogs);
	TAKE(TargetDebugManagerLogs);
	TAKE(TargetToolkitExceptions);
	TAKE(ErrorDismissibleDelay);
	TAKE(PauseEditorOnError);
	TAKE(ShowWarnings);
	TAKE(WarningDismissibleDelay);
	TAKE(PauseEditorOnWarning);
	TAKE(Whitelist);
	TAKE(AutoOutputToFile);
	TAKE(OutputWarningsToFile);
	TAKE(AllowDismissAll);
	TAKE(AllowMinimize);
	TAKE(MinimizedPositionBufferPercent);
	TAKE(ShowDuplicateMessages);
	TAKE(WordWrapEnabled);
	TAKE(ButtonColor);
	TAKE(ErrorBackgroundColor);
	TAKE(WarningBackgroundColor);
#undef TAKE
}

} // namespace hadrix
