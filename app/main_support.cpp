// The support staff's program: the game's code with a build flag set. See docs/support.md.
#include "app/command_line.h"
#include "game/base/build_flags.h"

int main(int count, char** arguments)
{
	const bool is_admin = count > 1 && std::string(arguments[1]) == "--admin";
	game::BuildFlags::IsAdminTool = is_admin;
	game::BuildFlags::IsCustomerSupportTool = !is_admin;
	return game::run_program({arguments + (is_admin ? 2 : 1), arguments + count});
}
