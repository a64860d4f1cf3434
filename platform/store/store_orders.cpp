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

// A book is written with its first order, so an empty file is damaged.
std::optional<std::vector<engine::StoredRecord>> parse(const std::string& text)
{
	return text.empty() ? std::nullopt : engine::parse_records(text, 3);
}

// Sets a damaged book aside and starts a new one. Returns nullopt if the book exists and can't be read; it
// must not be overwritten then.
std::optional<std::vector<Order>> read_orders()
{
	const std::optional<std::string> text = engine::read_file(path());
	std::vector<Order> orders;
	if (!text) return errno == ENOENT ? std::optional(orders) : std::nullopt;
	const auto records = parse(*text);
	if (!records) {
		engine::set_aside(path());
		return orders;
	}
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
	std::optional<std::vector<Order>> orders = read_orders();
	if (!orders) return {};
	orders->push_back({{engine::to_hex(engine::random_bytes(12)), product_id}});
	if (!write_orders(*orders)) return {};
	return orders->back().purchase;
}

// After a failed write the order stays open, and is reported and consumed again at the next start.
void StoreOrders::consume(const std::string& order_id)
{
	std::optional<std::vector<Order>> orders = read_orders();
	if (!orders || orders->empty()) return;
	for (Order& order : *orders) order.is_consumed |= order.purchase.order_id == order_id;
	write_orders(*orders);
}

std::vector<StorePurchase> StoreOrders::unconsumed()
{
	std::vector<StorePurchase> purchases;
	for (const Order& order : read_orders().value_or(std::vector<Order>()))
		if (!order.is_consumed) purchases.push_back(order.purchase);
	return purchases;
}

std::optional<bool> StoreOrders::was_issued(const StorePurchase& purchase)
{
	const std::string record = purchase.order_id + '\t' + purchase.product_id + '\t';
	bool is_complete = true;
	for (const std::string& file : {path(), path() + ".damaged"}) {
		const std::optional<std::string> text = engine::read_file(file);
		if (text && text->find(record) != std::string::npos) return true;
		is_complete = is_complete && (text ? bool(parse(*text)) : errno == ENOENT);
	}
	return is_complete ? std::optional(false) : std::nullopt;
}

} // namespace platform
