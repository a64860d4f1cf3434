// The saved state of one lineage's profit boost. Only ProfitBoostManager includes this.
#pragma once

#include "game/base/timed_effect.h"
#include "game/enums/lineage_type.h"
#include "game/enums/profit_boost_bonus_state.h"
#include "game/util/enum_list.h"

#include <map>
#include <span>

namespace game {

// Only Earth has save keys of its own. Other lineages share the key "NULL" and keep no upgrade levels.
struct ProfitBoostRecord {
	explicit ProfitBoostRecord(LineageType lineage_type) : has_keys(lineage_type == LineageType::Earth) {}

	static std::span<const LineageType> lineages() // all but Invalid
	{
		return std::span(EnumList::all<LineageType>()).subspan(1);
	}
	static ProfitBoostRecord* find(LineageType lineage_type) // null for Invalid
	{
		static std::map<LineageType, ProfitBoostRecord> s_records;
		if (lineage_type == LineageType::Invalid) return nullptr;
		return &s_records.try_emplace(lineage_type, lineage_type).first->second;
	}

	const bool has_keys;
	TimedEffect effect{key("ProfitMultiplierEffect")};
	Saved<ProfitBoostBonusState> bonus_state{key("BonusState"), ProfitBoostBonusState::Invalid};
	Saved<bool> is_valid{key("IsValid")};
	Saved<int32_t> num_additions{key("NumAddTime")};
	Saved<int32_t> num_purchases{key("NumPurchases")};
	Saved<int32_t> num_tokens{key("NumTokens")};
	Saved<int32_t> num_videos{key("NumVideos")};
	Saved<int32_t> level_duration{has_keys ? key("UpgradeLevelDuration") : ""};
	Saved<int32_t> level_multiplier{has_keys ? key("UpgradeLevelMultiplier") : ""};

private:
	std::string key(const std::string& name) const
	{
		return has_keys ? "ProfitBoostManager::" + name + "Earth" : "NULL";
	}
};

} // namespace game
