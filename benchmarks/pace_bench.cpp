// The pace of the game for simulated players with different habits: the first hour in one sitting, and the
// weeks until the last habitat opens. Festivals run by the shipped rotation, from the player's fixed date.
// Prints each target beside the measures of all seeds, and draws pace.svg beside this program.
//
// PACE_PLAYERS names the players, such as "newcomer,regular", PACE_SEEDS the seeds, such as 7 or 6-10, and
// PACE_DAYS the most days to play. With PACE_TRACE set, each game lists its new animals, levels and habitats
// as soon as it ends. For PACE_FIT_LEVELS and PACE_FIT_STEPS see pace_fit.h.
#include "app/program.h"
#include "benchmarks/bench.h"
#include "benchmarks/pace_duplicates.h"
#include "benchmarks/pace_effort.h"
#include "benchmarks/pace_fit.h"
#include "engine/core/loop.h"
#include "engine/core/main_thread.h"
#include "engine/system/files.h"
#include "engine/values/format.h"
#include "framework/runtime/device/framework_settings.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "platform/servers/time_server.h"
#include "tests/support/child_process.h"
#include "tests/support/simulated_player.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <functional>
#include <optional>
#include <span>
#include <string_view>
#include <sys/mman.h>
#include <sys/wait.h>
#include <thread>

using namespace game;

namespace {

constexpr double MINUTE = 60;
constexpr double HOUR = 3600;
constexpr double DAY = 86400;
constexpr int MOST_DAYS = 100;
constexpr double NEVER = SimulatedPlayer::NEVER;

// ---- The players

struct Visit {
	double hour; // since 8 o'clock
	double minutes;
};

struct Targets {
	double busy = 60;              // percent of the time
	double good_days = 90;         // percent with a new animal or level
	double drought = 2;            // days in a row without one
	double hours_unspent = 3;      // of income, after a typical visit
	double most_hours_unspent = 8; // the same for the worst visit
	double least_weeks = 4;
	double most_weeks = 8;
	double days_between_habitats = 8; // after the first day
	int late_duplicates = 50;         // percent of the eggs after the first week
};

struct Kind {
	const char* name;
	const char* title;
	std::vector<Visit> visits = {{0, 15}, {5, 15}, {12, 15}};
	double first_visit = 0; // minutes of the only visit on the first day; 0 for a day like the others
	int days_away = 0;      // after two weeks
	int most_days = MOST_DAYS;
	Habits habits = {};
	Targets targets = {};
};

const Kind KINDS[] = {
    {.name = "newcomer", .title = "The first hour", .visits = {{0, 60}}, .most_days = 1},
    {.name = "regular",
     .title = "Three visits of 15 minutes a day",
     .targets = {.busy = 75, .drought = 1, .days_between_habitats = 5, .late_duplicates = 34}},
    {.name = "plain",
     .title = "Without the shop, draws, the wheel and festivals",
     .habits = {.uses_shop = false, .uses_gacha = false, .uses_wheel = false, .uses_festivals = false}},
    {.name = "brief",
     .title = "One visit of 10 minutes a day",
     .visits = {{0, 10}},
     .targets = {.good_days = 67, .drought = 3, .most_weeks = 13}},
    {.name = "long",
     .title = "Two hours on the first day, then an hour a day",
     .visits = {{0, 60}},
     .first_visit = 120,
     .targets = {.good_days = 67, .drought = 3, .most_weeks = 13}},
    {.name = "eager",
     .title = "45 minutes on the first day, then three visits a day, with every video",
     .first_visit = 45,
     .habits = {.watches_videos = true},
     .targets = {.busy = 75, .hours_unspent = 6, .most_hours_unspent = 16, .least_weeks = 3}},
    {.name = "calm",
     .title = "Half an hour on the first day, then three visits a day, with every video and a move every 3 "
              "seconds",
     .first_visit = 30,
     .habits = {.watches_videos = true, .seconds_a_move = 3},
     .targets = {.busy = 75,
                 .hours_unspent = 10,
                 .most_hours_unspent = 16,
                 .least_weeks = 3,
                 .days_between_habitats = 5}},
    {.name = "thrifty", .title = "Without spending gems", .habits = {.spends_gems = false}},
    {.name = "away", .title = "Away for two weeks after two weeks", .days_away = 14},
    {.name = "paying",
     .title = "Spending $102 on the first day",
     .habits = {.spends_money = true},
     .targets = {.least_weeks = 2}},
};

// ---- Measures

// The measures of one game. It is plain data, because a child process fills it in shared memory. Times are in
// seconds.
struct Run {
	bool is_finished = false;
	double first_animal = NEVER;
	double first_feeding = NEVER;
	double level_2 = NEVER;
	double level_5 = NEVER;
	double second_habitat = NEVER;
	double num_first_habitats = 0;      // open after the first day
	double longest_without_habitat = 0; // after that day and without the days away
	double last_habitat = NEVER;        // without the days away
	double longest_lull = 0;
	double longest_wait = 0;
	double busy = 0; // percent
	double longest_poverty = 0;
	double worst_price_ratio = 0;
	double typical_hours_unspent = 0; // the median at the end of a visit
	double most_hours_unspent = 0;
	double most_candies_unspent = 0; // the most coins left after a visit, in best candies on sale
	double num_poor_gifts = 0;
	double empty_visits = 0;    // visits with nothing to collect in their first minute
	double good_days = 0;       // percent of the days before the last habitat with a new animal or level
	double longest_drought = 0; // days in a row without one
	double longest_duplicate_row = 0;
	uint64_t empty_days[2]{}; // a bit for each day without one, the first day's being the lowest
	SimulatedPlayer::NumBySource poor_gifts{};
	Duplicates duplicates;
	Effort effort;
	FittedTables fit;
	size_t num_entries = 0;
	Progress entries[256];

