#include "tests/support/simulated_player.h"

#include "engine/content/document.h"
#include "engine/content/resources.h"
#include "engine/core/loop.h"
#include "engine/core/random.h"
#include "engine/ui/touch/button.h"
#include "engine/values/date.h"
#include "game/animals/animal.h"
#include "game/animals/animal_manager.h"
#include "game/animals/eggs/egg.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/animals/eggs/ui/screen_egg_hatch.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/app/main.h"
#include "game/board/board_manager.h"
#include "game/board/board_socket.h"
#include "game/board/candy.h"
#include "game/board/candy_manager.h"
#include "game/board/ui/widget_board_box.h"
#include "game/board/ui/widget_board_socket.h"
#include "game/board/ui/widget_egg.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/profit/profit_manager.h"
#include "game/economy/ui/popup_welcome_back.h"
#include "game/economy/ui/screen_player_level_up.h"
#include "game/economy/wallet/currency.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/enums/ui_source.h"
#include "game/events/festival/festival_manager.h"
#include "game/events/festival/ui/screen_festival_objectives.h"
#include "game/events/gacha/animal_gacha_manager.h"
#include "game/events/gacha/ui/screen_animal_gacha.h"
#include "game/events/gacha/ui/widget_product_animal_gacha.h"
#include "game/events/lucky/ui/flyoff_lucky_event_tap.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/habitat_ui/habitat/widget_habitat_complete.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/hud/screens/screen_map.h"
#include "game/quests/objectives/meta_objective.h"
#include "game/rewards/daily/daily_reward_manager.h"
#include "game/rewards/daily/popup_daily_reward.h"
#include "game/rewards/wheel/fortune_wheel_manager.h"
#include "game/rewards/wheel/screen_fortune_wheel.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/animals/product_animal.h"
#include "game/shop/products/animals/product_animal_gacha.h"
#include "game/shop/products/candies/product_candy.h"
#include "game/shop/products/currencies/product_currency_soft.h"
#include "game/shop/ui/products/widget_product_candy_quick_buy.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_manager.h"
#include "tests/support/player.h"

#include <algorithm>
#include <cmath>

using namespace game;
using engine::Date;

static constexpr double SECONDS_A_STEP = 1;
// Routines that wait for several frames in a row take longer with long frames, so the measured pace errs on
// the slow side.
static constexpr double SECONDS_A_FRAME = 0.5;
static constexpr double SECONDS_BETWEEN_CHOICES = 20;
static constexpr double SECONDS_BETWEEN_FAILED_SPINS = 3600;
// A player who makes a move every second spreads savings over this many candies.
static constexpr double PURCHASES_FROM_SAVINGS = 100;
static constexpr double MOVES_A_PURCHASE = 3;
static constexpr int32_t STARTER_PACK_LEVEL = 6;

static double balance(CurrencyType type) { return CurrencyManager::get_amount(type); }

// ---- Time

SimulatedPlayer::SimulatedPlayer(uint32_t seed, const Habits& habits) : m_habits(habits)
{
	// A template that another thread reads would arrive after a varying number of frames.
	for (const std::string& path : engine::content_files("", ".xml")) engine::Document::load(path);
	Date::set_utc_now(Date::parse("2027-01-04T08:00:00"));
	engine::Random::global().set_seed(seed);
	Currency::on_currency_added_event.add<&SimulatedPlayer::on_coins_added>(this);
	while (!Main::IsGamePlayable() && m_seconds < 60) pass(1 / 60.0);
	record_progress();
}

void SimulatedPlayer::pass(double seconds)
{
	m_seconds += seconds;
	Date::set_utc_now(Date::utc_now().add_seconds(seconds));
	engine::Loop::current().step(float(seconds));
}

void SimulatedPlayer::play(double seconds)
{
	for (const double end = m_seconds + seconds; m_seconds < end;) {
		const bool is_time_to_move = m_seconds >= m_next_move;
		if (is_time_to_move) m_next_move = m_seconds + m_habits.seconds_a_move;
		const bool is_useful = is_time_to_move && move();
		m_num_moves += is_useful;
		m_wait = is_useful ? 0 : m_wait + SECONDS_A_STEP;
		m_longest_wait = std::max(m_longest_wait, m_wait);
		measure_prices();
		for (double passed = 0; passed < SECONDS_A_STEP; passed += SECONDS_A_FRAME) pass(SECONDS_A_FRAME);
		record_progress();
	}
}

