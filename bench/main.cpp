// Every benchmark prints its own line.
void bench_render();
void bench_ui();

int main()
{
	bench_render();
	bench_ui();
}
