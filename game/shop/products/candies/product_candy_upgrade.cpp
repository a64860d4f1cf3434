/*
 * Offers to replace a candy box on the board with better or more candies. The definitions and the
 * amount must be set first, as a purchase without both definitions is refused. Buying counts as a
 * purchase of the old candy and swaps the box; declining replaces it with a box of the definition
 * passed in and brings the end of the gem offer closer.
 */
#include "game/shop/products/candies/product_candy_upgrade.h"

#include "framework/services/variables/ab_variables.h"
#include "game/board/board_manager.h"
#include "game/board/candy_box.h"
#include "game/enums/candy_source.h"
#include "game/shop/products/candies/product_candy.h"

namespace game {

using hadrix::ABVariables;

void ProductCandyUpgrade::setup()
{
	ProductStandard::setup();
	if (IsPricePremium()) setup_price(ABVariables::PRODUCT_CANDY_UPGRADE_BOX_PREMIUM_PRICE.Value());
}

// With one definition for both, the upgrade is in number only: an amount of 3 delivers three boxes
// of the same candy.
void ProductCandyUpgrade::set_definition(const Ptr<CandyDefinition>& definition, int32_t amount)
{
	set_definitions(definition, definition, amount);
}

void ProductCandyUpgrade::set_definitions(const Ptr<CandyDefinition>& definition,
                                          const Ptr<CandyDefinition>& definition_upgrade, int32_t amount)
{
	m_definition = definition;
	m_definition_upgrade = definition_upgrade;
	m_amount = amount;
}

bool ProductCandyUpgrade::IsAvailable() const
{
	if (!(m_price.Amount() > 0)) return false;
	// With a threshold of 3, the third decline in a row ends the offer. A threshold of 0 hides it
	// from the start.
	if (IsPricePremium() && DeclineBoxPremiumCounter() >= DeclineBoxPremiumThreshold()) return false;
	return ProductStandard::IsAvailable();
}

int32_t ProductCandyUpgrade::PlayerLevelRequirement() const
{
	return ABVariables::PRODUCT_CANDY_PLAYER_LEVEL_REQUIREMENT;
}

std::string ProductCandyUpgrade::ConfirmDescription_00() const
{
	return ProductCandy::get_confirm_description(m_amount);
}

// ---- Declining

int32_t ProductCandyUpgrade::DeclineBoxPremiumThreshold()
{
	return ABVariables::PRODUCT_CANDY_UPGRADE_BOX_PREMIUM_CONVERSION_FAILURE_THRESHOLD;
}

void ProductCandyUpgrade::decline_box_upgrade(const Ptr<CandyBox>& box,
                                              const Ptr<CandyDefinition>& definition)
{
	// The socket is looked up while the box is still on the board, so that the new box can take
	// the same place.
	BoardSocket* const socket = BoardManager::get_socket(box);
	if (!BoardManager::remove(box)) return; // already replaced: a second box would be a gift
	BoardManager::create_candy_box(socket, definition, CandySource::ProductUpgradeDecline);
	// The cap is applied before adding 1, so a counter at INT32_MAX stays there instead of
	// overflowing.
	set_DeclineBoxPremiumCounter(std::min(DeclineBoxPremiumCounter(), INT32_MAX - 1) + 1);
}

// ---- Buying

// In coins the upgrade costs what the box's own candies would.
bool ProductCandyUpgrade::levy_price(CurrencyDelta& price, const Arguments& arguments)
{
	// Only coins and gems are levied; a price of another type passes without a charge.
	if (!IsPriceSoft()) return !IsPricePremium() || ProductStandard::levy_price(price, arguments);
	const auto candy_price =
	    std::make_shared<CurrencyDelta>(ProductCandy::get_price(m_definition, CurrencyType::Soft, m_amount));
	return ProductStandard::levy_price(price, {candy_price, arguments});
}

bool ProductCandyUpgrade::deliver(const Arguments& arguments, Arguments& /*goods*/)
{
	// Accepting the gem offer ends the run of declines.
	if (IsPricePremium()) set_DeclineBoxPremiumCounter(0);
	// Uses the counter that ProductCandy reads, so an upgrade bought in coins also feeds into the
	// later coin price of the old candy.
	ProductCandy::increment_num_purchases(m_definition, PriceCurrencyType());
	const Ptr<CandyBox> box = QuibHelper::get<CandyBox>(arguments);
	BoardSocket* const socket = BoardManager::get_socket(box);
	if (box) BoardManager::remove(box);
	// A single box goes into the old box's socket. For several, no socket is passed and
	// BoardManager finds the places.
	if (m_amount == 1)
		BoardManager::create_candy_box(socket, m_definition_upgrade, CandySource::ProductUpgradeAccept);
	else
		BoardManager::create_candy_boxes(m_definition_upgrade, m_amount, CandySource::ProductUpgradeAccept);
	return true;
}

void ProductCandyUpgrade::send_product_purchased_event(const CurrencyDelta& price, ValidationBehavior* source,
                                                       const Arguments& arguments)
{
	on_product_candy_upgrade_purchased_event(*this, price, get_purchase_type(arguments), source);
}

} // namespace game
