#include "game/rewards/reward_definition.h"

#include "engine/values/format.h"
#include "game/rewards/reward_manager.h"
#include "game/text/list_texts.h"
#include "game/util/collection_helper.h"

namespace game {

RewardDefinition::RewardDefinition(game::TierType tier_type, int32_t weight, int32_t sort_order)
    : m_tier_type(tier_type), m_weight(weight)
{
	m_sort_order = sort_order;
	m_unique_id = RewardDefinition::get_unique_id();
}

void RewardDefinition::clamp_tier_type()
{
	if (RewardManager::get_num_rewards(m_tier_type) == 0) m_tier_type = TierType::Wood;
}

void RewardDefinition::cache_weight() { m_cached_weight = RewardManager::is_available(this) ? m_weight : 0; }

std::string RewardDefinition::get_weight_id() const { return engine::format("W:{0:000}", m_weight); }

std::string RewardDefinition::get_tier_id() const
{
	const std::string name = EnumHelper::get_string(m_tier_type);
	return m_id_prefix.ends_with(name) ? "" : name;
}

std::string RewardDefinition::join_id(std::string id, const IdParts& parts)
{
	for (const std::string& part : parts)
		id = StringHelper::append(std::move(id), part, /*ignore_invalid=*/true, /*add_pipe=*/true);
	return id;
}

std::string RewardDefinition::get_unique_id() const { return join_id(get_tier_id(), {get_weight_id()}); }

bool RewardDefinition::matches(const std::string& unique_id) const
{
	const IdParts parts = StringHelper::split_list(unique_id);
	if (EnumHelper::get_enum<game::TierType>(parts) != m_tier_type) return false;

	const std::string weight =
	    CollectionHelper::find(parts, [](const std::string& part) { return part.find("W:") != part.npos; });
	return (weight.empty() || weight == get_weight_id()) && matches_parts(parts);
}

} // namespace game
