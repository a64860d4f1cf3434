#include "app/program.h"

#include <cstdio>
#include <cstdlib>
#include <exception>
#include <string_view>

static int run(int count, char** arguments)
{
	const std::string_view command = count > 1 ? arguments[1] : "";
	if (command == "--headless" && count == 3) return game::Program::run_headless(std::atof(arguments[2]));
	if (command == "--shot" && count == 4) return game::Program::save_shot(arguments[2], arguments[3]);
	if (command.empty()) return game::Program::play();
	std::puts(
	    "tallowick                        plays the game\n"
	    "tallowick --shot NAME FILE.png   draws a screen, popup or widget without a window\n"
	    "tallowick --shot all FOLDER      draws every one of them, with a page to leaf through\n"
	    "tallowick --headless SECONDS     plays by itself without a window; fails when anything is reported");
	return EXIT_FAILURE;
}

int main(int count, char** arguments)
{
	try {
		return run(count, arguments);
	} catch (const std::exception& failure) {
		std::fprintf(stderr, "Tallowick cannot start: %s\n", failure.what());
		return EXIT_FAILURE;
	}
}
