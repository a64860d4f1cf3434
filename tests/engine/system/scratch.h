// Helps tests of files: folders that are deleted with the test, and checks that run in a new process.
#pragma once

#include "engine/system/disk_queue.h"
#include "engine/system/files.h"
#include "tests/support/child_process.h"

#include <cstdlib>
#include <sys/wait.h>
#include <unistd.h>

// A new temporary folder.
struct ScratchFolder {
	std::string path = "/tmp/tallowick-test-XXXXXX";
	ScratchFolder() { mkdtemp(path.data()); }
	~ScratchFolder()
	{
		engine::DiskQueue::finish(); // A later write would create the folder again.
		engine::delete_recursively(path);
	}
};

// A temporary folder that is also the program's data folder.
struct DataFolder : ScratchFolder {
	DataFolder() { engine::set_data_folder(path); }
};

// Runs the check in a new process with that data folder, as after a restart of the program: only what is on
// the disk is left. Returns what the check returns, or false if the process crashed.
template<class F> bool in_new_process(const std::string& data_folder, F check)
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
