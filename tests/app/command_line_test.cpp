#include "app/command_line.h"

#include "app/shots.h"
#include "engine/core/content_folder.h"
#include "engine/core/log.h"
#include "engine/core/main_thread.h"
#include "engine/system/files.h"
#include "framework/runtime/diagnostics/debug_manager.h"
#include "game/base/game_settings.h"
#include "game/enums/ui_source.h"
#include "game/save/save_state_exporter.h"
#include "game/ui/base/popup_base.h"
#include "tests/engine/system/scratch.h"
#include "tests/support/child_process.h"

#include <algorithm>
#include <cstdio>
#include <doctest/doctest.h>
#include <filesystem>
#include <sys/resource.h>

namespace {

struct Outcome {
	int exit_code = -1;
	std::string output; // standard output and standard error
};

// Runs the function, which returns the exit code, in a child process without a display.
Outcome run_in_child(const std::function<int()>& program)
{
	const ScratchFolder folder;
	const std::string log = folder.path + "/output";
	std::fflush(nullptr);
	const pid_t child = fork_child();
	if (child == 0) {
		unsetenv("DISPLAY");
		unsetenv("WAYLAND_DISPLAY");
		setenv("SDL_VIDEODRIVER", "x11", /*overwrite=*/true); // SDL also finds screens without a desktop.
		if (!std::freopen(log.c_str(), "w", stdout) || dup2(STDOUT_FILENO, STDERR_FILENO) < 0) _exit(99);
		const int exit_code = program();
		std::fflush(nullptr);
		_exit(exit_code);
	}
	int status = 0;
	waitpid(child, &status, 0);
	return {WIFEXITED(status) ? WEXITSTATUS(status) : -1, engine::read_file(log).value_or("")};
}

Outcome run(const std::vector<std::string>& arguments, const std::function<void()>& prepare = {})
{
	return run_in_child([&] {
		if (prepare) prepare();
		return game::run_program(arguments);
	});
}

void report_in_first_frame()
{
	engine::call_on_main_thread([] { engine::log_error("misspelt"); });
}

void report_from_framework()
{
	engine::call_on_main_thread([] { hadrix::DebugManager::log_error("refused"); });
}

// Starts a game that cannot start, on a German desktop. Returns its output.
std::string start_in_german(const std::string& data_folder, const std::function<void()>& prepare)
{
	const Outcome outcome = run({}, [&] {
		engine::set_data_folder(data_folder);
		setenv("LC_ALL", "de_DE.UTF-8", /*overwrite=*/true);
		prepare();
	});
	CHECK(outcome.exit_code == 1);
	return outcome.output;
}

void mentions(const std::string& output, const std::string& part)
{
	INFO(output);
	CHECK(output.find(part) != output.npos);
}

void save_as_french_player(const std::string& data_folder)
{
	game::SaveData data;
	data.strings["UIManager::Language"] = "French";
	REQUIRE(in_new_process(data_folder, [&] {
		game::SaveStateExporter::set_EncryptionKey(game::GameSettings::Instance().m_save_key);
		game::SaveStateExporter::set_IsEncryptionEnabled(true);
		return bool(game::SaveStateExporter::save_to_file("QuibSave", data));
	}));
}

class PopupUnlisted : public game::PopupBase {
	COMPONENT(PopupUnlisted, game::PopupBase)
};

} // namespace

TEST_CASE("command line: help is printed, and bad arguments are refused")
{
	const struct {
		std::vector<std::string> arguments;
		int exit_code;
		const char* text;
	} cases[] = {
	    {{"--help"}, 0, "--shot NAME"},
	    {{"--version"}, 0, "Tallowick "},
	    {{"--hlep"}, 2, "--shot NAME"},
	    {{"--shot", "shelf"}, 2, "--shot NAME"},
	    {{"--headless", "soon"}, 2, "number of seconds"},
	    {{"--headless", "5x"}, 2, "number of seconds"},
	    {{"--headless", "-1"}, 2, "number of seconds"},
	    {{"--headless", "Infinity"}, 2, "number of seconds"},
	    {{"--headless", "1"}, 0, "0 reported"},
	    {{"--shot", "PopupUnlisted", "/dev/null"}, 1, "PopupUnlisted is not in the registry"},
	};
	for (const auto& each : cases) {
		const Outcome outcome = run(each.arguments);
		INFO(each.arguments.back(), ": ", outcome.output);
		CHECK(outcome.exit_code == each.exit_code);
		CHECK(outcome.output.find(each.text) != std::string::npos);
	}
}

TEST_CASE("command line: --shot fails when an error is logged, although the picture is written")
{
	const ScratchFolder folder;
	const std::string picture = folder.path + "/badge.png";
	CHECK(run({"--shot", "badge", picture}).exit_code == 0);
	for (const auto report : {&report_in_first_frame, &report_from_framework}) {
		REQUIRE(engine::delete_recursively(picture));
		CHECK(run({"--shot", "badge", picture}, report).exit_code == 1);
		CHECK(engine::file_exists(picture));
	}
}

TEST_CASE("command line: the answer stands alone, unless something was reported")
{
	const std::vector<std::string> arguments{"--headless", "10"}; // long enough to ask a time server
	CHECK(run(arguments).output == "10 seconds of the game: 0 reported\n");
	CHECK(run(arguments, &report_in_first_frame).output ==
	      "error: misspelt\n10 seconds of the game: 1 reported\n");
}

