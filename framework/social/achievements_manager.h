// The registry of achievements that are reported to achievement services.
#pragma once

#include "framework/runtime/lifecycle/singleton.h"
#include "framework/social/achievement.h"

#include <deque>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace hadrix {

class AchievementsAdapterBase;

// Keeps each achievement in the preferences and forwards reports to the adapters. Identifiers that are not
// registered are ignored. Events and queries hand out copies.
class AchievementsManager : public Singleton<AchievementsManager> {
public:
	using Adapters = std::vector<std::shared_ptr<AchievementsAdapterBase>>;
	static constexpr const char* ACHIEVEMENTS_IDS_SAVE_KEY = "AchievementsManager::AchievementIDs";

	static inline engine::Event<Achievement, float /*change*/> on_achievement_updated_event;
	static inline engine::Event<Achievement> on_achievement_completed_event;

	void initialize(); // later calls do nothing

	// Registering an identifier again only reports the new initial amount as progress.
	void add_achievement(const std::string& identifier, float target_amount, float initial_amount,
	                     const std::string& display_name, const std::string& description, bool is_hidden,
	                     bool has_claimed);
	void add_achievement(const Achievement& achievement);
	void update_progress(const std::string& identifier, float amount); // a completed one never changes
	// Completing one that is already complete reports it and raises the event again.
	void complete_achievement(const std::string& identifier);
	void complete_achievement(Achievement& achievement);
	void reveal_achievement(const std::string& identifier);

	bool is_achievement_completed(const std::string& identifier) const;
	std::optional<Achievement> get_current_achievement_status(const std::string& identifier) const;
	std::vector<Achievement> get_current_achievement_status() const; // in the order of registration
	void show_achievements(const std::string& adapter_name);

	void save_achievement(const Achievement* achievement); // ignores null
	void save_data(const std::vector<const Achievement*>& achievements);

	const Adapters& debug_get_adapters() const { return s_achievements_adapters; }
	std::deque<Achievement>& debug_get_achievements() { return s_achievements; }

private:
	static Achievement* find(const std::string& identifier);
	static void load_data();
	static void save_identifiers();
	static void report_progress(const Achievement& achievement, float amount);

	// A deque, so that entries stay in place when a listener registers another achievement.
	static inline std::deque<Achievement> s_achievements;
	static inline Adapters s_achievements_adapters;

	bool m_is_initialized = false;
};

} // namespace hadrix