void SimulatedPlayer::stay_away(double seconds)
{
	engine::Loop::current().pause(true);
	Player::step();
	m_seconds += seconds;
	Date::set_utc_now(Date::utc_now().add_seconds(seconds));
	engine::Loop::current().skip(seconds);
	engine::Loop::current().pause(false);
	Player::step(5);
	m_wait = 0;
}

// ---- Screens and popups

// Returns the first button inside the piece that calls the action and can be touched, or null.
static engine::UIButton* touchable_button(InterfacePiece& piece, std::string_view action)
{
	for (InterfacePiece* const part : piece.object().all_in_children<InterfacePiece>(/*with_inactive=*/false))
		for (engine::UIButton* const button : part->get_buttons(action))
			if (button->object().active_in_hierarchy() && button->is_interactable()) return button;
	return nullptr;
}

static bool click(InterfacePiece& piece, std::string_view action)
{
	engine::UIButton* const button = touchable_button(piece, action);
	if (button) button->OnClick();
	return button;
}

// Presses the back key. Returns false, because the game may ignore it, and a screen that never closes must
// count as a wait.
static bool go_back()
{
	Player::tap(engine::Key::Escape);
	return false;
}

// Returns false, as changing the screen is no useful move.
static bool go_to_habitat()
{
	ScreenManager::show<ScreenHabitat>({UISource::HUDBottomButtonHabitat});
	return false;
}

static bool has_spin()
{
	return FortuneWheelManager::IsUnlocked() && balance(CurrencyType::TokenFortuneWheel) >= 1;
}

// ---- The shop, the gacha and the festival

// Returns the free cash bundle, or else the first missing animal that the treats pay for, or null.
static ProductBase* wanted_product()
{
	if (!ProductManager::IsShopUnlocked()) return nullptr;
	for (ProductCurrencySoft* const bundle : ProductManager::get<ProductCurrencySoft>())
		if (bundle->is_free_available(ProductManager::ShopLevel()) && bundle->IsAvailable()) return bundle;
	for (ProductAnimal* const animal : ProductManager::get_active_product_animals_unacquired())
		if (animal->IsAvailable() && animal->IsAffordable()) return animal;
	return nullptr;
}

// Returns true if the tap bought the widget's product.
static bool buy_from(WidgetProductBase& widget)
{
	const ProductBase* const product = widget.Product();
	const int32_t num_purchases = product->NumPurchases();
	return click(widget, "on_purchase_click") && product->NumPurchases() > num_purchases;
}

static bool move_in_shop(ScreenShop& shop)
{
	const ProductBase* const product = wanted_product();
	if (!product) return go_to_habitat();
	if (WidgetProductBase* const widget = shop.get_widget(product)) return buy_from(*widget);
	shop.snap_to_data(product);
	return false;
}

// With gems to waste, a player buys draws of either tier. The game refuses one that could bring nobody new.
static bool is_worth_gems(TierType tier, const Habits& habits)
{
	return habits.spends_gems && (habits.spends_money || tier == TierType::Bronze) &&
	       AnimalGachaManager::can_award_new(tier);
}

static bool is_wanted(const ProductAnimalGacha& spin, const Habits& habits)
{
	return spin.IsFree() ||
	       ((spin.IsPriceToken() || is_worth_gems(spin.TierType(), habits)) && spin.IsAffordable());
}

bool SimulatedPlayer::has_gacha_spin() const
{
	return AnimalGachaManager::IsUnlocked() &&
	       (ProductManager::num_purchases<ProductAnimalGacha>() == 0 ||
	        std::ranges::any_of(ProductManager::get<ProductAnimalGacha>(),
	                            [&](const ProductAnimalGacha* spin) { return is_wanted(*spin, m_habits); }));
}

