// Sums of currency amounts.
#include "engine/system/languages.h"
#include "game/economy/wallet/currency_queries.h"
#include "game/enums/currency_source.h"
#include "game/rules/definition_queries.h"

#include <doctest/doctest.h>

using namespace game;
using namespace game::QuibHelper;

namespace {

CurrencyDelta delta_of(CurrencyType type, double amount, CurrencySource source)
{
	CurrencyDelta delta;
	delta.set_CurrencyType(type);
	delta.set_CurrencySource(source);
	delta.set_Amount(amount);
	return delta;
}

} // namespace

TEST_CASE("consolidate() adds up amounts of the same currency and source, and keeps the totals")
{
	using enum CurrencyType;
	std::vector deltas = {delta_of(Soft, 5, CurrencySource::Quest), delta_of(XP, 1, CurrencySource::Quest),
	                      delta_of(Soft, 7, CurrencySource::Quest),
	                      delta_of(Soft, 2, CurrencySource::Festival)};
	CHECK(get_amount(deltas, Soft) == 14);
	consolidate(deltas);
	REQUIRE(deltas.size() == 3);
	CHECK(deltas[0].Amount() == 12);
	CHECK(get_amount(deltas, Soft) == 14);
}
