/*
 * Sells one draw of the animal gacha for a tier. The delivery leaves the draw to
 * AnimalGachaManager and keeps no animal itself, so the result has to be read from the manager.
 * The tier selects the name, the confirm text and the draw.
 */
#include "game/shop/products/animals/product_animal_gacha.h"

#include "engine/content/texts.h"
#include "game/app/main.h"
#include "game/events/gacha/animal_gacha_manager.h"
#include "game/text/string_cache.h"

namespace game {

using engine::Texts;

void ProductAnimalGacha::setup()
{
	ProductStandard::setup();
	// The saved time gets its key only here, after the base setup, because the key is built from
	// this product's own key base.
	m_time_available.set_key(m_save_key_base + "TimeAvailable");
}

void ProductAnimalGacha::localize_strings()
{
	switch (m_tier_type) {
	case game::TierType::Bronze:
		return set_DisplayName(Texts::get("DISPLAY_NAME_PRODUCT_ANIMAL_GACHA_BRONZE"));
	case game::TierType::Silver:
		return set_DisplayName(Texts::get("DISPLAY_NAME_PRODUCT_ANIMAL_GACHA_SILVER"));
	case game::TierType::Gold: return set_DisplayName(Texts::get("DISPLAY_NAME_PRODUCT_ANIMAL_GACHA_GOLD"));
	// A tier without a text of its own keeps the display name it had.
	default: return;
	}
}

std::string ProductAnimalGacha::ConfirmDescription_00() const
{
	if (m_tier_type == game::TierType::Silver)
		return Texts::format("DESCRIPTION_CONFIRM_ANIMAL_GACHA_SILVER", {get_price_text()});
	if (m_tier_type == game::TierType::Bronze)
		return Texts::format("DESCRIPTION_CONFIRM_ANIMAL_GACHA_BRONZE", {get_price_text()});
	// Gold and any other tier share the generic text, which needs the tier's name as well as the
	// price.
	return Texts::format("DESCRIPTION_CONFIRM_PURCHASE_GENERIC_00",
	                     {StringCache::DISPLAY_NAMES_TIER_TYPE[m_tier_type], get_price_text()});
}

bool ProductAnimalGacha::award_animal()
{
	// The order matters: the selection is read after the draw. A draw that reports success but
	// selects no definition still counts as a failed delivery.
	return AnimalGachaManager::award_animal(LineageType(), m_tier_type) &&
	       AnimalGachaManager::SelectedDefinition();
}

void ProductAnimalGacha::send_product_purchased_event(const CurrencyDelta& price, ValidationBehavior* source,
                                                      const Arguments& arguments)
{
	on_product_animal_gacha_purchased_event(*this, price, get_purchase_type(arguments), source);
}

} // namespace game
