#include "app/command_line.h"

#include "app/bundle_packer.h"
#include "app/program.h"
#include "app/refusal.h"
#include "engine/core/developer_build.h"
#include "engine/values/number_text.h"
#include "framework/runtime/device/app_info.h"
#include "framework/runtime/diagnostics/debug_manager.h"

#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <exception>
#include <stdexcept>

namespace game {

static const char* const USAGE =
    "tallowick                        plays the game\n"
    "tallowick --debug                plays it as a debug build: error overlay, full log, developer options\n"
    "tallowick --narrate              plays it and prints in each frame what is shown, for a script to "
    "follow\n"
    "tallowick --shot NAME FILE.png   draws a screen, popup or widget without a window\n"
    "tallowick --shot all FOLDER      draws every one of them, with a page to leaf through\n"
    "tallowick --headless SECONDS     lets a new game run without a window or a player\n"
    "tallowick --pack-bundles         rebuilds content/DLC after a change in content/bundles\n"
    "tallowick --version              prints the version\n"
    "tallowick --help                 prints this text\n"
    "--narrate, --shot and --headless exit with 1 when an error was reported.\n"
    "F11 or Alt+Return switches to full screen and back, Ctrl+Q quits.\n";

static int run_headless(const std::string& seconds_text)
{
	const std::optional<double> seconds = engine::parse_double(seconds_text);
	if (seconds && std::isfinite(*seconds) && *seconds > 0) return Program::run_headless(*seconds);
	std::fprintf(stderr, "--headless needs a number of seconds above 0, not \"%s\".\n", seconds_text.c_str());
	return EXIT_BAD_ARGUMENTS;
}

static int pack_bundles()
{
	if (BundlePacker::write()) return EXIT_SUCCESS;
	std::perror("The bundles cannot be written");
	return EXIT_FAILURE;
}

static int print_version()
{
	const hadrix::AppInfo* const info = hadrix::AppInfo::Instance();
	if (!info) throw std::runtime_error("its content is damaged.");
	std::printf("Tallowick %s.%d\n", info->VersionString().c_str(), info->ReleaseNumber());
	return EXIT_SUCCESS;
}

int run_command_line(const std::vector<std::string>& arguments)
{
	if (arguments.empty()) {
		hadrix::DebugManager::is_logging_left_out = true;
		return Program::play();
	}
	const std::string& command = arguments[0];
	if (command == "--debug" && arguments.size() == 1) {
		engine::set_developer_build(true);
		return Program::play();
	}
	if (command == "--narrate" && arguments.size() == 1) return Program::play_narrated();
	if (command == "--headless" && arguments.size() == 2) return run_headless(arguments[1]);
	if (command == "--shot" && arguments.size() == 3) return Program::save_shot(arguments[1], arguments[2]);
	if (command == "--pack-bundles" && arguments.size() == 1) return pack_bundles();
	if (command == "--version" && arguments.size() == 1) return print_version();
	const bool is_help = command == "--help" || command == "-h";
	std::fputs(USAGE, is_help ? stdout : stderr);
	return is_help ? EXIT_SUCCESS : EXIT_BAD_ARGUMENTS;
}

int run_program(const std::vector<std::string>& arguments)
{
	try {
		return run_command_line(arguments);
	} catch (const std::exception& failure) {
		std::fprintf(stderr, "Tallowick cannot start: %s\n", failure.what());
		// A player who started the game from the desktop sees no terminal.
		if (arguments.empty()) Refusal::show(failure.what());
		return EXIT_FAILURE;
	}
}

} // namespace game
