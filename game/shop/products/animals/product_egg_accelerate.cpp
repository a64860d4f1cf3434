/*
 * Sells the end of an egg's incubation at a price computed from the seconds left. set_price()
 * stores the egg and prices it, and the delivery then accelerates that same egg. The price is a
 * snapshot, so it needs another set_price() call to follow the clock.
 */
#include "game/shop/products/animals/product_egg_accelerate.h"

#include "engine/content/texts.h"
#include "framework/services/variables/ab_variables.h"
#include "game/animals/eggs/egg.h"
#include "game/enums/currency_source.h"

#include <cmath>

namespace game {

using engine::Texts;
using hadrix::ABVariables;

EggType ProductEggAccelerate::EggType() const { return m_egg ? m_egg->EggType() : EggType::Invalid; }

double ProductEggAccelerate::calculate_price_amount(const Ptr<game::Egg>& egg, bool* is_affected_by_perk)
{
	if (!egg) return 0;
	// Time that has run out counts as 0, and an interval below one second as 1, which also rules
	// out a division by zero.
	const double intervals = std::max(0.0, egg->SecondsRemaining()) /
	                         std::max(1.0f, ABVariables::EGG_ACCELERATE_TIME_INTERVAL.Value());
	// Takes a root of the intervals, and the lower limit of 1 keeps the price from growing faster
	// than the time. With 6400 seconds left, an interval of 100 and an exponent of 2, 64 intervals
	// cost 8.
	const double amount =
	    std::pow(intervals, 1.0 / std::max(1.0f, ABVariables::EGG_ACCELERATE_EXPONENT.Value()));
	// The cap applies before the perk, so a perk also lowers a capped price. Rounding comes last:
	// 0.25 intervals with an exponent of 2 give 0.5, which costs 1 without a perk.
	const double capped = std::min<double>(ABVariables::EGG_ACCELERATE_PRICE.Value(), amount);
	return std::ceil(apply_perk(capped, ProductType::EggAccelerate, is_affected_by_perk));
}

CurrencyDelta ProductEggAccelerate::get_price(const Ptr<game::Egg>& egg, bool* is_affected_by_perk)
{
	if (!egg) return CurrencyDelta::INVALID;
	return {CurrencyType::Premium, calculate_price_amount(egg, is_affected_by_perk),
	        CurrencySource::ProductEggAccelerate};
}

const CurrencyDelta& ProductEggAccelerate::set_price(const Ptr<game::Egg>& egg)
{
	m_egg = egg;
	// Needs its initial value, since get_price() returns for a null egg without writing the flag.
	bool is_affected_by_perk = false;
	const CurrencyDelta price = get_price(egg, &is_affected_by_perk);
	return set_price_or_cached(price, is_affected_by_perk);
}

void ProductEggAccelerate::localize_strings()
{
	ProductStandard::localize_strings();
	set_DisplayName(Texts::get("DISPLAY_NAME_PRODUCT_EGG_ACCELERATE"));
}

std::string ProductEggAccelerate::ConfirmDescription_00() const
{
	return Texts::format("DESCRIPTION_CONFIRM_PURCHASE_EGG_ACCELERATE", {DisplayName()});
}

bool ProductEggAccelerate::deliver(const Arguments&, Arguments&)
{
	// Relies on prepare_purchase() having turned down a purchase without an egg.
	return m_egg->accelerate_hatch(AccelerationType::Product);
}

void ProductEggAccelerate::send_product_purchased_event(const CurrencyDelta& price,
                                                        ValidationBehavior* source,
                                                        const Arguments& arguments)
{
	on_product_egg_accelerate_purchased_event(*this, price, get_purchase_type(arguments), source);
}

} // namespace game
