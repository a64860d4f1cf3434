#include "platform/store/store_orders.h"

#include "engine/system/cryptography.h"
#include "engine/system/files.h"
#include "engine/system/records.h"

#include <algorithm>
#include <cerrno>

namespace platform {

namespace {

struct Order {
	StorePurchase purchase;
	bool is_consumed = false;
};

std::string path() { return engine::data_folder() + "/store/orders"; }

std::vector<Order> read_orders()
{
	const auto records = engine::parse_records(engine::read_file(path()).value_or(""), 3);
	if (!records) {
		engine::set_aside(path());
		return {};
	}
	std::vector<Order> orders;
	for (const engine::StoredRecord& fields : *records)
		orders.push_back({{fields[0], fields[1]}, fields[2] == "consumed"});
	return orders;
}

bool write_orders(const std::vector<Order>& orders)
{
	std::string text;
	for (const auto& [purchase, is_consumed] : orders)
		engine::append_record(text,
		                      {purchase.order_id, purchase.product_id, is_consumed ? "consumed" : "open"});
	return engine::replace_file(path(), text);
}

} // namespace

std::optional<StorePurchase> StoreOrders::issue(const std::string& product_id)
{
	std::vector<Order> orders = read_orders();
	orders.push_back({{engine::to_hex(engine::random_bytes(12)), product_id}});
	if (!write_orders(orders)) return {};
	return orders.back().purchase;
}

// After a failed write the order stays open, and is reported and consumed again at the next start.
void StoreOrders::consume(const std::string& order_id)
{
	std::vector<Order> orders = read_orders();
	for (Order& order : orders) order.is_consumed |= order.purchase.order_id == order_id;
	write_orders(orders);
}

std::vector<StorePurchase> StoreOrders::unconsumed()
{
	std::vector<StorePurchase> purchases;
	for (const Order& order : read_orders())
		if (!order.is_consumed) purchases.push_back(order.purchase);
	return purchases;
}

std::optional<bool> StoreOrders::was_issued(const StorePurchase& purchase)
{
	const std::optional<std::string> text = engine::read_file(path());
	if (!text && errno != ENOENT) return {};
	const auto records = engine::parse_records(text.value_or(""), 3);
	if (!records) return {};
	return std::ranges::any_of(*records, [&](const engine::StoredRecord& fields) {
		return fields[0] == purchase.order_id && fields[1] == purchase.product_id;
	});
}

} // namespace platform
