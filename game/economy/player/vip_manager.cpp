/*
 * Turns purchases and granted VIP hours into points and running time, and reads the player's
 * benefits from a table of levels. Currency events drive it: a premium purchase adds points and a
 * week, a change of points raises the saved level, and granted hours move from the wallet into the
 * saved end time. The getters combine that level and end time with the table, which comes from
 * Data(); without a table the level and its values read as 0. setup has to run first, as it
 * registers the listeners.
 */
#include "game/economy/player/vip_manager.h"

#include "game/ads/incentivize_manager.h"
#include "game/app/main.h"
#include "game/base/saved_time.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/wallet/currency.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/rewards/reward_kinds.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/real_money/product_currency_premium.h"
#include "game/util/time_helper.h"

namespace game {

static constexpr double POINTS_WITH_FIRST_TIME = 10; // VIP time is of no use at level 0.
static constexpr double SECONDS_PER_PURCHASE = TimeHelper::SECONDS_IN_DAYS_07;
static constexpr double SECONDS_AT_MAX_LEVEL = 365 * TimeHelper::SECONDS_IN_DAYS_01;

static Saved<int32_t> s_vip_level{"VIPManager::Level"};
static SavedTime s_time_end{"VIPManager::TimeEnd", unlimited};

static double get_points() { return CurrencyManager::get_amount(CurrencyType::VIP); }

static void add_time(double seconds)
{
	// Running time is extended from its end, so purchases add up: with two days left, a purchase
	// leaves nine. Below the top level, time that has run out starts again from now.
	s_time_end = (VIPManager::SecondsRemaining() > 0 ? s_time_end.get() : Main::CurrentTime()) + seconds;
}

// A save without a level may be older than VIP, so earlier purchases are credited.
static void credit_earlier_purchases()
{
	CurrencyManager::add_amount(CurrencyType::VIP, ProductManager::get_lifetime_currency_premium_purchased(),
	                            CurrencySource::VIP);
	for (int32_t level = VIPManager::Level(); level <= VIPManager::MaxLevel(); ++level)
		if (get_points() > VIPManager::get_required_points(level)) VIPManager::set_Level(level);
}

void VIPManager::setup()
{
	add_listeners();
	if (!s_vip_level.is_stored()) credit_earlier_purchases();
	// A level once reached stays earned, also when an update has raised its points since.
	CurrencyManager::add_amount(CurrencyType::VIP, get_required_points(Level()) - get_points(),
	                            CurrencySource::ObjectiveSkipped);
}

void VIPManager::add_listeners()
{
	// Dropping the old subscriptions first lets setup run again without counting a purchase twice.
	stop_listening();
	listen<&on_product_currency_premium_purchased_listener>(
	    ProductCurrencyPremium::on_product_currency_premium_purchased_event);
	listen<&on_currency_vip_changed_listener>(Currency::on_currency_vip_changed_event);
	listen<&on_currency_vip_time_changed_listener>(Currency::on_currency_vip_time_changed_event);
}

void VIPManager::on_currency_vip_changed_listener()
{
	// Climbs through every level the points now cover: from level 1, points enough for level 3 set
	// 2 and then 3. Levels below the current one are not looked at, so losing points does not
	// lower it.
	for (int32_t level = Level() + 1; level <= MaxLevel(); ++level) {
		if (get_points() < get_required_points(level)) continue;
		set_Level(level);
		s_is_new_level = true;
	}
}

// Emptying the balance raises this event again, so the listener is off meanwhile.
void VIPManager::on_currency_vip_time_changed_listener(Currency&, double hours, CurrencySource source)
{
	stop_listening<&on_currency_vip_time_changed_listener>(Currency::on_currency_vip_time_changed_event);
	CurrencyManager::remove_all(CurrencyType::VIPTime, CurrencySource::VIP);
	if (get_points() < 1) CurrencyManager::add_amount(CurrencyType::VIP, POINTS_WITH_FIRST_TIME, source);
	add_time(hours * TimeHelper::SECONDS_IN_HOURS_01);
	listen<&on_currency_vip_time_changed_listener>(Currency::on_currency_vip_time_changed_event);
}

void VIPManager::on_product_currency_premium_purchased_listener(ProductCurrencyPremium& product, PurchaseType,
                                                                ValidationBehavior*)
{
	CurrencyManager::add_amount(CurrencyType::VIP, product.get_amount(), CurrencySource::IAP);
	add_time(SECONDS_PER_PURCHASE);
}

// ---- The level

int32_t VIPManager::MaxLevel() { return Data() ? int32_t(Data()->m_levels.size()) - 1 : -1; }
// A saved level above the table reads as the top one but stays stored. Without a table MaxLevel is
// -1 and this gives 0, so IsMaxLevel is false; std::clamp would be undefined with such a range.
int32_t VIPManager::Level() { return std::max(0, std::min(s_vip_level.get(), MaxLevel())); }

void VIPManager::set_Level(int32_t level)
{
	// A lower level is stored as readily as a higher one; it is the climbing loops that keep the
	// level from falling.
	if (get_level(level)) s_vip_level = level;
}

const VIPLevel* VIPManager::get_level(int32_t level)
{
	// Without a table MaxLevel is -1, so the range check fails before Data() is dereferenced.
	return level >= 0 && level <= MaxLevel() ? &Data()->m_levels[size_t(level)] : nullptr;
}

int32_t VIPManager::RequiredPoints()
{
	return IsMaxLevel() ? INT32_MAX : get_required_points(Level() + 1) - get_required_points(Level());
}

double VIPManager::Progress()
{
	// With levels at 100 and 250 points, a player with 175 has (175 - 100) / 150 = 0.5.
	return IsMaxLevel() ? 1 : (get_points() - get_required_points(Level())) / RequiredPoints();
}

// At the top level this may lie in the past, as SecondsRemaining does not consult it there.
double VIPManager::EndTime() { return s_time_end; }

double VIPManager::SecondsRemaining()
{
	return IsMaxLevel() ? SECONDS_AT_MAX_LEVEL : EndTime() - Main::CurrentTime();
}

// ---- The benefits

double VIPManager::CoefficientOfflineProfit()
{
	// The level outlives the time: once time runs out this is 0, and new time brings the same
	// level's value back.
	return SecondsRemaining() > 0 ? get_coefficient_offline_profit(Level()) : 0;
}

int32_t VIPManager::NumRewardKey() { return SecondsRemaining() > 0 ? get_num_reward_keys(Level()) : 0; }
double VIPManager::SecondsLuckyEvent()
{
	return SecondsRemaining() > 0 ? get_seconds_lucky_event(Level()) : 0;
}

int32_t VIPManager::get_required_points(int32_t level)
{
	return get_level(level) ? get_level(level)->RequiredPoints() : 0;
}

double VIPManager::get_coefficient_currency_premium(int32_t level)
{
	return get_level(level) ? get_level(level)->CoefficientCurrencyPremium() : 0;
}

double VIPManager::get_coefficient_offline_profit(int32_t level)
{
	return get_level(level) ? get_level(level)->CoefficientOfflineProfit() : 0;
}

int32_t VIPManager::get_num_reward_keys(int32_t level)
{
	return get_level(level) ? get_level(level)->NumRewardKey() : 0;
}

double VIPManager::get_seconds_lucky_event(int32_t level)
{
	return get_level(level) ? get_level(level)->SecondsLuckyEvent() : 0;
}

// ---- The video

bool VIPManager::IsIncentAvailable()
{
	if (IsMaxLevel() || PlayerManager::Level() < VIDEO_LEVEL_REQUIREMENT ||
	    !IncentivizeManager::is_available(IncentType::Video))
		return false;
	// The latest of the three decides, so one recent purchase, offerwall or video is enough.
	const double latest = std::max({ProductManager::LastPurchaseTime(), IncentivizeManager::TimeOfferwall(),
	                                IncentivizeManager::TimeVideo()});
	return Main::CurrentTime() - latest <= VIDEO_COOLDOWN;
}

Ptr<RewardCurrency> VIPManager::create_reward(IncentType)
{
	if (!Data() || !IsIncentAvailable()) return nullptr;
	const auto definition = WeightedObjectHelper::get_random_weighted_entry(Data()->m_incent_rewards);
	return definition ? std::make_shared<RewardCurrency>(definition, RewardSource::VideoVIP) : nullptr;
}

} // namespace game
