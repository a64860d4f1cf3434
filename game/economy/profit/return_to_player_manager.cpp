#include "game/economy/profit/return_to_player_manager.h"

#include "framework/runtime/numbers/random_helper.h"
#include "framework/services/variables/ab_variables.h"
#include "game/animals/animal.h"
#include "game/app/main.h"
#include "game/base/saved_time.h"
#include "game/board/board_manager.h"
#include "game/board/candy.h"
#include "game/board/candy_box.h"
#include "game/board/candy_manager.h"
#include "game/board/candy_weight.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/profit/profit_manager.h"
#include "game/economy/wallet/currency_box.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/economy/wallet/currency_weight.h"
#include "game/enums/currency_source.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/candies/product_candy.h"
#include "game/shop/products/currencies/product_currency_soft.h"
#include "game/text/list_texts.h"

#include <algorithm>
#include <cmath>

namespace game {

using hadrix::ABVariables;
using hadrix::RandomHelper;

static Saved<double> s_spent{"ReturnToPlayerManager::CurrencySoftSpent"};
static Saved<double> s_returned{"ReturnToPlayerManager::CurrencySoftReturned"};
static Saved<double> s_accumulated{"ReturnToPlayerManager::CurrencySoftAccumulated"};
static Saved<double> s_actual{"ReturnToPlayerManager::CurrencySoftActual"};
static Saved<double> s_theoretical{"ReturnToPlayerManager::CurrencySoftTheoretical"};
static Saved<double> s_balance_session_previous{"ReturnToPlayerManager::CurrencySoftSessionPrevious"};
static SavedTime s_time_session_previous{"ReturnToPlayerManager::TimeSessionPrevious", in_past};
static SavedTime s_time_available{"ReturnToPlayerManager::TimeAvailable",
                                  within(&ReturnToPlayerManager::SpawnSecondsMax)};
static SavedTime s_time_spawned{"ReturnToPlayerManager::TimeSpawned", in_past};
static Saved<int32_t> s_previous_candy_level{"ReturnToPlayerManager::PreviousCandyLevel", 0, {.min = 0}};

static std::vector<ReturnToPlayerManager::RewardWeight> s_reward_weights;
static std::vector<CandyWeight> s_candy_weights;      // levels above the candy last bought
static std::vector<CurrencyWeight> s_premium_weights; // amounts
static std::vector<CurrencyWeight> s_soft_weights;    // candy levels above the quick-buy, whose price is paid

static double get_balance() { return CurrencyManager::get_amount(CurrencyType::Soft); }

static double get_price(const Ptr<CandyDefinition>& definition)
{
	return ProductCandy::calculate_price_amount(definition, CurrencyType::Soft, /*num_candy=*/1);
}

static Ptr<CandyDefinition> get_candy_above(int32_t level, int32_t delta)
{
	return CandyManager::get_definition_clamped(
	    int32_t(std::clamp<int64_t>(int64_t(level) + delta, 1, INT32_MAX)));
}

// ---- Values

double ReturnToPlayerManager::CurrencySoftSpent() { return s_spent; }
double ReturnToPlayerManager::CurrencySoftReturned() { return s_returned; }
double ReturnToPlayerManager::CurrencySoftAccumulated() { return s_accumulated; }
double ReturnToPlayerManager::SecondsRemaining()
{
	return std::max(0.0, s_time_available - Main::CurrentTime());
}
bool ReturnToPlayerManager::IsUnlocked() { return PlayerManager::Level() >= PlayerLevelRequirement(); }
double ReturnToPlayerManager::Ratio() { return ABVariables::RETURN_TO_PLAYER_RATIO.Value(); }
float ReturnToPlayerManager::SpawnSecondsMin() { return ABVariables::RETURN_TO_PLAYER_SPAWN_SECONDS_MIN; }
float ReturnToPlayerManager::SpawnSecondsMax() { return ABVariables::RETURN_TO_PLAYER_SPAWN_SECONDS_MAX; }
int32_t ReturnToPlayerManager::PlayerLevelRequirement()
{
	return ABVariables::RETURN_TO_PLAYER_LEVEL_REQUIREMENT;
}

int32_t ReturnToPlayerManager::SessionRequirementTheoretical()
{
	return Data() ? Data()->m_session_requirement_theoretical : 0;
}

double ReturnToPlayerManager::CoefficientsCurrencyDecreaser()
{
	return ABVariables::RETURN_TO_PLAYER_COEFFICIENT_REWARD_DECREASER.Value();
}

double ReturnToPlayerManager::CoefficientsProductCandyPrice()
{
	return ABVariables::RETURN_TO_PLAYER_COEFFICIENT_PRODUCT_CANDY_PRICE.Value();
}

// ---- What counts as spent and as returned

struct ReturnToPlayerManager::Listeners {
	static void add()
	{
		stop_listening();
		listen<&on_animal_feed>(Animal::on_animal_feed_event);
		listen<&on_candy_box_created>(BoardManager::on_candy_box_created_event);
		listen<&on_currency_box_created>(BoardManager::on_currency_box_created_event);
		listen<&evaluate_next_frame>(BoardManager::on_candy_merged_event);
		listen<&evaluate_next_frame>(CandyManager::on_candy_sold_event);
		listen<&refresh>(Main::on_main_session_changed_event);
		listen<&on_player_level_changed>(PlayerManager::on_player_level_changed_event);
		listen<&on_product_candy_purchased>(ProductCandy::on_product_candy_purchased_event);
		listen<&on_product_currency_soft_purchased>(
		    ProductCurrencySoft::on_product_currency_soft_purchased_event);
	}

