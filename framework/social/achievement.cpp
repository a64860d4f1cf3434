/*
 * Keeps one achievement's amounts, the completion state derived from them, and its stored record.
 * The constructor and update_current_amount() derive HasCompleted and PercentComplete from the
 * amounts, whereas load_achievement() takes them as stored. save() and load_achievement() share
 * the key prefix and the member names, so a renamed member must change in both, or existing
 * records lose that field.
 */
#include "framework/social/achievement.h"

#include "engine/system/preferences.h"
#include "engine/values/format.h"
#include "framework/runtime/text/json_formatter.h"
#include "framework/runtime/text/json_utility.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <utility>

namespace hadrix {

Achievement::Achievement(std::string identifier) : Identifier(std::move(identifier)) {}

Achievement::Achievement(const std::string& identifier, float target_amount, float initial_amount,
                         const std::string& display_name, const std::string& description, bool is_hidden,
                         bool has_claimed)
{
	// Leaves before the identifier is set and before the division below, so a refused achievement
	// has an empty identifier.
	if (target_amount <= 0) return;
	Identifier = identifier;
	CurrentAmount = initial_amount;
	TargetAmount = target_amount;
	DisplayName = display_name.empty() ? identifier : display_name;
	Description = description;
	IsHidden = is_hidden;
	HasClaimed = has_claimed;
	HasCompleted = initial_amount >= target_amount;
	PercentComplete = initial_amount / target_amount;
}

void Achievement::update_current_amount(float amount)
{
	// The change is the requested one, not the capped one: taking 8 of 10 to 15 raises the event
	// with 7 and then stores 10.
	if (CurrentAmount < TargetAmount) on_achievement_updated_event(*this, amount - CurrentAmount);
	CurrentAmount = std::min(amount, TargetAmount);
	// Worked out afresh, so a lower amount would clear the completion.
	// AchievementsManager::update_progress() avoids that by returning before this call for a
	// completed achievement.
	HasCompleted = CurrentAmount >= TargetAmount;
	PercentComplete = CurrentAmount / TargetAmount;
}

void Achievement::reveal_achievement()
{
	IsHidden = false;
	on_achievement_revealed_event(*this);
}

std::string Achievement::ToString() const
{
	return engine::format("Identifier: {0}, DisplayName: {1}, Description: {2}, IsHidden: {3}, "
	                      "CurrentAmount: {4}, TargetAmount: {5}, HasCompleted: {6}, HasClaimed: {7}",
	                      Identifier, DisplayName, Description, IsHidden, CurrentAmount, TargetAmount,
	                      HasCompleted, HasClaimed);
}

// ---- The stored record

std::optional<Achievement> Achievement::load_achievement(const std::string& identifier)
{
	const engine::Value stored =
	    JSONUtility::decode_json(engine::Preferences::get_string(ACHIEVEMENT_SAVE_KEY_PREFIX + identifier));
	const auto amount = [&](const char* name) { return float(stored[name].get_or(0.0)); };
	Achievement loaded(identifier);
	loaded.CurrentAmount = amount("CurrentAmount");
	loaded.TargetAmount = amount("TargetAmount");
	// Missing members read as 0, so this one test rejects absent and malformed records as well as
	// invalid targets.
	if (loaded.TargetAmount <= 0) return {};
	loaded.DisplayName = stored["DisplayName"].get_or(std::string());
	loaded.Description = stored["Description"].get_or(std::string());
	loaded.IsHidden = stored["IsHidden"].get_or(false);
	loaded.HasClaimed = stored["HasClaimed"].get_or(false);
	loaded.HasCompleted = stored["HasCompleted"].get_or(false);
	loaded.PercentComplete = amount("PercentComplete");
	return loaded;
}

// Returns the shortest digits that read back as the same amount, always with a decimal point.
static std::string amount_json(float amount)
{
	// JSON has no notation for infinity or NaN, and writing one would make the whole record
	// unreadable.
	if (!std::isfinite(amount)) return "0.0";
	// Enough for fixed notation: the largest float has 39 digits before the point, and the
	// smallest need fewer than 50 places after it.
	char digits[64];
	const std::string text(
	    digits, std::to_chars(digits, digits + sizeof digits, amount, std::chars_format::fixed).ptr);
	// For example, 5 becomes 5.0, and 2.5 stays as it is.
	return text.find('.') == text.npos ? text + ".0" : text;
}

// The members are joined here because the JSON writer would sort them.
void Achievement::save() const
{
	const auto json = [](const engine::Value& value) { return JSONUtility::encode_json(value).value(); };
	const std::pair<const char*, std::string> members[] = {
	    {"Identifier", json(Identifier)},
	    {"CurrentAmount", amount_json(CurrentAmount)},
	    {"TargetAmount", amount_json(TargetAmount)},
	    {"DisplayName", json(DisplayName)},
	    {"Description", json(Description)},
	    {"IsHidden", json(IsHidden)},
	    {"HasClaimed", json(HasClaimed)},
	    {"HasCompleted", json(HasCompleted)},
	    {"PercentComplete", amount_json(PercentComplete)},
	};
	std::string record;
	for (const auto& [name, value] : members)
		record += (record.empty() ? "{" : ",") + json(name) + ":" + value;
	engine::Preferences::set_string(ACHIEVEMENT_SAVE_KEY_PREFIX + Identifier,
	                                JSONFormatter::format(record + "}", "    "));
}

} // namespace hadrix
