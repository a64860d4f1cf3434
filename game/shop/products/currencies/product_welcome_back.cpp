/*
 * Offers the welcome-back reward at a price, level and decline limit that are read from remote
 * variables. A purchase attempt clears the saved decline count, which otherwise closes the offer
 * once it reaches the limit.
 */
#include "game/shop/products/currencies/product_welcome_back.h"

#include "engine/content/texts.h"
#include "framework/services/variables/ab_variables.h"

namespace game {

using engine::Texts;
using hadrix::ABVariables;

int32_t ProductWelcomeBack::DeclineThreshold() { return ABVariables::PRODUCT_WELCOME_BACK_DECLINE_THRESHOLD; }

void ProductWelcomeBack::setup()
{
	ProductCurrency::setup();
	// Replaces the cached price too, so later perk discounts start from the remote amount.
	setup_price(ABVariables::PRODUCT_WELCOME_BACK_PRICE.Value());
}

void ProductWelcomeBack::localize_strings()
{
	ProductCurrency::localize_strings();
	set_DisplayName(Texts::get("DISPLAY_NAME_PRODUCT_WELCOME_BACK"));
}

bool ProductWelcomeBack::IsAvailable() const
{
	// The negated test also refuses NaN.
	if (!(PriceAmount() > 0)) return false;
	// With a threshold of 3, two declines leave the offer open and the third closes it.
	if (DeclineThreshold() > 0 && DeclineCounter() >= DeclineThreshold()) return false;
	return ProductCurrency::IsAvailable();
}

int32_t ProductWelcomeBack::PlayerLevelRequirement() const
{
	return ABVariables::PRODUCT_WELCOME_BACK_PLAYER_LEVEL_REQUIREMENT;
}

std::string ProductWelcomeBack::ConfirmDescription_00() const
{
	return Texts::format("DESCRIPTION_CONFIRM_PURCHASE_WELCOME_BACK", {get_price_text()});
}

bool ProductWelcomeBack::prepare_purchase(const Arguments& arguments)
{
	// Happens before payment, so the count restarts even if the levy then fails.
	set_DeclineCounter(0);
	return ProductCurrency::prepare_purchase(arguments);
}

void ProductWelcomeBack::send_product_purchased_event(const game::CurrencyDelta& price,
                                                      ValidationBehavior* source, const Arguments& arguments)
{
	on_product_welcome_back_double_purchased_event(*this, price, get_purchase_type(arguments), source);
}

} // namespace game
