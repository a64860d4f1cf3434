/*
 * Answers whether a list holds a product of a given type, real-money type or part of a name. Each
 * overload hands a test to the contains() template, which casts every entry to the class the test
 * needs and passes over null entries and other classes. An empty list gives false.
 */
#include "game/shop/product_queries.h"

#include "framework/iap/iap_manager.h"
#include "game/shop/products/product_standard.h"
#include "game/shop/products/real_money/product_currency_premium.h"

namespace game::QuibHelper {

template<class Product, class Test> static bool contains(std::span<ProductBase* const> products, Test test)
{
	return std::ranges::any_of(products, [&](const ProductBase* each) {
		const auto* const product = dynamic_cast<const Product*>(each);
		return product && test(*product);
	});
}

bool contains_product(std::span<ProductBase* const> products, ProductType type)
{
	return contains<ProductStandard>(products,
	                                 [&](const auto& product) { return product.ProductType() == type; });
}

bool contains_product(std::span<ProductBase* const> products, ProductTypeIAP type)
{
	return contains<ProductCurrencyPremium>(
	    products, [&](const auto& product) { return product.ProductTypeIAP() == type; });
}

bool contains_product(std::span<ProductBase* const> products, std::string_view sub_string)
{
	// Any text contains the empty string, so an empty search would otherwise match the first
	// standard product.
	if (sub_string.empty()) return false;
	const auto has = [&](std::string_view text) { return text.find(sub_string) != text.npos; };
	const auto matches_standard = [&](const ProductStandard& product) {
		return has(engine::name_of(product.ProductType()));
	};
	const auto matches_premium = [&](const ProductCurrencyPremium& product) {
		const hadrix::IAPOffer* const offer = product.Offer();
		// Without an offer that has both name and ID, a premium product does not match, even by
		// its type name.
		return offer && !offer->Name.empty() && !offer->OfferID.empty() &&
		       (has(engine::name_of(product.ProductTypeIAP())) || has(offer->Name) || has(offer->OfferID));
	};
	return contains<ProductStandard>(products, matches_standard) ||
	       contains<ProductCurrencyPremium>(products, matches_premium);
}

} // namespace game::QuibHelper
