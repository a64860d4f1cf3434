// Every benchmark prints its own line.
void bench_render();

int main() { bench_render(); }
