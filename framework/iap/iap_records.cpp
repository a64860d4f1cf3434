/*
 * Turns pending purchases and receipts into keyed maps and back. Each from_map() reads the keys
 * that its to_map() writes, so the two must change together.
 */
#include "framework/iap/iap_records.h"

namespace hadrix {

using engine::ValueMap;

template<class T> static T member(const ValueMap& map, const char* key)
{
	const engine::Value* const value = map.find(key);
	// A missing key gives T{} and no error: a receipt map without "is_delay_reported" loads as
	// false.
	return value ? value->get_or(T{}) : T{};
}

ValueMap IAPPendingPurchase::to_map() const
{
	return {{"sku", sku}, {"time", time}, {"game_info", game_info}, {"metric_data", metric_data}};
}

IAPPendingPurchase IAPPendingPurchase::from_map(const ValueMap& map)
{
	return {member<std::string>(map, "sku"), member<double>(map, "time"),
	        member<std::string>(map, "game_info"), member<ValueMap>(map, "metric_data")};
}

ValueMap IAPReceipt::to_map() const
{
	return {{"sku", sku},
	        {"order_id", order_id},
	        {"game_info", game_info},
	        {"metric_data", metric_data},
	        {"is_delay_reported", is_delay_reported}};
}

IAPReceipt IAPReceipt::from_map(const ValueMap& map)
{
	// The braces fill the fields in declaration order. The first three are all strings, so
	// swapping them in the struct would still compile and mix them up.
	return {member<std::string>(map, "sku"), member<std::string>(map, "order_id"),
	        member<std::string>(map, "game_info"), member<ValueMap>(map, "metric_data"),
	        member<bool>(map, "is_delay_reported")};
}

} // namespace hadrix
