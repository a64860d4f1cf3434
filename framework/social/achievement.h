// One entry of the framework's achievement registry. The game's own tiered achievements are another class.
#pragma once

#include "engine/core/event.h"

#include <optional>
#include <string>

namespace hadrix {

class Achievement {
public:
	static constexpr const char* ACHIEVEMENT_SAVE_KEY_PREFIX = "Achievements::AchievementData:";

	// Raised before the amount changes.
	static inline engine::Event<const Achievement&, float /*change*/> on_achievement_updated_event;
	static inline engine::Event<const Achievement&> on_achievement_revealed_event;

	explicit Achievement(std::string identifier);
	// With a target of 0 or less every field keeps its default, and the registry refuses the result.
	Achievement(const std::string& identifier, float target_amount, float initial_amount,
	            const std::string& display_name, const std::string& description, bool is_hidden,
	            bool has_claimed);

	// Returns nullopt if the stored record is missing, malformed or has no positive target.
	static std::optional<Achievement> load_achievement(const std::string& identifier);
	void save() const; // to the preferences
	void update_current_amount(float amount);
	void reveal_achievement();
	std::string ToString() const;

	std::string Identifier;
	float CurrentAmount = 0;
	float TargetAmount = 0;
	std::string DisplayName;
	std::string Description;
	bool IsHidden = false;
	bool HasClaimed = false;
	bool HasCompleted = false;
	float PercentComplete = 0; // a fraction: 1 when complete
};

} // namespace hadrix
