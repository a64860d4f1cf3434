// Runs all benchmarks, or those whose names are given.
#include "benchmarks/bench.h"

#include <cstdio>
#include <cstring>
#include <sys/wait.h>
#include <unistd.h>

// The game can be started only once in a process, so each benchmark gets its own. Returns false if it
// crashed.
static bool run_in_child(const Bench& bench)
{
	std::fflush(nullptr);
	const pid_t child = fork();
	if (child == 0) {
		bench.run();
		std::fflush(nullptr);
		_exit(0);
	}
	int status = 0;
	return child > 0 && waitpid(child, &status, 0) == child && status == 0;
}

static bool is_known(const char* name)
{
	for (const Bench* bench = Bench::s_first; bench; bench = bench->next)
		if (std::strcmp(name, bench->name) == 0) return true;
	return false;
}

static int refuse(const char* name)
{
	std::fprintf(stderr, "There is no benchmark \"%s\", but these:\n", name);
	for (const Bench* bench = Bench::s_first; bench; bench = bench->next)
		std::fprintf(stderr, "  %s\n", bench->name);
	return 1;
}

int main(int count, char** names)
{
	for (int i = 1; i < count; ++i)
		if (!is_known(names[i])) return refuse(names[i]);
	// Whole lines at once, also into a file or pipe: an error then stands beside the figures that it spoils.
	std::setvbuf(stdout, nullptr, _IOLBF, 0);
	for (const Bench* bench = Bench::s_first; bench; bench = bench->next) {
		bool is_wanted = count < 2;
		for (int i = 1; i < count; ++i) is_wanted |= std::strcmp(names[i], bench->name) == 0;
		if (!is_wanted) continue;
		std::printf("%s\n", bench->name);
		if (run_in_child(*bench)) continue;
		std::fprintf(stderr, "%s failed.\n", bench->name);
		return 1;
	}
}
