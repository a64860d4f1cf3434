// The whole game, with ways to add products to its catalogue and to prepare the player for a purchase.
#pragma once

#include "framework/iap/iap_manager.h"
#include "framework/services/variables/ab_variable.h"
#include "framework/services/variables/ab_variables.h"
#include "game/app/main.h"
#include "game/board/candy_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/product_standard.h"
#include "game/shop/products/real_money/product_currency_premium.h"
#include "tests/support/game_run.h"

#include <doctest/doctest.h>

namespace shop {

using namespace game;
using hadrix::ABVariables;
using hadrix::IAPManager;

inline void play(GameFolder& folder, const std::function<void()>& script)
{
	folder.play([&] {
		run_until([] { return Main::IsGamePlayable(); });
		script();
	});
}
inline void play(const std::function<void()>& script)
{
	GameFolder folder;
	play(folder, script);
}

template<class T> T& field(engine::Component& component, const char* name)
{
	return engine::find_field(component, name).as<T>();
}

// Adds a product to the authored lists; it joins the catalogue at the next ProductManager::setup().
template<class T> T& author(const std::string& key, const char* list = nullptr)
{
	T& product = ProductManager::SceneObject()->add_child(key).template add<T>();
	field<std::string>(product, "save_key_base") = key;
	for (const char* const name :
	     {"products", std::is_base_of_v<ProductStandard, T> ? "products_standard" : nullptr, list})
		if (name) field<ProductManager::Products>(*ProductManager::Data(), name).emplace_back(&product);
	return product;
}

// Gives the products their offers without connecting the game. Returns the gem products, the smallest first.
inline std::vector<ProductCurrencyPremium*> open_store()
{
	IAPManager::initialize(/*consume_receipts=*/true);
	run_until(&IAPManager::IsInitialized);
	return ProductManager::get<ProductCurrencyPremium>();
}

// Grants a product as if its receipt had been validated. `coupon` is the one noted with its purchase.
inline void validate(const ProductIAP& product, const char* coupon = "")
{
	IAPManager::on_receipt_validated_event({.sku = product.OfferID(), .game_info = coupon}, product.Offer());
}

inline double coins() { return CurrencyManager::get_amount(CurrencyType::Soft); }
inline double gems() { return CurrencyManager::get_amount(CurrencyType::Premium); }
inline void set_coins(double amount)
{
	CurrencyManager::set_amount(CurrencyType::Soft, amount, CurrencySource::Debug);
}
inline void set_gems(double amount)
{
	CurrencyManager::set_amount(CurrencyType::Premium, amount, CurrencySource::Debug);
}
inline void set_best_profit(double per_second)
{
	SaveSystem::set_double("ProfitInfo::MaxProfitPerSecondNoTimedBonusEarth", per_second);
}
inline void reach_level(int32_t level)
{
	PlayerManager::set_Level(level);
	CandyManager::refresh();
	ProductManager::refresh();
}

} // namespace shop
