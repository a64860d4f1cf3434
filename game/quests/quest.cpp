/*
 * Holds a quest's saved state beside its authored definition. A quest is created either from a
 * saved string or from a definition, and activation turns the authored values into a goal, filters
 * and an expiry time that suit the player. Events are then matched by is_relevant() and counted by
 * update_progress(), which stops at the goal. The reward bundle and the description are made when
 * first asked for and kept.
 */
#include "game/quests/quest.h"

#include "framework/services/variables/ab_variables.h"
#include "game/ads/video_event_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/app/main.h"
#include "game/board/candy_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/profit/profit_manager.h"
#include "game/events/festival/festival_manager.h"
#include "game/events/tournament/tournament_manager.h"
#include "game/quests/quest_localization.h"
#include "game/quests/quest_manager.h"
#include "game/quests/quest_meta_data.h"
#include "game/rewards/reward_bundle.h"
#include "game/rewards/reward_kinds.h"
#include "game/rewards/reward_manager.h"
#include "game/rules/currency_rules.h"
#include "game/rules/event_rules.h"
#include "game/rules/source_rules.h"
#include "game/text/list_texts.h"
#include "game/util/collection_helper.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace game {

// ---- Life

Ptr<Quest> Quest::create(const std::string& hex)
{
	auto quest = std::make_shared<Quest>();
	// The lookup needs the unique id, which comes from the saved string, so the string is read
	// once without a definition and again with the one found.
	quest->assign_definition(nullptr, hex);
	quest->assign_definition(QuestManager::get_definition(quest->m_unique_id.get()), hex);
	return quest;
}

Ptr<Quest> Quest::create(Ptr<QuestDefinition> definition, const std::string& hex, game::QuestSource source)
{
	auto quest = std::make_shared<Quest>();
	quest->assign_definition(std::move(definition), hex);
	// Does nothing if the saved string already gave the quest a source, so a running quest keeps
	// its goal and progress.
	quest->assign_attributes(source);
	return quest;
}

void Quest::assign_definition(Ptr<game::DefinitionBase> definition, const std::string& hex)
{
	// The cast has to come before the move below, which empties the pointer. A definition of
	// another type leaves m_definition null.
	m_definition = std::dynamic_pointer_cast<QuestDefinition>(definition);
	SaveObjectBase::assign_definition(std::move(definition), hex);
}

void Quest::destroy()
{
	SaveObjectBase::destroy();
	m_definition.reset();
	m_reward_bundle.reset();
	m_description.clear();
}

// Lets getters read authored values without a null test. The blank is static because a reference
// to it is returned.
const QuestDefinition& Quest::authored() const
{
	static const QuestDefinition BLANK;
	return m_definition ? *m_definition : BLANK;
}

int32_t Quest::DefinitionWeight() const
{
	if (m_definition) m_definition->cache_weight();
	return authored().Weight();
}

// ---- Activation

void Quest::assign_attributes(game::QuestSource source)
{
	// A quest is activated once: a source that is already set blocks a second run, which would
	// wipe its progress.
	if (source == QuestSource::Invalid || !m_definition || QuestSource() != QuestSource::Invalid) return;
	m_unique_id = m_definition->UniqueID();
	m_aux_value = m_definition->AuxValue();
	m_completion_type = CompletionType::Invalid;
	m_currency_type = CurrencyType::Invalid;
	// Goal, progress and aux value must be in place before the switch, because the methods it
	// calls adjust them.
	set_Goal(m_definition->Value() * get_coefficient_value());
	m_progress = 0;
	m_progress_seen = -1;
	m_quest_source = source;
	m_time_activated = Main::CurrentTime();
	// Cleared before set_TimeExpires() is used, as that keeps the earlier time of a timed quest.
	m_time_expires = 0;

	switch (QuestType()) {
	case QuestType::AcquireCurrency:
	case QuestType::SpendCurrency: assign_values_currency(); break;
	case QuestType::MergeCandy: assign_values_merge_candy(); break;
	case QuestType::Product: assign_values_product(); break;
	case QuestType::TournamentEnroll: assign_values_tournament_enroll(); break;
	default: break;
	}
	// Comes on top of an expiry set in the switch, and the earlier one wins: a tournament limit of
	// 3600 seconds holds against a festival limit of 7200.
	if (IsFestival())
		set_TimeExpires(Main::CurrentTime() +
		                FestivalManager::get_seconds_until_state(FeatureState::Concluding));
}

// Goals are whole because update_progress() rounds progress down: a goal of 2.5 would stop it at
// 2, short of the goal.
void Quest::set_Goal(double goal) { m_goal = std::ceil(goal); }

