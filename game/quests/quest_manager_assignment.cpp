// How quests enter and leave their slots.
#include "framework/runtime/collections/list_extensions.h"
#include "framework/services/variables/ab_variables.h"
#include "game/ads/video_event_manager.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/app/main.h"
#include "game/board/board_manager.h"
#include "game/economy/profit/profit_boost_manager.h"
#include "game/economy/statistics/statistics.h"
#include "game/events/festival/festival_manager.h"
#include "game/events/tournament/tournament_manager.h"
#include "game/quests/quest_manager.h"
#include "game/rewards/wheel/fortune_wheel_manager.h"
#include "game/rules/event_rules.h"
#include "game/shop/product_manager.h"
#include "game/social/facebook_reward_manager.h"
#include "game/util/collection_helper.h"
#include "game/util/enum_list.h"

#include <algorithm>
#include <utility>

namespace game {

using hadrix::ABVariables;

// ---- The linear chains

static Saved<int32_t> s_index_story{"QuestManager::CurrentIndexStory", 0, {.min = 0}};
static Saved<int32_t> s_index_egg_story{"QuestManager::CurrentIndexEggStory", 0, {.min = 0}};
static Saved<int32_t> s_index_festival{"QuestManager::CurrentIndexFestival", 0, {.min = 0}};
static Saved<int32_t> s_index_event{"QuestManager::CurrentIndexEvent", 0, {.min = 0}};

// A Story or EggStory chain without a saved index starts where its ABVariables value says, so that
// value can still change the start. The first set_current_index saves a position, and from then on
// the variable is ignored. Festival and VideoEvent start at 0.
int32_t QuestManager::get_current_index(QuestCategory category)
{
	switch (category) {
	case QuestCategory::Story:
		return s_index_story.is_stored() ? s_index_story.get() : ABVariables::QUESTS_STORY_INDEX.Value();
	case QuestCategory::EggStory:
		return s_index_egg_story.is_stored() ? s_index_egg_story.get()
		                                     : ABVariables::QUESTS_EGG_STORY_INDEX.Value();
	case QuestCategory::Festival: return s_index_festival;
	case QuestCategory::VideoEvent: return s_index_event;
	default: return -1;
	}
}

void QuestManager::set_current_index(QuestCategory category, int32_t index)
{
	switch (category) {
	case QuestCategory::Story: s_index_story = index; break;
	case QuestCategory::EggStory: s_index_egg_story = index; break;
	case QuestCategory::Festival: s_index_festival = index; break;
	case QuestCategory::VideoEvent: s_index_event = index; break;
	default: break;
	}
}

bool QuestManager::IsStoryComplete()
{
	// Two limits apply, and the lower one wins. With 40 definitions and an end variable of 25 the
	// story is complete at index 25; with an end variable of 100 it is complete at 39. An empty
	// chain gives 0 >= -1 and so counts as complete.
	return CurrentIndexStory() >= ABVariables::QUESTS_STORY_INDEX_END.Value() ||
	       CurrentIndexStory() >= get_num_definitions(QuestCategory::Story) - 1;
}

bool QuestManager::IsEggStoryComplete()
{
	return CurrentIndexEggStory() >= get_num_definitions(QuestCategory::EggStory) - 1;
}

// Walks forward from the saved index to the first definition that is_available accepts. If the
// index is 4 and entries 4 and 5 are refused, the index moves to 6 and the two are not offered
// again. If nothing is accepted the index stays, so a later call tries the same entries once more.
Ptr<QuestDefinition> QuestManager::get_quest_linear(QuestCategory category)
{
	const Definitions& chain = s_definitions_per_category[category];
	// A category that is not linear has index -1, which ends the loop before its first pass.
	for (int32_t i = get_current_index(category); i >= 0 && i < int32_t(chain.size()); ++i) {
		if (!is_available(chain[size_t(i)].get())) continue;
		set_current_index(category, i);
		return chain[size_t(i)];
	}
	return nullptr;
}

// ---- The counters against repeats

int32_t QuestManager::get_cooldown(QuestType type)
{
	const Saved<int32_t>& count = s_quest_type_cooldowns[type];
	const int32_t most = Data()->m_quest_type_cooldown;
	// A type with no saved count is treated as fully blocked. A saved count is cut to the
	// configured maximum, so a saved 8 reads as 5 once the maximum is 5.
	return count.is_stored() ? std::max(0, std::min(count.get(), most)) : most;
}

// Clamping at 0 lets decrement_cooldown run on a type that is no longer blocked without going
// negative.
void QuestManager::set_cooldown(QuestType type, int32_t count)
{
	s_quest_type_cooldowns[type] = std::max(0, std::min(count, Data()->m_quest_type_cooldown));
}

// ---- Whether the player could do a quest now

static bool is_egg_on_board() { return BoardManager::get_egg() || BoardManager::get_egg_box(); }

static bool is_reward_key_known()
{
	return FacebookRewardManager::IsAvailable() && Statistics::get_num_acquired(CurrencyType::RewardKey) > 0;
}

// True for the categories that belong to no timed event.
static bool is_event_running(QuestCategory category)
{
	if (category == QuestCategory::Festival) return FestivalManager::FeatureState() == FeatureState::Active;
	return category != QuestCategory::VideoEvent || VideoEventManager::FeatureState() == FeatureState::Active;
}

static bool is_possible(ProductType type)
{
	// A definition without a product has nothing to check, and Habitat passes without asking
	// ProductManager.
	return type == ProductType::Invalid || type == ProductType::Habitat ||
	       ProductManager::is_any_available(type);
}

static bool is_possible(QuestType type)
{
	switch (type) {
	case QuestType::EggAccelerate:
	case QuestType::EggHatch: return is_egg_on_board();
	case QuestType::LuckyEvent:
	case QuestType::LuckyEventBoost: return Statistics::get_num_lucky_events_collected() > 0;
	case QuestType::MergeCombo: return BoardManager::IsMergeComboUnlocked();
	case QuestType::TournamentEnroll: {
		const FeatureState state = TournamentManager::FeatureState();
		// Enrolling can already be asked for during the preview, as long as TournamentManager
		// still offers an enrolment.
		return (state == FeatureState::Preview || state == FeatureState::Active) &&
		       TournamentManager::is_enroll_available(LineageType::Invalid);
	}
	default: return true;
	}
}

static bool is_possible(RewardSource source)
{
	switch (source) {
	case RewardSource::VideoEvent: return VideoEventManager::IsAvailable();
	case RewardSource::RewardKey: return is_reward_key_known();
	case RewardSource::FortuneWheel: return FortuneWheelManager::IsAvailable();
	default: return true;
	}
}

// Passes only if each test does: the type is neither blocked nor active, the event runs, and the
// product, task and reward can be had now. The null test must stay first because the rest reads
// the definition.
bool QuestManager::is_available(const QuestDefinition* definition)
{
	if (!definition) return false;
	const QuestType type = definition->QuestType();
	const QuestCategory category = definition->QuestCategory();
	if (is_on_cooldown(type) || is_active(type) || is_active(definition)) return false;
	if (!is_event_running(category)) return false;
	if (definition->IsFestival() && definition->FestivalType() != FestivalManager::ActiveFestivalType())
		return false;
	if (definition->CurrencyType() == CurrencyType::RewardKey && !is_reward_key_known()) return false;
	if (!is_possible(definition->ProductType()) || !is_possible(type) ||
	    !is_possible(definition->RewardSource()))
		return false;
	if (category == QuestCategory::Egg && !IsEggStoryComplete()) return false;
	// Categories that EnumHelper::is_egg accepts need a board without an egg or egg box, while the
	// types EggHatch and EggAccelerate need one there. A definition that combines the two can
	// therefore never pass.
	return !EnumHelper::is_egg(category) ||
	       (EggManager::IsUnlocked() && !EggManager::IsHybridReady() && !is_egg_on_board());
}

bool QuestManager::is_available_profit_boost_upgraded(LineageType lineage)
{
	// Reaching either maximum, duration or multiplier, is enough to rule the lineage out.
	return Statistics::get_num_profit_boost() > 0 && !ProfitBoostManager::is_upgrade_duration_max(lineage) &&
	       !ProfitBoostManager::is_upgrade_multiplier_max(lineage);
}

// ---- Assignment

void QuestManager::queue_assign_quests(float delay_override)
{
	double delay = std::max(delay_override, 0.0f);
	for (int32_t i = 0; i < NUM_QUESTS; ++i) {
		const Ptr<Quest> quest = get_quest_active(i);
		if (!quest)
			delay = std::min(delay, get_seconds_remaining(i));
		else if (quest->IsTimed() && !quest->IsComplete())
			delay = std::min(delay, quest->SecondsRemaining());
	}
	wait_to_call([] { assign_quests(QuestSource::QuestManager); }, s_wait_to_assign_quests, delay);
}

void QuestManager::assign_quests(QuestSource source)
{
	if (!IsUnlocked()) return;
	// Slots of quests removed here are still occupied during the loop below. They are emptied a
	// frame later by destroy_quests, which then queues another assignment.
	remove_quests_expired();
	for (const QuestCategory category : QUEST_CATEGORY_PRIORITY)
		for (int32_t count = get_num_available(category); count > 0; --count)
			activate_quest(category, source);
}

int32_t QuestManager::get_num_available(QuestCategory category)
{
	const int32_t num_free = get_num_empty(is_cooldown_relevant(category));
	// Egg and EggStory share one place: an active quest of either keeps both out. Which of them
	// may use it depends on whether the egg story is complete.
	const bool has_room_for_egg =
	    num_free > 0 && !is_any_active({QuestCategory::Egg, QuestCategory::EggStory});
	switch (category) {
	case QuestCategory::Invalid: return 0;
	case QuestCategory::Standard: return num_free;
	case QuestCategory::Story: return IsStoryComplete() ? 0 : num_free;
	case QuestCategory::EggStory: return has_room_for_egg && !IsEggStoryComplete() ? 1 : 0;
	case QuestCategory::Egg: return has_room_for_egg && IsEggStoryComplete() ? 1 : 0;
	default: return num_free > 0 && is_event_running(category) && !is_active(category) ? 1 : 0;
	}
}

bool QuestManager::is_cooldown_relevant(QuestCategory category)
{
	// Early story quests may enter a resting slot. With m_story_cooldown_index at 5, the quest at
	// index 4 ignores the rest and the one at index 5 waits for it.
	return category == QuestCategory::Standard ||
	       (category == QuestCategory::Story && CurrentIndexStory() >= Data()->m_story_cooldown_index);
}

Ptr<QuestDefinition> QuestManager::get_definition_available(QuestCategory category)
{
	if (EnumHelper::is_linear(category)) return get_quest_linear(category);
	Definitions& definitions = s_definitions_per_category[category];
	const Ptr<QuestDefinition> drawn = WeightedObjectHelper::get_random_weighted_entry(definitions);
	if (drawn || category != QuestCategory::Standard) return drawn;
	// This draw does not consult is_available. The definition may still be refused by
	// activate_quest if it is already active.
	return hadrix::ListExtensions::get_random_entry(definitions); // an unavailable quest is better than none
}

std::string QuestManager::get_available_hex(bool is_cooldown_relevant, int32_t& index)
{
	for (index = 0; index < NUM_QUESTS; ++index)
		if (is_free(index, is_cooldown_relevant)) return s_hex_values[size_t(index)];
	index = -1;
	return {};
}

Ptr<Quest> QuestManager::activate_quest(QuestCategory category, QuestSource source)
{
	const Ptr<QuestDefinition> definition = get_definition_available(category); // may move the story index
	// Must follow the choice of the definition. With a story threshold of 5 and index 4, skipping
	// an entry moves the index to 5, and the quest then has to wait for a rested slot.
	return activate_quest(definition, is_cooldown_relevant(category), source);
}

Ptr<Quest> QuestManager::activate_quest(const Ptr<QuestDefinition>& definition, bool is_cooldown_relevant,
                                        QuestSource source)
{
	if (!definition || is_active(definition.get())) return nullptr;
	int32_t index = -1;
	const std::string hex = get_available_hex(is_cooldown_relevant, index);
	if (hex.empty()) return nullptr;

	const Ptr<Quest> quest = Quest::create(definition, hex, source);
	s_quests_active[size_t(index)] = quest;
	// Each activation counts down the other types and blocks its own anew. With a maximum of 3, a
	// type becomes free again after three activations of other types.
	for (const QuestType type : EnumList::all<QuestType>()) {
		if (type == QuestType::Invalid) continue;
		if (type == quest->QuestType())
			set_cooldown(type, Data()->m_quest_type_cooldown);
		else
			decrement_cooldown(type);
	}
	// Raised last, so that handlers find the quest in its slot and the counters up to date.
	on_quest_activated_event(quest, index);
	return quest;
}

// ---- Removal

void QuestManager::remove(Ptr<Quest> quest)
{
	const int32_t index = get_index(quest);
	// A removed quest stays in its slot for a frame, and must not advance its chain a second time.
	if (index < 0 || CollectionHelper::contains(s_quests_to_destroy, quest)) return;
	// The chain advances whether the quest was completed or missed. For a category that is not
	// linear, position is -1 and set_current_index ignores the resulting 0. The INT32_MAX test
	// keeps the addition from overflowing.
	if (const int32_t position = get_current_index(quest->QuestCategory()); position < INT32_MAX)
		set_current_index(quest->QuestCategory(), position + 1);
	// The rest is counted from the removal, not from the later moment when the slot becomes empty.
	set_time_refresh(index, Main::CurrentTime() + SecondsCooldown());
	destroy(quest);
	on_quest_removed_event(quest, index);
}

void QuestManager::remove_quests_expired()
{
	// A quest completed in time stays after its expiry, so that its reward can still be claimed.
	const auto is_missed = [](const Quest& quest) { return quest.IsExpired() && !quest.IsComplete(); };
	for (const Ptr<Quest>& quest : get_quests_active(is_missed)) remove(quest);
}

void QuestManager::remove_quests_completed()
{
	const auto is_paid = [](const Quest& quest) { return quest.IsComplete() && quest.IsRewardClaimed(); };
	for (const Ptr<Quest>& quest : get_quests_active(is_paid)) remove(quest);
}

void QuestManager::destroy(const Ptr<Quest>& quest)
{
	// Quests removed in the same frame gather in this list and are destroyed together by one call.
	s_quests_to_destroy.push_back(quest);
	wait_to_call(&destroy_quests, s_wait_to_destroy_quests);
}

void QuestManager::destroy_quests()
{
	// The save listener also calls this directly. The call still waiting for the next frame then
	// finds the list empty and requests no further assignment.
	if (s_quests_to_destroy.empty()) return;
	// The list is emptied before the first quest is destroyed, so a removal triggered by destroy()
	// goes into a fresh list and does not disturb this loop.
	for (const Ptr<Quest>& quest : std::exchange(s_quests_to_destroy, {})) quest->destroy();
	// A slot is cleared because its quest has an empty GUID, not because the quest was in the
	// list.
	for (Ptr<Quest>& quest : s_quests_active)
		if (quest && quest->GUID().empty()) quest.reset();
	queue_assign_quests(DELAY_OVERRIDE);
}

} // namespace game
