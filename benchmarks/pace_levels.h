// Measures what each player level asks of a player: time, purchases, and how far the purse goes.
#pragma once

#include "engine/objects/living.h"
#include "game/util/ptr.h"

#include <cstdint>
#include <span>

namespace game {
class Candy;
class CurrencyDelta;
class ProductCandy;
class ValidationBehavior;
enum class PurchaseType : int32_t;
} // namespace game

// What one game came to. It is plain data, because a child process fills it in shared memory.
struct LevelPace {
	static constexpr int32_t FIRST = 5;
	static constexpr int32_t LAST = 25;

	struct Level {
		int32_t seconds = 0; // of play
		int32_t purchases = 0;
		// Sums over the seconds:
		double wait = 0;  // seconds in which the animals earn the price of the best candy on sale
		double purse = 0; // how many of these candies the player's coins buy
	};
	Level levels[LAST + 1]{};
};

class LevelPaceMeter : public engine::Living {
public:
	explicit LevelPaceMeter(LevelPace& result);
	void measure(); // after each second of play

private:
	void on_candy_purchased(game::ProductCandy& product, const game::Ptr<game::Candy>&,
	                        const game::CurrencyDelta& price, game::PurchaseType, game::ValidationBehavior*);

	LevelPace& m_result;
};

// Returns how many of the best candy on sale the player's coins buy.
double num_best_candies_affordable();

// Prints the median of all games for each level.
void print_level_pace(std::span<const LevelPace* const> games);
