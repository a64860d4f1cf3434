// Sums over lists of currency amounts.
#pragma once

#include "game/economy/wallet/currency_delta.h"

#include <vector>

namespace game::QuibHelper {

double get_amount(const std::vector<CurrencyDelta>& list, CurrencyType currency_type);
// Adds up what is of one type and source, in the place of the first.
void consolidate(std::vector<CurrencyDelta>& list);

} // namespace game::QuibHelper
