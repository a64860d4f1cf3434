/*
 * Keeps the registered achievements in one static deque, writes their changes to the preferences,
 * forwards progress to the adapters and raises events. The list of identifiers is stored apart
 * from the records, because load_data() needs it to know which records to read. Until initialize()
 * has run, the adapter list is empty, so changes are stored and raise events but reach no service.
 */
#include "framework/social/achievements_manager.h"

#include "engine/system/preferences.h"
#include "framework/runtime/text/mini_json_extensions.h"
#include "framework/social/achievements_adapter.h"

#include <algorithm>
#include <utility>

namespace hadrix {

using engine::Preferences;

void AchievementsManager::initialize()
{
	// The flag is set before the work starts, so a nested call from an adapter's init() returns at
	// once.
	if (std::exchange(m_is_initialized, true)) return;
	// Loading comes before the adapters start, so an adapter that queries the registry in its
	// init() finds the stored achievements.
	load_data();
	s_achievements_adapters = AchievementsAdapterConfig::Instance().AchievementsAdapters();
	for (const auto& adapter : s_achievements_adapters) adapter->init();
}

Achievement* AchievementsManager::find(const std::string& identifier)
{
	const auto found = std::ranges::find(s_achievements, identifier, &Achievement::Identifier);
	return found == s_achievements.end() ? nullptr : &*found;
}

// ---- Changes

void AchievementsManager::add_achievement(const std::string& identifier, float target_amount,
                                          float initial_amount, const std::string& display_name,
                                          const std::string& description, bool is_hidden, bool has_claimed)
{
	add_achievement(Achievement(identifier, target_amount, initial_amount, display_name, description,
	                            is_hidden, has_claimed));
}

void AchievementsManager::add_achievement(const Achievement& achievement)
{
	// For a known identifier only the amount is used; a different target, name or claimed flag is
	// ignored.
	if (find(achievement.Identifier))
		return update_progress(achievement.Identifier, achievement.CurrentAmount);
	if (achievement.TargetAmount <= 0) return;
	Achievement& added = s_achievements.emplace_back(achievement);
	// The identifier must be listed, or the record saved below would not be found at the next
	// start.
	save_identifiers();
	// An initial amount of 15 with a target of 10 arrives here completed, and
	// complete_achievement() brings it down to 10. That path also saves the record.
	if (added.HasCompleted)
		complete_achievement(added);
	else
		added.save();
}

void AchievementsManager::report_progress(const Achievement& achievement, float amount)
{
	for (const auto& adapter : s_achievements_adapters)
		adapter->update_achievement_progress(achievement.Identifier, achievement.TargetAmount, amount);
}

void AchievementsManager::update_progress(const std::string& identifier, float amount)
{
	Achievement* const achievement = find(identifier);
	if (!achievement) return;
	// Progress of a hidden, unfinished achievement is counted and stored but not reported until it
	// is revealed. The adapters receive the amount as given, not capped at the target.
	if (!achievement->IsHidden || achievement->HasCompleted) report_progress(*achievement, amount);
	// This comes after the report, so the adapters still hear about a completed achievement while
	// its record stays as it is.
	if (achievement->HasCompleted) return;

	// Kept because the update overwrites it. Going from 3 to 5 gives a change of 2, and a lower
	// amount gives a negative change.
	const float old_amount = achievement->CurrentAmount;
	achievement->update_current_amount(amount);
	// The update that reaches the target raises the completed event in place of the updated one.
	if (achievement->HasCompleted)
		on_achievement_completed_event(*achievement);
	else
		on_achievement_updated_event(*achievement, amount - old_amount);
	achievement->save();
}

void AchievementsManager::complete_achievement(const std::string& identifier)
{
	if (Achievement* const achievement = find(identifier)) complete_achievement(*achievement);
}

void AchievementsManager::complete_achievement(Achievement& achievement)
{
	// Raises the update event of Achievement if the amount was still below the target. Hidden
	// achievements are completed and reported too.
	achievement.update_current_amount(achievement.TargetAmount);
	for (const auto& adapter : s_achievements_adapters)
		adapter->complete_achievement(achievement.Identifier, achievement.TargetAmount);
	achievement.save();
	on_achievement_completed_event(achievement);
}

void AchievementsManager::reveal_achievement(const std::string& identifier)
{
	Achievement* const achievement = find(identifier);
	if (!achievement || !achievement->IsHidden) return;
	achievement->IsHidden = false;
	// Sends the progress gathered while hidden in a single report.
	report_progress(*achievement, achievement->CurrentAmount);
	achievement->save();
}

// ---- Queries

bool AchievementsManager::is_achievement_completed(const std::string& identifier) const
{
	const Achievement* const achievement = find(identifier);
	return achievement && achievement->HasCompleted;
}

std::optional<Achievement>
AchievementsManager::get_current_achievement_status(const std::string& identifier) const
{
	const Achievement* const achievement = find(identifier);
	return achievement ? std::optional(*achievement) : std::nullopt;
}

std::vector<Achievement> AchievementsManager::get_current_achievement_status() const
{
	return {s_achievements.begin(), s_achievements.end()};
}

void AchievementsManager::show_achievements(const std::string& adapter_name)
{
	// The first adapter with this name is used, and an unknown name does nothing.
	for (const auto& adapter : s_achievements_adapters)
		if (adapter->AdapterName() == adapter_name) return adapter->show_achievements();
}

// ---- Storage

void AchievementsManager::load_data()
{
	const auto entries =
	    MiniJsonExtensions::list_from_json(Preferences::get_string(ACHIEVEMENTS_IDS_SAVE_KEY));
	if (!entries) return;
	for (const engine::Value& entry : *entries) {
		const std::string identifier = entry.get_or(std::string());
		// Entries that are not text read as empty and are skipped. A repeated identifier is
		// skipped too, since find() would never reach the second entry.
		if (identifier.empty() || find(identifier)) continue;
		// A record that cannot be loaded is left out, and its identifier disappears from the
		// stored list at the next save_identifiers().
		if (const auto loaded = Achievement::load_achievement(identifier)) s_achievements.push_back(*loaded);
	}
}

void AchievementsManager::save_identifiers()
{
	engine::ValueList identifiers;
	// Writes the whole list in the order of registration, which load_data() then restores.
	for (const Achievement& achievement : s_achievements) identifiers.emplace_back(achievement.Identifier);
	Preferences::set_string(ACHIEVEMENTS_IDS_SAVE_KEY, MiniJsonExtensions::to_json(identifiers).value());
}

void AchievementsManager::save_achievement(const Achievement* achievement)
{
	if (achievement) achievement->save();
}

void AchievementsManager::save_data(const std::vector<const Achievement*>& achievements)
{
	// Saves the records but not the list of identifiers, so an achievement that was never
	// registered is not loaded at the next start.
	for (const Achievement* const achievement : achievements) save_achievement(achievement);
}

} // namespace hadrix
