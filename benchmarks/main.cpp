// Runs all benchmarks, or those whose names are given.
#include "benchmarks/bench.h"

#include <cstdio>
#include <cstring>

int main(int count, char** names)
{
	for (const Bench* bench = Bench::s_first; bench; bench = bench->next) {
		bool is_wanted = count < 2;
		for (int i = 1; i < count; ++i) is_wanted |= std::strcmp(names[i], bench->name) == 0;
		if (!is_wanted) continue;
		std::printf("%s\n", bench->name);
		bench->run();
	}
}