	std::span<const Progress> history() const { return {entries, num_entries}; }
	bool is_empty_day(int day) const { return empty_days[day / 64] >> day % 64 & 1; }
};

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

std::vector<const Kind*> chosen_kinds()
{
	const char* const text = std::getenv("PACE_PLAYERS");
	const std::string names = "," + std::string(text ? text : "") + ",";
	std::vector<const Kind*> kinds;
	for (const Kind& kind : KINDS)
		if (!text || names.find("," + std::string(kind.name) + ",") != std::string::npos)
			kinds.push_back(&kind);
	if (!kinds.empty()) return kinds;
	std::fprintf(stderr, "PACE_PLAYERS must name some of these, separated by commas:");
	for (const Kind& kind : KINDS) std::fprintf(stderr, " %s", kind.name);
	std::fprintf(stderr, "\n");
	std::exit(EXIT_FAILURE);
}

// ---- Playing

bool is_last_habitat_open()
{
	const HabitatType next = LineageManager::get_habitat_type_next(HabitatManager::FurthestAcquired());
	return next == HabitatType::Invalid || next == HabitatType::ComingSoon;
}

class Game {
public:
	Game(const Kind& kind, uint32_t seed, Run& run)
	    : m_kind(kind),
	      m_player(seed, kind.habits),
	      m_run(run),
	      m_duplicates(run.duplicates),
	      m_effort(m_player, run.effort)
	{
		if (PaceFit::is_wished()) m_fit.emplace(run.fit);
	}

	// Stops at the end of the day that opens the last habitat.
	void play()
	{
		const int most_days = std::clamp(setting("PACE_DAYS", MOST_DAYS), 1, m_kind.most_days);
		int num_days = 0, num_good_days = 0, drought = 0;
		while (num_days < most_days && !is_last_habitat_open()) {
			const Progress before = m_player.progress();
			play_day(num_days);
			const Progress after = m_player.progress();
			const bool is_good = after.level > before.level || after.animals > before.animals;
			num_good_days += is_good;
			drought = is_good ? 0 : drought + 1;
			m_run.longest_drought = std::max<double>(m_run.longest_drought, drought);
			if (!is_good) m_run.empty_days[num_days / 64] |= uint64_t(1) << num_days % 64;
			++num_days;
		}
		m_run.good_days = 100.0 * num_good_days / std::max(1, num_days);
		note_habitats();
		note_measures();
	}

