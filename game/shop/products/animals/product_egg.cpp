/*
 * Sells an egg of a fixed type, optionally limited to one animal category. A refresh finds the
 * definition from both values, the delivery creates the egg from it, and the egg then travels with
 * the goods to the purchased event.
 */
#include "game/shop/products/animals/product_egg.h"

#include "engine/content/texts.h"
#include "game/animals/eggs/egg.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/rules/rarity_rules.h"
#include "game/text/string_cache.h"

namespace game {

using engine::Texts;

void ProductEgg::refresh()
{
	if (!m_definition) m_definition = EggManager::get_definition(m_egg_type, m_animal_category);
	ProductStandard::refresh();
}

void ProductEgg::localize_strings()
{
	ProductStandard::localize_strings();
	// Without a category there is no name to insert, so the plain egg text is used.
	if (m_animal_category == AnimalCategory::Invalid)
		return set_DisplayName(Texts::get("DISPLAY_NAME_PRODUCT_EGG"));
	set_DisplayName(Texts::format("DISPLAY_NAME_PRODUCT_EGG_CATEGORY",
	                              {StringCache::DISPLAY_NAMES_ANIMAL_CATEGORY[m_animal_category]}));
}

// The egg's type stands for a range of rarities, and the product shows the highest of them.
Rarity ProductEgg::Rarity() const { return EnumHelper::get_rarity_max(m_egg_type); }

std::string ProductEgg::ConfirmDescription_00() const
{
	return Texts::format("DESCRIPTION_CONFIRM_PURCHASE_EGG", {DisplayName()});
}

bool ProductEgg::deliver(const Arguments&, Arguments& goods)
{
	m_egg = EggManager::create_egg(m_definition, EggSource::Product);
	// Only a real egg joins the goods. On null the delivery fails and m_egg no longer holds the
	// earlier egg.
	if (m_egg) goods.push_back(m_egg);
	return bool(m_egg);
}

void ProductEgg::send_product_purchased_event(const CurrencyDelta& price, ValidationBehavior* source,
                                              const Arguments& arguments)
{
	on_product_egg_purchased_event(*this, QuibHelper::get<game::Egg>(arguments), price,
	                               get_purchase_type(arguments), source);
}

} // namespace game
