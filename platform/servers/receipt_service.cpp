/*
 * Answers whether the store issued an order, for a client that sends the order id and SKU
 * encrypted under a key from the settings.
 */
#include "engine/system/cryptography.h"
#include "platform/servers/servers.h"
#include "platform/servers/services.h"
#include "platform/store/store_orders.h"

#include <nlohmann/json.hpp>

namespace platform {

// "message" is a JSON object, encrypted with RC4 and written in hexadecimal.
static Json validate_receipt(const ServerCall& call)
{
	std::string message = engine::from_hex(call.text("message")).value_or("");
	engine::rc4(call.settings.value("receipt_validation_key", ""), message.data(), message.size());
	// RC4 checks no integrity, so a wrong key shows only as text that is no JSON object. Bad
	// hexadecimal ends here too, as an empty text.
	const Json receipt = Json::parse(message, nullptr, /*allow_exceptions=*/false);
	if (!receipt.is_object())
		throw ServerError{ServerError::FailedToDecrypt, "The message cannot be decrypted."};

	const StorePurchase purchase{receipt.at("order_id"), receipt.at("sku")};
	const std::optional<bool> was_issued = StoreOrders::was_issued(purchase);
	// No value means unknown, which must not be reported as invalid.
	if (!was_issued) throw ServerError{ServerError::DatabaseError, "The store cannot be reached."};
	return {{"order_id", purchase.order_id}, {"valid", *was_issued}};
}

void add_receipt_service(Servers& servers)
{
	servers.add_action("/receipts", "iap/validate_receipt", validate_receipt);
}

} // namespace platform
