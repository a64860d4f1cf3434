// The order book of the store's stand-in, kept in the data folder.
#pragma once

#include "platform/store/qv_iap_plugin.h"

#include <optional>

namespace platform {

class StoreOrders {
public:
	// Records a purchase under a new order id. Returns nullopt when it could not be written.
	static std::optional<StorePurchase> issue(const std::string& product_id);
	static void consume(const std::string& order_id);
	static std::vector<StorePurchase> unconsumed();
	// Counts consumed orders too, and those in a damaged book. Returns nullopt if the order is not found and
	// the book can't be read or was damaged. Any thread may call it.
	static std::optional<bool> was_issued(const StorePurchase& purchase);
};

} // namespace platform
