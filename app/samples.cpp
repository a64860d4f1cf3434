#include "app/samples.h"
#include "engine/content/resources.h"
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "framework/runtime/device/framework_settings.h"
#include "framework/runtime/text/json_utility.h"
#include "game/ads/incentivize_manager.h"
#include "game/enums/ui_source.h"
#include "game/save/save_system.h"
#include "game/ui/managers/popup_manager.h"
#include "platform/servers/time_server.h"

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

namespace {
struct ClassFunctions {
	Arguments (*make_arguments)() = nullptr;
	Sample::Fill fill = nullptr;
};
} // namespace

static auto& class_functions()
{
	static std::map<std::string, ClassFunctions> s_functions;
	return s_functions;
}

Sample::Sample(void (*prepare_state)()) { state_functions().push_back(prepare_state); }

Sample::Sample(std::string_view class_name, Arguments (*make_arguments)(), Fill fill)
{
	class_functions()[std::string(class_name)] = {make_arguments, fill};
}

bool Sample::has_function(const std::string& class_name) { return class_functions().contains(class_name); }

static ClassFunctions functions_of(const std::string& class_name)
{
	return Sample::has_function(class_name) ? class_functions().at(class_name) : ClassFunctions();
}

Sample::Fill Sample::fill_of(const std::string& class_name) { return functions_of(class_name).fill; }

void Sample::run_for(double seconds)
{
	for (double passed = 0; passed < seconds; passed += 1 / 60.0) engine::Loop::current().step(1 / 60.f);
}

void Sample::run_until(bool (*is_done)())
{
	for (int frame = 0; frame < 3600 && !is_done(); ++frame) engine::Loop::current().step(1 / 60.f);
}

void Sample::start_ads()
{
	hadrix::FrameworkSettings::Instance().m_time_servers = {platform::TIME_SERVER_STAND_IN};
	run_until([] {
		return IncentivizeManager::is_available(IncentType::Video) &&
		       IncentivizeManager::is_available(IncentType::Tapjoy);
	});
	PopupManager::dismiss_all();
}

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
	const auto make_arguments = functions_of(class_name).make_arguments;
	Arguments arguments = make_arguments ? make_arguments() : load_arguments(class_name);
	arguments.emplace_back(UISource::DebugMenu);
	return arguments;
}

} // namespace game
