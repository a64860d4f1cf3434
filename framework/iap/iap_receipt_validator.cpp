#include "framework/iap/iap_receipt_validator.h"

#include "engine/core/main_thread.h"
#include "framework/iap/iap_records.h"
#include "framework/net/calls/endpoints_relay.h"
#include "framework/runtime/crypto/raruza_rirurizod.h"
#include "framework/runtime/crypto/simple_encoded_int.h"
#include "framework/runtime/device/framework_settings.h"
#include "framework/runtime/text/mini_json_extensions.h"

#include <utility>

namespace hadrix {

using Result = IAPReceiptValidator::Result;

static std::string encrypt_message(const IAPReceipt& receipt)
{
	SimpleEncodedInt key;
	key.set_Value(FrameworkSettings::Instance().m_receipt_validation_key);
	const engine::ValueMap message{{"order_id", receipt.order_id}, {"sku", receipt.sku}};
	return RaruzaRirurizod::qv_rc4_encrypt(std::to_string(key.Value()),
	                                       MiniJsonExtensions::to_json(message).value());
}

// Only an explicit verdict on this very order counts: a refusal makes the caller drop a paid receipt.
static Result read_verdict(const QVServerRelay& relay, const std::string& order_id)
{
	const engine::Value data = relay.ResponseData;
	const bool* const is_valid = data["valid"].get_if<bool>();
	if (relay.ResponseErrorCode != ServerErrorCode::None || !is_valid || data["order_id"] != order_id)
		return Result::NoAnswer;
	return *is_valid ? Result::Valid : Result::Refused;
}

void IAPReceiptValidator::send(const IAPReceipt& receipt, std::function<void(Result)> done)
{
	const auto relay = std::make_shared<EndpointsRelay>();
	relay->on_call_finished_event.add(
	    [order_id = receipt.order_id, done = std::move(done)](QVServerRelay& finished) {
		    // A relay without an address finishes inside send(), where the caller must not be re-entered.
		    engine::call_on_main_thread([done, result = read_verdict(finished, order_id)] { done(result); });
	    });
	// A plain call: an encrypted one would need a live account session.
	relay->send(SYSTEM_IDENTIFIER,
	            share({{EndpointsRelay::KEY_ACTION, ACTION}, {"message", encrypt_message(receipt)}}));
}

} // namespace hadrix
