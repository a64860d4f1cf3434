// Asks the server whether a receipt is genuine.
#pragma once

#include "engine/core/function.h"

namespace hadrix {

struct IAPReceipt;

class IAPReceiptValidator {
public:
	enum class Result { Valid, Refused, NoAnswer };

	// Calls `done` once, on the main thread, in a later frame.
	static void send(const IAPReceipt& receipt, std::function<void(Result)> done);

	// Placeholder: the call to the server. Until it exists, every receipt gets this answer.
	static inline Result PresetResult = Result::Valid;
};

} // namespace hadrix
