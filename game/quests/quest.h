// One active quest and its progress.
#pragma once

#include "game/base/saved_time.h"
#include "game/enums/completion_type.h"
#include "game/enums/quest_source.h"
#include "game/quests/quest_definition.h"
#include "game/save/save_object_base.h"

#include <cstdint>
#include <map>
#include <memory>
#include <string>

namespace game {

class QuestMetaData;
class RewardBundle;

// Binds a definition to the saved state of one of QuestManager's slots: the goal that was worked out at
// activation, the progress since, and the expiry. The reward is drawn on completion and is not saved.
class Quest : public SaveObjectBase, public ISortable, public std::enable_shared_from_this<Quest> {
public:
	static constexpr double SECONDS_UNLIMITED = 31'536'000; // one year, which stands for no limit

	// Loads the quest of a slot. It has no definition if the saved id names none.
	static Ptr<Quest> create(const std::string& hex);
	// Activates a new quest in a slot.
	static Ptr<Quest> create(Ptr<QuestDefinition> definition, const std::string& hex,
	                         game::QuestSource source);

	std::string_view SaveKeyBase() const override { return "Quest::"; }
	void assign_definition(Ptr<game::DefinitionBase> definition, const std::string& hex = {}) override;
	void destroy() override;

	// ---- From the definition; Invalid, 0 or empty without one
	const Ptr<QuestDefinition>& Definition() const { return m_definition; }
	game::QuestType QuestType() const { return authored().QuestType(); }
	game::QuestCategory QuestCategory() const { return authored().QuestCategory(); }
	game::AnimalCategory AnimalCategory() const { return authored().AnimalCategory(); }
	game::AnimalEvolutionLine AnimalEvolutionLine() const { return authored().AnimalEvolutionLine(); }
	game::AnimalType AnimalType() const { return authored().AnimalType(); }
	ComparisonType AuxComparison() const { return authored().AuxComparison(); }
	game::Difficulty Difficulty() const { return authored().Difficulty(); }
	game::EggType EggType() const { return authored().EggType(); }
	game::FestivalType FestivalType() const { return authored().FestivalType(); }
	game::HabitatCategory HabitatCategory() const { return authored().HabitatCategory(); }
	game::HabitatType HabitatType() const { return authored().HabitatType(); }
	game::IncentType IncentType() const { return authored().IncentType(); }
	game::LineageType LineageType() const { return authored().LineageType(); }
	game::LuckyEventType LuckyEventType() const { return authored().LuckyEventType(); }
	game::ProductType ProductType() const { return authored().ProductType(); }
	game::Rarity Rarity() const { return authored().Rarity(); }
	game::RewardSource RewardSource() const { return authored().RewardSource(); }
	game::TierType TierType() const { return authored().TierType(); }
	game::TierType RewardTierType() const { return authored().RewardTierType(); }
	double XP() const { return authored().XP(); }
	double Duration() const { return authored().Duration(); }
	const std::string& UniqueID() const { return authored().UniqueID(); }
	const std::string& EditorDisplayName() const { return authored().EditorDisplayName(); }
	const std::string& LocalizationKey() const { return authored().LocalizationKey(); }
	int32_t DefinitionWeight() const; // recomputes the weight
	bool IsStory() const { return QuestCategory() == game::QuestCategory::Story; }
	bool IsEggStory() const { return QuestCategory() == game::QuestCategory::EggStory; }
	bool IsFestival() const { return authored().IsFestival(); }

	// ---- The goal
	int32_t AuxValue() const { return m_aux_value; } // the candy level or combo length to compare with
	game::CurrencyType CurrencyType() const { return m_currency_type; }
	game::QuestSource QuestSource() const { return m_quest_source; }
	double Goal() const { return m_goal; }
	bool is_relevant(const QuestMetaData* meta_data) const; // whether the event counts; false for null
	bool is_relevant(game::CurrencyType currency_type) const;

