/*
 * Adds up and merges lists of currency amounts, matching types exactly, so different premium
 * buckets are not combined.
 */
#include "game/economy/wallet/currency_queries.h"

namespace game::QuibHelper {

double get_amount(const std::vector<CurrencyDelta>& list, CurrencyType currency_type)
{
	double amount = 0;
	for (const CurrencyDelta& delta : list)
		if (delta.CurrencyType() == currency_type) amount += delta.Amount();
	return amount;
}

void consolidate(std::vector<CurrencyDelta>& list)
{
	std::vector<CurrencyDelta> sums;
	for (const CurrencyDelta& delta : list) {
		// Amounts of 5, 3 and 2, where the first and last match, become 7 and 3, in order of first
		// appearance.
		const auto same = std::ranges::find_if(sums, [&](const CurrencyDelta& sum) {
			return sum.CurrencyType() == delta.CurrencyType() &&
			       sum.CurrencySource() == delta.CurrencySource();
		});
		if (same == sums.end())
			sums.push_back(delta);
		else
			same->set_Amount(same->Amount() + delta.Amount());
	}
	list = std::move(sums);
}

} // namespace game::QuibHelper
