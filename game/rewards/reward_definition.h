// What a reward will be, before anything is granted.
#pragma once

#include "game/base/definition_base.h"
#include "game/enums/tier_type.h"
#include "game/util/ptr.h"
#include "game/util/weighted_object.h"

#include <vector>

namespace game {

// The base of the kinds in reward_definition_kinds.h. By itself it means "random rewards of this tier".
// Authored definitions carry an authored unique id; those made in code build theirs from their fields.
class RewardDefinition : public DefinitionBase, public IWeightedObject {
	RECORD(RewardDefinition, DefinitionBase)
	FIELDS(m_tier_type, m_weight)

	using IdParts = std::vector<std::string>;

	RewardDefinition() = default;
	explicit RewardDefinition(game::TierType tier_type, int32_t weight = 1, int32_t sort_order = 0);

	game::TierType TierType() const { return m_tier_type; }
	bool is_crate() const { return class_name() == CLASS_NAME; } // It stands for random rewards of its tier.
	virtual void clamp_tier_type(); // Replaces a tier that is not a reward tier by Wood.

	int32_t Weight() const override { return m_cached_weight; }
	void cache_weight() override; // Weighs 0 while RewardManager::is_available is false for it.

	std::string get_weight_id() const;         // "W:001"
	virtual std::string get_unique_id() const; // "Wood|W:001", followed by the parts of the kind
	// Returns true if the id, or a text made like one, describes this definition.
	bool matches(const std::string& unique_id) const;

protected:
	virtual bool matches_parts(const IdParts&) const { return false; }
	std::string get_tier_id() const;
	static std::string join_id(std::string id, const IdParts& parts);

	game::TierType m_tier_type = game::TierType::Wood;

private:
	int32_t m_weight = 1;
	int32_t m_cached_weight = 0;
};

using RewardDefinitions = std::vector<Ptr<RewardDefinition>>;

} // namespace game