// The first spin is free, as the gacha's tutorial makes it. A ticket for which nothing can be drawn is kept
// for a later visit.
bool SimulatedPlayer::move_in_gacha(ScreenAnimalGacha& screen)
{
	if (screen.CurrentState() == ScreenAnimalGacha::State::Revealed)
		return click(screen, "on_spin_again_cancel_click");
	if (screen.CurrentState() != ScreenAnimalGacha::State::Showcase) {
		screen.on_screen_click();
		return false;
	}
	if (ProductManager::num_purchases<ProductAnimalGacha>() == 0)
		screen.WidgetProductBronze()->toggle_free(true);
	for (WidgetProductAnimalGacha* const widget :
	     screen.object().all_in_children<WidgetProductAnimalGacha>(/*with_inactive=*/false)) {
		const auto* const spin = dynamic_cast<const ProductAnimalGacha*>(widget->Product());
		if (!spin || !is_wanted(*spin, m_habits)) continue;
		if (buy_from(*widget)) return true;
		if (PopupManager::is_any_active()) return false; // asks whether to spend the gems
	}
	if (has_gacha_spin()) m_next_gacha = m_seconds + SECONDS_BETWEEN_FAILED_SPINS;
	return go_to_habitat();
}

static int32_t num_festival_rewards()
{
	if (!FestivalManager::IsActive() && !FestivalManager::IsConcluding()) return 0;
	int32_t count = 0;
	for (const Ptr<MetaObjective>& track : FestivalManager::get_meta_objectives())
		if (track) count += track->get_num_rewards_ready();
	return count;
}

// The screen opens at the first track with a reward, so a reward that is out of view takes another visit.
bool SimulatedPlayer::move_in_festival(ScreenBase& screen)
{
	const int32_t num_rewards = num_festival_rewards();
	if (num_rewards == 0 || !click(screen, "on_claim_click") || num_festival_rewards() >= num_rewards)
		return go_back();
	++m_num_festival_rewards;
	return true;
}

// Grants what the tutorial about treats would: the treats that are missing for the shop's first animal.
void SimulatedPlayer::take_tutorial_treats()
{
	if (m_has_tutorial_treats || !ProductManager::IsShopUnlocked() || balance(CurrencyType::Treat) <= 0)
		return;
	m_has_tutorial_treats = true;
	const std::vector<ProductAnimal*> animals = ProductManager::get_active_product_animals_unacquired();
	const double missing =
	    animals.empty() ? 0 : animals.front()->PriceAmount() - balance(CurrencyType::Treat);
	if (missing > 0) CurrencyManager::add_amount(CurrencyType::Treat, missing, CurrencySource::Tutorial);
}

// Grants what the store would for the starter pack and the biggest gem product.
void SimulatedPlayer::buy_packs()
{
	if (!m_habits.spends_money || m_has_packs || PlayerManager::Level() < STARTER_PACK_LEVEL) return;
	m_has_packs = true;
	CurrencyManager::add_amount(CurrencyType::Premium, 630 + 20000, CurrencySource::IAP);
	CurrencyManager::add_amount(CurrencyType::Treat, 60, CurrencySource::IAP);
}

// ---- Choosing a move

bool SimulatedPlayer::move()
{
	if (UIManager::IsInputLocked() || UIManager::IsLoading()) return false;
	if (PopupManager::is_any_active()) return answer_popup();
	if (ScreenManager::is_any_transitioning() || ScreenManager::IsInstantiating()) return false;
	if (!ScreenManager::is_active<ScreenHabitat>()) return move_on_screen();
	return ScreenHabitat::IsScreenIdle() && move_in_habitat();
}

// The popup that welcomes the player back offers its video only after some seconds.
static bool is_video_loading(PopupBase& popup)
{
	return dynamic_cast<PopupWelcomeBack*>(&popup) &&
	       touchable_button(popup, "on_watch_video_unavailable_click");
}

bool SimulatedPlayer::answer_popup()
{
	PopupBase* const popup = PopupManager::get_active();
	if (!popup || !popup->IsIdle() || popup->IsInputDisabled()) return false;
	if (m_habits.watches_videos) {
		if (click(*popup, "on_watch_video_click")) return true;
		if (is_video_loading(*popup)) return false;
	}
	if (click(*popup, "on_claim_click")) {
		++m_num_claims;
		return true;
	}
	return click(*popup, "on_confirm_click") || click(*popup, "on_decline_click") || go_back();
}

