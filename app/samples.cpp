#include "app/samples.h"

#include "engine/content/resources.h"
#include "engine/core/log.h"
#include "framework/runtime/text/json_utility.h"
#include "game/enums/ui_source.h"
#include "game/save/save_system.h"

#include <cmath>
#include <map>
#include <utility>
#include <vector>

namespace game {

static auto& state_functions()
{
	static std::vector<void (*)()> s_functions;
	return s_functions;
}

static auto& argument_functions()
{
	static std::map<std::string, Arguments (*)()> s_functions;
	return s_functions;
}

Sample::Sample(void (*prepare_state)()) { state_functions().push_back(prepare_state); }

Sample::Sample(std::string_view class_name, Arguments (*make_arguments)())
{
	argument_functions()[std::string(class_name)] = make_arguments;
}

bool Sample::has_function(const std::string& class_name) { return argument_functions().contains(class_name); }

// Numbers are saved as integers unless the key ends with ":double", as in "Animal::Weight:double".
static void write_value(const std::string& key, const engine::Value& value)
{
	const size_t suffix = key.find(":double");
	if (const std::string* const text = value.get_if<std::string>())
		SaveSystem::set_string(key, *text);
	else if (suffix != key.npos)
		SaveSystem::set_double(key.substr(0, suffix), value.as_double());
	else
		SaveSystem::set_int(key, int32_t(std::lround(value.as_double())));
}

void Sample::write_save()
{
	for (const engine::TextResource& file : engine::load_texts("samples/saves")) {
		const engine::Value sample = hadrix::JSONUtility::decode_json(file.text);
		if (const engine::ValueMap* const values = sample.get_if<engine::ValueMap>())
			for (const auto& [key, value] : *values) write_value(key, value);
		else
			engine::log_error("The sample save " + file.name + " is not a JSON object.");
	}
}

void Sample::prepare_state()
{
	for (const auto prepare : state_functions()) prepare();
}

static std::function<void()> s_undo;

void Sample::undo_before_next(std::function<void()> undo) { s_undo = std::move(undo); }

static Arguments load_arguments(const std::string& class_name)
{
	const std::string path = "samples/arguments/" + class_name + ".json";
	const engine::Value sample = hadrix::JSONUtility::decode_json(engine::load_text(path).value_or("[]"));
	if (const Arguments* const arguments = sample.get_if<Arguments>()) return *arguments;
	engine::log_error(path + " is not a JSON list.");
	return {};
}

Arguments Sample::arguments_of(const std::string& class_name)
{
	if (s_undo) std::exchange(s_undo, nullptr)();
	const auto at = argument_functions().find(class_name);
	Arguments arguments = at != argument_functions().end() ? at->second() : load_arguments(class_name);
	arguments.emplace_back(UISource::DebugMenu);
	return arguments;
}

} // namespace game
