// Logging, log files, the error display, file helpers and information about the device.
#include "engine/core/guarded.h"
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/input/input.h"
#include "engine/objects/callback_list.h"
#include "engine/render/screen.h"
#include "engine/system/files.h"
#include "engine/system/preferences.h"
#include "engine/ui/root.h"
#include "framework/runtime/device/app_ids.h"
#include "framework/runtime/device/device_utilities.h"
#include "framework/runtime/device/file_helper.h"
#include "framework/runtime/device/qa_toolkit.h"
#include "framework/runtime/diagnostics/debug_manager.h"
#include "framework/runtime/diagnostics/error_display.h"
#include "framework/runtime/diagnostics/error_display_options.h"
#include "framework/runtime/diagnostics/exception_extensions.h"
#include "framework/runtime/diagnostics/file_logger.h"
#include "framework/runtime/diagnostics/qv_native_logger_android_callback.h"
#include "framework/runtime/diagnostics/text_alert_display.h"
#include "platform/device_utilities/native_dialog.h"
#include "platform/recorder.h"
#include "tests/engine/system/scratch.h"
#include "tests/support/player.h"

#include <doctest/doctest.h>

#include <filesystem>
#include <thread>

using namespace hadrix;
using Level = hadrix::LogLevel;

namespace {

std::string content(const std::string& path) { return engine::read_file(path).value_or("(missing)"); }

std::string s_lines;
void note_line(Level, const std::string& line) { s_lines += line + "|"; }

} // namespace

TEST_CASE("Each native dialog calls one of its own callbacks once")
{
	std::string calls;
	const auto note = [&](const char* what) { return [&calls, what] { calls += what; }; };
	platform::s_dialog_answer = false;
	DeviceUtilities::show_native_dialog("", "", "Yes", "No", false, note("a"), nullptr);
	DeviceUtilities::show_native_dialog("", "", "Yes", "No", false, note("b"), note("c"));
	CHECK(calls == "");
	Player::step();
	CHECK(calls == "c");
	DeviceUtilities::invoke_native_dialog_callback(1, true);
	CHECK(calls == "c");
}

TEST_CASE("The device reports its network type and the types of the stored preferences")
{
	const DataFolder data;
	CHECK(DeviceUtilities::get_current_network_type() == DeviceUtilities::NetworkType::NonMobile);
	engine::Preferences::set_float("Volume", 0.5f);
	CHECK(DeviceUtilities::get_preference_keys_to_types_map() ==
	      std::map<std::string, std::string>{{"Volume", "float"}});
}

