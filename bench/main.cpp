void bench_json();

int main() { bench_json(); }
