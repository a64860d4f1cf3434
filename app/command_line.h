// The program's arguments.
#pragma once

#include <string>
#include <vector>

namespace game {

constexpr int EXIT_BAD_ARGUMENTS = 2;

// Does what the arguments (without the program's name) ask for. Returns the process's exit code.
int run_command_line(const std::vector<std::string>& arguments);
// The same for main(): an exception is printed and becomes a failure code.
int run_program(const std::vector<std::string>& arguments);

} // namespace game
