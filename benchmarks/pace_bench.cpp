// The pace of the game for the simulated player: the first hour in one sitting, and the weeks at three visits
// a day. Festivals run by the shipped rotation, from the player's fixed date. Prints a table and draws
// pace.svg beside this program.
//
// PACE_SEEDS names the seeds, such as 7 or 6-10, and PACE_DAYS the most days to play, where 0 leaves the
// weeks out. With PACE_TRACE set, each game lists its new animals, levels and habitats as soon as it ends.
#include "app/program.h"
#include "benchmarks/bench.h"
#include "engine/core/loop.h"
#include "engine/core/main_thread.h"
#include "engine/system/files.h"
#include "framework/runtime/device/framework_settings.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "tests/support/child_process.h"
#include "tests/support/simulated_player.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <functional>
#include <span>
#include <sys/mman.h>
#include <sys/wait.h>

using namespace game;

namespace {

constexpr double MINUTE = 60;
constexpr double HOUR = 3600;
constexpr double DAY = 86400;
constexpr size_t NUM_PROCESSES = 3;
constexpr int MOST_DAYS = 70;
constexpr double NEVER = SimulatedPlayer::NEVER;

// The measures of one game. It is plain data, because a child process fills it in shared memory. Times are in
// seconds.
struct Run {
	bool is_finished = false;
	double first_animal = NEVER;
	double first_feeding = NEVER;
	double level_2 = NEVER;
	double level_5 = NEVER;
	double second_habitat = NEVER;
	double last_habitat = NEVER;
	double longest_lull = 0;
	double longest_wait = 0;
	double empty_visits = 0;    // visits with nothing to collect in their first minute
	double good_days = 0;       // percent of the days before the last habitat with a new animal or level
	double longest_drought = 0; // days in a row without one
	uint64_t empty_days = 0;    // a bit for each day without one, the first day's being the lowest
	size_t num_entries = 0;
	Progress entries[256];

