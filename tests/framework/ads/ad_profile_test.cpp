// Ad profiles: their format, the order of providers, and the one that ships.
#include "framework/ads/ad_system_profile_parser_json.h"
#include "tests/framework/ads/ad_fixture.h"

#include <map>

using namespace ad_test;
using namespace hadrix;
using Parser = AdSystemProfileParserJSON;

// Returns the placement's providers in the order in which they are asked, each as its name, its priority and
// its placement id, or "-" if it has none.
static Lines order_of(AdMediation& placement)
{
	// Walks the placement as the ad system would. Each walk begins with get_first_provider(), so a
	// choice between equal priorities can differ from one call to the next.
	Lines providers;
	for (auto provider = placement.get_first_provider(); provider; provider = placement.get_next_provider())
		providers.push_back(provider->m_provider + std::to_string(provider->m_priority) +
		                    provider->m_provider_placement_id.value_or("-"));
	return providers;
}

TEST_CASE("ads: a profile keeps the order of its providers, skips faulty entries and can be written again")
{
	// Types may be given by name or by number, with "1" standing for IncentVideo. Names must match
	// in case, so "interstitial" is skipped along with the unknown 7 and the Offerwall that is no
	// object.
	const auto profile =
	    Parser::parse("test", R"({"interstitial": {"lost": []}, "7": {"lost": []}, "Offerwall": 3,
		"1": {"menu": [{"Provider": "A", "ProviderPlacementID": "a"}, {"ProviderPlacementID": "b"}, 5,
		               {"Provider": "D"}], "odd": "text"},
		"Banner": {"menu": ["A", null, "C"]}})");
	REQUIRE(profile);
	CHECK(profile->get_placements(Type::Interstitial).empty());
	// Priority counts down from the length of the list: of four entries the first gets 3 and the
	// last 0. The two faulty ones are skipped but keep their places, hence the gap between A and
	// D.
	CHECK(order_of(*profile->get_mediation("menu", Type::IncentVideo)) == Lines{"A3a", "D0-"});
	// A placement whose value is no list still exists, with no providers.
	CHECK(order_of(*profile->get_mediation("odd", Type::IncentVideo)).empty());
	CHECK(order_of(*profile->get_mediation("menu", Type::Banner)) == Lines{"A2-", "C0-"});
	CHECK_FALSE(profile->get_mediation("Menu", Type::Banner));

	profile->remove_mediation(Type::IncentVideo, "odd");
	// Priority 9 puts E ahead of A, which has 3.
	profile->get_mediation("menu", Type::IncentVideo)->add_provider({"E", 9, "e"});
	const auto copy = Parser::parse("copy", Parser::generate_profile_file(*profile));
	CHECK(copy->get_placements(Type::IncentVideo).size() == 1);
	// The file keeps only the order, so the priorities 9, 3 and 0 are read back as 2, 1 and 0.
	CHECK(order_of(*copy->get_mediation("menu", Type::IncentVideo)) == Lines{"E2e", "A1a", "D0-"});
	CHECK(order_of(*copy->get_mediation("menu", Type::Banner)) == Lines{"A1-", "C0-"});

	for (const char* const text : {"", "{}", "[1]"}) CHECK_FALSE(Parser::parse("none", text));
}

TEST_CASE("ads: only one of the providers that share a priority is asked, each of them equally often")
{
	AdMediation placement(Type::Interstitial, "menu");
	for (const AdProvider& provider : {AdProvider{"A", 5}, {"Z", 1}, {"B", 5}})
		placement.add_provider(provider);
	// Keyed by the whole walk, so a walk that asked both A and B would show up as a third key.
	std::map<Lines, int> orders;
	for (int i = 0; i < 2000; ++i) ++orders[order_of(placement)];
	CHECK(orders.size() == 2);
	// About 1000 of the 2000 walks are expected for each, with a standard deviation near 22, so
	// chance will practically never bring one down to 800.
	CHECK(orders[{"A5-", "Z1-"}] > 800);
	CHECK(orders[{"B5-", "Z1-"}] > 800);
}

TEST_CASE("ads: every provider of the shipped profile has an adapter, and no network shows unrequested ads")
{
	GameFolder().play([] {
		start_ads();
		CHECK(AdSystem::CurrentProfile() == "GooglePlay");
		const AdSystemCore& core = AdSystem::Core();
		const auto providers = [](Type type) {
			Lines names;
			for (const auto& placement : AdSystem::Core().CurrentProfile()->get_placements(type))
				for (const auto& provider : placement->Providers()) names.push_back(provider->m_provider);
			return names;
		};
		// A provider without an adapter of this kind gives null, which fails the check.
		for (Text name : providers(Type::IncentVideo)) CHECK(core.get_sdk_as<IIncentVideo>(name));
		for (Text name : providers(Type::Offerwall)) CHECK(core.get_sdk_as<IOfferwall>(name));
		for (Text name : providers(Type::Interstitial)) CHECK(name == "InternalInterstitial");
		CHECK(providers(Type::Banner).empty());
		CHECK_FALSE(core.get_sdk_as<IInterstitial>("Tapjoy"));
		// A refused profile leaves the current one in place.
		CHECK_FALSE(AdSystem::request_profile("Editor"));
		CHECK(AdSystem::CurrentProfile() == "GooglePlay");
	});
}