TEST_CASE("Files are copied, split, found and deleted, and links are not followed")
{
	const DataFolder data;
	const std::string& root = data.path;
	CHECK(engine::replace_file(root + "/kept/save.sav", "precious"));
	CHECK(engine::replace_file(root + "/work/deep/b.txt", std::string(10'000, 'x')));
	CHECK(engine::replace_file(root + "/work/a.sav", "a"));
	std::filesystem::create_directory_symlink(root + "/kept", root + "/work/link");
	std::filesystem::permissions(root + "/work/deep/b.txt", std::filesystem::perms::owner_read);
	std::filesystem::permissions(root + "/work/deep", std::filesystem::perms(0500));

	FileHelper::copy_directory(root + "/work", root + "/work/copy", false); // into itself
	CHECK(FileHelper::get_files(root + "/work/copy", "*.*", SearchOption::AllDirectories) ==
	      std::vector{root + "/work/copy/a.sav", root + "/work/copy/deep/b.txt"});
	FileHelper::copy_directory(root + "/work", root + "/flat", /*only_copy_files_in_root=*/true);
	CHECK(FileHelper::get_files(root + "/flat", "*", SearchOption::AllDirectories) ==
	      std::vector{root + "/flat/a.sav"});
	const auto chunks = FileHelper::split_file(root + "/work/deep/b.txt", root + "/chunk", 4096);
	CHECK(chunks == std::vector{root + "/chunk0", root + "/chunk1", root + "/chunk2"});
	CHECK(engine::file_size(root + "/chunk2") == 1808);
	CHECK_FALSE(FileHelper::split_file(root + "/work/a.sav", root + "/chunk", 0));
	FileHelper::delete_file_system_info(root + "/work");
	CHECK_FALSE(engine::file_exists(root + "/work"));
	CHECK(content(root + "/kept/save.sav") == "precious");

	CHECK(FileHelper::make_relative_path("/a/b/file", "/a/c/d") == "../c/d");
	for (const auto& [path, extension] :
	     {std::pair("a/b.sav", ".sav"), {"a.b/c", ""}, {"a/b.", ""}, {"", ""}})
		CHECK(FileHelper::get_path_extension(path) == extension);
}

TEST_CASE("A log line is written if it reaches the global log level and that of its system")
{
	const DataFolder data;
	DebugManager::OnLogEvent.add<&note_line>();
	DebugManager::set_stack_trace_min_log_level(Level::LogNone);
	struct Case {
		Level global;
		std::vector<std::pair<std::string, Level>> filters;
		const char* lines;
	};
	const Case cases[] = {
	    {Level::LogNone, {}, ""},
	    {Level::LogVerbose, {}, "metrics|default|"},
	    {Level::LogVerbose, {{"Hadrix.*", Level::LogError}}, "default|"},
	    {Level::LogVerbose, {{"*Metrics", Level::LogNone}}, "default|"},
	    {Level::LogVerbose,
	     {{"*drix.Met*", Level::LogError}, {"Hadrix.Metrics", Level::LogDebug}},
	     "metrics|default|"},
	    {Level::LogVerbose, {{"*", Level::LogNone}, {"Default", Level::LogVerbose}}, "default|"},
	    {Level::LogError, {{"Hadrix.Metrics", Level::LogVerbose}}, ""},
	    {Level::LogVerbose, {{"Metrics", Level::LogNone}, {"", Level::LogNone}}, "metrics|default|"},
	};
	for (const Case& c : cases) {
		s_lines.clear();
		DebugManager::set_LogLevel(c.global);
		DebugManager::set_per_system_logging_level({});
		DebugManager::set_per_system_logging_level(c.filters);
		DebugManager::log_warning("Hadrix.Metrics", "metrics");
		DebugManager::log_warning("default");
		CHECK(s_lines == c.lines);
	}
}

struct Metrics {
	static void track_event(const std::string&) { DebugManager::log_error("lost"); }
};

TEST_CASE("Log lines name the function that wrote them, and native log errors arrive on the main thread")
{
	const DataFolder data;
	DebugManager::initialize();
	DebugManager::OnLogEvent.add<&note_line>();
	DebugManager::set_LogLevel(Level::LogVerbose);
	Metrics::track_event("");
	CHECK(s_lines == "lost\nMetrics::track_event|");
	s_lines.clear();
	DebugManager::DetailedStackTracesEnabled = true;
	Metrics::track_event("");
	CHECK(s_lines.starts_with("lost\n  Metrics::track_event in diagnostics_test.cpp:"));

	s_lines.clear();
	std::thread([] {
		QVNativeLoggerAndroidCallback callback;
		for (const char* json : {"[]", R"({"QV_ERROR_MESSAGE":""})", R"({"QV_ERROR_MESSAGE":"misused"})"})
			callback.native_logic_error_log_callback(json);
	}).join();
	CHECK(s_lines == "");
	Player::step();
	CHECK(s_lines.starts_with("misused\n"));
	CHECK(s_lines.find('|') == s_lines.size() - 1);
}

TEST_CASE("Log files are replaced at each launch or when they are full, depending on their type")
{
	const DataFolder data;
	const platform::Recorder recorder;
	const std::string logs = data.path + "/FileLogs/";
	FileLogger::rotate_logs(); // the very first launch: there is no folder yet
	FileLogger::set_log_rotation_type("Errors", false);
	for (const char* launch : {"first", "second"}) {
		FileLogger::log(launch, "Network");
		FileLogger::log(launch, "Errors");
		FileLogger::rotate_logs();
		FileLogger::unload_log_rotation_types(false);
	}
	CHECK(FileLogger::get_log("Network") == "");
	CHECK(content(FileLogger::get_log("Network", true)).find("]\nsecond\n\n") != std::string::npos);
	CHECK(content(logs + "Errors.txt").find("first") != std::string::npos);
	CHECK(content(logs + "Errors.txt").find("second") != std::string::npos);

	const std::string full(FileLogger::FILE_SIZE_LIMIT, 'x');
	for (const char* type : {"Errors", "Network"}) {
		CHECK(engine::replace_file(logs + type + ".txt", full));
		FileLogger::log("one more", type);
	}
	CHECK(engine::file_size(logs + "Errors.txt") < 100);
	CHECK(engine::file_size(logs + "ErrorsPrev.txt") == FileLogger::FILE_SIZE_LIMIT);
	CHECK(engine::file_size(logs + "Network.txt") > FileLogger::FILE_SIZE_LIMIT);

	const size_t lines = recorder.of("log_msg_from_game").size();
	FileLogger::log("refused", "ErrorsPrev");
	CHECK(engine::file_size(logs + "ErrorsPrev.txt") == FileLogger::FILE_SIZE_LIMIT);
	CHECK(recorder.of("log_msg_from_game").size() == lines + 1);
}

TEST_CASE("A release build writes errors and their causes to a file, and shows none on the screen")
{
	const DataFolder data;
	ErrorDisplay& display = ErrorDisplay::Instance();
	display.initialize([](const std::string& text) { return text.find("harmless") != text.npos; });
	bool has_next_run = false;
	engine::CallbackList calls;
	calls.add([] { throw std::runtime_error("button broke"); });
	calls.add([&] { has_next_run = true; });
	calls();
	CHECK(has_next_run);

	try {
		try {
			throw std::out_of_range("the cause");
		} catch (...) {
			std::throw_with_nested(std::runtime_error("step failed"));
		}
	} catch (...) {
		CHECK(display.log_exception(std::current_exception()));
		const auto cause =
		    ExceptionExtensions::get_exception_of_type<std::out_of_range>(std::current_exception(), true);
		CHECK(cause == ExceptionExtensions::get_innermost_exception(std::current_exception()));
	}
	CHECK_FALSE(display.log_exception(nullptr));
	engine::log_error("harmless noise");
	engine::log_warning("a warning");

	StatusReport::send_system_status_request();
	REQUIRE(StatusReport::AdditionalFiles().size() == 1);
	const std::string file = content(StatusReport::AdditionalFiles()[0]);
	for (const char* line : {"New Session", "\nENGINE: button broke\n", "\nENGINE: step failed\nthe cause\n",
	                         "\nWHITELISTED: ENGINE: harmless noise\n"})
		CHECK(file.find(line) != file.npos);
	CHECK(file.find("a warning") == file.npos);
	CHECK(display.NumMessages() == 0);
	CHECK(display.DismissedMessages().empty());
}

TEST_CASE("A developer build shows errors until they are dismissed, and blocks touches beneath them")
{
	const DataFolder data;
	engine::set_developer_build(true);
	ErrorDisplay& display = ErrorDisplay::Instance();
	display.initialize(nullptr);
	CHECK(ErrorDisplayOptions::Instance().ErrorDismissibleDelay == 1);
	for (const char* text : {"first", "second", "third"}) engine::log_error(text);
	engine::log_warning("hardly worth it");
	CHECK(display.NumMessages() == 3);
	CHECK(display.DismissedMessages().size() == 1);
	Player::step(2);

	// The screen is the view: a strip of text at its lower edge, and above that a row of buttons.
	const engine::Vec2 text{-200, -630}, next{330, -590}, dismiss{240, -590}, minimize{150, -590};
	CHECK(engine::Input::current().is_blocked({100, 10}));
	CHECK_FALSE(engine::Input::current().is_blocked({100, 600}));
	Player::click(next);
	CHECK(display.CurrentMessageIndex() == 1);
	Player::click(text); // too early
	CHECK(display.NumMessages() == 3);
	Player::step(70);
	Player::click(text);
	CHECK(display.NumMessages() == 2);
	CHECK(display.DismissedMessages().back().Text == "second");
	Player::click(minimize);
	Player::step(2);
	CHECK(engine::Input::current().is_blocked({10, 10})); // the buttons have moved to the lower edge
	CHECK_FALSE(engine::Input::current().is_blocked({10, 60}));
	Player::click({dismiss.x, -620});
	Player::step(2);
	CHECK(display.NumMessages() == 0);
	CHECK_FALSE(engine::Input::current().is_blocked({10, 10}));
}

TEST_CASE("A long alert fits between the edges of the screen")
{
	const DataFolder data;
	engine::set_developer_build(true);
	engine::UIRoot& root = engine::UIRoot::make(engine::Loop::current().root());
	TextAlertDisplay::Instance().display_debug_alert(
	    "Not overridden: Popups.PopupNotEnoughCurrencyPremium.PlayerLevelRequirementOfferwall");
	Player::step();
	engine::Screen picture(720, 1280);
	root.draw_frame(picture);
	const auto has_letters = [&](int column) {
		for (int y = 1; y < 1280 / 25; ++y)
			if (picture.pixel(column, y) != picture.pixel(column, 0)) return true;
		return false;
	};
	CHECK_FALSE(has_letters(1));
	CHECK(has_letters(360));
	CHECK_FALSE(has_letters(718));
}

TEST_CASE("The QA toolkit is available when an environment variable names its folder")
{
	const DataFolder data;
	CHECK(
	    engine::replace_file(data.path + "/QAToolkit.settings", R"({"On":true, "Off":false, "Odd":"true"})"));
	setenv("TALLOWICK_QA", data.path.c_str(), 1);
	QAToolkit& toolkit = QAToolkit::Instance();
	CHECK_FALSE(toolkit.IsAvailable());
	toolkit.initialize();
	CHECK(toolkit.QAToolkitPath() == data.path);
	for (const auto& [name, is_on] :
	     {std::pair("On", true), {"Off", false}, {"Odd", false}, {"Missing", false}})
		CHECK(toolkit.is_qatoolkit_system_enabled(name) == is_on);
}

TEST_CASE("A tester is told when the QA toolkit's settings cannot be read")
{
	const DataFolder data;
	REQUIRE(engine::replace_file(data.path + "/QAToolkit.settings", R"({"On":true)"));
	setenv("TALLOWICK_QA", data.path.c_str(), 1);
	static std::string s_warning;
	engine::on_log_event()
	    .add<+[](const std::string& text, const std::string&, engine::LogKind) { s_warning = text; }>();
	QAToolkit::Instance().initialize();
	CHECK(s_warning == "QAToolkit.settings holds no JSON object.");
}

TEST_CASE("The app has ids for the outside services that it uses")
{
	for (const auto& id :
	     {AppIDs::LeanPlumID(), AppIDs::LeanPlumDevelopmentKey(), AppIDs::LeanPlumProductionKey(),
	      AppIDs::AppsFlyerDevelopmentKey(), AppIDs::TapjoySdkKey()})
		CHECK_FALSE(id.value_or("").empty());
	CHECK_FALSE(AppIDs::get_string_id(ValidAppIDs::GooglePlayGamesWebClientID));
	CHECK(AppIDs::has_string_id_list(ValidAppIDs::TapjoyPayPerActionIDs));
	CHECK_FALSE(AppIDs::has_string_id_list(ValidAppIDs::TapjoySdkKey));
}

TEST_CASE("Symbolic links to files are not copied, and their targets are not made writeable")
{
	namespace fs = std::filesystem;
	const ScratchFolder scratch;
	const std::string outside = scratch.path + "/outside", link = scratch.path + "/work/link";
	REQUIRE(engine::replace_file(outside, "private"));
	fs::permissions(outside, fs::perms::owner_read);
	fs::create_directory(scratch.path + "/work");
	fs::create_symlink(outside, link);
	FileHelper::copy_directory(scratch.path + "/work", scratch.path + "/copy", false);
	CHECK(fs::is_empty(scratch.path + "/copy"));
	FileHelper::set_path_writeable(link);
	CHECK(fs::status(outside).permissions() == fs::perms::owner_read);
}

TEST_CASE("Exceptions are logged with their source file, and errors raise an event at every log level")
{
	static std::string s_seen;
	engine::on_log_event()
	    .add<+[](const std::string&, const std::string& trace, engine::LogKind) { s_seen = trace; }>();
	engine::guarded(nullptr, [] { throw std::runtime_error("planted"); });
	CHECK(std::exchange(s_seen, {}).find("diagnostics_test.cpp") != std::string::npos);
	ErrorDisplay::Instance().log_exception(std::make_exception_ptr(std::runtime_error("planted")));
	CHECK(std::exchange(s_seen, {}).find("diagnostics_test.cpp") != std::string::npos);

	DebugManager::on_error_event.add<+[](const std::string& text) { s_seen = text; }>();
	DebugManager::set_LogLevel(LogLevel::LogNone);
	DebugManager::log_error("Board", "planted");
	CHECK(s_seen == "Board: planted");
}

TEST_CASE("The constructor of a singleton may ask for the instance")
{
	struct Service : Singleton<Service> {
		Service* seen = &Instance();
	};
	CHECK(Service::Instance().seen == &Service::Instance());
}