	const SimulatedPlayer& player() const { return m_player; }

private:
	static constexpr int DAY_OF_LEAVING = 14;

	double time_away(int day) const { return day >= DAY_OF_LEAVING ? m_kind.days_away * DAY : 0; }

	// Takes and returns seconds since the game was started.
	double without_days_away(double time) const { return time - time_away(int(time / DAY)); }

	void play_day(int day)
	{
		if (day == 0 && m_kind.first_visit > 0) return play_visit(m_kind.first_visit);
		for (const Visit& visit : m_kind.visits) {
			const double start = day * DAY + visit.hour * HOUR + time_away(day);
			const bool is_return = start > 0;
			if (is_return) m_player.stay_away(start - m_player.seconds());
			play_visit(visit.minutes, is_return);
		}
	}

	void play_visit(double minutes, bool is_return = false)
	{
		const int32_t num_claims = m_player.num_claims();
		for (int second = 0; second < minutes * MINUTE; ++second) {
			if (second == MINUTE) m_run.empty_visits += is_return && m_player.num_claims() == num_claims;
			m_player.play(1);
			m_effort.count_second();
			if (m_fit) m_fit->adjust();
		}
		m_hours_unspent.push_back(m_player.hours_unspent());
		m_run.most_candies_unspent = std::max(m_run.most_candies_unspent, m_player.candies_unspent());
	}

	void note_habitats()
	{
		std::vector<double> times;
		for (int32_t number = 1; number <= m_player.progress().habitats; ++number)
			times.push_back(without_days_away(m_player.time_of_habitat(number)));
		m_run.num_first_habitats = double(std::ranges::count_if(times, [](double at) { return at <= DAY; }));
		if (is_last_habitat_open())
			m_run.last_habitat = times.back();
		else
			times.push_back(without_days_away(m_player.seconds())); // The wait for the next one goes on.
		for (size_t i = 1; i < times.size(); ++i)
			if (times[i] > DAY)
				m_run.longest_without_habitat =
				    std::max(m_run.longest_without_habitat, times[i] - times[i - 1]);
	}

	void note_measures()
	{
		m_run.first_animal = m_player.time_of_animal(1);
		m_run.first_feeding = m_player.first_feeding();
		m_run.level_2 = m_player.time_of_level(2);
		m_run.level_5 = m_player.time_of_level(5);
		m_run.second_habitat = m_player.time_of_habitat(2);
		m_run.longest_lull = m_player.longest_lull();
		m_run.longest_duplicate_row = m_duplicates.longest_row();
		m_run.longest_wait = m_player.longest_wait();
		m_run.busy = 100 * m_player.busy_share();
		m_run.longest_poverty = m_player.longest_poverty();
		m_run.worst_price_ratio = m_player.worst_price_ratio();
		m_run.poor_gifts = m_player.num_poor_gifts();
		for (const int32_t count : m_run.poor_gifts) m_run.num_poor_gifts += count;
		std::ranges::sort(m_hours_unspent);
		m_run.typical_hours_unspent = m_hours_unspent[m_hours_unspent.size() / 2];
		m_run.most_hours_unspent = m_hours_unspent.back();
	}

