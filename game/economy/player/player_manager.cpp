#include "game/economy/player/player_manager.h"

#include "framework/services/variables/ab_variables.h"
#include "game/animals/animal_weights.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/base/gameplay_system.h"
#include "game/board/board_manager.h"
#include "game/board/candy.h"
#include "game/board/candy_manager.h"
#include "game/economy/player/player_level_definition.h"
#include "game/economy/statistics/statistics.h"
#include "game/economy/wallet/currency.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/product_type.h"
#include "game/events/festival/festival_manager.h"
#include "game/events/gacha/animal_gacha_manager.h"
#include "game/events/lucky/lucky_event_manager.h"
#include "game/quests/quest_manager.h"
#include "game/rewards/reward_bundle.h"
#include "game/rewards/reward_manager.h"
#include "game/rewards/wheel/fortune_wheel_manager.h"
#include "game/shop/product_manager.h"
#include "game/text/list_texts.h"
#include "game/text/string_banned.h"

#include <algorithm>

namespace game {

using hadrix::ABVariables;

static Saved<int32_t> s_level{PlayerManager::SAVE_KEY_LEVEL, 1, {1, 9'999}};
static Saved<int32_t> s_index_feed_goals_initial{
    PlayerManager::SAVE_KEY_INDEX_FEED_GOALS_INITIAL, 0, {.min = 0}};
static std::vector<AnimalFeedGoal> s_feed_goals; // of the claimed level
static std::vector<GameplaySystem> s_systems;    // sorted by level requirement

static double get_xp() { return CurrencyManager::get_amount(CurrencyType::XP); }

// ---- The table

const PlayerManager::Definitions& PlayerManager::get_definitions()
{
	static const Definitions s_empty;
	return Data() ? Data()->m_definitions : s_empty;
}

static const PlayerLevelDefinition* find_definition(int32_t level)
{
	const PlayerManager::Definitions& table = PlayerManager::get_definitions();
	return level >= 0 && size_t(level) < table.size() ? table[size_t(level)].get() : nullptr;
}

static const PlayerLevelDefinition& get_nearest_definition(int32_t level)
{
	static const PlayerLevelDefinition s_default;
	const int32_t last = int32_t(PlayerManager::get_definitions().size()) - 1;
	const PlayerLevelDefinition* const definition = find_definition(std::min(std::max(level, 0), last));
	return definition ? *definition : s_default;
}

int32_t PlayerManager::get_candy_level_min() { return get_nearest_definition(Level()).CandyLevelMin(); }
int32_t PlayerManager::get_merge_level_max() { return get_nearest_definition(Level()).MergeLevelMax(); }

int32_t PlayerManager::get_candy_level_max(int32_t level)
{
	return get_nearest_definition(level).CandyLevelMax();
}

int32_t PlayerManager::get_theoretical_acquired_animal_types(int32_t level)
{
	return get_nearest_definition(level).TheoreticalAcquiredAnimalTypes();
}

int32_t PlayerManager::get_theoretical_acquired_animal_rarity(int32_t level)
{
	return get_nearest_definition(level).TheoreticalAcquiredAnimalRarity();
}

double PlayerManager::get_theoretical_profit_per_second(int32_t level)
{
	return get_nearest_definition(level).TheoreticalProfitPerSecond();
}

// ---- Feeding

static void build_feed_goals()
{
	s_feed_goals.clear();
	const std::string& text = get_nearest_definition(PlayerManager::Level()).FeedGoals();
	for (const std::string& entry : StringHelper::split_list(text)) {
		const std::vector<int32_t> numbers = StringHelper::parse_ints(entry, ",");
		if (StringHelper::split_list_entry(entry).size() == 3 && numbers.size() == 3 && numbers[2] >= 1)
			s_feed_goals.emplace_back(numbers[0], numbers[1], numbers[2]);
	}
}

int32_t PlayerManager::get_feed_goal()
{
	const int32_t index = s_index_feed_goals_initial;
	const bool is_scripted = Data() && size_t(index) < Data()->m_feed_goals_initial.size();
	if (is_scripted && Statistics::get_num_animals_acquired() == 1) {
		s_index_feed_goals_initial = index + 1;
		return Data()->m_feed_goals_initial[size_t(index)];
	}
	const AnimalFeedGoal* const goal = WeightedObjectHelper::get_random_weighted_entry(s_feed_goals);
	return goal ? get_merge_level_max() + goal->LevelDelta() : 1;
}

double PlayerManager::get_feed_boost_coefficient(int32_t level)
{
	return get_nearest_definition(level).FeedBoostCoefficient();
}

int32_t PlayerManager::get_feed_boost_seconds(const Ptr<Candy>& candy)
{
	return candy ? get_feed_boost_seconds(candy->Level()) : 0;
}

int32_t PlayerManager::get_feed_boost_seconds(int32_t candy_level)
{
	for (const AnimalFeedGoal& goal : s_feed_goals)
		if (get_merge_level_max() + goal.LevelDelta() == candy_level) return goal.FeedBoostSeconds();
	return s_feed_goals.empty() ? 0 : s_feed_goals.front().FeedBoostSeconds();
}

// ---- Setting up

void PlayerManager::setup()
{
	add_listeners();
	build_feed_goals();
	apply_remote_values();
}

void PlayerManager::add_listeners()
{
	stop_listening();
	listen<&on_currency_xp_changed_listener>(Currency::on_currency_xp_changed_event);
	listen<&build_systems>(ProductManager::on_shop_level_changed_event);
}

// Entries such as "5,Premium,10": a level, then the fields of one reward definition.
static std::map<int32_t, RewardDefinitions> parse_level_rewards(const std::string& text)
{
	std::map<int32_t, RewardDefinitions> rewards;
	for (const std::string& entry : StringHelper::split_list(text)) {
		std::vector<std::string> fields = StringHelper::split_list_entry(entry);
		const std::optional<int32_t> level = fields.empty() ? std::nullopt : engine::parse_int(fields[0]);
		if (!level) continue;
		fields[0].clear();
		if (Ptr<RewardDefinition> definition = RewardManager::parse_definition(fields))
			rewards[*level].push_back(std::move(definition));
	}
	return rewards;
}

void PlayerManager::apply_remote_values()
{
	auto rewards = parse_level_rewards(ABVariables::PLAYER_LEVEL_REWARDS);
	auto xp = StringHelper::parse_dictionary<int32_t>(ABVariables::PLAYER_LEVEL_XP_REQUIREMENTS.Value());
	for (const Ptr<PlayerLevelDefinition>& definition : get_definitions()) {
		definition->set_rewards(rewards[definition->Level()]);
		if (xp[definition->Level()] > 0) definition->set_XPRequirement(xp[definition->Level()]);
	}
}

// The socket floor counts only the levels below the current one, as its sockets come from its rewards.
void PlayerManager::refresh()
{
	build_feed_goals();
	build_systems();

	int32_t count = BoardManager::NUM_SOCKETS_MIN;
	for (int32_t level = 0; level < Level() && find_definition(level); ++level)
		count += find_definition(level)->get_num_sockets();
	if (count > BoardManager::NumSockets()) BoardManager::add_sockets(count - BoardManager::NumSockets());

	// A claimed level counts as earned, also when an update has raised its experience since.
	CurrencyManager::add_amount(CurrencyType::XP, get_xp_requirement_current() - get_xp(),
	                            CurrencySource::ObjectiveSkipped);
	s_is_pending_level_up = Level() < get_level_from_xp();
}

// ---- The claimed level

int32_t PlayerManager::Level() { return s_level; }

void PlayerManager::set_Level(int32_t level)
{
	if (level <= Level()) return;
	s_level = level;
	build_feed_goals();
}

int32_t PlayerManager::MaxLevel()
{
	return get_definitions().empty() ? 0 : get_definitions().back()->Level();
}

void PlayerManager::on_currency_xp_changed_listener()
{
	const int32_t reached = get_level_from_xp();
	if (Level() >= reached) return;
	s_is_pending_level_up = true;
	on_player_level_pending_event(Level(), reached);
}

Ptr<RewardBundle> PlayerManager::update_level()
{
	const int32_t previous = Level();
	const int32_t reached = get_level_from_xp();
	if (reached == previous) return nullptr;

	Ptr<RewardBundle> bundle = create_rewards(previous, reached, RewardSource::LevelUpPlayer);
	bundle->claim();
	set_Level(reached);
	s_is_pending_level_up = Level() < get_level_from_xp(); // The rewards may have held experience.
	on_player_level_changed_event(previous, Level());
	return bundle;
}

Ptr<RewardBundle> PlayerManager::get_rewards_next()
{
	return create_rewards(Level(), Level() + 1, RewardSource::Preview);
}

Ptr<RewardBundle> PlayerManager::create_rewards(int32_t level_previous, int32_t level_new,
                                                RewardSource source)
{
	Rewards rewards;
	for (const Ptr<PlayerLevelDefinition>& definition : get_definitions()) {
		if (definition->Level() <= level_previous || definition->Level() > level_new) continue;
		if (const Ptr<RewardBundle> of_level = RewardManager::create_rewards(definition->Rewards(), source))
			rewards.insert(rewards.end(), of_level->Rewards().begin(), of_level->Rewards().end());
	}
	return std::make_shared<RewardBundle>(rewards);
}

// ---- Experience

int32_t PlayerManager::get_level_from_xp() { return get_level_from_xp(get_xp()); }

int32_t PlayerManager::get_level_from_xp(double xp)
{
	int32_t level = 1;
	for (const Ptr<PlayerLevelDefinition>& definition : get_definitions()) {
		if (xp < definition->XPRequirement()) break;
		level = definition->Level();
	}
	return level;
}

double PlayerManager::get_xp_requirement(int32_t level)
{
	const PlayerLevelDefinition* const definition = find_definition(level);
	return definition ? definition->XPRequirement() : 0;
}

double PlayerManager::get_xp_needed() { return get_xp_requirement_next() - get_xp(); }

double PlayerManager::get_xp_progress(int32_t& level, double& span)
{
	return get_xp_progress(get_xp(), level, span);
}

double PlayerManager::get_xp_progress(double xp, int32_t& level, double& span)
{
	level = 0;
	span = 0;
	for (int32_t index = 0; find_definition(index); ++index)
		if (xp >= get_xp_requirement(index)) level = index;
	if (!find_definition(level + 1)) return 0;
	span = get_xp_requirement(level + 1) - get_xp_requirement(level);
	return xp - get_xp_requirement(level);
}

// ---- Features

void PlayerManager::build_systems()
{
	s_systems = {
	    {SystemType::AnimalGacha, AnimalGachaManager::PlayerLevelRequirement()},
	    {SystemType::Eggs, EggManager::PlayerLevelRequirement()},
	    {SystemType::Festivals, FestivalManager::PlayerLevelRequirement()},
	    {SystemType::FortuneWheel, FortuneWheelManager::PlayerLevelRequirement()},
	    {SystemType::LuckyEvents, LuckyEventManager::PlayerLevelRequirement()},
	    {SystemType::MergeCombo, BoardManager::PlayerLevelRequirementMergeCombo()},
	    {SystemType::ProductCandy,
	     ProductManager::get_player_level_requirement(ProductType::Candy, CurrencyType::Soft)},
	    {SystemType::ProductCandyQueue,
	     ProductManager::get_player_level_requirement_queue(ProductType::Candy, CurrencyType::Soft)},
	    {SystemType::Quests, QuestManager::PlayerLevelRequirement()},
	    {SystemType::QuestSocket_00, QuestManager::get_player_level_requirement(0)},
	    {SystemType::QuestSocket_01, QuestManager::get_player_level_requirement(1)},
	    {SystemType::QuestSocket_02, QuestManager::get_player_level_requirement(2)},
	    {SystemType::RandomCandy, CandyManager::PlayerLevelRequirementRandomCandy()},
	    {SystemType::Shop, ProductManager::PlayerLevelRequirementShop()},
	    // Uses the current shop level, which has already risen when the level-up screen reads this table.
	    {SystemType::ShopLevelUp,
	     ProductManager::get_player_level_requirement_shop_level_up(ProductManager::ShopLevel())},
	};
	std::ranges::stable_sort(s_systems, {}, &GameplaySystem::PlayerLevelRequirement);
}

std::vector<SystemType> PlayerManager::get_system_types(int32_t level_previous, int32_t level_new)
{
	std::vector<SystemType> types;
	for (const GameplaySystem& system : s_systems)
		if (system.is_newly_unlocked(level_previous, level_new)) types.push_back(system.SystemType);
	return types;
}

int32_t PlayerManager::get_level_requirement(SystemType system_type)
{
	const auto found = std::ranges::find(s_systems, system_type, &GameplaySystem::SystemType);
	return found != s_systems.end() ? found->PlayerLevelRequirement : -1;
}

bool PlayerManager::is_valid_user_name(std::string_view name) { return StringBanned::is_valid_name(name); }

} // namespace game