	static void on_animal_feed(const Ptr<Animal>& animal, const Ptr<Candy>& candy)
	{
		if (!animal || !candy) return;
		const double extra =
		    (PlayerManager::get_feed_boost_coefficient() - 1) * animal->ProfitPerSecondNoTimedBonus();
		s_returned += PlayerManager::get_feed_boost_seconds(candy) * extra;
		evaluate_next_frame();
	}

	static void settle(double value)
	{
		s_accumulated -= value;
		s_returned += value;
		s_time_spawned = Main::CurrentTime();
	}

	static void on_candy_box_created(BoardSocket&, const Ptr<CandyBox>& box)
	{
		if (!box || box->CandySource() != CandySource::ReturnToPlayer) return;
		const double price = get_price(box->Definition());
		settle(price);
		s_spent += price;
		s_pending_candy = nullptr;
	}

	static void on_currency_box_created(BoardSocket&, const Ptr<CurrencyBox>& box)
	{
		if (!box || box->CurrencySource() != CurrencySource::ReturnToPlayer) return;
		if (box->IsCurrencyPremium())
			settle(box->Amount() * ProductManager::get_amount_currency_soft_per_currency_premium());
		else
			settle(box->IsCurrencySoft() ? box->Amount() : 0);
		s_pending_currency.reset();
	}

	static void on_player_level_changed(int32_t previous, int32_t level)
	{
		if (previous < PlayerLevelRequirement() && PlayerLevelRequirement() <= level) refresh();
	}

	static void on_product_candy_purchased(ProductCandy&, const Ptr<Candy>& candy, const CurrencyDelta& price,
	                                       PurchaseType, ValidationBehavior*)
	{
		if (!candy) return;
		s_previous_candy_level = candy->Level();
		s_spent += price.Amount();
		evaluate_next_frame();
	}