	const Kind& m_kind;
	SimulatedPlayer m_player;
	Run& m_run;
	DuplicateCounter m_duplicates;
	EffortCounter m_effort;
	std::optional<PaceFit> m_fit;
	std::vector<double> m_hours_unspent; // at the end of each visit
};

void print_progress(uint32_t seed, const Progress& at, double unit)
{
	std::printf(
	    "  seed %u at %6.2f: level %d, %d animals, %d habitats, income %.3g, xp %.3g, egg points %.3g; "
	    "%d cash bundles, %d animals bought, %d spins, %d festival rewards; %g gems, %g treats left\n",
	    seed, at.seconds / unit, at.level, at.animals, at.habitats, at.income, at.xp, at.egg_points,
	    at.cash_bundles, at.animals_bought, at.gacha_spins, at.festival_rewards, at.gems, at.treats);
}

double unit_of(const Kind& kind) { return kind.most_days == 1 ? MINUTE : DAY; }

void play_new_game(const Kind& kind, uint32_t seed, Run& run)
{
	char folder[] = "/dev/shm/pace_bench.XXXXXX"; // in memory, because the game saves often
	if (!mkdtemp(folder)) return;
	engine::set_data_folder(folder);
	engine::set_lockstep(true);
	std::vector<std::string>& time_servers = hadrix::FrameworkSettings::Instance().m_time_servers;
	time_servers.clear();
	if (kind.habits.watches_videos) time_servers.emplace_back(platform::TIME_SERVER_STAND_IN); // online
	Program::start();
	Game game(kind, seed, run);
	game.play();

	const std::vector<Progress>& history = game.player().history();
	run.num_entries = std::min(history.size(), std::size(run.entries) - 1);
	std::copy_n(history.begin(), run.num_entries, run.entries);
	run.entries[run.num_entries++] = game.player().progress();
	if (std::getenv("PACE_TRACE"))
		for (const Progress& at : run.history()) print_progress(seed, at, unit_of(kind));
	std::fflush(stdout);
	run.is_finished = true;
	engine::Loop::current().quit();
	engine::Loop::current().close();
	engine::delete_recursively(folder);
}

size_t num_processes()
{
	return size_t(std::max(1, setting("TALLOWICK_JOBS", int(std::thread::hardware_concurrency()))));
}

// Plays each seed once for each kind of player, as many games at a time as the machine may take, each in its
// own process. Returns the runs of the first kind, then those of the next. Exits if a game crashes.
std::vector<Run> play_seeds(const std::vector<const Kind*>& kinds, const std::vector<uint32_t>& seeds)
{
	const size_t num_runs = kinds.size() * seeds.size();
	const size_t size = num_runs * sizeof(Run);
	void* const memory = mmap(nullptr, size, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
	if (memory == MAP_FAILED) std::exit(EXIT_FAILURE);
	Run* const shared = static_cast<Run*>(memory);
	std::uninitialized_default_construct_n(shared, num_runs);
	std::fflush(nullptr);
	size_t num_played = 0;
	const auto wait_for_game = [&] {
		if (wait(nullptr) < 0) return false;
		std::printf("@%zu/%zu\n", ++num_played, num_runs);
		return true;
	};
	for (size_t i = 0; i < num_runs; ++i) {
		if (i >= num_processes()) wait_for_game();
		if (fork_child() == 0) {
			play_new_game(*kinds[i / seeds.size()], seeds[i % seeds.size()], shared[i]);
			_exit(0);
		}
	}
	while (wait_for_game()) {}
	std::vector<Run> runs(shared, shared + num_runs);
	munmap(memory, size);
	if (std::ranges::all_of(runs, &Run::is_finished)) return runs;
	std::fprintf(stderr, "A simulated game crashed.\n");
	std::exit(EXIT_FAILURE);
}

// ---- The tables

using Runs = std::span<const Run>;

struct Row {
	const char* title;
	double Run::* value;
	double unit;
	double least; // in that unit, for every seed
	double most;
};

void print_row(const Row& row, Runs runs)
{
	std::printf("  %-46s %3g to %-4g", row.title, row.least, row.most);
	bool holds = true;
	for (const Run& run : runs) {
		const double value = run.*row.value / row.unit;
		holds &= row.least <= value && value <= row.most;
		run.*row.value == NEVER ? std::printf("  never") : std::printf(" %6.1f", value);
	}
	std::printf("  %s\n", holds ? "holds" : "MISSED");
}

void print_median_lull(Runs runs)
{
	std::vector<Run> sorted(runs.begin(), runs.end());
	std::ranges::sort(sorted, {}, &Run::longest_lull);
	const Run& median = sorted[sorted.size() / 2];
	print_row({"  the same for the median seed", &Run::longest_lull, MINUTE, 0, 5}, {&median, 1});
}

void print_first_hour(Runs runs)
{
	for (const Row& row : {Row{"first animal, minutes", &Run::first_animal, MINUTE, 0, 1},
	                       {"first feeding, minutes", &Run::first_feeding, MINUTE, 0, 2},
	                       {"level 2, minutes", &Run::level_2, MINUTE, 0, 4},
	                       {"level 5, minutes", &Run::level_5, MINUTE, 0, 25},
	                       {"second habitat, minutes", &Run::second_habitat, MINUTE, 0, 30},
	                       {"habitats", &Run::num_first_habitats, 1, 0, 6},
	                       {"longest wait for a move, seconds", &Run::longest_wait, 1, 0, 40},
	                       {"longest time with nothing new, minutes", &Run::longest_lull, MINUTE, 0, 7}})
		print_row(row, runs);
	print_median_lull(runs);
}

void print_weeks(const Targets& targets, Runs runs)
{
	for (const Row& row :
	     {Row{"time with something to do, %", &Run::busy, 1, targets.busy, 100},
	      {"longest wait for a move, seconds", &Run::longest_wait, 1, 0, 60},
	      {"longest without the cheapest candy, minutes", &Run::longest_poverty, MINUTE, 0, 5},
	      {"visits with nothing to collect", &Run::empty_visits, 1, 0, 0},
	      {"days with a new animal or level, %", &Run::good_days, 1, targets.good_days, 100},
	      {"days in a row with neither", &Run::longest_drought, 1, 0, targets.drought},
	      {"unspent after a visit, hours of income", &Run::typical_hours_unspent, 1, 0,
	       targets.hours_unspent},
	      {"  the same for the worst visit", &Run::most_hours_unspent, 1, 0, targets.most_hours_unspent},
	      {"  in candies of the best kind", &Run::most_candies_unspent, 1, 0, 200},
	      {"a candy's price, by that of a better one", &Run::worst_price_ratio, 1, 0, 1},
	      {"coins won that are under a minute of income", &Run::num_poor_gifts, 1, 0, 0},
	      {"habitats after the first day", &Run::num_first_habitats, 1, 0, 7},
	      {"longest between two after that, days", &Run::longest_without_habitat, DAY, 0,
	       targets.days_between_habitats},
	      {"last habitat, weeks", &Run::last_habitat, 7 * DAY, targets.least_weeks, targets.most_weeks}})
		print_row(row, runs);
}

// Prints the share of each seed, and judges that of all together, because one game has few of some.
void print_share(const char* title, Share Duplicates::* share, int most_percent, Runs runs)
{
	std::printf("  %-46s   0 to %-4d", title, most_percent);
	Share total;
	for (const Run& run : runs) {
		const Share& each = run.duplicates.*share;
		total.part += each.part;
		total.whole += each.whole;
		std::printf(" %6s", engine::format("{0}/{1}", each.part, each.whole).c_str());
	}
	const double percent = 100.0 * total.part / std::max(1, total.whole);
	std::printf("  %.0f%% %s\n", percent, percent <= most_percent ? "holds" : "MISSED");
}

void print_duplicates(const Targets& targets, Runs runs)
{
	print_share("eggs that brought a known species, %", &Duplicates::eggs, 25, runs);
	print_share("  the same after the first week", &Duplicates::late_eggs, targets.late_duplicates, runs);
	print_row({"  in a row, while a new one was possible", &Run::longest_duplicate_row, 1, 0, 2}, runs);
	print_share("paid draws that brought nobody new, %", &Duplicates::draws, 33, runs);
	print_share("festivals' finales without anybody new, %", &Duplicates::prizes, 10, runs);
}

void print_levels(Runs runs)
{
	std::vector<const Effort*> games;
	for (const Run& run : runs) games.push_back(&run.effort);
	print_effort(games);
}

void print_empty_days(const Run& run, uint32_t seed)
{
	if (run.longest_drought == 0) return;
	std::printf("  seed %u had no new animal or level on day", seed);
	for (int day = 0; day < MOST_DAYS; ++day)
		if (run.is_empty_day(day)) std::printf(" %d", day + 1);
	std::printf("\n");
}

void print_poor_gifts(const Run& run, uint32_t seed)
{
	if (run.num_poor_gifts == 0) return;
	std::printf("  seed %u won coins that were worth little:", seed);
	for (size_t source = 0; source < run.poor_gifts.size(); ++source)
		if (run.poor_gifts[source] > 0)
			std::printf(" %s %d", std::string(engine::name_of(CurrencySource(source))).c_str(),
			            run.poor_gifts[source]);
	std::printf("\n");
}

void print_kind(const Kind& kind, Runs runs, const std::vector<uint32_t>& seeds)
{
	std::printf("%s, by seed (%s)\n", kind.title, kind.name);
	kind.most_days == 1 ? print_first_hour(runs) : print_weeks(kind.targets, runs);
	print_duplicates(kind.targets, runs);
	print_levels(runs);
	for (size_t i = 0; i < runs.size(); ++i) {
		print_empty_days(runs[i], seeds[i]);
		print_poor_gifts(runs[i], seeds[i]);
		print_progress(seeds[i], runs[i].history().back(), unit_of(kind));
	}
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
void draw_plot(std::ostream& svg, const Quantity& quantity, Runs runs, double unit, const char* unit_name)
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

// Draws a column for each kind of player.
void draw_chart(const std::vector<const Kind*>& kinds, const std::vector<Run>& runs)
{
	const size_t num_seeds = runs.size() / kinds.size();
	const auto path = std::filesystem::read_symlink("/proc/self/exe").replace_filename("pace.svg");
	std::ofstream svg(path);
	svg << "<svg xmlns='http://www.w3.org/2000/svg' font-family='sans-serif' font-size='12' width='"
	    << kinds.size() * (PLOT_WIDTH + MARGIN) + MARGIN << "' height='"
	    << std::size(QUANTITIES) * (PLOT_HEIGHT + MARGIN) + 2 * MARGIN
	    << "'>\n<rect width='100%' height='100%' fill='white'/>\n";
	for (size_t i = 0; i < kinds.size(); ++i) {
		const Runs column = Runs(runs).subspan(i * num_seeds, num_seeds);
		const size_t left = i * (PLOT_WIDTH + MARGIN) + MARGIN;
		svg << "<text x='" << left << "' y='" << MARGIN / 2 << "' font-weight='bold'>" << kinds[i]->title
		    << "</text>\n";
		size_t bottom = MARGIN;
		for (const Quantity& quantity : QUANTITIES) {
			bottom += PLOT_HEIGHT + MARGIN;
			svg << "<g transform='translate(" << left << ' ' << bottom << ")'>\n";
			draw_plot(svg, quantity, column, unit_of(*kinds[i]),
			          kinds[i]->most_days == 1 ? "minutes" : "days");
			svg << "</g>\n";
		}
	}
	svg << "</svg>" << std::endl;
	std::printf(svg ? "The chart is in %s\n" : "The chart could not be written to %s\n", path.c_str());
}

} // namespace

BENCH(pace)
{
	const std::vector<uint32_t> seeds = chosen_seeds();
	const std::vector<const Kind*> kinds = chosen_kinds();
	const std::vector<Run> runs = play_seeds(kinds, seeds);
	for (size_t i = 0; i < kinds.size(); ++i)
		print_kind(*kinds[i], Runs(runs).subspan(i * seeds.size(), seeds.size()), seeds);
	if (PaceFit::is_wished()) {
		std::vector<const FittedTables*> tables;
		for (const Run& run : runs) tables.push_back(&run.fit);
		print_fit(tables);
	}
	draw_chart(kinds, runs);
}
