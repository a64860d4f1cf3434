// The records of a purchase with real money, from the offer to the receipt.
#pragma once

#include "engine/values/value.h"

#include <string>

namespace hadrix {

struct IAPOffer {
	std::string Name;
	std::string OfferID;    // the store's product id
	std::string Price = {}; // localised by the store
	std::string USDPrice = {};
	std::string Title = {};
	std::string CurrencyCode = {};
	double LocalPrice = 0;
};

struct IAPTransactionInfo {
	const IAPOffer* Offer = nullptr;
	std::string Error = {};
};

// A purchase that the store has been asked for and has not answered.
struct IAPPendingPurchase {
	std::string sku;
	double time = 0; // seconds since the year 1, UTC
	std::string game_info = {};
	engine::ValueMap metric_data = {};

	engine::ValueMap to_map() const;
	static IAPPendingPurchase from_map(const engine::ValueMap& map);
};

// A purchase that is paid for, and whose goods are not yet in a save on disk.
struct IAPReceipt {
	std::string sku;
	std::string order_id = {};
	std::string game_info = {};
	engine::ValueMap metric_data = {};
	bool is_delay_reported = false;

	engine::ValueMap to_map() const;
	static IAPReceipt from_map(const engine::ValueMap& map);
};

} // namespace hadrix