// Returns true for the screen of a feature that this player does not use, to which the game may still lead.
bool SimulatedPlayer::avoids(const ScreenBase& screen) const
{
	if (dynamic_cast<const ScreenShop*>(&screen)) return !m_habits.uses_shop;
	if (dynamic_cast<const ScreenAnimalGacha*>(&screen)) return !m_habits.uses_gacha;
	if (ScreenManager::is_active<ScreenFortuneWheel>()) return !m_habits.uses_wheel;
	return ScreenManager::is_active<ScreenFestivalObjectives>() && !m_habits.uses_festivals;
}

bool SimulatedPlayer::move_on_screen()
{
	ScreenBase* const screen = ScreenManager::get_active();
	if (!screen || screen->IsInputDisabled()) return false;
	if (avoids(*screen)) return go_back();
	if (ScreenMap::IsScreenIdle()) return go_to_habitat();
	if (ScreenManager::is_active<ScreenFortuneWheel>())
		return has_spin() ? click(*screen, "on_purchase_click") : go_back();
	if (auto* const shop = dynamic_cast<ScreenShop*>(screen)) return move_in_shop(*shop);
	if (auto* const gacha = dynamic_cast<ScreenAnimalGacha*>(screen)) return move_in_gacha(*gacha);
	if (ScreenManager::is_active<ScreenFestivalObjectives>()) return move_in_festival(*screen);
	for (const char* const action : {"on_next_click", "on_dismiss_click", "on_screen_click"})
		if (click(*screen, action)) return true;
	constexpr double SECONDS_AT_HATCH = 9; // The player watches the hatch and looks at the new animal.
	const bool is_watching =
	    ScreenManager::is_active<ScreenEggHatch>() && screen->SecondsShown() < SECONDS_AT_HATCH;
	return !is_watching && go_back();
}

// ---- The board

// Returns the widgets of that class which lie still on the board.
template<class Widget> static std::vector<Widget*> resting()
{
	std::vector<Widget*> widgets;
	for (const engine::Ref<WidgetBoardSocket>& socket : HUD::Bottom()->Board()->sockets())
		if (Widget* const widget = socket ? socket->get_widget<Widget>() : nullptr;
		    widget && widget->State() == WidgetBoardObjectState::Resting)
			widgets.push_back(widget);
	return widgets;
}

static std::vector<Ptr<Candy>> candies_lowest_first()
{
	std::vector<Ptr<Candy>> candies = BoardManager::get_candy();
	std::ranges::stable_sort(candies, {}, &Candy::Level);
	return candies;
}

static bool can_hatch(const Ptr<Egg>& egg) { return !EggManager::get_candidate_animal_types(egg).empty(); }
static bool can_hatch_any() { return std::ranges::any_of(EggManager::get_eggs(), &can_hatch); }

static bool hatch()
{
	for (WidgetEgg* const widget : resting<WidgetEgg>()) {
		if (!can_hatch(std::static_pointer_cast<Egg>(widget->BoardObject()))) continue;
		widget->OnPress(true);
		return true;
	}
	return false;
}

// Gives the lowest candy that any animal accepts to the one that asks for most.
bool SimulatedPlayer::feed()
{
	auto animals = HabitatManager::get_animals(HabitatManager::ActiveHabitatType());
	std::ranges::stable_sort(animals, std::greater(), &Animal::FeedGoal);
	for (const Ptr<Candy>& candy : candies_lowest_first())
		for (const Ptr<Animal>& animal : animals)
			if (animal->feed(candy)) {
				m_first_feeding = std::min(m_first_feeding, m_seconds);
				return true;
			}
	return false;
}

static bool merge()
{
	const auto [first, second] = BoardManager::find_merge_pair();
	return first && !BoardManager::move_object(first, BoardManager::get_socket(second));
}

static bool open_box()
{
	const std::vector<WidgetBoardBox*> boxes = resting<WidgetBoardBox>();
	if (!boxes.empty()) boxes.front()->OnPress(true);
	return !boxes.empty();
}

