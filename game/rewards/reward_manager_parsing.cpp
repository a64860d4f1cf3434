// Reward definitions written as text, as remote variables hold them.
#include "game/rewards/reward_manager.h"

#include "framework/runtime/collections/list_extensions.h"
#include "game/rewards/reward_definition_kinds.h"
#include "game/text/list_texts.h"
#include "game/util/collection_helper.h"

namespace game {

using EnumHelper::get_enum;
using Tokens = std::vector<std::string>;

// Returns the first token that contains the text, or an empty string.
static std::string find_token(const Tokens& tokens, std::string_view text)
{
	return CollectionHelper::find(tokens,
	                              [=](const std::string& token) { return token.find(text) != token.npos; });
}

static bool has_token(const Tokens& tokens, std::string_view text)
{
	return !find_token(tokens, text).empty();
}

static int32_t read_number(const Tokens& tokens, std::string_view label, int32_t otherwise)
{
	return StringHelper::extract_int(find_token(tokens, label), otherwise);
}

// Without an "A:" token the last one may be the amount, written "5" or "x5". Returns -1 if there is none.
static int32_t read_amount(const Tokens& tokens)
{
	const int32_t labelled = read_number(tokens, "A:", -1);
	if (labelled != -1 || tokens.size() < 2 || tokens.back().empty()) return labelled;
	const std::string& last = tokens.back();
	return engine::parse_int(last).value_or(engine::parse_int(last.substr(1)).value_or(-1));
}

static std::pair<double, double> read_range(const Tokens& tokens, int32_t amount)
{
	if (!has_token(tokens, "-")) return {amount, amount};
	const Tokens ends = StringHelper::split_list(find_token(tokens, "-"), "-");
	return {engine::parse_int(hadrix::ListExtensions::first(ends)).value_or(0),
	        engine::parse_int(hadrix::ListExtensions::last(ends)).value_or(0)};
}

// Several enumerations have a member Global, but in a reward text it names only the tier.
template<class E> static E find_kind(Tokens tokens)
{
	std::erase(tokens, "Global");
	return get_enum<E>(tokens);
}

Ptr<RewardDefinition> RewardManager::parse_definition(const Tokens& tokens)
{
	const int32_t amount = read_amount(tokens);
	const int32_t weight = read_number(tokens, "W:", 1);
	const int32_t sort_order = read_number(tokens, "S:", 0);
	const TierType named_tier = get_enum<TierType>(tokens);
	const TierType tier = named_tier != TierType::Invalid ? named_tier : TierType::Wood;

	if (const auto animal = find_kind<AnimalType>(tokens); animal != AnimalType::Invalid)
		return std::make_shared<RewardDefinitionAnimal>(animal, tier, weight, sort_order);
	if (const auto egg = find_kind<EggType>(tokens); egg != EggType::Invalid)
		return std::make_shared<RewardDefinitionEgg>(egg, get_enum<AnimalCategory>(tokens),
		                                             has_token(tokens, "Box"), tier, weight, sort_order);
	if (const auto currency = find_kind<CurrencyType>(tokens); currency != CurrencyType::Invalid) {
		const auto [min, max] = read_range(tokens, amount);
		return std::make_shared<RewardDefinitionCurrency>(currency, min, max, tier, weight, sort_order);
	}
	if (has_token(tokens, "CandyLevel"))
		return std::make_shared<RewardDefinitionCandyLevel>(amount, tier, weight, sort_order);
	if (has_token(tokens, "Candy"))
		return std::make_shared<RewardDefinitionCandy>(read_number(tokens, "L:", -1), amount, tier, weight,
		                                               sort_order);
	if (const auto rarity = get_enum<Rarity>(tokens);
	    rarity != Rarity::Invalid && CollectionHelper::contains(tokens, "Animal"))
		return std::make_shared<RewardDefinitionAnimal>(rarity, tier, weight, sort_order);
	return named_tier != TierType::Invalid ? std::make_shared<RewardDefinition>(tier, weight, sort_order)
	                                       : nullptr;
}

Ptr<RewardDefinition> RewardManager::parse_definition(const std::string& text)
{
	return parse_definition(StringHelper::split_list(text, ","));
}

RewardDefinitions RewardManager::parse_definitions(const std::string& text)
{
	return parse_definitions(StringHelper::split_list(text), 0);
}

RewardDefinitions RewardManager::parse_definitions(const std::vector<std::string>& texts, int32_t offset)
{
	RewardDefinitions definitions;
	for (size_t i = size_t(std::max(offset, 0)); i < texts.size(); ++i)
		if (Ptr<RewardDefinition> definition = parse_definition(texts[i]))
			definitions.push_back(std::move(definition));
	return definitions;
}

} // namespace game
