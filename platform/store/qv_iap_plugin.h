// The device's store, which sells products for real money.
#pragma once

#include "platform/plugin.h"

#include <string>
#include <vector>

namespace platform {

// A product as the game lists it in the store.
struct StoreListing {
	std::string product_id;
	std::string title;     // a text key, optionally followed by a space and the number for its {0}
	std::string usd_price; // such as "1.99"
};

// What a product costs this player.
struct StorePrice {
	std::string product_id;
	std::string text; // in the player's language, such as "US$ 1.99"
	std::string currency_code;
	double amount = 0;
};

struct StorePurchase {
	std::string order_id; // unique among all purchases
	std::string product_id;
};

// Receives the store's answers on the main thread, at least one frame after the request.
class QVIAPCallback {
public:
	virtual void on_store_ready(const std::vector<StorePrice>& prices,
	                            const std::vector<StorePurchase>& unconsumed) = 0;
	virtual void on_purchase_succeeded(const StorePurchase& purchase) = 0;
	virtual void on_purchase_failed(const std::string& product_id, const std::string& error) = 0;

protected:
	~QVIAPCallback() = default;
};

class QVIAPPlugin : public Plugin<QVIAPPlugin> {
public:
	static constexpr const char* ERROR_CANCELLED = "User Cancelled";
	static std::unique_ptr<QVIAPPlugin> make_desktop();

	// The callback must outlive the plugin.
	virtual void start(std::vector<StoreListing> listings, QVIAPCallback& callback) = 0;
	virtual std::vector<StorePrice> prices() const = 0; // empty before the start
	virtual void purchase(const std::string& product_id) = 0;
	// The store reports a purchase again at every start until it is consumed.
	virtual void consume(const std::string& order_id) = 0;
};

} // namespace platform
