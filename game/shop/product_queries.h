// Queries on lists of products. The lists may hold null.
#pragma once

#include <cstdint>
#include <span>
#include <string_view>

namespace game {

class ProductBase;
enum class ProductType : int32_t;
enum class ProductTypeIAP : int32_t;

namespace QuibHelper {

bool contains_product(std::span<ProductBase* const> products, ProductType type);
bool contains_product(std::span<ProductBase* const> products, ProductTypeIAP type); // gem products only
// Matches a substring of the product type's name, the offer's name or the offer's id. A gem product without
// an offer never matches.
bool contains_product(std::span<ProductBase* const> products, std::string_view sub_string);

} // namespace QuibHelper
} // namespace game