TEST_CASE("command line: --shot all counts the pictures and names those that failed")
{
	const ScratchFolder folder;
	const Outcome outcome = run_in_child([&] {
		return int(game::Shots::save_all(
		    folder.path, [](const std::string& name, const std::string&) { return int(name == "badge"); }));
	});
	INFO(outcome.output);
	CHECK(outcome.exit_code == 0); // save_all() has returned false.
	const auto num_pictures = std::to_string(std::ranges::count(outcome.output, '@'));
	CHECK(outcome.output.find("@1/" + num_pictures + "\n") != std::string::npos);
	CHECK(outcome.output.find("badge failed.\n") != std::string::npos);
	CHECK(outcome.output.ends_with("\n@" + num_pictures + "/" + num_pictures + "\nThe pictures are in " +
	                               folder.path + "/index.html\n"));
}

TEST_CASE("command line: --shot fails when the popup does not stay open")
{
	const ScratchFolder folder;
	const std::vector<std::string> arguments{"--shot", "PopupNoInternet", folder.path + "/popup.png"};
	CHECK(run(arguments).exit_code == 0);
	const Outcome outcome = run(arguments, [] {
		game::PopupBase::on_popup_show_event
		    .add<+[](game::PopupBase* popup) { popup->dismiss(game::UISource::DebugMenu); }>();
	});
	INFO(outcome.output);
	CHECK(outcome.exit_code == 1);
	CHECK(outcome.output.find("error: ") == std::string::npos); // no other problem was reported
}

TEST_CASE("command line: a game that cannot save does not start, and says why in the player's language")
{
	constexpr rlim_t SIZE = 16 * 1024;
	const ScratchFolder folder;
	const std::string saves = folder.path + "/internal";
	const auto start = [&](const std::function<void()>& prepare) {
		return start_in_german(folder.path, prepare);
	};
	// Stands for a full disk: no file may grow beyond this size.
	const auto fill_disk = [] {
		std::signal(SIGXFSZ, SIG_IGN);
		const rlimit limit{SIZE, SIZE};
		setrlimit(RLIMIT_FSIZE, &limit);
	};
	const char* const NO_WINDOW = "no window to play in";
	mentions(start([] { engine::set_content_folder(""); }), "folder \"content\" is missing");
	mentions(start([] {}), NO_WINDOW);
	mentions(start(fill_disk), "Bitte schaffe Platz, wo Tallowick speichert:\n" + saves);

	REQUIRE(engine::create_folders(saves + "/try.new")); // in the place of the file that is tried
	mentions(start([] {}), "kann nicht in den Ordner schreiben");
	REQUIRE(engine::delete_recursively(saves + "/try.new"));

	save_as_french_player(folder.path);
	mentions(start(fill_disk), NO_WINDOW); // Each save takes the room of an older copy.
	REQUIRE(engine::create_folders(saves + "/try.new"));
	mentions(start([] {}), "ne peut pas écrire");
}

TEST_CASE("command line: without a content file that it needs, the game does not start or touch the save")
{
	const ScratchFolder folder;
	save_as_french_player(folder.path);
	const std::string save = *engine::read_file(folder.path + "/internal/QuibSave.sav");
	constexpr const char* UNREADABLE = "/proc/self/mem"; // A link to it is listed, but cannot be read.
	const struct {
		const char* file;
		const char* text; // null if the file is missing
		const char* notice;
		const char* cause;
	} cases[] = {
	    // Without its key the save cannot be read, and so the desktop's language is spoken.
	    {"data/GameSettings.xml", "<record save_k", "beschädigt", "data/GameSettings.xml:1: "},
	    {"data/GameSettings.xml", nullptr, "beschädigt", "data/GameSettings.xml"},
	    {"scenes/CandyManager.xml", nullptr, "endommagé", "there is no CandyManager"},
	    {"scenes/CandyManager.xml", "<box class=\"CandyManagr\"/>", "endommagé", "there is no CandyManagr"},
	    {"ui/button.xml", nullptr, "endommagé", "there is no button"},
	    {"eggs/ScreenEggHatch.xml", nullptr, "endommagé", "there is no ScreenEggHatch"},
	    {"ui/texts/en/interface.xml", "", "endommagé", "ui/texts/en/interface.xml:1: "},
	    {"ui/texts/en/interface.xml", UNREADABLE, "endommagé", "ui/texts/en/interface.xml: "},
	    {"texts/fr.xml", UNREADABLE, "damaged", "texts/fr.xml: "},
	};
	const ScratchFolder content;
	std::filesystem::copy(engine::content_folder(), content.path, std::filesystem::copy_options::recursive);
	for (const char* const harmless : {"/data/._AppInfo.xml", "/.idea/workspace.xml"})
		REQUIRE(engine::replace_file(content.path + harmless, "Mac OS X"));
	for (const auto& c : cases) {
		const std::string file = content.path + "/" + c.file;
		const std::string whole = *engine::read_file(file);
		REQUIRE(engine::delete_recursively(file));
		if (c.text == UNREADABLE)
			std::filesystem::create_symlink(UNREADABLE, file);
		else if (c.text)
			REQUIRE(engine::replace_file(file, c.text));
		const auto use_content = [&] { engine::set_content_folder(content.path); };
		const std::string output = start_in_german(folder.path, use_content);
		mentions(output, c.notice);
		mentions(output, c.cause);
		CHECK(run({"--headless", "1"}, use_content).exit_code == 1);
		CHECK(engine::read_file(folder.path + "/internal/QuibSave.sav") == save);
		CHECK(engine::list_folder(folder.path + "/internal").size() == 1);
		REQUIRE(engine::replace_file(file, whole));
	}
}
