#include "app/command_line.h"

int main(int count, char** arguments) { return game::run_program({arguments + 1, arguments + count}); }
