// Price tiers: the price point at which the player is offered real-money products.
#include "game/shop/product_manager.h"
#include "game/shop/products/real_money/product_currency_premium.h"
#include "game/text/list_texts.h"

#include <ranges>

namespace game {

// Indexed by PriceTier.
static constexpr float USD_PRICE[] = {0.99f,  1.99f,  2.99f,  4.99f,  6.99f,  9.99f,  14.99f, 19.99f, 24.99f,
                                      29.99f, 39.99f, 49.99f, 59.99f, 69.99f, 79.99f, 89.99f, 99.99f};

static PriceTier clamped(PriceTier tier) { return std::clamp(tier, PriceTier::One, PriceTier::Hundred); }
// The result can lie outside the enum's range, so it must be clamped before it is used as an
// index.
static PriceTier shifted(PriceTier tier, int32_t steps) { return PriceTier(int32_t(tier) + steps); }

float ProductManager::get_usd_price(PriceTier tier)
{
	// A tier that clamping would change has no entry in the table, and gives 0.
	return tier == clamped(tier) ? USD_PRICE[size_t(tier)] : 0;
}

PriceTier ProductManager::get_price_tier(float usd_price)
{
	// Counts the prices not above the given one. For 5.50 that is 4, so index 3, the 4.99 tier.
	// Below 0.99 the count is 0, and the clamp lifts -1 to the first tier.
	const auto num_reached = std::ranges::upper_bound(USD_PRICE, usd_price) - USD_PRICE;
	return clamped(PriceTier(num_reached - 1));
}

// ---- The player's tier

PriceTier ProductManager::get_price_tier() { return clamped(s_price_tier); }

void ProductManager::set_price_tier(PriceTier tier)
{
	const PriceTier highest = clamped(s_price_tier_max);
	// The tier cannot fall more than two steps below the highest one reached: with a highest of
	// 9.99, a request for 0.99 stores 4.99.
	const PriceTier stored = clamped(std::max(tier, shifted(highest, -2)));
	s_price_tier = stored;
	if (highest < stored) s_price_tier_max = stored;
}

void ProductManager::validate_price_tiers()
{
	if (!s_price_tier.is_stored()) {
		s_price_tier = PRICE_TIER_START;
		s_price_tier_max = PRICE_TIER_START;
		return;
	}
	// One step above the dearest purchase is the most a player may start with. The tier is only
	// ever lowered here.
	const PriceTier earned = shifted(get_price_tier(HighestIAPUSD()), 1);
	if (!HasPurchasedProductIAP() || earned >= get_price_tier()) return;
	// The old highest tier has to go first, or its two-step floor could hold the tier above the
	// earned one.
	s_price_tier.remove();
	s_price_tier_max.remove();
	set_price_tier(earned);
}

// A rise counts double until the next start, when validate_price_tiers() takes the second half back.
void ProductManager::raise_price_tier()
{
	const PriceTier earned = clamped(shifted(get_price_tier(HighestIAPUSD()), 1));
	// Measured before the tier changes. From 4.99 with a purchase of 9.99, the earned tier is
	// 14.99, 3 steps up. The second call adds 3 more and ends at 29.99.
	const int32_t rise = int32_t(earned) - int32_t(get_price_tier());
	set_price_tier(earned);
	if (rise >= 1) set_price_tier(shifted(get_price_tier(), rise));
}

// ---- The target

std::vector<PriceTier> ProductManager::get_price_tier_target_buffer()
{
	std::vector<PriceTier> tiers;
	// Goes from the newest purchase back and stops when the buffer is full. Other products and
	// premium ones that are not IsVanilla() take no place in it.
	for (const auto& each : s_purchase_history | std::views::reverse) {
		const auto* const product = dynamic_cast<const ProductCurrencyPremium*>(each.get());
		if (product && product->IsVanilla()) tiers.push_back(product->PriceTier());
		if (tiers.size() == PRICE_TIER_TARGET_BUFFER_LENGTH) break;
	}
	return tiers;
}

void ProductManager::calculate_price_tier_target()
{
	std::vector<PriceTier> tiers = get_price_tier_target_buffer();
	std::ranges::sort(tiers);
	// The target is the median. With an even count the two middle prices are averaged in dollars,
	// not in steps: 0.99 and 9.99 give 5.49, which is the 4.99 tier.
	const size_t middle = tiers.size() / 2;
	if (tiers.empty())
		s_price_tier_target = PriceTier::Five;
	else if (tiers.size() % 2 == 1)
		s_price_tier_target = tiers[middle];
	else
		s_price_tier_target =
		    get_price_tier((get_usd_price(tiers[middle - 1]) + get_usd_price(tiers[middle])) * 0.5f);
}

// ---- Unit prices

// Parses a store's localised amount, "1,299.00" or "1.299,00". The last mark is the decimal mark, unless
// three digits follow it.
static double parse_store_amount(std::string text)
{
	const size_t mark = text.find_last_of(",.");
	// "1,299.00" has 2 digits after its last mark, so the bare "129900" becomes "1299.00". "1,299"
	// has 3, so its mark only groups thousands and the result is 1299.
	const size_t num_decimals = mark == std::string::npos ? 0 : text.size() - mark - 1;
	std::erase_if(text, [](char c) { return c == ',' || c == '.'; });
	if (num_decimals > 0 && num_decimals != 3) text.insert(text.size() - num_decimals, ".");
	return engine::parse_double(text).value_or(0);
}

double ProductManager::calculate_price_per_product_iap(const ProductIAP* product)
{
	const double amount = product ? product->get_amount() : 0;
	// A null product or an amount of 0 gives 0, which also avoids a division by zero.
	return amount == 0 ? 0 : parse_store_amount(product->DisplayPriceAmount()) / amount;
}

double ProductManager::calculate_price_per_currency_premium()
{
	// This one product sets the rate for all premium currency, whatever the larger or smaller
	// offers cost per unit.
	return calculate_price_per_product_iap(
	    get<ProductCurrencyPremium>(ProductTypeIAP::CurrencyPremium_00220_USD002));
}

} // namespace game
