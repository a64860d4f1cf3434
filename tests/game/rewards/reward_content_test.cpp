// Checks that the authored pools, the wheel and the reward texts are as the code expects them.
#include "game/rewards/reward_queries.h"
#include "game/rewards/wheel/fortune_wheel_manager.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/rewards/product_fortune_wheel.h"
#include "tests/game/rewards/reward_fixture.h"

#include <set>

using namespace reward_fixture;
using hadrix::ABVariables;

namespace {

// Other currencies have no fly-off or must not come from a crate.
void check_currencies(const RewardDefinitions& definitions)
{
	using enum CurrencyType;
	const std::set allowed = {Soft, Premium, Treat, TokenFortuneWheel, TokenGachaBronze, TokenGachaSilver};
	for (const CurrencyType type : QuibHelper::get_currency_types(definitions)) CHECK(allowed.contains(type));
}

void check_grants_something(const Ptr<RewardDefinition>& definition)
{
	const Ptr<RewardBundle> bundle = RewardManager::create_rewards(definition, RewardSource::Debug);
	const Ptr<RewardBase> reward = bundle ? bundle->get_reward(0) : nullptr;
	REQUIRE(reward);
	CHECK(reward->is_claimable());
	CHECK(reward->Amount() >= 1);
}

std::vector<std::string> get_remote_reward_texts()
{
	std::vector<std::string> texts;
	const auto add = [&](const std::string& list, size_t num_skipped) {
		const std::vector<std::string> entries = StringHelper::split_list(list);
		for (size_t i = num_skipped; i < entries.size(); ++i) texts.push_back(entries[i]);
	};
	add(ABVariables::DAILY_REWARD_INITIAL_REWARDS, 0);
	add(ABVariables::FORTUNE_WHEEEL_REWARDS, 0);
	add(ABVariables::PLAYER_LEVEL_REWARDS, 0);
	add(ABVariables::POPUP_VERSION_UPDATED_REWARD, 0);
	for (const ABVariables::Entry& entry : ABVariables::all()) {
		if (!std::string_view(entry.field_name).starts_with("SHOP_PACKS_PACK_DETAILS_")) continue;
		const auto& pack = dynamic_cast<hadrix::ABVariableString&>(*entry.variable);
		add(pack.Value(), 3); // The first three entries are numbers.
		// Some built-in values end with an entry that names no reward; the parser skips it.
		if (pack.Value() == pack.DefaultValue && !RewardManager::parse_definition(texts.back()))
			texts.pop_back();
	}
	return texts;
}

} // namespace

TEST_CASE("every tier has a pool with enough rewards that a new player can get")
{
	play_game([] {
		using enum TierType;
		std::set<std::string> ids = {""};
		for (const TierType tier : {Wood, Stone, Bronze, Silver, Gold, Platinum}) {
			CAPTURE(engine::name_of(tier));
			const Ptr<RewardPool> pool = RewardManager::get_pool(tier);
			REQUIRE(pool);
			CHECK(std::ssize(pool->get_random_definitions()) == RewardManager::get_num_rewards(tier));
			check_currencies(pool->Definitions());
			for (const Ptr<RewardDefinition>& definition : pool->Definitions()) {
				CAPTURE(definition->UniqueID());
				CHECK(ids.insert(definition->UniqueID()).second);
				CHECK(definition->TierType() == tier);
				check_grants_something(definition);
			}
		}
	});
}

TEST_CASE("the reward texts of the remote values are valid, and the wheel's amounts are not random")
{
	play_game([] {
		for (const std::string& text : get_remote_reward_texts()) {
			CAPTURE(text);
			check_grants_something(RewardManager::get_definition(text));
		}

		const RewardDefinitions& segments = FortuneWheelManager::Definitions();
		CHECK(segments.size() == 12); // as many as the wheel on the screen
		check_currencies(segments);
		for (const Ptr<RewardDefinition>& segment : segments)
			if (const auto range = std::dynamic_pointer_cast<RewardDefinitionRange>(segment))
				CHECK_FALSE(range->IsRandomValue());

		const CurrencyDelta price = ProductManager::get_first<ProductFortuneWheel>()->Price();
		CHECK(price.CurrencyType() == CurrencyType::TokenFortuneWheel);
		CHECK(price.Amount() == 1);
	});
}