// The balloons of a lucky profit event.
bool SimulatedPlayer::pop_balloon()
{
	const auto balloon = FlyoffManager::get_transform(FlyoffDepth::World)
	                         ->in_children<FlyoffLuckyEventTap>(/*with_inactive=*/false);
	if (!balloon) return false;
	m_is_popping_balloon = true;
	balloon->on_click();
	m_is_popping_balloon = false;
	return true;
}

static double price_of(int32_t level)
{
	return ProductCandy::calculate_price_amount(CandyManager::get_definition(level), CurrencyType::Soft, 1);
}

// Returns the highest level that the player can keep buying, or else the best value for the money.
static int32_t best_candy_level(double seconds_a_move)
{
	const double budget = seconds_a_move * (ProfitManager::ProfitPerSecond() * MOVES_A_PURCHASE +
	                                        balance(CurrencyType::Soft) / PURCHASES_FROM_SAVINGS);
	int32_t best = PlayerManager::get_candy_level_min();
	for (int32_t level = best + 1; level <= PlayerManager::get_candy_level_max(); ++level)
		if (price_of(level) <= std::max(budget, std::ldexp(price_of(best), level - best))) best = level;
	return best;
}

// Returns true if it tapped one of the arrows beside the quick-buy candy, which change its level by one.
bool SimulatedPlayer::choose_candy_to_buy()
{
	if (m_seconds < m_next_choice) return false;
	const int32_t change = best_candy_level(m_habits.seconds_a_move) - CandyManager::QuickBuy();
	if (change == 0) {
		m_next_choice = m_seconds + SECONDS_BETWEEN_CHOICES;
		return false;
	}
	CandyManager::change_quick_buy(change > 0 ? 1 : -1);
	return true;
}

static bool buy()
{
	const double coins = balance(CurrencyType::Soft);
	if (!BoardManager::has_empty_socket() || coins < price_of(CandyManager::QuickBuy())) return false;
	return click(*HUD::Bottom()->WidgetQuickBuy(), "on_purchase_click") &&
	       balance(CurrencyType::Soft) < coins;
}

static bool sell()
{
	if (!EggManager::IsUnlocked() || !BoardManager::is_selling_available()) return false;
	const std::vector<Ptr<Candy>> candies = candies_lowest_first();
	return !candies.empty() && CandyManager::sell_candy(candies.front()).IsValid();
}

// Returns the furthest habitat, unless it has no animal to feed and an egg that cannot hatch yet keeps its
// first egg away. The egg track then has to supply one, which takes feeding in the habitat before.
static HabitatType best_habitat()
{
	const HabitatType furthest = HabitatManager::FurthestAcquired();
	const HabitatType previous = LineageManager::get_habitat_type_previous(furthest);
	const bool is_barren = HabitatManager::get_num_animals(furthest) == 0 && BoardManager::get_egg();
	const bool is_usable = HabitatManager::is_available_on_disk(furthest) && !is_barren;
	return is_usable || previous == HabitatType::Invalid ? furthest : previous;
}

// Leaves the board for anything that waits elsewhere, or for another habitat, as their buttons do.
bool SimulatedPlayer::leave_board()
{
	const HabitatType habitat = best_habitat();
	if (PlayerManager::IsPendingLevelUp())
		HUD::Bottom()->on_player_level_up_click();
	else if (DailyRewardManager::IsAvailable() && !ScreenManager::is_reward_pending())
		PopupManager::show<PopupDailyReward>({UISource::ToastDailyReward});
	else if (m_habits.uses_wheel && has_spin())
		ScreenManager::show<ScreenFortuneWheel>({UISource::ToastFortuneWheel});
	else if (m_habits.uses_shop && wanted_product())
		ScreenManager::show<ScreenShop>({UISource::HUDBottomButtonShop});
	else if (m_habits.uses_gacha && m_seconds >= m_next_gacha && has_gacha_spin())
		ScreenManager::show<ScreenAnimalGacha>({UISource::ToastAnimalGacha});
	else if (m_habits.uses_festivals && num_festival_rewards() > 0)
		ScreenManager::show<ScreenFestivalObjectives>({UISource::ToastFestivalReward});
	else if (HabitatManager::ActiveHabitatType() != habitat && !can_hatch_any())
		ScreenManager::show<ScreenHabitat>({habitat, UISource::WidgetScrollableMapButtonHabitat});
	else
		return false;
	return true;
}

