// Fills the player's three quest slots and feeds their quests with the game's events.
#pragma once

#include "engine/core/event.h"
#include "game/base/manager_singleton.h"
#include "game/base/saved_time.h"
#include "game/economy/wallet/currency_delta.h"
#include "game/quests/quest.h"
#include "game/quests/quest_definition_category.h"
#include "game/util/arguments.h"

#include <array>
#include <functional>
#include <map>
#include <string>
#include <vector>

namespace game {

class CandyDefinition;
class Currency;
class ProductStandard;

// Each slot opens at its own player level. Assignment fills the free slots category by category: a linear
// category offers the next quest of its chain, the others draw by weight. A quest leaves its slot when its
// reward is claimed or it expires; the slot then rests. Each quest type also has a counter against repeats.
class QuestManager : public ManagerSingleton<QuestManager> {
	COMPONENT(QuestManager, ManagerSingleton<QuestManager>)
	FIELDS(m_definitions, m_story_cooldown_index, m_quest_type_cooldown)

	static constexpr int32_t NUM_QUESTS = 3;
	static constexpr float DELAY_OVERRIDE = 0.1f; // seconds
	static constexpr QuestCategory QUEST_CATEGORY_PRIORITY[] = {
	    QuestCategory::EggStory, QuestCategory::Egg, QuestCategory::Story, QuestCategory::Standard};
	static const CurrencyDelta REFRESH_PRICE;
	static const CurrencyDelta TOKEN_REFRESH;

	using Slots = std::array<Ptr<Quest>, NUM_QUESTS>;
	using QuestTest = std::function<bool(Quest&)>;

	static inline engine::Event<const Ptr<Quest>&, int32_t /*slot*/> on_quest_activated_event;
	// Raised while the quest is still in its slot; the slot is empty in the next frame.
	static inline engine::Event<const Ptr<Quest>&, int32_t /*slot*/> on_quest_removed_event;

	static void setup();
	static void refresh();
	static void localize_strings();

	static bool IsUnlocked() { return s_is_unlocked; }
	static int32_t PlayerLevelRequirement(); // of the earliest slot; 0 if none is configured
	static double SecondsCooldown();         // for which a slot rests

	// ---- Positions in the linear chains
	static int32_t CurrentIndexStory() { return get_current_index(QuestCategory::Story); }
	static int32_t CurrentIndexEggStory() { return get_current_index(QuestCategory::EggStory); }
	static int32_t CurrentIndexFestival() { return get_current_index(QuestCategory::Festival); }
	static int32_t CurrentIndexEvent() { return get_current_index(QuestCategory::VideoEvent); }
	// A chain is complete as soon as its index reaches its last definition.
	static bool IsStoryComplete();
	static bool IsEggStoryComplete();
	static int32_t get_linear_index(const Ptr<Quest>& quest); // -1 unless it is in a linear chain

	// ---- Slots. An invalid index behaves like an empty slot that never opens.
	static Ptr<Quest> get_quest_active(int32_t index);
	static QuestCategory get_quest_category(int32_t index);
	static QuestType get_quest_type(int32_t index);
	static int32_t get_index(const Ptr<Quest>& quest); // -1 if it is in no slot
	static int32_t get_player_level_requirement(int32_t index);
	static bool is_unlocked(int32_t index);
	// Of the slot's quest, or of the rest of an empty slot; Quest::SECONDS_UNLIMITED while it is locked.
	static double get_seconds_remaining(int32_t index);
	static int32_t get_num_empty(bool is_cooldown_relevant); // unlocked ones; true leaves out resting ones

	// ---- The rest of a slot
	static bool is_on_cooldown(int32_t index);
	static bool is_any_on_cooldown();
	static double get_seconds_remaining_refresh();              // the shortest; unlimited if no slot rests
	static double get_seconds_remaining_refresh(int32_t index); // 0 unless it rests
	static double get_time_refresh(int32_t index);
	static void set_time_refresh(int32_t index, double time);
	static CurrencyDelta get_refresh_price();
	// Shorten the rest, by default to nothing, and request an assignment. Return false unless the slot rests.
	static bool accelerate_quest_refresh(int32_t index);
	static bool accelerate_quest_refresh(int32_t index, double seconds);

	// ---- The active quests
	static const Slots& get_quests_active() { return s_quests_active; } // null for an empty slot
	static std::vector<Ptr<Quest>> get_quests_active(const QuestTest& test);
	static Ptr<Quest> get_quest_active(const QuestTest& test);
	static Ptr<Quest> get_quest_expiring(); // the next to expire; null if there is none
	static bool is_active(const Ptr<Quest>& quest) { return get_index(quest) >= 0; }
	static bool is_active(const QuestDefinition* definition);
	static bool is_active(QuestType type);
	static bool is_active(QuestCategory category) { return get_num_active(category) > 0; }
	static bool is_active(Difficulty difficulty);
	static bool is_any_active(const std::vector<Difficulty>& difficulties);
	static bool is_any_active(const std::vector<QuestCategory>& categories);
	static int32_t get_num_active(QuestCategory category);
	static int32_t get_num_active(const std::vector<QuestCategory>& categories);
	static double get_pending_xp(); // of the complete ones
	static bool is_progress_unseen();
	static bool is_reward_available(Ptr<Quest>* first = nullptr);

