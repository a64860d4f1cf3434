// Child processes that cannot outlive the test that started them.
#pragma once

#include <csignal>
#include <cstdlib>
#include <sys/prctl.h>
#include <unistd.h>

// Like fork(), but the kernel kills the child when the calling thread ends. Tests always fork this way: a
// child that hangs would otherwise survive the time-out and keep the test runner waiting for its output.
inline pid_t fork_child()
{
	const pid_t parent = getpid();
	const pid_t child = fork();
	if (child == 0) {
		prctl(PR_SET_PDEATHSIG, SIGKILL);
		if (getppid() != parent) _exit(EXIT_FAILURE); // The parent died before the request took effect.
	}
	return child;
}
