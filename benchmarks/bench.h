// Benchmarks find themselves: BENCH(json) { ... } in any file of this folder prints its own lines.
#pragma once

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