	std::span<const Progress> history() const { return {entries, num_entries}; }
};

using Play = void (*)(SimulatedPlayer&, Run&);

int setting(const char* name, int usual)
{
	const char* const text = std::getenv(name);
	return text ? std::max(0, std::atoi(text)) : usual;
}

std::vector<uint32_t> chosen_seeds()
{
	const char* const text = std::getenv("PACE_SEEDS");
	uint32_t first = 1, last = 5;
	if (text && std::sscanf(text, "%u-%u", &first, &last) == 1) last = first;
	std::vector<uint32_t> seeds;
	for (uint32_t seed = first; seed <= last; ++seed) seeds.push_back(seed);
	if (!seeds.empty()) return seeds;
	std::fprintf(stderr, "PACE_SEEDS must begin with the lower seed, such as 6-10.\n");
	std::exit(EXIT_FAILURE);
}

// ---- Playing

void play_first_hour(SimulatedPlayer& player, Run& run)
{
	player.play(HOUR);
	run.first_animal = player.time_of_animal(1);
	run.first_feeding = player.first_feeding();
	run.level_2 = player.time_of_level(2);
	run.level_5 = player.time_of_level(5);
	run.second_habitat = player.time_of_habitat(2);
	run.longest_lull = player.longest_lull();
}

// Visits at 8, 13 and 20 o'clock.
void play_day(SimulatedPlayer& player, Run& run, int day)
{
	for (const double hours : {0, 5, 12}) {
		const bool is_return = day > 0 || hours > 0;
		if (is_return) player.stay_away(day * DAY + hours * HOUR - player.seconds());
		const int32_t num_claims = player.num_claims();
		player.play(MINUTE);
		run.empty_visits += is_return && player.num_claims() == num_claims;
		player.play(14 * MINUTE);
	}
}

// Stops at the end of the day that opens the last habitat.
void play_weeks(SimulatedPlayer& player, Run& run)
{
	int num_days = 0, num_good_days = 0, drought = 0;
	const int most_days = setting("PACE_DAYS", MOST_DAYS);
	for (int day = 0; day < most_days && run.last_habitat == NEVER; ++day) {
		const Progress before = player.progress();
		play_day(player, run, day);
		const Progress after = player.progress();
		const bool is_good = after.level > before.level || after.animals > before.animals;
		++num_days;
		num_good_days += is_good;
		drought = is_good ? 0 : drought + 1;
		if (!is_good && day < 64) run.empty_days |= uint64_t(1) << day;
		run.longest_drought = std::max<double>(run.longest_drought, drought);
		const HabitatType next = LineageManager::get_habitat_type_next(HabitatManager::FurthestAcquired());
		if (next == HabitatType::Invalid || next == HabitatType::ComingSoon)
			run.last_habitat = player.time_of_habitat(after.habitats);
	}
	run.good_days = 100.0 * num_good_days / num_days;
}

void print_progress(uint32_t seed, const Progress& at, double unit)
{
	std::printf(
	    "  seed %u at %6.2f: level %d, %d animals, %d habitats, income %.3g, xp %.3g, egg points %.3g; "
	    "%d cash bundles, %d animals bought, %d spins, %d festival rewards; %g gems, %g treats left\n",
	    seed, at.seconds / unit, at.level, at.animals, at.habitats, at.income, at.xp, at.egg_points,
	    at.cash_bundles, at.animals_bought, at.gacha_spins, at.festival_rewards, at.gems, at.treats);
}

void play_new_game(Play play, uint32_t seed, Run& run)
{
	char folder[] = "/tmp/pace_bench.XXXXXX";
	if (!mkdtemp(folder)) return;
	engine::set_data_folder(folder);
	engine::set_lockstep(true);
	hadrix::FrameworkSettings::Instance().m_time_servers.clear();
	Program::start();
	SimulatedPlayer player(seed);
	play(player, run);

	run.longest_wait = player.longest_wait();
	run.num_entries = std::min(player.history().size(), std::size(run.entries) - 1);
	std::copy_n(player.history().begin(), run.num_entries, run.entries);
	run.entries[run.num_entries++] = player.progress();
	if (std::getenv("PACE_TRACE"))
		for (const Progress& at : run.history()) print_progress(seed, at, play == &play_weeks ? DAY : MINUTE);
	std::fflush(stdout);
	run.is_finished = true;
	engine::Loop::current().quit();
	engine::Loop::current().close();
	engine::delete_recursively(folder);
}

// Plays each seed once for each plan, a few games at a time, each in its own process. Returns the runs of the
// first plan, then those of the next. Exits if a game crashes.
std::vector<Run> play_seeds(std::initializer_list<Play> plans, const std::vector<uint32_t>& seeds)
{
	const size_t num_runs = plans.size() * seeds.size();
	const size_t size = num_runs * sizeof(Run);
	void* const memory = mmap(nullptr, size, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
	if (memory == MAP_FAILED) std::exit(EXIT_FAILURE);
	Run* const shared = static_cast<Run*>(memory);
	std::uninitialized_default_construct_n(shared, num_runs);
	std::fflush(nullptr);
	for (size_t i = 0; i < num_runs; ++i) {
		if (i >= NUM_PROCESSES) wait(nullptr);
		if (fork_child() == 0) {
			play_new_game(plans.begin()[i / seeds.size()], seeds[i % seeds.size()], shared[i]);
			_exit(0);
		}
	}
	while (wait(nullptr) > 0) {}
	std::vector<Run> runs(shared, shared + num_runs);
	munmap(memory, size);
	if (std::ranges::all_of(runs, &Run::is_finished)) return runs;
	std::fprintf(stderr, "A simulated game crashed.\n");
	std::exit(EXIT_FAILURE);
}

// ---- The table

struct Row {
	const char* title;
	double Run::* value;
	double unit;
	double least; // in that unit, for every seed
	double most;
};

void print_row(const Row& row, const std::vector<Run>& runs)
{
	std::printf("  %-38s %3g to %-4g", row.title, row.least, row.most);
	bool holds = true;
	for (const Run& run : runs) {
		const double value = run.*row.value / row.unit;
		holds &= row.least <= value && value <= row.most;
		run.*row.value == NEVER ? std::printf("  never") : std::printf(" %6.1f", value);
	}
	std::printf("  %s\n", holds ? "holds" : "MISSED");
}

void print_median_lull(std::vector<Run> runs)
{
	std::ranges::sort(runs, {}, &Run::longest_lull);
	print_row({"  the same for the median seed", &Run::longest_lull, MINUTE, 0, 5}, {runs[runs.size() / 2]});
}

void print_empty_days(const std::vector<Run>& runs, const std::vector<uint32_t>& seeds)
{
	for (size_t i = 0; i < runs.size(); ++i) {
		if (runs[i].empty_days == 0) continue;
		std::printf("  seed %u had no new animal or level on day", seeds[i]);
		for (int day = 0; day < 64; ++day)
			if (runs[i].empty_days >> day & 1) std::printf(" %d", day + 1);
		std::printf("\n");
	}
}

void print_ends(const std::vector<Run>& runs, const std::vector<uint32_t>& seeds, double unit)
{
	for (size_t i = 0; i < runs.size(); ++i) print_progress(seeds[i], runs[i].history().back(), unit);
}

// ---- The chart

constexpr int PLOT_WIDTH = 400;
constexpr int PLOT_HEIGHT = 150;
constexpr int MARGIN = 50;

struct Quantity {
	const char* title;
	double (*of)(const Progress&);
};

constexpr Quantity QUANTITIES[] = {
    {"level", [](const Progress& at) { return double(at.level); }},
    {"animals", [](const Progress& at) { return double(at.animals); }},
    {"habitats", [](const Progress& at) { return double(at.habitats); }},
    {"coins a second, as a power of ten",
     [](const Progress& at) { return std::log10(std::max(1.0, at.income)); }},
};

// Draws one stepped line for each seed, with the origin at the lower left corner.
void draw_plot(std::ostream& svg, const Quantity& quantity, const std::vector<Run>& runs, double unit,
               const char* unit_name)
{
	static constexpr const char* COLORS[] = {"#d1495b", "#00798c", "#edae49", "#30638e", "#66a182"};
	double end = 1, top = 1;
	for (const Run& run : runs)
		for (const Progress& at : run.history()) {
			end = std::max(end, at.seconds / unit);
			top = std::max(top, std::ceil(quantity.of(at)));
		}
	const auto label = [&](int x, int y, const char* anchor, const auto&... parts) {
		((svg << "<text x='" << x << "' y='" << y << "' text-anchor='" << anchor << "'>") << ... << parts)
		    << "</text>\n";
	};
	svg << "<path d='M0 " << -PLOT_HEIGHT << "V0H" << PLOT_WIDTH << "' fill='none' stroke='gray'/>\n";
	label(0, -PLOT_HEIGHT - 10, "start", quantity.title);
	label(-6, -PLOT_HEIGHT + 8, "end", top);
	label(-6, 4, "end", 0);
	label(PLOT_WIDTH / 2, 16, "middle", std::round(end) / 2);
	label(PLOT_WIDTH, 16, "end", std::round(end), " ", unit_name);
	for (size_t i = 0; i < runs.size(); ++i) {
		svg << "<path fill='none' stroke='" << COLORS[i % std::size(COLORS)] << "' d='M0 0";
		for (const Progress& at : runs[i].history())
			svg << 'H' << at.seconds / unit / end * PLOT_WIDTH << 'V' << -quantity.of(at) / top * PLOT_HEIGHT;
		svg << "'/>\n";
	}
}

void draw_chart(const std::vector<Run>& hours, const std::vector<Run>& weeks)
{
	const auto path = std::filesystem::read_symlink("/proc/self/exe").replace_filename("pace.svg");
	std::ofstream svg(path);
	svg << "<svg xmlns='http://www.w3.org/2000/svg' font-family='sans-serif' font-size='12' width='"
	    << 2 * PLOT_WIDTH + 3 * MARGIN << "' height='"
	    << std::size(QUANTITIES) * (PLOT_HEIGHT + MARGIN) + MARGIN
	    << "'>\n<rect width='100%' height='100%' fill='white'/>\n";
	int bottom = 0;
	for (const Quantity& quantity : QUANTITIES) {
		bottom += PLOT_HEIGHT + MARGIN;
		svg << "<g transform='translate(" << MARGIN << ' ' << bottom << ")'>\n";
		draw_plot(svg, quantity, hours, MINUTE, "minutes");
		svg << "</g>\n<g transform='translate(" << PLOT_WIDTH + 2 * MARGIN << ' ' << bottom << ")'>\n";
		draw_plot(svg, quantity, weeks, DAY, "days");
		svg << "</g>\n";
	}
	svg << "</svg>" << std::endl;
	std::printf(svg ? "The chart is in %s\n" : "The chart could not be written to %s\n", path.c_str());
}

} // namespace

BENCH(pace)
{
	const std::vector<uint32_t> seeds = chosen_seeds();
	const bool has_weeks = setting("PACE_DAYS", MOST_DAYS) > 0;
	std::vector<Run> weeks = has_weeks ? play_seeds({&play_weeks, &play_first_hour}, seeds)
	                                   : play_seeds({&play_first_hour}, seeds);
	const std::vector<Run> hours(weeks.end() - ptrdiff_t(seeds.size()), weeks.end());
	weeks.resize(weeks.size() - seeds.size());

	std::printf("The first hour, by seed\n");
	for (const Row& row : {Row{"first animal, minutes", &Run::first_animal, MINUTE, 0, 1},
	                       {"first feeding, minutes", &Run::first_feeding, MINUTE, 0, 2},
	                       {"level 2, minutes", &Run::level_2, MINUTE, 0, 4},
	                       {"level 5, minutes", &Run::level_5, MINUTE, 0, 25},
	                       {"second habitat, minutes", &Run::second_habitat, MINUTE, 0, 30},
	                       {"longest wait for a move, seconds", &Run::longest_wait, 1, 0, 40},
	                       {"longest time with nothing new, minutes", &Run::longest_lull, MINUTE, 0, 7}})
		print_row(row, hours);
	print_median_lull(hours);
	print_ends(hours, seeds, MINUTE);
	if (!has_weeks) return;

	std::printf("Three visits of 15 minutes a day, by seed\n");
	for (const Row& row : {Row{"visits with nothing to collect", &Run::empty_visits, 1, 0, 0},
	                       {"days with a new animal or level, %", &Run::good_days, 1, 90, 100},
	                       {"days in a row with neither", &Run::longest_drought, 1, 0, 1},
	                       {"last habitat, weeks", &Run::last_habitat, 7 * DAY, 4, 8},
	                       {"longest wait for a move, seconds", &Run::longest_wait, 1, 0, 60}})
		print_row(row, weeks);
	print_empty_days(weeks, seeds);
	print_ends(weeks, seeds, DAY);

	draw_chart(hours, weeks);
}
