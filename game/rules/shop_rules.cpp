/*
 * Groups shop categories, products and asset bundles by kind. Small groups are listed value by
 * value, while two groups of in-app products are tested as ranges and so depend on the order of
 * their enumeration. The random categories are defined by a single table in to_int, which
 * is_random and is_any_random both consult. Names such as is_habitat are overloaded, and the
 * argument's enum type picks the test.
 */
#include "game/rules/shop_rules.h"

#include "game/enums/asset_bundle_type.h"
#include "game/enums/product_type.h"
#include "game/enums/product_type_iap.h"
#include "game/enums/shop_category.h"
#include "game/util/collection_helper.h"
#include "game/util/quib_helper.h"

namespace game::EnumHelper {

using QuibHelper::is_any_equal;

// Membership follows from having an index, so a category added to the table in to_int becomes
// random here as well.
bool is_random(ShopCategory shop_category) { return to_int(shop_category) >= 0; }

// An empty list gives false.
bool is_any_random(std::span<const ShopCategory> list) { return std::ranges::any_of(list, is_random); }

int32_t to_int(ShopCategory category)
{
	using enum ShopCategory;
	// The position is the returned number: Random_00_02 gives 2 and Random_01_00 gives 3.
	// Reordering the table changes the numbers that callers get.
	static constexpr ShopCategory RANDOM[] = {Random_00_00, Random_00_01, Random_00_02,
	                                          Random_01_00, Random_01_01, Random_01_02};
	return CollectionHelper::index_of(RANDOM, category);
}

bool is_currency_premium(ShopCategory shop_category)
{
	return is_any_equal(shop_category, ShopCategory::CurrencyPremium_00, ShopCategory::CurrencyPremium_01);
}

bool is_incentivized(ShopCategory shop_category)
{
	return is_any_equal(shop_category, ShopCategory::Offerwall, ShopCategory::Video);
}

bool is_pack(ShopCategory shop_category)
{
	return is_any_equal(shop_category, ShopCategory::Pack, ShopCategory::PackFestival);
}

bool is_candy(ProductType product_type)
{
	return is_any_equal(product_type, ProductType::Candy, ProductType::CandyUpgrade);
}

bool is_product_iap_pack(ProductTypeIAP product_type)
{
	// Both ends are included. An enumerator inserted between them counts as a pack without a
	// change here, and one placed after PackWolf does not.
	return product_type >= ProductTypeIAP::PackCurrencySoft && product_type <= ProductTypeIAP::PackWolf;
}

bool is_habitat(ProductTypeIAP product_type)
{
	using enum ProductTypeIAP;
	// These are listed singly because a habitat pack is only one kind of pack, and a range could
	// take in others.
	return is_any_equal(product_type, PackDesertCactus, PackForestAutumn, PackIceBlue, PackJungleAmazon,
	                    PackMountainPurple, PackSavannahTree, PackTundraDusk);
}

bool is_product_iap_vanilla(ProductTypeIAP product_type)
{
	using enum ProductTypeIAP;
	// Also an inclusive range, so the premium currency products must stay together in the
	// enumeration, with these two as its first and last.
	return product_type >= CurrencyPremium_00220_USD002 && product_type <= CurrencyPremium_20000_USD100;
}

bool is_product_iap_subscription(ProductTypeIAP product_type)
{
	return product_type == ProductTypeIAP::Subscription;
}

bool is_animal(AssetBundleType asset_bundle_type)
{
	using enum AssetBundleType;
	return is_any_equal(asset_bundle_type, Animals_00, Animals_01, Animals_02);
}

bool is_habitat(AssetBundleType asset_bundle_type)
{
	using enum AssetBundleType;
	return is_any_equal(asset_bundle_type, Habitats_00, Habitats_01, Habitats_02);
}

bool is_festival(AssetBundleType asset_bundle_type)
{
	return asset_bundle_type == AssetBundleType::Festivals_00;
}
bool is_product(AssetBundleType asset_bundle_type)
{
	return asset_bundle_type == AssetBundleType::ProductPack_00;
}

} // namespace game::EnumHelper
