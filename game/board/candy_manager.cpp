#include "game/board/candy_manager.h"

#include "framework/runtime/collections/list_extensions.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/board/candy.h"
#include "game/board/candy_box.h"
#include "game/board/candy_change_data.h"
#include "game/board/queue_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/events/lucky/lucky_event_manager.h"
#include "game/hud/alerts/alert_manager.h"
#include "game/rules/source_rules.h"
#include "game/save/save_slots.h"
#include "game/shop/products/candies/product_candy.h"

namespace game {

static SaveSlots<Candy> s_candies{"CandyManager::NumHexValuesCandy"};
static SaveSlots<CandyBox> s_candy_boxes{"CandyManager::NumHexValuesCandyBox"};

void CandyManager::setup()
{
	add_listeners();
	build_spawn_weights();
	s_candies.load([](const std::string& hex) { return Candy::create(hex); },
	               [](const Candy& candy) { return candy.IsOnBoard() && candy.Level() > 0; });
	s_candy_boxes.load([](const std::string& hex) { return CandyBox::create(hex); },
	                   [](const CandyBox& box) { return box.IsOnBoard(); });
}

void CandyManager::refresh()
{
	assign_definitions();
	start_coroutine(spawn_routine(), s_coroutine_spawn);
}

void CandyManager::add_listeners()
{
	listen<&on_lucky_event_claimed_listener>(LuckyEventManager::on_lucky_event_claimed_event);
	listen<&on_queue_candy_changed_listener>(QueueManager::on_queue_candy_changed_event);
	listen<&on_player_level_changed_listener>(PlayerManager::on_player_level_changed_event);
	listen<&destroy_pending>(SaveSystem::on_save_system_write_started_event);
}

void CandyManager::on_player_level_changed_listener(int32_t, int32_t) { refresh(); }

// ---- Levels

int32_t CandyManager::NumCandyDefinitions() { return Data() ? int32_t(Data()->m_definitions.size()) : 0; }

Ptr<CandyDefinition> CandyManager::get_definition(int32_t level)
{
	return level >= 1 && level <= NumCandyDefinitions() ? Data()->m_definitions[size_t(level - 1)] : nullptr;
}

Ptr<CandyDefinition> CandyManager::get_definition(const Ptr<Candy>& candy)
{
	return candy ? get_definition(candy->Level()) : nullptr;
}

Ptr<CandyDefinition> CandyManager::get_definition_clamped(int32_t level)
{
	return get_definition(std::max(1, std::min(level, NumCandyDefinitions())));
}

std::vector<Ptr<CandyDefinition>> CandyManager::get_definitions(int32_t min, int32_t max)
{
	std::vector<Ptr<CandyDefinition>> definitions;
	max = std::min(max, NumCandyDefinitions());
	for (int32_t level = std::max(min, 1); level <= max; ++level)
		definitions.push_back(get_definition(level));
	return definitions;
}

Ptr<CandyDefinition> CandyManager::get_definition_random(CandyType type)
{
	if (type != CandyType::Default) return {};
	return hadrix::ListExtensions::get_random_entry(
	    get_definitions(PlayerManager::get_candy_level_min(), PlayerManager::get_candy_level_max()));
}

static int32_t level_of(const Ptr<CandyDefinition>& definition)
{
	return definition ? definition->Level() : 0;
}

static int32_t clamp_to_player_range(int64_t candy_level)
{
	const int64_t lowest = PlayerManager::get_candy_level_min(),
	              highest = PlayerManager::get_candy_level_max();
	return int32_t(std::max(lowest, std::min(candy_level, highest)));
}

// The quick-buy level follows the player's range: a candy below it would merge with nothing that spawns.
void CandyManager::assign_definitions()
{
	const Ptr<CandyDefinition> min = get_definition(PlayerManager::get_candy_level_min()),
	                           max = get_definition(PlayerManager::get_candy_level_max()),
	                           quick_buy = get_definition_clamped(clamp_to_player_range(QuickBuy()));
	if (min != s_definition_min || max != s_definition_max || quick_buy != s_definition_quick_buy)
		assign_definitions(min, max, quick_buy);
}

void CandyManager::assign_definitions(Ptr<CandyDefinition> min, Ptr<CandyDefinition> max,
                                      Ptr<CandyDefinition> quick_buy)
{
	on_candy_definitions_pending_event();
	const CandyChangeData data{.LevelMaxNew = level_of(max),
	                           .LevelMaxPrevious = level_of(s_definition_max),
	                           .LevelMinNew = level_of(min),
	                           .LevelMinPrevious = level_of(s_definition_min),
	                           .QuickBuyNew = level_of(quick_buy),
	                           .QuickBuyPrevious = level_of(s_definition_quick_buy)};
	s_definition_min = std::move(min);
	s_definition_max = std::move(max);
	s_definition_quick_buy = std::move(quick_buy);
	s_quick_buy = data.QuickBuyNew;
	on_candy_definitions_changed_event(data);
}

void CandyManager::change_quick_buy(int32_t delta)
{
	const int32_t level = clamp_to_player_range(int64_t(QuickBuy()) + delta);
	const Ptr<CandyDefinition> definition = get_definition(level);
	if (level == QuickBuy() || !definition) return;
	if (level == PlayerManager::get_candy_level_max())
		AlertManager::suppress(AlertType::QuickBuyIncrement, SuppressionType::Session);
	assign_definitions(s_definition_min, s_definition_max, definition);
}

// ---- Candies and boxes

Ptr<Candy> CandyManager::create_candy(int32_t level, CandySource source)
{
	return create_candy(get_definition(level), source);
}

Ptr<Candy> CandyManager::create_candy(const Ptr<CandyDefinition>& definition, CandySource source)
{
	if (!definition) return {};
	const auto make = [&](const std::string& hex) { return Candy::create(definition, hex, source); };
	const Ptr<Candy> candy = s_candies.create(make);
	s_is_spawn_ready = false;
	if (const double xp = get_amount_xp(definition, source); xp > 0)
		CurrencyManager::add_amount(CurrencyType::XP, xp, EnumHelper::get_currency_source(source));
	return candy;
}

Ptr<Candy> CandyManager::create_candy(const Ptr<CandyBox>& box)
{
	if (!box) return {};
	if (!box->Definition()) return create_candy_random(box->CandySource());
	return create_candy(box->Definition(), box->CandySource());
}

Ptr<Candy> CandyManager::create_candy_random(CandySource source)
{
	return create_candy(get_random_candy_level(), source);
}

Ptr<CandyBox> CandyManager::create_candy_box(const Ptr<CandyDefinition>& definition, CandySource source)
{
	return create_candy_box(definition, CandyBoxType::Default, source);
}

Ptr<CandyBox> CandyManager::create_candy_box(const Ptr<CandyDefinition>& definition, CandyBoxType type,
                                             CandySource source)
{
	s_is_spawn_ready = false;
	return s_candy_boxes.create(
	    [&](const std::string& hex) { return CandyBox::create(definition, hex, type, source); });
}

void CandyManager::destroy(const Ptr<Candy>& candy)
{
	if (s_candies.destroy(candy)) wait_to_call(&destroy_pending, s_wait_to_destroy);
}

void CandyManager::destroy(const Ptr<CandyBox>& box)
{
	if (s_candy_boxes.destroy(box)) wait_to_call(&destroy_pending, s_wait_to_destroy);
}

void CandyManager::destroy_pending()
{
	s_candies.destroy_pending();
	s_candy_boxes.destroy_pending();
}

bool CandyManager::is_valid(const Ptr<Candy>& candy) { return candy && s_candies.is_alive(candy); }

Ptr<Candy> CandyManager::get_candy_at_socket(int32_t index)
{
	return s_candies.find([=](const Candy& candy) { return candy.SocketIndex() == index; });
}

Ptr<CandyBox> CandyManager::get_candy_box_at_socket(int32_t index)
{
	return s_candy_boxes.find([=](const CandyBox& box) { return box.SocketIndex() == index; });
}

Ptr<Candy> CandyManager::find_highest_level_candy(int32_t min_level)
{
	Ptr<Candy> highest;
	for (const Ptr<Candy>& candy : s_candies.items())
		if (is_valid(candy) && candy->Level() >= (highest ? highest->Level() : min_level)) highest = candy;
	return highest;
}

int32_t CandyManager::NumHexValuesCandy() { return s_candies.count(); }
int32_t CandyManager::NumHexValuesCandyBox() { return s_candy_boxes.count(); }

double CandyManager::get_amount_xp(const Ptr<CandyDefinition>& definition, CandySource source)
{
	if (!definition || EnumHelper::get_currency_source(source) == CurrencySource::Invalid) return 0;
	return ProductCandy::calculate_price_amount(definition, CurrencyType::Soft, 1);
}

double CandyManager::get_amount_xp(const Ptr<Candy>& candy)
{
	return candy ? get_amount_xp(candy->Definition(), candy->CandySource()) : 0;
}

// One that was sold, eaten or merged in this frame can't be sold again.
CurrencyDelta CandyManager::sell_candy(const Ptr<Candy>& offered)
{
	const Ptr<Candy> candy = offered; // a listener may reset the caller's pointer
	if (!is_valid(candy) || !Data()) return CurrencyDelta::INVALID;
	const double price = ProductCandy::calculate_price_amount(candy->Definition(), CurrencyType::Soft, 1);
	const CurrencyDelta delta(LineageManager::get_currency_soft(LineageManager::ActiveLineageType()),
	                          price * Data()->m_coefficient_candy_sell, CurrencySource::CandySold);
	CurrencyManager::add_amount(delta);
	destroy(candy);
	on_candy_sold_event(candy, delta);
	return delta;
}

} // namespace game