	static void on_product_currency_soft_purchased(ProductCurrencySoft&, const CurrencyDelta&,
	                                               PurchaseType type, ValidationBehavior*)
	{
		if (type == PurchaseType::Free) s_returned += ProductManager::get_amount_currency_soft_free();
	}
};

// ---- Setting up

// Reads entries of "value,weight". The leading arguments go to each entry's constructor.
template<class Weight, class... Leading>
static std::vector<Weight> parse_pool(const std::string& text, Leading... leading)
{
	std::vector<Weight> pool;
	for (const std::string& entry : StringHelper::split_list(text)) {
		const std::vector<std::string> fields = StringHelper::split_list_entry(entry);
		if (fields.empty()) continue;
		const std::optional<int32_t> value = engine::parse_int(fields.front());
		const std::optional<int32_t> weight = engine::parse_int(fields.back());
		if (value && weight) pool.emplace_back(leading..., *value, *weight);
	}
	return pool;
}

void ReturnToPlayerManager::setup()
{
	Listeners::add();
	s_reward_weights = {{RewardType::Candy, ABVariables::RETURN_TO_PLAYER_WEIGHTS_CANDY},
	                    {RewardType::CurrencyPremium, ABVariables::RETURN_TO_PLAYER_WEIGHTS_CURRENCY_PREMIUM},
	                    {RewardType::CurrencySoft, ABVariables::RETURN_TO_PLAYER_WEIGHTS_CURRENCY_SOFT}};
	s_candy_weights = parse_pool<CandyWeight>(ABVariables::RETURN_TO_PLAYER_WEIGHTS_CANDY_LEVEL);
	s_premium_weights = parse_pool<CurrencyWeight>(
	    ABVariables::RETURN_TO_PLAYER_WEIGHTS_CURRENCY_PREMIUM_AMOUNT, CurrencyType::Premium);
	s_soft_weights = parse_pool<CurrencyWeight>(ABVariables::RETURN_TO_PLAYER_WEIGHTS_CURRENCY_SOFT_AMOUNT,
	                                            CurrencyType::Soft);
}

// ---- Sessions

void ReturnToPlayerManager::refresh()
{
	if (!IsUnlocked()) return;
	evaluate_session();
	evaluate_initial();
	start_coroutine(measure_routine(), s_coroutine_measure);
}

// Earning less than the reference counts as spending; earning more takes a part of the surplus off again.
void ReturnToPlayerManager::evaluate_session()
{
	if (Main::Session() < SessionRequirementTheoretical()) return;
	const double gained = get_balance() - s_balance_session_previous;
	const double expected =
	    s_theoretical + ProfitManager::OfflineSeconds() * PlayerManager::get_theoretical_profit_per_second();
	if (gained < expected) s_spent += expected - gained;
	if (gained > expected) s_spent -= (gained - expected) * CoefficientsCurrencyDecreaser();
	s_balance_session_previous = get_balance();
	s_time_session_previous = Main::CurrentTime();
}

// A large debt is paid at once, as the candy price that is closest to it. The top candy is not considered.
void ReturnToPlayerManager::evaluate_initial()
{
	const double debt = s_accumulated;
	if (debt < get_price(CandyManager::DefinitionMax()) * CoefficientsProductCandyPrice()) return;
	std::optional<double> closest;
	for (int32_t level = 1; level < CandyManager::NumCandyDefinitions(); ++level) {
		const double price = get_price(CandyManager::get_definition(level));
		if (!closest || std::abs(price - debt) < std::abs(*closest - debt)) closest = price;
	}
	if (closest > 0.0)
		s_pending_currency.emplace(CurrencyType::Soft, *closest, CurrencySource::ReturnToPlayer);
}

// Adds up the real and the reference income, unless an earlier session has measured a gain already.
engine::Routine ReturnToPlayerManager::measure_routine()
{
	while (s_actual > 0) co_await engine::after(1);

	const int32_t level = PlayerManager::Level();
	double profit_per_second = PlayerManager::get_theoretical_profit_per_second();
	for (;;) {
		const double balance = get_balance();
		const double time = Main::CurrentTime();
		co_await engine::after(1);
		s_actual += get_balance() - balance;
		// The game clock can jump back when the player puts the device's clock right.
		s_theoretical += std::max(0.0, Main::CurrentTime() - time) * profit_per_second;
		if (PlayerManager::Level() != level)
			profit_per_second = PlayerManager::get_theoretical_profit_per_second();
	}
}

// ---- Choosing an item

void ReturnToPlayerManager::evaluate()
{
	if (!IsUnlocked()) return;
	if (IsPending() || BoardManager::get_num_empty_sockets() < EmptySocketRequirement())
		return wait_to_call(evaluate, s_wait_to_evaluate, POLL_RATE);

	const double spent = s_spent;
	const double returned = s_returned;
	if (spent >= returned && spent != 0 && returned / spent <= Ratio())
		s_accumulated = spent * Ratio() - returned;
	if (s_accumulated <= 0) return;

	const RewardWeight* const kind = WeightedObjectHelper::get_random_weighted_entry(s_reward_weights);
	if (!kind) return;
	if (kind->RewardType() == RewardType::Candy) build_candy(/*is_weighted=*/true);
	if (kind->RewardType() == RewardType::CurrencyPremium) build_currency_premium(/*is_weighted=*/true);
	if (kind->RewardType() == RewardType::CurrencySoft) build_currency_soft(/*is_weighted=*/true);
	if (IsPending())
		s_time_available = Main::CurrentTime() + RandomHelper::random(SpawnSecondsMin(), SpawnSecondsMax());
}

template<class Weight> static const Weight* draw(std::vector<Weight>& pool, bool is_weighted)
{
	if (is_weighted) return WeightedObjectHelper::get_random_weighted_entry(pool);
	return pool.empty() ? nullptr : &pool[size_t(RandomHelper::random(0, int32_t(pool.size())))];
}

void ReturnToPlayerManager::build_candy(bool is_weighted)
{
	if (const CandyWeight* const entry = draw(s_candy_weights, is_weighted))
		s_pending_candy = get_candy_above(s_previous_candy_level, entry->LevelDelta());
}

void ReturnToPlayerManager::build_currency_premium(bool is_weighted)
{
	if (const CurrencyWeight* const entry = draw(s_premium_weights, is_weighted))
		s_pending_currency.emplace(CurrencyType::Premium, entry->Value(), CurrencySource::ReturnToPlayer);
}

void ReturnToPlayerManager::build_currency_soft(bool is_weighted)
{
	const CurrencyWeight* const entry = draw(s_soft_weights, is_weighted);
	const double amount = entry ? get_price(get_candy_above(CandyManager::QuickBuy(), entry->Value())) : 0;
	if (amount > 0) s_pending_currency.emplace(CurrencyType::Soft, amount, CurrencySource::ReturnToPlayer);
}

} // namespace game
