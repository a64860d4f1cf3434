// Plays the game as an attentive player, to measure how fast the game progresses.
#pragma once

#include "engine/objects/living.h"
#include "game/enums/currency_source.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <vector>

namespace game {
class Currency;
class ScreenAnimalGacha;
class ScreenBase;
} // namespace game

// What a player uses besides the board.
struct Habits {
	bool uses_shop = true; // the free cash, and animals for treats
	bool uses_gacha = true;
	bool uses_wheel = true;
	bool uses_festivals = true;
	bool spends_gems = true;     // on draws
	bool watches_videos = false; // those that popups offer while the game is online
	bool spends_money = false;   // on the starter pack and the biggest gem product, once both are offered
	double seconds_a_move = 1;
};

// What the player had at one moment.
struct Progress {
	double seconds = 0; // since the game was started, including the time away
	int32_t level = 0;
	int32_t animals = 0;
	int32_t habitats = 0;
	double income = 0; // coins a second, without boosts
	double xp = 0;
	double egg_points = 0;
	int32_t cash_bundles = 0;   // free ones from the shop
	int32_t animals_bought = 0; // for treats
	int32_t gacha_spins = 0;
	int32_t festival_rewards = 0;
	double gems = 0;
	double treats = 0;
};

// Makes a move each second, or as rarely as its habits say: it claims, hatches, pops a balloon, feeds,
// merges, opens, buys or sells, in that order of preference. Moves on the board call the operations that a
// drop or a tap calls; screens and popups are answered through their buttons. Unless its habits say
// otherwise, it takes the shop's free cash, buys animals for treats, spins the wheel, spends its gacha
// tickets and its gems on draws, and claims festival rewards. It plays without tutorials, but gets their
// treats and their free spin. It evolves no animals.
class SimulatedPlayer : public engine::Living {
public:
	static constexpr double NEVER = 1e18; // the time of something that has not happened

	// Fixes the clock and the random numbers, and runs the started game until its first screen is shown.
	explicit SimulatedPlayer(uint32_t seed, const Habits& habits = {});

	void play(double seconds);
	void stay_away(double seconds); // Minimises the game for that long.

	double seconds() const { return m_seconds; }
	const std::vector<Progress>& history() const { return m_history; } // an entry for each new thing
	Progress progress() const;
	double first_feeding() const { return m_first_feeding; }
	double longest_wait() const { return m_longest_wait; } // seconds without a useful move
	int32_t num_claims() const { return m_num_claims; }    // rewards and earnings collected from popups

	// Return the time at which the count was first reached, or NEVER.
	double time_of_level(int32_t level) const { return time_of(&Progress::level, level); }
	double time_of_animal(int32_t count) const { return time_of(&Progress::animals, count); }
	double time_of_habitat(int32_t count) const { return time_of(&Progress::habitats, count); }
	double longest_lull() const; // seconds without a new animal, level or habitat

	// ---- Whether there was something to do
	// Returns the share of useful moves in the seconds in which the game let the player choose.
	double busy_share() const { return double(m_num_moves) / std::max(1, m_num_moves + m_num_idle); }
	// Returns the longest time, in seconds of play, in which the cheapest candy was not affordable.
	double longest_poverty() const { return m_longest_poverty; }
	// Returns the highest price of a candy divided by that of a better candy on sale at the same time.
	double worst_price_ratio() const { return m_worst_price_ratio; }
	double hours_unspent() const;   // the player's coins, in hours of income
	double candies_unspent() const; // the same in candies of the best kind on sale
	static double best_candy_price();
	// Returns how often each source gave coins that are worth less than a minute of income.
	using NumBySource = std::array<int32_t, size_t(game::CurrencySource::VIP) + 1>;
	const NumBySource& num_poor_gifts() const { return m_num_poor_gifts; }

private:
	// Each of these returns true if it made a useful move. Changing the screen or the candy to buy is none.
	bool move();
	bool answer_popup();
	bool move_on_screen();
	bool move_in_festival(game::ScreenBase& screen);
	bool move_in_gacha(game::ScreenAnimalGacha& screen);
	bool move_in_habitat();
	bool pop_balloon();
	bool leave_board();
	bool feed();
	bool choose_candy_to_buy();

	bool avoids(const game::ScreenBase& screen) const;
	bool has_gacha_spin() const;
	void buy_packs();
	void take_tutorial_treats();
	void on_coins_added(game::Currency& currency, double amount, game::CurrencySource source);
	void measure_prices();
	void pass(double seconds);
	void record_progress();
	double time_of(int32_t Progress::* count, int32_t wanted) const;

	const Habits m_habits;
	double m_seconds = 0;
	double m_first_feeding = NEVER;
	double m_wait = 0; // seconds since the last useful move
	double m_longest_wait = 0;
	double m_next_move = 0;   // when the player may move again
	double m_next_choice = 0; // when to reconsider the level of the quick-buy candy
	double m_next_gacha = 0;  // when to try a refunded ticket again
	int32_t m_num_claims = 0;
	int32_t m_num_festival_rewards = 0;
	int32_t m_num_moves = 0;
	int32_t m_num_idle = 0; // seconds at an idle board without a useful move
	double m_poverty = 0;   // seconds of play since the cheapest candy was affordable
	double m_longest_poverty = 0;
	double m_worst_price_ratio = 0;
	NumBySource m_num_poor_gifts{};
	bool m_is_popping_balloon = false;
	bool m_has_packs = false;
	bool m_has_tutorial_treats = false;
	std::vector<Progress> m_history;
};