// The authored value of a soft-currency quest is in seconds of profit.
void Quest::assign_values_currency()
{
	m_currency_type = m_definition->CurrencyType();
	// With 600 authored seconds and a profit of 50 per second the goal is 30000. The minimum of 2
	// keeps it above zero for a player without profit, who gets 1200.
	if (CurrencyType() == CurrencyType::Soft)
		set_Goal(Goal() *
		         std::max(2.0, ProfitManager::get_max_profit_per_second_no_timed_bonus(CurrencyType())));
}

// The authored level is relative to the highest candy that spawns for the player.
void Quest::assign_aux_value_candy_level()
{
	const int32_t level = AuxValue() + PlayerManager::get_candy_level_max();
	// An authored -2 with a highest level of 10 gives 8. The lower bound of 1 matters to
	// is_relevant(), which ignores an aux value of 0 or less and would then accept candies of all
	// levels.
	m_aux_value = std::max(1, std::min(level, CandyManager::NumCandyDefinitions()));
}

void Quest::assign_values_product()
{
	if (ProductType() == ProductType::Candy || ProductType() == ProductType::CandyUpgrade)
		assign_aux_value_candy_level();
	else if (ProductType() == ProductType::Habitat && HabitatType() != HabitatType::Invalid &&
	         HabitatManager::is_acquired(HabitatType()))
		update_progress(1, CompletionType::AssignValues);
}

void Quest::assign_values_tournament_enroll()
{
	set_TimeExpires(Main::CurrentTime() + TournamentManager::get_seconds_until_state(FeatureState::Scoring));
}

void Quest::assign_values_reward_via_video_event()
{
	set_TimeExpires(Main::CurrentTime() + VideoEventManager::SecondsRemaining());
	update_progress(VideoEventManager::NumVideosWatched(), CompletionType::AssignValues);
}

// The remote list names quest types and, with "Product" in front, product types: "ProductCandy,1.5".
void Quest::cache_coefficients()
{
	// The flag is set on the first call, so a later change of the variable has no effect while it
	// stays set.
	if (std::exchange(s_is_coefficients_cached, true)) return;
	const std::vector<std::string> entries =
	    StringHelper::split_list(hadrix::ABVariables::QUESTS_VALUE_COEFFICIENTS.Value());
	std::vector<std::string> products;
	// "ProductCandy,1.5" goes into the product list as "Candy,1.5".
	for (const std::string& entry : entries)
		if (entry.find("Product") != std::string::npos)
			products.push_back(StringHelper::replace(entry, "Product", ""));
	s_coefficents_quest_type = StringHelper::parse_dictionary<game::QuestType>(entries);
	s_coefficents_product_type = StringHelper::parse_dictionary<game::ProductType>(products);
}

template<class Type> static double get_coefficient(const std::map<Type, double>& coefficients, Type type)
{
	const double coefficient = CollectionHelper::value_or_default(coefficients, type);
	// A coefficient of 0 or less counts as 1, so it leaves the value it multiplies unchanged.
	return coefficient > 0 ? coefficient : 1;
}

double Quest::get_coefficient_quest_type() const
{
	cache_coefficients();
	return get_coefficient(s_coefficents_quest_type, QuestType());
}

double Quest::get_coefficient_product_type() const
{
	cache_coefficients();
	return get_coefficient(s_coefficents_product_type, ProductType());
}

// ---- Which events count

template<class E> static bool matches(E filter, E value) { return filter == E::Invalid || filter == value; }

// Lets a quest for offerwalls or videos in general accept the specific types of that family.
static bool is_in_family(IncentType family, IncentType type)
{
	return (family == IncentType::Offerwall && EnumHelper::is_offerwall(type)) ||
	       (family == IncentType::Video && EnumHelper::is_video(type));
}

bool Quest::is_relevant(const QuestMetaData* meta_data) const
{
	if (!meta_data || meta_data->QuestType != QuestType()) return false;
	const QuestMetaData& event = *meta_data;
	if (!matches(AnimalCategory(), event.AnimalCategory) ||
	    !matches(AnimalEvolutionLine(), event.AnimalEvolutionLine) ||
	    !matches(AnimalType(), event.AnimalType))
		return false;
	// Only a positive aux value filters, and AuxComparison() decides how the event's value is held
	// against it.
	if (AuxValue() > 0 && !EnumHelper::compare(event.AuxValue, AuxComparison(), AuxValue())) return false;
	if (CurrencyType() != CurrencyType::Invalid && !is_relevant(event.CurrencyType)) return false;
	if (!matches(EggType(), event.EggType) || !matches(HabitatCategory(), event.HabitatCategory) ||
	    !matches(HabitatType(), event.HabitatType))
		return false;
	// Filters that must hold for the whole family belong above this line.
	if (is_in_family(IncentType(), event.IncentType)) return true; // whatever the remaining filters say
	return matches(IncentType(), event.IncentType) && matches(LineageType(), event.LineageType) &&
	       matches(LuckyEventType(), event.LuckyEventType) && matches(ProductType(), event.ProductType) &&
	       matches(Rarity(), event.Rarity) && matches(RewardSource(), event.RewardSource) &&
	       (TierType() == TierType::Global || matches(TierType(), event.TierType));
}

