// The sections and products of the shop, and the bundles of content.
#pragma once

#include <cstdint>
#include <span>

namespace game {

enum class AssetBundleType : int32_t;
enum class ProductType : int32_t;
enum class ProductTypeIAP : int32_t;
enum class ShopCategory : int32_t;

namespace EnumHelper {

bool is_random(ShopCategory shop_category);
bool is_any_random(std::span<const ShopCategory> list);
int32_t to_int(ShopCategory category); // 0 to 5 for the random ones, else -1
bool is_currency_premium(ShopCategory shop_category);
bool is_incentivized(ShopCategory shop_category);
bool is_pack(ShopCategory shop_category);

bool is_candy(ProductType product_type);

bool is_product_iap_pack(ProductTypeIAP product_type);
bool is_habitat(ProductTypeIAP product_type);             // a pack with a habitat
bool is_product_iap_vanilla(ProductTypeIAP product_type); // premium currency and nothing else
bool is_product_iap_subscription(ProductTypeIAP product_type);
inline bool is_product_iap_discount(ProductTypeIAP) { return false; } // none is sold at a discount

bool is_animal(AssetBundleType asset_bundle_type);
bool is_habitat(AssetBundleType asset_bundle_type);
bool is_festival(AssetBundleType asset_bundle_type);
bool is_product(AssetBundleType asset_bundle_type);

} // namespace EnumHelper
} // namespace game