	// ---- Definitions and rewards. Look-ups return null or an empty list when nothing matches.
	static Ptr<QuestDefinition> get_definition(const std::string& unique_id);
	static Ptr<QuestDefinitionCategory> get_definition(QuestCategory category);
	static int32_t get_num_definitions(QuestCategory category);
	static Ptr<RewardPool> get_reward_pool(QuestCategory category, TierType tier_type);
	static RewardDefinitions get_reward_definitions(const Ptr<Quest>& quest);
	// Draws from the category's pool of the quest's reward tier, or else from RewardManager's.
	static Ptr<RewardBundle> create_rewards(const Ptr<Quest>& quest);

	// ---- Assignment
	// Replaces a pending assignment. Waits at most that many seconds.
	static void queue_assign_quests(float delay_override);
	static void assign_quests(QuestSource source);
	static int32_t get_num_available(QuestCategory category); // how many quests it may add now
	static bool is_cooldown_relevant(QuestCategory category); // whether it leaves resting slots alone
	static bool is_available(const QuestDefinition* definition);
	static bool is_available_profit_boost_upgraded(LineageType lineage);
	static Ptr<QuestDefinition> get_definition_available(QuestCategory category);
	static Ptr<QuestDefinition> get_quest_linear(QuestCategory category); // moves the chain's index to it
	// Returns the first free slot's hex id and sets `index`; an empty text and -1 if no slot is free.
	static std::string get_available_hex(bool is_cooldown_relevant, int32_t& index);
	// These return the new quest, or null if there is no definition or no slot for it.
	static Ptr<Quest> activate_quest(QuestCategory category, QuestSource source);
	static Ptr<Quest> activate_quest(const Ptr<QuestDefinition>& definition, bool is_cooldown_relevant,
	                                 QuestSource source);

	// ---- The number of activations for which a quest type is still blocked
	static int32_t get_cooldown(QuestType type);
	static void set_cooldown(QuestType type, int32_t count);
	static void decrement_cooldown(QuestType type) { set_cooldown(type, get_cooldown(type) - 1); }
	static bool is_on_cooldown(QuestType type) { return get_cooldown(type) > 0; }

	// ---- Removal
	static void remove(Ptr<Quest> quest);
	static void remove_quests_expired();
	static void remove_quests_completed();

	// ---- Progress
	static void update_quest_progress(QuestType type, const Arguments& arguments);
	static void update_quest_progress(const Currency& currency, double delta, CurrencySource source);
	static void update_quest_progress(const ProductStandard* product);
	static Ptr<CandyDefinition> get_candy_definition(const ProductStandard* product); // null unless candy

private:
	struct Listeners;
	using Definitions = std::vector<Ptr<QuestDefinition>>;

	static void add_listeners();
	static void remove_listeners() { stop_listening(); }
	static void setup_definitions();
	static void load_quests();
	static bool is_valid_index(int32_t index) { return index >= 0 && index < NUM_QUESTS; }
	static bool is_free(int32_t index, bool is_cooldown_relevant);
	static int32_t get_current_index(QuestCategory category); // -1 unless it is linear
	static void set_current_index(QuestCategory category, int32_t index);
	static void destroy(const Ptr<Quest>& quest); // in the next frame
	static void destroy_quests();

	static inline Slots s_quests_active;
	static inline std::array<std::string, NUM_QUESTS> s_hex_values;
	static inline std::vector<int32_t> s_player_level_requirements;
	static inline Definitions s_definitions;
	static inline std::map<QuestCategory, Definitions> s_definitions_per_category; // by sort order
	static inline std::vector<Ptr<Quest>> s_quests_to_destroy;

	static inline Saved<bool> s_is_unlocked{"QuestManager::IsUnlocked"};
	static inline std::map<QuestType, Saved<int32_t>> s_quest_type_cooldowns;
	static inline SavedTime s_times_refresh[NUM_QUESTS] = {
	    {"QuestManager::TimeQuestRefresh00", within(&SecondsCooldown)},
	    {"QuestManager::TimeQuestRefresh01", within(&SecondsCooldown)},
	    {"QuestManager::TimeQuestRefresh02", within(&SecondsCooldown)}};

	static inline engine::RoutineSlot s_wait_to_assign_quests;
	static inline engine::RoutineSlot s_wait_to_destroy_quests;
	static inline engine::RoutineSlot s_wait_to_remove_quests_completed;

	std::vector<Ptr<QuestDefinitionCategory>> m_definitions;
	int32_t m_story_cooldown_index = 0; // from this story index on, story quests wait for a slot's rest
	int32_t m_quest_type_cooldown = 0;  // activations for which a type stays blocked after one of its own
};

} // namespace game