	// ---- Progress, in whole numbers
	double Progress() const { return m_progress; }
	double ProgressInitial() const { return m_progress_initial; } // from which the price of a skip counts
	double ProgressSeen() const { return m_progress_seen; }       // below 0 until the quest has been shown
	float PercentComplete() const;                                // from 0 to 1
	float PercentCompleteSeen() const;
	bool IsComplete() const { return Progress() >= Goal(); }
	game::CompletionType CompletionType() const { return m_completion_type; }
	// These return false for a complete quest and for a value of 0 or less.
	bool update_progress(double value, game::CompletionType completion_type);
	bool skip(game::CompletionType completion_type) { return update_progress(Goal(), completion_type); }
	void update_progress(double value) { update_progress(value, game::CompletionType::Gameplay); }
	void complete_now_video() { skip(game::CompletionType::Video); }
	void cache_progress_seen() { m_progress_seen = Progress(); }
	// Ends the quest with the running video event, and counts the videos that were watched in it.
	void assign_values_reward_via_video_event();

	// Raised after every accepted increase, the completing one included.
	static inline engine::Event<const Ptr<Quest>&> on_quest_progress_event;

	// ---- Time, in seconds of the game clock
	double TimeActivated() const { return m_time_activated; }
	double TimeExpires() const { return m_time_expires; } // 0 if it never expires
	void set_TimeExpires(double time);                    // an existing expiry only moves earlier
	bool IsTimed() const { return TimeExpires() != 0; }
	bool IsExpired() const;
	double SecondsRemaining() const; // SECONDS_UNLIMITED without an expiry
	double SecondsActive() const;

	// ---- The reward
	Ptr<RewardBundle> Rewards(); // null until the quest is complete; drawn on the first request
	bool IsRewardAvailable();
	bool IsRewardClaimed() const;
	void cache_rewards();

	// ---- How it is shown and sorted
	const std::string& Description();
	void localize_strings();
	std::string SpriteName() const;
	int32_t SortOrder() const override; // percent done
	int32_t get_sort_int(SortType type) const override;
	std::string get_sort_string(SortType type) const override;

	std::string DisplayName;

private:
	const QuestDefinition& authored() const; // the definition, or a blank one
	void set_Goal(double goal);

	void assign_attributes(game::QuestSource source);
	void assign_values_currency();
	void assign_aux_value_candy_level();
	void assign_values_merge_candy() { assign_aux_value_candy_level(); }
	void assign_values_product();
	void assign_values_tournament_enroll();

	static void cache_coefficients();
	double get_coefficient_quest_type() const;
	double get_coefficient_product_type() const;
	double get_coefficient_value() const
	{
		return get_coefficient_product_type() * get_coefficient_quest_type();
	}

	static inline bool s_is_coefficients_cached = false;
	static inline std::map<game::QuestType, double> s_coefficents_quest_type;
	static inline std::map<game::ProductType, double> s_coefficents_product_type;

	Ptr<QuestDefinition> m_definition;
	Ptr<RewardBundle> m_reward_bundle;
	std::string m_description;

	Saved<std::string> m_unique_id{this, "UniqueID"};
	Saved<int32_t> m_aux_value{this, "AuxValue"};
	Saved<game::CompletionType> m_completion_type{this, "CompletionType", game::CompletionType::Invalid};
	Saved<game::CurrencyType> m_currency_type{this, "CurrencyType", game::CurrencyType::Invalid};
	Saved<double> m_goal{this, "Goal", 0, {.min = 0}};
	Saved<double> m_progress{this, "Progress", 0, {.min = 0}};
	Saved<double> m_progress_initial{this, "ProgressInitial", 0, {.min = 0}};
	Saved<double> m_progress_seen{this, "ProgressSeen", INT32_MIN};
	Saved<game::QuestSource> m_quest_source{this, "QuestSource", game::QuestSource::Invalid};
	SavedTime m_time_activated{this, "TimeActivated", in_past};
	SavedTime m_time_expires{this, "TimeExpires", m_time_activated};
};

} // namespace game
