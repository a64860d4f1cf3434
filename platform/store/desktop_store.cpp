// The store's stand-in. It takes no money: every purchase that the player confirms succeeds.
#include "engine/content/texts.h"
#include "engine/core/main_thread.h"
#include "engine/system/languages.h"
#include "engine/values/number_text.h"
#include "platform/recorder.h"
#include "platform/store/qv_iap_plugin.h"
#include "platform/store/store_orders.h"
#include "platform/store/store_sheet.h"

#include <algorithm>
#include <utility>

namespace platform {

namespace {

constexpr const char* PLUGIN = "QVIAPPlugin";

StorePrice price_of(const StoreListing& listing)
{
	const double amount = engine::parse_double(listing.usd_price).value_or(0);
	return {listing.product_id, engine::player_price(amount, "USD", "US$"), "USD", amount};
}

std::string title_of(const StoreListing& listing)
{
	const size_t space = listing.title.find(' ');
	const std::string key = listing.title.substr(0, space);
	if (space == std::string::npos) return engine::Texts::get(key);
	const double amount = engine::parse_double(listing.title.substr(space + 1)).value_or(0);
	return engine::Texts::format(key, {engine::player_number(amount)});
}

void report_failure(QVIAPCallback* callback, std::string product_id, std::string error)
{
	engine::call_on_main_thread([=] { callback->on_purchase_failed(product_id, error); });
}

void finish_purchase(QVIAPCallback* callback, const std::string& product_id, bool is_bought)
{
	if (!is_bought) return report_failure(callback, product_id, QVIAPPlugin::ERROR_CANCELLED);
	const std::optional<StorePurchase> purchase = StoreOrders::issue(product_id);
	if (!purchase) return report_failure(callback, product_id, "The order could not be stored");
	engine::call_on_main_thread([=] { callback->on_purchase_succeeded(*purchase); });
}

class DesktopStore final : public QVIAPPlugin {
public:
	void start(std::vector<StoreListing> listings, QVIAPCallback& callback) override
	{
		record(PLUGIN, "start");
		m_listings = std::move(listings);
		m_callback = &callback;
		engine::call_on_main_thread(
		    [this] { m_callback->on_store_ready(prices(), StoreOrders::unconsumed()); });
	}

	std::vector<StorePrice> prices() const override
	{
		std::vector<StorePrice> prices;
		for (const StoreListing& listing : m_listings) prices.push_back(price_of(listing));
		return prices;
	}

	void purchase(const std::string& product_id) override
	{
		record(PLUGIN, "purchase", {product_id});
		if (!m_callback) return;
		const auto listing = std::ranges::find(m_listings, product_id, &StoreListing::product_id);
		if (listing == m_listings.end()) return report_failure(m_callback, product_id, "Unknown product");
		StoreSheet::ask(title_of(*listing), price_of(*listing).text,
		                [callback = m_callback, product_id](bool is_bought) {
			                finish_purchase(callback, product_id, is_bought);
		                });
	}

	void consume(const std::string& order_id) override
	{
		record(PLUGIN, "consume", {order_id});
		StoreOrders::consume(order_id);
	}

private:
	std::vector<StoreListing> m_listings;
	QVIAPCallback* m_callback = nullptr;
};

} // namespace

std::unique_ptr<QVIAPPlugin> QVIAPPlugin::make_desktop() { return std::make_unique<DesktopStore>(); }

} // namespace platform
