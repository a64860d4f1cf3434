/*
 * Sells a hybrid egg at a remotely set premium price and explains why it cannot be bought yet. The
 * text for the locked state also decides the availability, so the two cannot disagree. A delivery
 * creates the egg, counts the purchase and hands the egg on with the goods.
 */
#include "game/shop/products/animals/product_egg_hybrid.h"

#include "engine/content/texts.h"
#include "framework/services/variables/ab_variables.h"
#include "game/animals/eggs/egg.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/economy/statistics/statistics.h"
#include "game/resources/asset_bundle_manager.h"
#include "game/util/enum_list.h"

namespace game {

using engine::Texts;

void ProductEggHybrid::setup()
{
	ProductStandard::setup();
	m_price.set_CurrencyType(CurrencyType::Premium);
	// A remote value of 0 or less becomes 1, so it cannot make the egg free.
	setup_price(std::max(1, hadrix::ABVariables::PRODUCT_EGG_HYBRID_PRICE_PREMIUM.Value()));
}

void ProductEggHybrid::localize_strings()
{
	ProductStandard::localize_strings();
	set_DisplayName(EggManager::get_display_name(EggType::Hybrid, AnimalCategory::Invalid));
}

std::string ProductEggHybrid::get_unavailable_text_flyoff() const
{
	// The missing progress is reported ahead of missing bundles. With a progress of 3 out of 10,
	// the text names the remaining 7.
	if (Statistics::get_num_eggs_hatched(EggType::Hybrid) == 0) {
		int32_t current = 0;
		int32_t requirement = 0;
		EggManager::get_egg_hybrid_progress(current, requirement);
		return Texts::format("DESCRIPTION_PRODUCT_EGG_HYBRID_LOCKED", {requirement - current});
	}
	// One missing animal bundle is enough to block the sale.
	for (const AssetBundleType bundle : EnumList::ASSET_BUNDLE_TYPE_ANIMAL)
		if (!AssetBundleManager::is_available_on_disk(bundle))
			return Texts::get("ERROR_ASSET_BUNDLE_MISSING");
	// An empty text means that nothing here stands in the way, and IsAvailable() depends on that.
	return {};
}

std::string ProductEggHybrid::ConfirmDescription_00() const
{
	return Texts::format("DESCRIPTION_CONFIRM_PURCHASE_EGG_HYBRID", {DisplayName()});
}

bool ProductEggHybrid::deliver(const Arguments&, Arguments& goods)
{
	const Ptr<Egg> egg = EggManager::create_egg(EggType::Hybrid, EggSource::Product);
	// Leaves before the count is raised, so a failed delivery is not counted as a purchase.
	if (!egg) return false;
	s_num_purchases += 1;
	goods.push_back(egg);
	return true;
}

void ProductEggHybrid::send_product_purchased_event(const CurrencyDelta& price, ValidationBehavior* source,
                                                    const Arguments& arguments)
{
	on_product_egg_hybrid_purchased_event(*this, QuibHelper::get<Egg>(arguments), price,
	                                      get_purchase_type(arguments), source);
}

} // namespace game
