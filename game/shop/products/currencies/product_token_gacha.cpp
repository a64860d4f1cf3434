/*
 * Sells gacha tokens under the gacha's own conditions: its unlock state and its level requirement
 * decide whether they can be bought. Silver and bronze tokens get names of their own.
 */
#include "game/shop/products/currencies/product_token_gacha.h"

#include "engine/content/texts.h"
#include "game/events/gacha/animal_gacha_manager.h"

namespace game {

using engine::Texts;

bool ProductTokenGacha::IsAvailable() const
{
	return AnimalGachaManager::IsUnlocked() && ProductCurrency::IsAvailable();
}

int32_t ProductTokenGacha::PlayerLevelRequirement() const
{
	// ProductBase asks this virtual both to test the level and to word the locked message, so the
	// two agree.
	return AnimalGachaManager::PlayerLevelRequirement();
}

void ProductTokenGacha::localize_strings()
{
	ProductCurrency::localize_strings(); // gold tokens keep this name
	if (CurrencyType() == game::CurrencyType::TokenGachaSilver)
		set_DisplayName(Texts::format("DISPLAY_NAME_PRODUCT_TOKEN_GACHA_SILVER", {CurrencyAmount()}));
	else if (CurrencyType() == game::CurrencyType::TokenGachaBronze)
		set_DisplayName(Texts::format("DISPLAY_NAME_PRODUCT_TOKEN_GACHA_BRONZE", {CurrencyAmount()}));
	// Has to come last, because the title copies the name as it stands now.
	localize_title(DisplayName());
}

void ProductTokenGacha::send_product_purchased_event(const game::CurrencyDelta& price,
                                                     ValidationBehavior* source, const Arguments& arguments)
{
	on_product_token_gacha_purchased_event(*this, price, get_purchase_type(arguments), source);
}

} // namespace game