bool Quest::is_relevant(game::CurrencyType currency_type) const
{
	if (currency_type == CurrencyType::Invalid) return false;
	// Premium currencies stand in for one another, so a quest for one also counts another.
	return currency_type == CurrencyType() || (EnumHelper::is_currency_premium(currency_type) &&
	                                           EnumHelper::is_currency_premium(CurrencyType()));
}

// ---- Progress

bool Quest::update_progress(double value, game::CompletionType completion_type)
{
	if (value <= 0 || IsComplete()) return false;
	// From 8 towards 10, a value of 5 gives 10. A fraction is dropped, not carried over: 3 plus
	// 0.5 stays 3.
	m_progress = std::floor(std::min(Progress() + value, Goal()));
	// Set before the event, so that listeners can read how the quest was completed.
	if (IsComplete()) m_completion_type = completion_type;
	// shared_from_this() requires a quest held by a shared pointer, as both create() methods
	// provide.
	on_quest_progress_event(shared_from_this());
	return true;
}

static float get_fraction(double progress, double goal)
{
	// The divisor is at least 1, so a goal of 0 causes no division by zero, and a negative
	// progress gives 0.
	return float(std::clamp(progress / std::max(1.0, goal), 0.0, 1.0));
}

float Quest::PercentComplete() const { return get_fraction(Progress(), Goal()); }
float Quest::PercentCompleteSeen() const { return get_fraction(ProgressSeen(), Goal()); }

// ---- Time

void Quest::set_TimeExpires(double time)
{
	// An expiry can be brought forward but not put off.
	m_time_expires = IsTimed() ? std::min(TimeExpires(), time) : time;
}
bool Quest::IsExpired() const { return IsTimed() && Main::CurrentTime() > TimeExpires(); }
double Quest::SecondsActive() const { return std::max(0.0, Main::CurrentTime() - TimeActivated()); }

double Quest::SecondsRemaining() const
{
	// An untimed quest reports SECONDS_UNLIMITED, so callers must compare with it before showing a
	// time.
	return IsTimed() ? std::max(0.0, TimeExpires() - Main::CurrentTime()) : SECONDS_UNLIMITED;
}

// ---- The reward

Ptr<RewardBundle> Quest::Rewards()
{
	if (!IsComplete()) return nullptr;
	// The bundle is kept because its content may be random, and building it on each call could
	// change the reward.
	if (!m_reward_bundle) cache_rewards();
	return m_reward_bundle;
}

// Rewards() runs first and may build the bundle, so this can't be const. IsRewardClaimed() builds
// nothing and is false while there is no bundle.
bool Quest::IsRewardAvailable() { return Rewards() && !IsRewardClaimed(); }
bool Quest::IsRewardClaimed() const { return m_reward_bundle && m_reward_bundle->IsClaimed(); }

void Quest::cache_rewards()
{
	m_reward_bundle.reset();
	if (!m_definition) return;
	m_reward_bundle = RewardManager::create_rewards_random(RewardTierType(), m_definition->RewardPool(),
	                                                       RewardSource::Quest);
	// The fallback when the definition's pool yields no bundle.
	if (!m_reward_bundle) m_reward_bundle = QuestManager::create_rewards(shared_from_this());
	if (XP() <= 0) return;

	const Ptr<RewardBase> xp = std::make_shared<RewardCurrency>(CurrencyType::XP, XP(), RewardSource::Quest);
	// XP joins the bundle or, if both sources gave nothing, forms one alone. Without XP the bundle
	// may stay null, and Rewards() then tries again on the next call.
	if (m_reward_bundle)
		m_reward_bundle->add(xp);
	else
		m_reward_bundle = std::make_shared<RewardBundle>(xp);
}

// ---- How it is shown and sorted

const std::string& Quest::Description()
{
	if (m_description.empty()) localize_strings();
	return m_description;
}

void Quest::localize_strings() { m_description = QuestLocalization::get_description(this); }

std::string Quest::SpriteName() const
{
	const bool is_habitat = QuestType() == QuestType::Product && HabitatType() != HabitatType::Invalid;
	return is_habitat ? HabitatManager::get_sprite_name_small(HabitatType()) : authored().SpriteName();
}

int32_t Quest::SortOrder() const
{
	// The percentage without its fraction, so 2 of 3 sorts as 66, with 100 as the upper limit.
	return int32_t(std::min(Progress() * 100 / std::max(1.0, Goal()), 100.0));
}
int32_t Quest::get_sort_int(SortType type) const { return type == SortType::SortOrder ? SortOrder() : 0; }

std::string Quest::get_sort_string(SortType type) const
{
	return type == SortType::DisplayName ? DisplayName : std::string();
}

} // namespace game
