// Set-up, the slots, and questions about quests and their definitions.
#include "game/quests/quest_manager.h"

#include "framework/services/variables/ab_variables.h"
#include "game/app/main.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/statistics/statistics.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/rewards/reward_manager.h"
#include "game/rules/event_rules.h"
#include "game/text/hex_texts.h"
#include "game/text/list_texts.h"
#include "game/util/collection_helper.h"
#include "game/util/enum_list.h"
#include "game/util/sorting_helper.h"

#include <algorithm>

namespace game {

using hadrix::ABVariables;

const CurrencyDelta QuestManager::REFRESH_PRICE{CurrencyType::Premium, 15, CurrencySource::QuestRefresh};
const CurrencyDelta QuestManager::TOKEN_REFRESH{CurrencyType::TokenQuestRefresh, 1,
                                                CurrencySource::QuestRefresh};

// ---- Set-up

void QuestManager::setup()
{
	add_listeners();
	setup_definitions();
	s_player_level_requirements =
	    StringHelper::parse_ints(ABVariables::QUESTS_PLAYER_LEVEL_REQUIREMENT.Value());
	load_quests();
	for (const QuestType type : EnumList::all<QuestType>())
		s_quest_type_cooldowns[type].set_key("QuestManager::Cooldown" + EnumHelper::get_string(type));
}

void QuestManager::setup_definitions()
{
	s_definitions.clear();
	for (const QuestCategory category : EnumList::all<QuestCategory>())
		s_definitions_per_category[category].clear();
	for (const Ptr<QuestDefinitionCategory>& category : Data()->m_definitions) {
		Definitions definitions = category->Definitions();
		s_definitions.insert(s_definitions.end(), definitions.begin(), definitions.end());
		SortingHelper::sort(definitions, SortType::SortOrder, /*ascending=*/true);
		s_definitions_per_category[category->QuestCategory()] = std::move(definitions);
	}
}

void QuestManager::load_quests()
{
	for (size_t i = 0; i < s_quests_active.size(); ++i) {
		s_hex_values[i] = StringHelper::to_hex(int32_t(i));
		s_quests_active[i] = Quest::create(s_hex_values[i]);
		if (s_quests_active[i]->QuestType() != QuestType::Invalid) continue;
		s_quests_active[i]->destroy();
		s_quests_active[i].reset();
	}
}

void QuestManager::refresh()
{
	if (Statistics::get_num_animals_acquired() > 0) s_is_unlocked = true;
	queue_assign_quests(DELAY_OVERRIDE);
}

void QuestManager::localize_strings()
{
	for (const Ptr<Quest>& quest : s_quests_active)
		if (quest) quest->localize_strings();
}

int32_t QuestManager::PlayerLevelRequirement()
{
	return s_player_level_requirements.empty() ? 0 : std::ranges::min(s_player_level_requirements);
}

double QuestManager::SecondsCooldown() { return ABVariables::QUESTS_COOLDOWN.Value(); }

// ---- Slots

Ptr<Quest> QuestManager::get_quest_active(int32_t index)
{
	return is_valid_index(index) ? s_quests_active[size_t(index)] : nullptr;
}

QuestCategory QuestManager::get_quest_category(int32_t index)
{
	const Ptr<Quest> quest = get_quest_active(index);
	return quest ? quest->QuestCategory() : QuestCategory::Invalid;
}

QuestType QuestManager::get_quest_type(int32_t index)
{
	const Ptr<Quest> quest = get_quest_active(index);
	return quest ? quest->QuestType() : QuestType::Invalid;
}

int32_t QuestManager::get_index(const Ptr<Quest>& quest)
{
	return quest ? CollectionHelper::index_of(s_quests_active, quest) : -1;
}

int32_t QuestManager::get_player_level_requirement(int32_t index)
{
	const bool is_configured = is_valid_index(index) && size_t(index) < s_player_level_requirements.size();
	return is_configured ? s_player_level_requirements[size_t(index)] : INT32_MAX;
}

bool QuestManager::is_unlocked(int32_t index)
{
	return PlayerManager::Level() >= get_player_level_requirement(index);
}

double QuestManager::get_seconds_remaining(int32_t index)
{
	if (!is_unlocked(index)) return Quest::SECONDS_UNLIMITED;
	const Ptr<Quest> quest = get_quest_active(index);
	return quest ? quest->SecondsRemaining() : std::max(0.0, get_time_refresh(index) - Main::CurrentTime());
}

bool QuestManager::is_free(int32_t index, bool is_cooldown_relevant)
{
	return !get_quest_active(index) && is_unlocked(index) && !(is_cooldown_relevant && is_on_cooldown(index));
}

int32_t QuestManager::get_num_empty(bool is_cooldown_relevant)
{
	int32_t count = 0;
	for (int32_t i = 0; i < NUM_QUESTS; ++i) count += is_free(i, is_cooldown_relevant);
	return count;
}

// ---- The rest of a slot

bool QuestManager::is_on_cooldown(int32_t index)
{
	const double seconds = get_seconds_remaining(index);
	return !get_quest_active(index) && seconds > 0 && seconds < Quest::SECONDS_UNLIMITED;
}

bool QuestManager::is_any_on_cooldown() { return get_seconds_remaining_refresh() < Quest::SECONDS_UNLIMITED; }

double QuestManager::get_seconds_remaining_refresh()
{
	double shortest = Quest::SECONDS_UNLIMITED;
	for (int32_t i = 0; i < NUM_QUESTS; ++i)
		if (is_on_cooldown(i)) shortest = std::min(shortest, get_seconds_remaining(i));
	return shortest;
}

double QuestManager::get_seconds_remaining_refresh(int32_t index)
{
	return is_on_cooldown(index) ? get_seconds_remaining(index) : 0;
}

double QuestManager::get_time_refresh(int32_t index)
{
	return is_valid_index(index) ? s_times_refresh[index].get() : 0;
}

void QuestManager::set_time_refresh(int32_t index, double time)
{
	if (is_valid_index(index)) s_times_refresh[index] = time;
}

CurrencyDelta QuestManager::get_refresh_price()
{
	return CurrencyManager::has_amount(TOKEN_REFRESH) ? TOKEN_REFRESH : REFRESH_PRICE;
}

bool QuestManager::accelerate_quest_refresh(int32_t index)
{
	return accelerate_quest_refresh(index, get_seconds_remaining(index));
}

bool QuestManager::accelerate_quest_refresh(int32_t index, double seconds)
{
	if (seconds <= 0 || seconds >= Quest::SECONDS_UNLIMITED) return false;
	if (get_quest_active(index) || get_time_refresh(index) <= 0) return false;
	set_time_refresh(index, get_time_refresh(index) - seconds);
	queue_assign_quests(0);
	return true;
}

// ---- The active quests

std::vector<Ptr<Quest>> QuestManager::get_quests_active(const QuestTest& test)
{
	return CollectionHelper::find_all(s_quests_active,
	                                  [&](const Ptr<Quest>& quest) { return quest && test(*quest); });
}

Ptr<Quest> QuestManager::get_quest_active(const QuestTest& test)
{
	return CollectionHelper::find(s_quests_active,
	                              [&](const Ptr<Quest>& quest) { return quest && test(*quest); });
}

Ptr<Quest> QuestManager::get_quest_expiring()
{
	const std::vector<Ptr<Quest>> running =
	    get_quests_active([](const Quest& quest) { return quest.IsTimed() && !quest.IsExpired(); });
	return running.empty() ? nullptr : std::ranges::min(running, {}, &Quest::TimeExpires);
}

bool QuestManager::is_active(const QuestDefinition* definition)
{
	return definition &&
	       get_quest_active([&](const Quest& quest) { return quest.UniqueID() == definition->UniqueID(); });
}

bool QuestManager::is_active(QuestType type)
{
	return bool(get_quest_active([=](const Quest& quest) { return quest.QuestType() == type; }));
}

bool QuestManager::is_active(Difficulty difficulty)
{
	return difficulty != Difficulty::Invalid &&
	       get_quest_active([=](const Quest& quest) { return quest.Difficulty() == difficulty; });
}

bool QuestManager::is_any_active(const std::vector<Difficulty>& difficulties)
{
	return std::ranges::any_of(difficulties, [](Difficulty difficulty) { return is_active(difficulty); });
}

bool QuestManager::is_any_active(const std::vector<QuestCategory>& categories)
{
	return get_num_active(categories) > 0;
}

int32_t QuestManager::get_num_active(QuestCategory category)
{
	return int32_t(
	    get_quests_active([=](const Quest& quest) { return quest.QuestCategory() == category; }).size());
}

int32_t QuestManager::get_num_active(const std::vector<QuestCategory>& categories)
{
	int32_t count = 0;
	for (const QuestCategory category : categories) count += get_num_active(category);
	return count;
}

double QuestManager::get_pending_xp()
{
	double xp = 0;
	for (const Ptr<Quest>& quest : get_quests_active(&Quest::IsComplete)) xp += quest->XP();
	return xp;
}

bool QuestManager::is_progress_unseen()
{
	return bool(
	    get_quest_active([](const Quest& quest) { return quest.ProgressSeen() != quest.Progress(); }));
}

bool QuestManager::is_reward_available(Ptr<Quest>* first)
{
	const Ptr<Quest> quest = get_quest_active(&Quest::IsRewardAvailable);
	if (first) *first = quest;
	return bool(quest);
}

int32_t QuestManager::get_linear_index(const Ptr<Quest>& quest)
{
	if (!quest || !EnumHelper::is_linear(quest->QuestCategory())) return -1;
	return CollectionHelper::index_of(s_definitions_per_category[quest->QuestCategory()],
	                                  quest->Definition());
}

// ---- Definitions and rewards

Ptr<QuestDefinition> QuestManager::get_definition(const std::string& unique_id)
{
	if (unique_id.empty()) return nullptr;
	for (const Ptr<QuestDefinitionCategory>& category : Data()->m_definitions)
		if (Ptr<QuestDefinition> definition = category->get_definition(unique_id)) return definition;
	return nullptr;
}

Ptr<QuestDefinitionCategory> QuestManager::get_definition(QuestCategory category)
{
	return CollectionHelper::find(Data()->m_definitions, [=](const Ptr<QuestDefinitionCategory>& each) {
		return each->QuestCategory() == category;
	});
}

int32_t QuestManager::get_num_definitions(QuestCategory category)
{
	return int32_t(s_definitions_per_category[category].size());
}

Ptr<RewardPool> QuestManager::get_reward_pool(QuestCategory category, TierType tier_type)
{
	const Ptr<QuestDefinitionCategory> definition = get_definition(category);
	if (!definition) return nullptr;
	return CollectionHelper::find(definition->Rewards(),
	                              [=](const Ptr<RewardPool>& pool) { return pool->TierType() == tier_type; });
}

RewardDefinitions QuestManager::get_reward_definitions(const Ptr<Quest>& quest)
{
	const Ptr<RewardPool> pool =
	    quest ? get_reward_pool(quest->QuestCategory(), quest->RewardTierType()) : nullptr;
	return pool ? pool->Definitions() : RewardDefinitions();
}

Ptr<RewardBundle> QuestManager::create_rewards(const Ptr<Quest>& quest)
{
	const TierType tier_type = quest ? quest->RewardTierType() : TierType::Invalid;
	if (tier_type == TierType::Invalid) return nullptr;
	const Ptr<RewardPool> pool = get_reward_pool(quest->QuestCategory(), tier_type);
	const Ptr<RewardBundle> bundle =
	    RewardManager::create_rewards_random(tier_type, pool, RewardSource::Quest);
	return bundle ? bundle : RewardManager::create_rewards_random(tier_type, RewardSource::Quest);
}

} // namespace game
