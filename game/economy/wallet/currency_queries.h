// Sums over lists of currency amounts.
#pragma once

#include "game/economy/wallet/currency_delta.h"

#include <vector>

namespace game::QuibHelper {

double get_amount(const std::vector<CurrencyDelta>& list, CurrencyType currency_type);
// Merges entries of the same type and source into the first such entry.
void consolidate(std::vector<CurrencyDelta>& list);

} // namespace game::QuibHelper
