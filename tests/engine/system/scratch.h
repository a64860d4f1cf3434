// For tests of what stays on the disk: a folder that goes with the test, and starts of the program of their
// own.
#pragma once

#include "engine/system/files.h"
#include "tests/support/child_process.h"

#include <cstdlib>
#include <sys/wait.h>
#include <unistd.h>

struct ScratchFolder {
	std::string path = "/tmp/tallowick-test-XXXXXX";
	ScratchFolder() { mkdtemp(path.data()); }
	~ScratchFolder() { engine::delete_recursively(path); }
};

// One that is the data folder.
struct DataFolder : ScratchFolder {
	DataFolder() { engine::set_data_folder(path); }
};

// Runs a check as a fresh start of the program on that data folder would: nothing in memory, all from the
// disk.
template<class F> bool in_a_start(const std::string& data_folder, F check)
{
	const pid_t child = fork_child();
	if (child == 0) {
		engine::set_data_folder(data_folder);
		_exit(check() ? 0 : 1);
	}
	int status = 0;
	waitpid(child, &status, 0);
	return WIFEXITED(status) && WEXITSTATUS(status) == 0;
}
