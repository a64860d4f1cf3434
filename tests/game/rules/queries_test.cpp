// Small questions to lists of game records.
#include "engine/system/languages.h"
#include "game/economy/wallet/currency_queries.h"
#include "game/rewards/reward_queries.h"
#include "game/rules/definition_queries.h"

#include <doctest/doctest.h>

using namespace game;
using namespace game::QuibHelper;

namespace {

struct Reward {
	virtual ~Reward() = default;
	game::RewardSource RewardSource() const { return m_source; }
	game::TierType TierType() const { return m_tier; }
	game::RewardSource m_source = game::RewardSource::Quest;
	game::TierType m_tier = game::TierType::Gold;
};
struct Currency : Reward {
	explicit Currency(game::CurrencyType type) : m_type(type) {}
	game::CurrencyType CurrencyType() const { return m_type; }
	game::CurrencyType m_type;
};
using Rewards = std::vector<std::shared_ptr<Reward>>;

Rewards rewards_of(std::initializer_list<TierType> tiers)
{
	Rewards rewards = {nullptr};
	for (const TierType tier : tiers) {
		rewards.push_back(std::make_shared<Reward>());
		rewards.back()->m_tier = tier;
	}
	return rewards;
}

struct Chance : WeightedObject {
	Chance(std::string name, int32_t weight) : WeightedObject(weight), m_name(std::move(name)) {}
	const std::string& DisplayName() const { return m_name; }
	std::string m_name;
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

TEST_CASE("what a set of rewards has in common")
{
	using enum TierType;
	CHECK(get_tier_type(rewards_of({Gold, Gold})) == Gold);
	CHECK(get_tier_type(rewards_of({Gold, Global})) == Invalid);
	CHECK(get_tier_type(rewards_of({Gold, Silver})) == Invalid);
	CHECK(get_tier_types(rewards_of({Silver, Gold, Silver})) == std::vector{Silver, Gold});
	CHECK(get_tier_types(rewards_of({Silver, Global})).empty());
	CHECK(get_tier_type_max(rewards_of({Wood, Invalid, Bronze})) == Bronze);
	CHECK(get_tier_type_max(Rewards()) == Invalid);

	Rewards rewards = rewards_of({Gold, Gold});
	CHECK(get_reward_source(rewards) == RewardSource::Quest);
	rewards.back()->m_source = RewardSource::Festival;
	CHECK(get_reward_source(rewards) == RewardSource::Invalid);

	rewards.push_back(std::make_shared<Currency>(CurrencyType::Soft));
	rewards.push_back(std::make_shared<Currency>(CurrencyType::XP));
	CHECK(get_currency_types<Currency>(rewards) == std::vector{CurrencyType::Soft, CurrencyType::XP});
	remove_all<Currency>(rewards, {CurrencyType::XP});
	CHECK(rewards.size() == 3); // the gap went too
}

TEST_CASE("chances are told to players")
{
	const std::vector chances = {std::make_shared<Chance>("Egg", 1), std::make_shared<Chance>("Gems", 999),
	                             std::make_shared<Chance>("Key", 0)};
	CHECK(get_probability_info(chances, true) == "Egg: 1%\nGems: 99%\n");
	CHECK(get_probability_info(chances, false).ends_with("Key: 1%\n"));
}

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
