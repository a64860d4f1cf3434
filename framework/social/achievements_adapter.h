// Interface between AchievementsManager and an achievement service, and the list of those in use.
#pragma once

#include "engine/objects/class.h"

#include <memory>
#include <string>
#include <vector>

namespace hadrix {

class IAchievementsAdapter {
public:
	virtual ~IAchievementsAdapter() = default;
	virtual std::string AdapterName() const = 0;
	virtual void init() = 0;
	virtual void update_achievement_progress(const std::string& identifier, float target, float amount) = 0;
	virtual void complete_achievement(const std::string& identifier, float target) = 0;
	virtual void show_achievements() = 0;
	virtual void show_debug_menu() = 0;
};

class AchievementsAdapterBase : public engine::Record, public IAchievementsAdapter {
	RECORD(AchievementsAdapterBase, engine::Record)
	std::string AdapterName() const override { return {}; }
};

// Authored in content/data/AchievementsAdapterConfig.xml.
class AchievementsAdapterConfig : public engine::Record {
	RECORD(AchievementsAdapterConfig, engine::Record)
	using List = std::vector<std::shared_ptr<AchievementsAdapterBase>>;

	static AchievementsAdapterConfig& Instance(); // has no adapters if the file is missing
	const List& AchievementsAdapters() const { return m_achievements_adapters; }

	List m_achievements_adapters;

	FIELDS(m_achievements_adapters)
};

} // namespace hadrix
