// Fits the experience of the player levels and the egg track to wished times, in the running game.
#pragma once

#include <cstddef>
#include <cstdint>
#include <map>
#include <span>
#include <vector>

// What one game came to. It is plain data, because a child process fills it in shared memory. 0 means that
// the game did not get there.
struct FittedTables {
	static constexpr size_t SIZE = 128;
	double experience[SIZE]{}; // by level, the total that it needs
	double track_start = 0;    // the egg points at which the first fitted step begins
	double steps[SIZE]{};      // by place on the egg track, the egg points between its ends
};

// Reads PACE_FIT_LEVELS, such as "12:70,40:1600": level 12 after 70 minutes of play, level 40 after 1600, and
// those in between evenly spread. PACE_FIT_STEPS gives the minutes of play that a step of the egg track
// takes, such as "24:20,73:40". What comes before the first entry stays as authored.
class PaceFit {
public:
	static bool is_wished();

	explicit PaceFit(FittedTables& result); // once the game is started
	void adjust();                          // after each second of play

private:
	using Wishes = std::map<int32_t, double>;
	static Wishes read_wishes(const char* variable);
	static double wish_for(const Wishes& wishes, int32_t id); // 0 if there is none

	void fit_level();
	void fit_step();

	FittedTables& m_result;
	const Wishes m_levels;
	const Wishes m_steps;
	int32_t m_seconds = 0;
	int32_t m_step = -1;
	std::vector<double> m_egg_points; // after each minute
};

// Prints the medians of all games as lines for PlayerManager.xml and EggManager.xml.
void print_fit(std::span<const FittedTables* const> games);
