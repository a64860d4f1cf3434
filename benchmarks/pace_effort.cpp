#include "benchmarks/pace_effort.h"

#include "game/economy/player/player_manager.h"
#include "game/economy/profit/profit_manager.h"
#include "game/economy/wallet/currency_delta.h"
#include "game/shop/products/candies/product_candy.h"
#include "tests/support/simulated_player.h"

#include <algorithm>
#include <cstdio>
#include <functional>
#include <utility>
#include <vector>

using namespace game;

EffortCounter::EffortCounter(const SimulatedPlayer& player, Effort& result)
    : m_player(player), m_result(result)
{
	ProductCandy::on_product_candy_purchased_event.add<&EffortCounter::on_candy_purchased>(this);
}

void EffortCounter::count_second()
{
	if (std::exchange(m_num_news, m_player.history().size()) != m_player.history().size())
		m_seconds = m_purchases = 0;
	++m_seconds;
	if (PlayerManager::Level() > Effort::LAST_LEVEL) return;
	Effort::Level& level = m_result.levels[PlayerManager::Level()];
	++level.seconds;
	level.seconds_without = std::max(level.seconds_without, m_seconds);
	level.purchases_without = std::max(level.purchases_without, m_purchases);
	level.wait +=
	    SimulatedPlayer::best_candy_price() / std::max(1.0, ProfitManager::ProfitPerSecondNoTimedBonus());
	level.purse += m_player.candies_unspent();
}

void EffortCounter::on_candy_purchased(ProductCandy&, const Ptr<Candy>&, const CurrencyDelta& price,
                                       PurchaseType, ValidationBehavior*)
{
	if (!price.IsCurrencySoft()) return;
	++m_purchases;
	if (PlayerManager::Level() <= Effort::LAST_LEVEL) ++m_result.levels[PlayerManager::Level()].purchases;
}

// ---- The table

static double median(std::vector<double> values)
{
	std::ranges::sort(values);
	return values[values.size() / 2];
}

void print_effort(std::span<const Effort* const> games)
{
	std::printf("  level: minutes of play, purchases; the most of both without anything new; "
	            "the best candy in seconds of income; coins in best candies\n");
	for (int32_t number = Effort::FIRST_LEVEL; number <= Effort::LAST_LEVEL; ++number) {
		std::vector<Effort::Level> levels;
		for (const Effort* const game : games)
			if (game->levels[number].seconds > 0) levels.push_back(game->levels[number]);
		if (levels.empty()) continue;
		const auto median_of = [&](const std::function<double(const Effort::Level&)>& measure) {
			std::vector<double> values;
			for (const Effort::Level& level : levels) values.push_back(measure(level));
			return median(std::move(values));
		};
		std::printf("  %5d %8.1f %6.0f %8.1f %6.0f %8.1f %6.0f\n", number,
		            median_of([](const auto& level) { return level.seconds / 60.0; }),
		            median_of([](const auto& level) { return level.purchases; }),
		            median_of([](const auto& level) { return level.seconds_without / 60.0; }),
		            median_of([](const auto& level) { return level.purchases_without; }),
		            median_of([](const auto& level) { return level.wait / level.seconds; }),
		            median_of([](const auto& level) { return level.purse / level.seconds; }));
	}
}
