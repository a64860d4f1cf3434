// Asks the server whether a receipt is genuine.
#pragma once

#include "engine/core/function.h"

namespace hadrix {

struct IAPReceipt;

class IAPReceiptValidator {
public:
	static constexpr const char* SYSTEM_IDENTIFIER = "IAPReceiptValidation";
	static constexpr const char* ACTION = "iap/validate_receipt";

	enum class Result { Valid, Refused, NoAnswer };

	// Calls `done` once, on the main thread, in a later frame.
	static void send(const IAPReceipt& receipt, std::function<void(Result)> done);
};

} // namespace hadrix
