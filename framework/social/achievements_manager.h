// The registry of achievements that are reported to the platform's service.
#pragma once

#include "framework/runtime/lifecycle/singleton.h"

#include <map>
#include <string>

namespace hadrix {

// Placeholder: the stored records, the events and the adapters; completion is only remembered for this run.
class AchievementsManager : public Singleton<AchievementsManager> {
public:
	void initialize() {}
	void add_achievement(const std::string& identifier, float target_amount, float initial_amount,
	                     const std::string& /*display_name*/, const std::string& /*description*/,
	                     bool /*is_hidden*/, bool /*has_claimed*/)
	{
		m_is_completed[identifier] = initial_amount >= target_amount;
	}
	void complete_achievement(const std::string& identifier) // ignores one that is not registered
	{
		if (m_is_completed.contains(identifier)) m_is_completed[identifier] = true;
	}
	bool is_achievement_completed(const std::string& identifier) const
	{
		return m_is_completed.contains(identifier) && m_is_completed.at(identifier);
	}

private:
	std::map<std::string, bool> m_is_completed;
};

} // namespace hadrix
