// The test runner. With --each=COUNT as first argument, as ctest passes it, every case runs in its own
// process for isolation. The processes are forked because loading the libraries takes longer than most cases.
#define DOCTEST_CONFIG_IMPLEMENT
#include <doctest/doctest.h>

#include "tests/support/child_process.h"
#include "tests/support/failed_checks.h"
#include "tests/support/time_limit.h"

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <sys/wait.h>
#include <unistd.h>

static const bool SANITIZED = __has_feature(address_sanitizer);
static const unsigned SECONDS_A_CASE = SANITIZED ? 400 : 120; // and for each game that it starts

static void end_slow_case(int)
{
	static const char MESSAGE[] = "\nThis case takes too long and is ended:\n";
	(void)!write(STDOUT_FILENO, MESSAGE, sizeof MESSAGE - 1);
	std::raise(SIGTERM); // doctest answers with the name of the case.
}

void restart_time_limit()
{
	if (alarm(0) != 0) alarm(SECONDS_A_CASE);
}

int failed_checks() { return doctest::detail::g_cs->numAssertsFailedCurrentTest_atomic; }

int main(int argc, char** argv)
{
	setenv("LC_ALL", "C", /*overwrite=*/1); // The game starts in English, whatever the desktop's language.
	setenv("no_proxy", "127.0.0.1", /*overwrite=*/1); // No proxy reaches the servers that the tests start.
	// Settings for playing.
	for (const char* name : {"TALLOWICK_EVENTS", "TALLOWICK_QA", "TALLOWICK_SERVERS"}) unsetenv(name);
	doctest::Context context(argc, argv);
	if (argc < 2 || std::strncmp(argv[1], "--each=", 7) != 0) return context.run();

	context.setOption("order-by", "none"); // Sorting thousands for each one takes time.
	int failed = 0;
	const int count = std::atoi(argv[1] + 7);
	for (int number = 1; number <= count; ++number) {
		const pid_t child = fork_child();
		if (child == 0) {
			std::signal(SIGALRM, end_slow_case);
			alarm(SECONDS_A_CASE);
			context.setOption("first", number);
			context.setOption("last", number);
			const int result = context.run();
			if (SANITIZED) return result; // Leaks are looked for at the very end.
			std::fflush(nullptr);
			_exit(result); // Tidying up would take longer than most cases.
		}
		int status = 0;
		if (child < 0 || waitpid(child, &status, 0) != child || status != 0) ++failed;
	}
	return failed ? EXIT_FAILURE : EXIT_SUCCESS;
}
