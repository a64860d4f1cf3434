// Shop levels: how the shop's coin amounts grow with the player's level.
#include "engine/values/format.h"
#include "framework/services/variables/ab_variables.h"
#include "game/ads/incentivize_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/currencies/product_currency_soft.h"
#include "game/text/list_texts.h"

namespace game {

using hadrix::ABVariables;

// Must run before a level is worked out, as get_shop_level() reads the requirement table filled
// here. In the soft currency table the row is a product's sort order and the column the shop
// level.
void ProductManager::setup_shop()
{
	const auto amounts = [](ABVariables::Text table) { return StringHelper::parse_doubles(table.Value()); };
	s_shop_level_player_level_requirement =
	    StringHelper::parse_ints(ABVariables::SHOP_LEVEL_PLAYER_LEVEL_REQUIREMENT.Value());
	s_shop_level_currency_soft = {
	    amounts(ABVariables::SHOP_LEVEL_CURRENCY_SOFT_00), amounts(ABVariables::SHOP_LEVEL_CURRENCY_SOFT_01),
	    amounts(ABVariables::SHOP_LEVEL_CURRENCY_SOFT_02), amounts(ABVariables::SHOP_LEVEL_CURRENCY_SOFT_03),
	    amounts(ABVariables::SHOP_LEVEL_CURRENCY_SOFT_04), amounts(ABVariables::SHOP_LEVEL_CURRENCY_SOFT_05)};
	s_shop_level_currency_soft_free = amounts(ABVariables::SHOP_LEVEL_CURRENCY_SOFT_FREE);
	s_shop_level_currency_soft_per_currency_premium =
	    amounts(ABVariables::SHOP_LEVEL_CURRENCY_SOFT_PER_CURRENCY_PREMIUM);
	s_shop_level_currency_soft_video = amounts(ABVariables::SHOP_LEVEL_CURRENCY_SOFT_VIDEO);
}

// ---- The level

int32_t ProductManager::get_shop_level(int32_t player_level)
{
	const auto& table = s_shop_level_player_level_requirement;
	// Stops at the first requirement not met, so the table must rise. With 5, 10 and 20, player
	// level 12 stops at index 2 and gives shop level 1. Below 5 the result is -1, and from 20 on
	// it is 2.
	const auto unreached = std::ranges::find_if(table, [&](int32_t needed) { return player_level < needed; });
	return int32_t(unreached - table.begin()) - 1;
}

void ProductManager::set_shop_level() { set_shop_level(PlayerManager::Level()); }

void ProductManager::set_shop_level(int32_t player_level)
{
	const int32_t level = get_shop_level(player_level);
	// An unchanged level causes neither tag calls nor an event, so this can be called at any
	// change of the player's level.
	if (level == s_shop_level) return;
	// Stores the new level before the event goes out, while keeping the old one for the listeners.
	const int32_t previous = std::exchange(s_shop_level, level);
	// Level -1 means that not even the first requirement is met.
	s_is_shop_unlocked = level >= 0;
	IncentivizeManager::remove_user_tags(get_tapjoy_user_tags(level - 1));
	IncentivizeManager::add_user_tags(get_tapjoy_user_tags(level));
	on_shop_level_changed_event(previous, level);
}

int32_t ProductManager::PlayerLevelRequirementShop()
{
	return s_shop_level_player_level_requirement.empty() ? 0 : s_shop_level_player_level_requirement.front();
}

int32_t ProductManager::get_player_level_requirement_shop_level_up(int32_t shop_level)
{
	const auto& table = s_shop_level_player_level_requirement;
	// Gives -1 for a level outside the table, such as the one after the last.
	return shop_level >= 0 && shop_level < std::ssize(table) ? table[size_t(shop_level)] : -1;
}

std::vector<std::string> ProductManager::get_tapjoy_user_tags(int32_t shop_level)
{
	// A locked shop has no tag, so at level 0 there is nothing below it to remove.
	if (shop_level < 0) return {};
	return {engine::format(TAPJOY_SHOP_LEVEL, engine::format_number(shop_level, "00"))};
}

// ---- Amounts

static double get_entry(const std::vector<double>& table, int32_t shop_level)
{
	// Levels outside the table use its nearest entry: in a table of 4, level -1 reads index 0 and
	// level 9 reads index 3. The empty case must be tested first, because std::clamp needs an
	// upper limit that is not below the lower one.
	return table.empty() ? -1 : table[size_t(std::clamp(shop_level, 0, int32_t(table.size()) - 1))];
}

double ProductManager::get_amount_currency_soft(const ProductCurrencySoft* product, int32_t shop_level)
{
	// A null or hidden product gives 0, whereas -1 from the overload below means that there is no
	// table for the sort order.
	if (!product || !product->IsVisibleInShop()) return 0;
	return get_amount_currency_soft(product->SortOrder(), shop_level);
}

double ProductManager::get_amount_currency_soft(int32_t sort_order, int32_t shop_level)
{
	// Checked while the number is still signed, since the cast would turn a negative order into a
	// huge index.
	if (sort_order < 0 || sort_order >= std::ssize(s_shop_level_currency_soft)) return -1;
	return get_entry(s_shop_level_currency_soft[size_t(sort_order)], shop_level);
}

double ProductManager::get_amount_currency_soft_free(int32_t shop_level)
{
	return get_entry(s_shop_level_currency_soft_free, shop_level);
}

double ProductManager::get_amount_currency_soft_per_currency_premium(int32_t shop_level)
{
	return get_entry(s_shop_level_currency_soft_per_currency_premium, shop_level);
}

double ProductManager::get_amount_currency_soft_video(int32_t shop_level)
{
	return get_entry(s_shop_level_currency_soft_video, shop_level);
}

} // namespace game
