// Every benchmark prints its own lines.
void bench_json();
void bench_render();

int main()
{
	bench_json();
	bench_render();
}
