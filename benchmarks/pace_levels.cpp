#include "benchmarks/pace_levels.h"

#include "game/board/candy_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/profit/profit_manager.h"
#include "game/economy/wallet/currency_delta.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/shop/products/candies/product_candy.h"

#include <algorithm>
#include <cstdio>
#include <vector>

using namespace game;

static double best_candy_price()
{
	return ProductCandy::calculate_price_amount(
	    CandyManager::get_definition(PlayerManager::get_candy_level_max()), CurrencyType::Soft, 1);
}

double num_best_candies_affordable()
{
	return CurrencyManager::get_amount(CurrencyType::Soft) / best_candy_price();
}

// ---- Measuring

LevelPaceMeter::LevelPaceMeter(LevelPace& result) : m_result(result)
{
	ProductCandy::on_product_candy_purchased_event.add<&LevelPaceMeter::on_candy_purchased>(this);
}

void LevelPaceMeter::measure()
{
	if (PlayerManager::Level() > LevelPace::LAST) return;
	LevelPace::Level& level = m_result.levels[PlayerManager::Level()];
	++level.seconds;
	level.wait += best_candy_price() / std::max(1.0, ProfitManager::ProfitPerSecondNoTimedBonus());
	level.purse += num_best_candies_affordable();
}

void LevelPaceMeter::on_candy_purchased(ProductCandy&, const Ptr<Candy>&, const CurrencyDelta& price,
                                        PurchaseType, ValidationBehavior*)
{
	if (price.IsCurrencySoft() && PlayerManager::Level() <= LevelPace::LAST)
		++m_result.levels[PlayerManager::Level()].purchases;
}

// ---- The table

static double median(std::vector<double> values)
{
	std::ranges::sort(values);
	return values.empty() ? 0 : values[values.size() / 2];
}

void print_level_pace(std::span<const LevelPace* const> games)
{
	std::printf(
	    "  level: minutes of play, purchases, best candy in seconds of income, purse in best candies\n");
	for (int32_t level = LevelPace::FIRST; level <= LevelPace::LAST; ++level) {
		std::vector<double> minutes, purchases, waits, purses;
		for (const LevelPace* const game : games) {
			const LevelPace::Level& each = game->levels[level];
			if (each.seconds == 0) continue;
			minutes.push_back(each.seconds / 60.0);
			purchases.push_back(each.purchases);
			waits.push_back(each.wait / each.seconds);
			purses.push_back(each.purse / each.seconds);
		}
		if (!minutes.empty())
			std::printf("  %5d %8.1f %6.0f %8.1f %8.0f\n", level, median(minutes), median(purchases),
			            median(waits), median(purses));
	}
}