bool SimulatedPlayer::move_in_habitat()
{
	const auto celebration = ScreenManager::get<ScreenHabitat>()->object().in_children<WidgetHabitatComplete>(
	    /*with_inactive=*/false);
	if (celebration && click(*celebration, "on_dismiss_click")) return true;
	if (!HUD::Bottom()->IsBoardIdle()) return false;
	take_tutorial_treats();
	buy_packs();
	if (leave_board()) return false;
	if (hatch() || pop_balloon() || feed() || merge() || open_box()) return true;
	if (choose_candy_to_buy()) return false;
	if (buy() || sell()) return true;
	++m_num_idle;
	return false;
}

// ---- Measures

Progress SimulatedPlayer::progress() const
{
	int32_t habitats = 0;
	for (HabitatType type = HabitatManager::FurthestAcquired(); type != HabitatType::Invalid;
	     type = LineageManager::get_habitat_type_previous(type))
		++habitats;
	return {.seconds = m_seconds,
	        .level = PlayerManager::Level(),
	        .animals = AnimalManager::NumAnimals(),
	        .habitats = habitats,
	        .income = ProfitManager::ProfitPerSecondNoTimedBonus(),
	        .xp = balance(CurrencyType::XP),
	        .egg_points = balance(CurrencyType::EggPoint),
	        .cash_bundles = int32_t(ProductManager::num_purchases<ProductCurrencySoft>()),
	        .animals_bought = int32_t(ProductManager::num_purchases<ProductAnimal>()),
	        .gacha_spins = int32_t(ProductManager::num_purchases<ProductAnimalGacha>()),
	        .festival_rewards = m_num_festival_rewards,
	        .gems = balance(CurrencyType::Premium),
	        .treats = balance(CurrencyType::Treat)};
}

void SimulatedPlayer::record_progress()
{
	const Progress now = progress();
	const auto sum = [](const Progress& each) { return each.level + each.animals + each.habitats; };
	if (m_history.empty() || sum(now) > sum(m_history.back())) m_history.push_back(now);
}

double SimulatedPlayer::time_of(int32_t Progress::* count, int32_t wanted) const
{
	const auto found =
	    std::ranges::find_if(m_history, [&](const Progress& each) { return each.*count >= wanted; });
	return found == m_history.end() ? NEVER : found->seconds;
}

double SimulatedPlayer::longest_lull() const
{
	double longest = m_seconds - m_history.back().seconds;
	for (size_t i = 1; i < m_history.size(); ++i)
		longest = std::max(longest, m_history[i].seconds - m_history[i - 1].seconds);
	return longest;
}

void SimulatedPlayer::measure_prices()
{
	const int32_t lowest = PlayerManager::get_candy_level_min();
	const bool is_poor = balance(CurrencyType::Soft) < price_of(lowest);
	m_poverty = is_poor ? m_poverty + SECONDS_A_STEP : 0;
	m_longest_poverty = std::max(m_longest_poverty, m_poverty);
	double highest_price = 0;
	for (int32_t level = lowest; level <= PlayerManager::get_candy_level_max(); ++level) {
		const double price = price_of(level);
		m_worst_price_ratio = std::max(m_worst_price_ratio, highest_price / price);
		highest_price = std::max(highest_price, price);
	}
}

double SimulatedPlayer::hours_unspent() const
{
	return balance(CurrencyType::Soft) / std::max(1.0, ProfitManager::ProfitPerSecondNoTimedBonus()) / 3600;
}

double SimulatedPlayer::best_candy_price() { return price_of(PlayerManager::get_candy_level_max()); }
double SimulatedPlayer::candies_unspent() const { return balance(CurrencyType::Soft) / best_candy_price(); }

// What a balloon pays and a candy sells for follows the income or the prices.
void SimulatedPlayer::on_coins_added(Currency& currency, double amount, CurrencySource source)
{
	const bool is_earned =
	    source == CurrencySource::Profit || source == CurrencySource::CandySold || m_is_popping_balloon;
	if (currency.IsCurrencySoft() && !is_earned && amount < 60 * ProfitManager::ProfitPerSecondNoTimedBonus())
		++m_num_poor_gifts[size_t(source)];
}
