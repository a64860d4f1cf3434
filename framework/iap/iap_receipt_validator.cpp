#include "framework/iap/iap_receipt_validator.h"

#include "engine/core/main_thread.h"

#include <utility>

namespace hadrix {

void IAPReceiptValidator::send(const IAPReceipt&, std::function<void(Result)> done)
{
	engine::call_on_main_thread([done = std::move(done)] { done(PresetResult); });
}

} // namespace hadrix
