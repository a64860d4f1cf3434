// BENCH(json) { ... } in any file of this folder registers a benchmark, which prints its own results. ./bench
// shows its lines "@DONE/ALL" as progress.
#pragma once

#include <ctime>

// CPU time of the calling thread, so that other processes do not affect measurements.
inline double processor_milliseconds()
{
	timespec time{};
	clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
	return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

struct Bench {
	const char* name;
	void (*run)();
	const Bench* next;
	static inline const Bench* s_first = nullptr;
	Bench(const char* n, void (*r)()) : name(n), run(r), next(s_first) { s_first = this; }
};
#define BENCH(name)                                          \
	static void bench_##name();                              \
	static const Bench s_bench_##name{#name, &bench_##name}; \
	static void bench_##name()
