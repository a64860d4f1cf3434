// Statistics: updating the counters.
#include "game/economy/statistics/statistics.h"

#include "framework/social/facebook/qv_facebook_manager.h"
#include "game/ads/incentivize_manager.h"
#include "game/animals/animal.h"
#include "game/animals/eggs/egg.h"
#include "game/animals/eggs/egg_box.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/app/main.h"
#include "game/board/board_manager.h"
#include "game/board/candy.h"
#include "game/board/candy_box.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/profit/profit_boost_manager.h"
#include "game/economy/statistics/statistic_counters.h"
#include "game/economy/wallet/currency.h"
#include "game/enums/currency_source.h"
#include "game/events/lucky/lucky_event.h"
#include "game/events/lucky/lucky_event_manager.h"
#include "game/events/tournament/tournament_manager.h"
#include "game/quests/quest.h"
#include "game/rewards/reward_base.h"
#include "game/rules/currency_rules.h"
#include "game/shop/products/animals/product_animal_gacha.h"
#include "game/shop/products/candies/product_candy.h"

#include <cmath>

namespace game {

// ---- Currencies

// Makes the acquired counter agree with the balance and the spent counter, because the wallet compares them.
static void match_acquired(const Currency& currency)
{
	// The balance should equal the start amount plus acquired minus spent, and this solves that
	// for acquired. With a balance of 120, 50 spent and a start amount of 100, the result is 70.
	const CurrencyType type = currency.CurrencyType();
	// A balance below the start amount with nothing spent would give a negative total, which max()
	// turns into 0.
	counters::acquired(type) =
	    std::max(0.0, currency.Amount() + counters::spent(type) - currency.AmountStart());
}

static void count_gain(const Currency& currency, double change)
{
	// At the limit the gain is derived from the balance instead of from the change, so the total
	// cannot run ahead of what the balance shows. The level counter is left as it is in that case.
	const CurrencyType type = currency.CurrencyType();
	if (currency.IsMaxed())
		match_acquired(currency);
	else {
		counters::acquired(type) += change;
		counters::acquired_level(type) += change;
	}
	// Needs the balance as it is after the change. Payments skip this check because they cannot
	// set a new maximum.
	if (currency.Amount() > counters::max_amount(type)) counters::max_amount(type) = currency.Amount();
}

// First books the change in the totals of its currency, then files it by source. The sign of the
// change decides between acquired and spent, and a change of 0 takes the second branch without
// effect.
void Statistics::update_currency(const Currency& currency, double change, CurrencySource source)
{
	const CurrencyType type = currency.CurrencyType();
	if (change > 0)
		count_gain(currency, change);
	else {
		// The change is zero or negative here, so subtracting it raises the total: a change of -30
		// adds 30 to spent.
		counters::spent(type) -= change;
		counters::spent_level(type) -= change;
	}

	// Returns early so that premium currency moved by the gacha does not also count as a reward.
	// The XP step below is not missed, since the type is Premium.
	if (source == CurrencySource::ProductAnimalGacha && type == CurrencyType::Premium) {
		counters::premium_gacha += change;
		return;
	}
	// Tested before is_reward(), so a refund stays out of the reward totals whatever that function
	// says of its source.
	if (source == CurrencySource::PushNotificationRefund)
		counters::premium_refund += change;
	else if (EnumHelper::is_reward(source))
		counters::acquired_reward(type) += change;
	// Both counters get the same change, but only the second starts again at a new player level.
	if (type == CurrencyType::XP) {
		counters::xp(source) += change;
		counters::xp_level(source) += change;
	}
}

// Brings the counters back in line with the balance without booking a gain or a payment.
void Statistics::patch_currency(const Currency& currency)
{
	const CurrencyType type = currency.CurrencyType();
	const double amount = currency.Amount();
	// If the balance lies below both totals, spent starts again from 0. With a balance of 50, 200
	// acquired, 180 spent and a start amount of 0, spent becomes 0 and acquired 50. With only 40
	// spent, that value stays and acquired becomes 90. Rounding down keeps a mere fraction from
	// triggering this: 50.2 is not below floor(50.9).
	if (amount < std::floor(counters::acquired(type)) && amount < std::floor(counters::spent(type)))
		counters::spent(type) = 0;
	// Must follow the correction of spent, because the new acquired total is computed from it.
	match_acquired(currency);
}

// ---- Events of other managers

static void count_acquired_animal(const Animal& animal)
{
	// The three counters move together and use one lineage, so that the figures by category and by
	// type add up to the figure of the lineage.
	const LineageType lineage = LineageManager::ActiveLineageType();
	counters::animals_acquired(lineage) += 1;
	counters::animals_of_category(lineage, animal.AnimalCategory()) += 1;
	counters::animals_of_type(lineage, animal.AnimalType()) += 1;
}

static void on_animal_acquired_listener(const std::shared_ptr<Animal>& animal)
{
	if (animal) count_acquired_animal(*animal);
}

// An evolution also counts as an acquisition, filed under the type the animal reports at the time
// of the event. The two types passed along are not used.
static void on_animal_evolved_listener(const std::shared_ptr<Animal>& animal, AnimalType, AnimalType)
{
	if (!animal) return;
	count_acquired_animal(*animal);
	counters::animals_evolved(animal->AnimalEvolutionLine()) += 1;
}

static void on_candy_box_created_listener(BoardSocket&, const std::shared_ptr<CandyBox>& box)
{
	// Boxes from other sources leave this total alone.
	if (box && box->CandySource() == CandySource::Random) counters::random_candy_boxes += 1;
}

static void on_egg_box_created_listener(BoardSocket&, const std::shared_ptr<EggBox>& box)
{
	if (!box) return;
	if (box->EggSource() == EggSource::Random) counters::random_egg_boxes += 1;
	// Raises the own type as well and sets it to 0 afterwards. In the reverse order the type just
	// received would read 1 instead of 0. Boxes of every source take part, not just random ones.
	for (const EggType type : EnumList::all<EggType>())
		if (!EnumHelper::is_invalid(type)) counters::eggs_skipped(type) += 1;
	counters::eggs_skipped(box->EggType()) = 0;
}

// Takes the lineage from the animal, but the type from the egg. If either is null, none of the
// three counters moves, which keeps them consistent.
static void on_egg_hatched_listener(const std::shared_ptr<Egg>& egg, const std::shared_ptr<Animal>& animal,
                                    bool)
{
	if (!egg || !animal) return;
	counters::animals_hatched(animal->LineageType()) += 1;
	counters::eggs_hatched(egg->EggType()) += 1;
	counters::eggs_hatched_on_level(PlayerManager::Level(), egg->EggType()) += 1;
}

static void on_egg_incubation_listener(const std::shared_ptr<Egg>& egg)
{
	if (egg) counters::eggs_incubated(egg->EggType()) += 1;
}

// The request type arrives as text and is compared with the name of the currency. The list of
// strings is ignored, so one request adds 1 however long that list is.
static void on_app_request_completed_listener(const std::vector<std::string>&, const std::string& type)
{
	if (type == EnumHelper::get_string(CurrencyType::RewardKey)) counters::reward_key_requests += 1;
}

// Counts completions and points separately, for the lifetime and for the level. Two completions
// worth 10 and 15 points give 2 and 25.
static void on_incent_complete_listener(IncentType type, int32_t points)
{
	counters::incents(type) += 1;
	counters::incents_level(type) += 1;
	counters::incent_points(type) += points;
	counters::incent_points_level(type) += points;
}

static void on_lucky_event_claimed_listener(const std::shared_ptr<LuckyEvent>& event)
{
	if (event) counters::lucky_events(event->LineageType()) += 1;
}

static void on_player_level_changed_listener(int32_t, int32_t)
{
	// Clears the level counters alone. Their lifetime counterparts go on, and the start time is
	// taken anew so that SecondsCurrentLevel() begins at 0.
	counters::acquired_level.reset();
	counters::spent_level.reset();
	counters::xp_level.reset();
	counters::incents_level.reset();
	counters::incent_points_level.reset();
	counters::seconds_level_start = Main::SecondsInGame();
}

// One purchase raises both the total of the lineage and the total of its tier. The price is
// ignored here, since currency changes reach the counters through update_currency().
static void on_product_animal_gacha_purchased_listener(ProductAnimalGacha& product, const CurrencyDelta&,
                                                       PurchaseType, ValidationBehavior*)
{
	counters::gacha_spins(product.LineageType()) += 1;
	counters::gacha_spins_of_tier(product.LineageType(), product.TierType()) += 1;
}

static void on_product_candy_purchased_listener(ProductCandy&, const Ptr<Candy>& candy, const CurrencyDelta&,
                                                PurchaseType, ValidationBehavior*)
{
	if (!candy) return;
	counters::candies_bought += 1;
	counters::candies_bought_of_level(candy->Level()) += 1;
}

static void on_profit_boost_activated_listener(LineageType lineage, ProfitBoostSource)
{
	counters::profit_boosts(lineage) += 1;
	// The bonus state is read while the event is handled, so a bonus is counted only together with
	// a boost and cannot exceed the boosts.
	if (ProfitBoostManager::get_bonus_state(lineage) == ProfitBoostBonusState::Active)
		counters::profit_boost_bonuses(lineage) += 1;
}

static void on_quest_progress_listener(const std::shared_ptr<Quest>& quest)
{
	// The event reports progress, so unfinished quests are dropped here. The totals rely on a
	// finished quest being reported once.
	if (!quest || !quest->IsComplete()) return;
	counters::quests += 1;
	counters::quests_level += 1;
	counters::quests_of_category(quest->QuestCategory()) += 1;
	counters::quests_of_type(quest->QuestType()) += 1;
}

static void on_reward_claimed_listener(const std::shared_ptr<RewardBase>& reward)
{
	if (!reward) return;
	counters::rewards += 1;
	counters::rewards_of_source(reward->RewardSource()) += 1;
	counters::rewards_of_tier(reward->TierType()) += 1;
	// The percentile comes from the tournament manager at the moment of the claim, not from the
	// reward.
	if (reward->RewardSource() == RewardSource::Tournament)
		counters::percentiles(TournamentManager::Percentile()) += 1;
}

// Events raised before this call are not counted. Currency changes need no listener because the
// wallet calls update_currency() and patch_currency() directly.
void Statistics::setup()
{
	listen<&on_animal_acquired_listener>(Animal::on_animal_acquired_event);
	listen<&on_animal_evolved_listener>(Animal::on_animal_evolved_event);
	listen<&on_candy_box_created_listener>(BoardManager::on_candy_box_created_event);
	listen<&on_egg_box_created_listener>(BoardManager::on_egg_box_created_event);
	listen<&on_egg_hatched_listener>(Egg::on_egg_hatched_event);
	listen<&on_egg_incubation_listener>(Egg::on_egg_incubation_event);
	listen<&on_app_request_completed_listener>(hadrix::QVFacebookManager::on_app_request_completed_event);
	listen<&on_incent_complete_listener>(IncentivizeManager::on_incent_complete_event);
	listen<&on_lucky_event_claimed_listener>(LuckyEventManager::on_lucky_event_claimed_event);
	listen<&on_player_level_changed_listener>(PlayerManager::on_player_level_changed_event);
	listen<&on_product_animal_gacha_purchased_listener>(
	    ProductAnimalGacha::on_product_animal_gacha_purchased_event);
	listen<&on_product_candy_purchased_listener>(ProductCandy::on_product_candy_purchased_event);
	listen<&on_profit_boost_activated_listener>(ProfitBoostManager::on_profit_boost_activated_event);
	listen<&on_quest_progress_listener>(Quest::on_quest_progress_event);
	listen<&on_reward_claimed_listener>(RewardBase::on_reward_claimed_event);
}

} // namespace game
