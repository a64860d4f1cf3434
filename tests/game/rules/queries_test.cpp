// Small questions to lists of game records.
#include "engine/system/languages.h"
#include "game/economy/wallet/currency_queries.h"
#include "game/rules/definition_queries.h"

#include <doctest/doctest.h>

using namespace game;
using namespace game::QuibHelper;

namespace {

struct Product {
	virtual ~Product() = default;
};
struct Standard : Product {
	game::ProductType ProductType() const { return game::ProductType::Candy; }
};
struct Offer {
	std::string Name() const { return "Gems"; }
	std::string OfferID() const { return "gems_220"; }
};
struct Premium : Product {
	game::ProductTypeIAP ProductTypeIAP() const { return game::ProductTypeIAP::PackDragon; }
	std::shared_ptr<Offer> m_offer;
};

CurrencyDelta delta_of(CurrencyType type, double amount, CurrencySource source)
{
	CurrencyDelta delta;
	delta.set_CurrencyType(type);
	delta.set_CurrencySource(source);
	delta.set_Amount(amount);
	return delta;
}

} // namespace

TEST_CASE("amounts add up by currency, and none is lost")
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

TEST_CASE("products are found by kind and by name")
{
	const auto premium = std::make_shared<Premium>();
	const std::vector<std::shared_ptr<Product>> products = {nullptr, std::make_shared<Standard>(), premium};
	const auto has = [&](const char* text) {
		return contains_product<Standard, Premium>(products, std::string(text));
	};
	CHECK(contains_product<Standard>(products, ProductType::Candy));
	CHECK_FALSE(contains_product<Premium>(products, ProductTypeIAP::PackWolf));
	CHECK(has("Cand"));
	CHECK_FALSE(has("Dragon")); // without an offer it is not for sale
	premium->m_offer = std::make_shared<Offer>();
	CHECK(has("Dragon"));
	CHECK(has("_220"));
	CHECK_FALSE(has(""));
}
