#include "app/command_line.h"

#include <cstdio>
#include <cstdlib>
#include <exception>

int main(int count, char** arguments)
{
	try {
		return game::run_command_line({arguments + 1, arguments + count});
	} catch (const std::exception& failure) {
		std::fprintf(stderr, "Tallowick cannot start: %s\n", failure.what());
		return EXIT_FAILURE;
	}
}
