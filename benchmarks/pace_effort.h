// Counts what each player level asks of a player: time, purchases, and how far the coins go.
#pragma once

#include "engine/objects/living.h"
#include "game/util/ptr.h"

#include <cstddef>
#include <cstdint>
#include <span>

class SimulatedPlayer;

namespace game {
class Candy;
class CurrencyDelta;
class ProductCandy;
class ValidationBehavior;
enum class PurchaseType : int32_t;
} // namespace game

// It is plain data, because a child process fills it in shared memory.
struct Effort {
	static constexpr int32_t FIRST_LEVEL = 5;
	static constexpr int32_t LAST_LEVEL = 25;

	struct Level {
		int32_t seconds = 0;           // of play
		int32_t purchases = 0;         // of candies, for coins
		int32_t seconds_without = 0;   // the longest play without a new level, animal or habitat
		int32_t purchases_without = 0; // the most purchases without one
		// Both are measured each second and summed up. Divide them by `seconds` for the average.
		double wait = 0;  // seconds in which the animals earn the price of the best candy on sale
		double purse = 0; // how many of the best candies on sale the player's coins buy
	};
	Level levels[LAST_LEVEL + 1]{};
};

class EffortCounter : public engine::Living {
public:
	EffortCounter(const SimulatedPlayer& player, Effort& result);
	void count_second(); // after each second of play

private:
	void on_candy_purchased(game::ProductCandy& product, const game::Ptr<game::Candy>& candy,
	                        const game::CurrencyDelta& price, game::PurchaseType, game::ValidationBehavior*);

	const SimulatedPlayer& m_player;
	Effort& m_result;
	size_t m_num_news = 0;   // levels, animals and habitats so far
	int32_t m_seconds = 0;   // of play since the last new level, animal or habitat
	int32_t m_purchases = 0; // of candies since then
};

// Prints the median of all games for each level.
void print_effort(std::span<const Effort* const> games);
