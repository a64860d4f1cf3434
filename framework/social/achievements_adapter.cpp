/*
 * Loads the authored adapter list on first use and keeps that one instance for the rest of the
 * run.
 */
#include "framework/social/achievements_adapter.h"

#include "engine/content/templates.h"

namespace hadrix {

AchievementsAdapterConfig& AchievementsAdapterConfig::Instance()
{
	static const auto s_instance = [] {
		const auto authored = engine::load_record<Self>("data/AchievementsAdapterConfig");
		return authored ? authored : std::make_shared<Self>();
	}();
	return *s_instance;
}

} // namespace hadrix
